import type { UserRow } from '../world/types';
import type { Bot } from './bot';
import { deskBot } from './deskBot';
import { gifBot } from './gifBot';
import { shelfBot } from './shelfBot';
import { weatherBot } from './weatherBot';

const BOTS: Partial<Record<string, Bot>> = {
  deskbot: deskBot,
  gif: gifBot,
  shelfbot: shelfBot,
  shopbot: { answer: () => ({ text: 'Everything we have stands above. Just press a price.' }) },
  weatherbot: weatherBot,
};

export function behaviourOf({ usernames }: UserRow): Bot | undefined {
  return BOTS[usernames[0]?.name ?? ''];
}
