import { expect, test } from 'vitest';
import { makeMessage, makeUser } from '../../../test/makers';
import type { AppMessageAction } from '../../shared/types';
import { getActionMessagePlainText } from './actionMessageText';

const ann = makeUser({ id: '1', firstName: 'Ann' });
const bob = makeUser({ id: '2', firstName: 'Bob %message%' });

const TEXTS: Record<string, string> = {
  'Chat.Service.Group.UpdatedPinnedMessage1': '%action_origin% pinned "%message%"',
  'Message.PinnedGenericMessage': '%action_origin% pinned a message',
  ActionUserScoredInGame: 'un1 scored %score% in un2',
  ActionGiftInbound: '**un1** sent you a gift for **un2**',
};

test.each<[string, Partial<AppMessageAction>, string]>([
  [
    'values stand where the language puts them, and nothing is looked for in them',
    { text: '%target_user% was invited by %action_origin%' },
    'Bob %message% was invited by Ann',
  ],
  ['a pinned message that is not there', { text: 'Chat.Service.Group.UpdatedPinnedMessage1' }, 'Ann pinned a message'],
  ['a score of nothing', { text: 'ActionUserScoredInGame', score: 0 }, 'Ann scored 0 in a message'],
  [
    'a gift paid in another currency',
    {
      text: 'ActionGiftInbound',
      amount: 1250,
      currency: 'USD',
      giftCryptoInfo: { amount: '5', currency: 'TON' },
    },
    'Ann sent you a gift for 5 TON (~$12.50)',
  ],
])('%s', (_, action, expected) => {
  const message = makeMessage({ content: { action: { type: 'other', text: '', ...action } } });
  const context = { message, actionOriginUser: ann, targetUsers: [bob] };
  expect(getActionMessagePlainText((key) => TEXTS[key] ?? key, context)).toBe(expected);
});
