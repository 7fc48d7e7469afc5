/*
 * Finds the behaviour that belongs to an account by looking up its first username in a fixed
 * table. Further usernames don't count, and an account whose name isn't listed gets undefined, so
 * callers must expect that.
 */
import type { UserRow } from '../world/types';
import { ferryBot, marketBot, tableBot } from './appBots';
import type { Bot } from './bot';
import { deskBot } from './deskBot';
import { gifBot } from './gifBot';
import { premiumBot } from './premiumBot';
import { shelfBot } from './shelfBot';
import { weatherBot } from './weatherBot';

const BOTS: Partial<Record<string, Bot>> = {
  deskbot: deskBot,
  ferrybot: ferryBot,
  gif: gifBot,
  marketbot: marketBot,
  premiumbot: premiumBot,
  shelfbot: shelfBot,
  shopbot: { answer: () => ({ text: 'Everything we have stands above. Just press a price.' }) },
  tablebot: tableBot,
  weatherbot: weatherBot,
};

export function behaviourOf({ usernames }: UserRow): Bot | undefined {
  return BOTS[usernames[0]?.name ?? ''];
}
