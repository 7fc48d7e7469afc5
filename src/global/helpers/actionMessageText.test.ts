/*
 * Checks the plain text of service messages, with a small table of texts in place of the real
 * translations. The cases of the table share one assertion, with Ann as the origin and Bob as the
 * target, and give just the fields of the action that matter to them. The last test covers how
 * several names are joined in two languages.
 */
import { expect, test } from 'vitest';
import { makeMessage, makeUser } from '../../../test/makers';
import type { AppMessageAction } from '../../shared/types';
import { getActionMessagePlainText } from './actionMessageText';

const ann = makeUser({ id: '1', firstName: 'Ann' });
/**
 * The name contains a placeholder, so a second search through inserted values would show up as "a
 * message" in the result.
 */
const bob = makeUser({ id: '2', firstName: 'Bob %message%' });

const TEXTS: Record<string, string> = {
  'Chat.Service.Group.UpdatedPinnedMessage1': '%action_origin% pinned "%message%"',
  'Message.PinnedGenericMessage': '%action_origin% pinned a message',
  'Notification.ChangedGroupName': '%@ renamed the group to "%@"',
  ActionUserScoredInGame: 'un1 scored %score% in un2',
  CallMessageOutgoing: 'Outgoing Call',
  CallMessageWithDuration: '%@ (%@)',
  Seconds: '%@ s',
  ActionGiftInbound: '**un1** sent you a gift for **un2**',
};

/**
 * Each value takes the next "%@" in the text. A key that isn't in `TEXTS` is returned as it is, so
 * a case can give its template directly, and "User" or "a message" come out unchanged.
 */
const translate = (key: string, values: unknown = []) =>
  [values].flat().reduce<string>((text, value) => text.replace('%@', String(value)), TEXTS[key] ?? key);

// No row has a target message, so a "%message%" in the template becomes "a message". In the gift,
// 1250 is an amount in cents, hence $12.50.
test.each<[string, Partial<AppMessageAction>, string]>([
  [
    'values are placed as in the language, and not searched for placeholders',
    { text: '%target_user% was invited by %action_origin%' },
    'Bob %message% was invited by Ann',
  ],
  [
    'titles are not searched for placeholders',
    { text: 'Notification.ChangedGroupName', translationValues: ['%action_origin%', '100% %message%s'] },
    'Ann renamed the group to "100% %message%s"',
  ],
  ["a pinned message that isn't loaded", { text: 'Chat.Service.Group.UpdatedPinnedMessage1' }, 'Ann pinned a message'],
  ['a score of 0', { text: 'ActionUserScoredInGame', score: 0 }, 'Ann scored 0 in a message'],
  [
    'the length of a call',
    { text: 'CallMessageOutgoing', phoneCall: { isOutgoing: true, duration: 7 } },
    'Outgoing Call (7 s)',
  ],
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
  expect(getActionMessagePlainText(translate, context)).toBe(expected);
});

test('several people are listed as in the language of the reader', () => {
  const targetUsers = [ann, makeUser({ firstName: '' }), bob];
  const message = makeMessage({ content: { action: { type: 'other', text: 'Welcome, %target_user%' } } });
  const inPolish = Object.assign((key: string) => key, { code: 'pl' });
  // `translate` has no `code` here, so the list follows en-US, with a comma before "and".
  expect(getActionMessagePlainText(translate, { message, targetUsers })).toBe('Welcome, Ann, User, and Bob %message%');
  expect(getActionMessagePlainText(inPolish, { message, targetUsers })).toBe('Welcome, Ann, User i Bob %message%');
});
