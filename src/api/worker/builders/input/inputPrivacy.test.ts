/*
 * Checks the privacy rules built from the app's settings: exceptions come first, the general rule
 * last, and some settings add no general rule.
 */
import { expect, test } from 'vitest';
import type { AppInputPrivacyRules } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toInputPrivacyRules } from './inputPrivacy';

const users = [new Api.InputUser({ userId: 5n, accessHash: 6n })];
const user = { id: '5', accessHash: '6' };

test.each<[string, Partial<AppInputPrivacyRules>, Api.TypeInputPrivacyRule[]]>([
  [
    'contacts, with exceptions',
    {
      visibility: 'contacts',
      allowedUsers: [user],
      blockedChats: [
        { id: '-55', type: 'chatTypeBasicGroup' },
        { id: '-1001234567890', type: 'chatTypeSuperGroup' },
      ],
    },
    [
      new Api.InputPrivacyValueAllowUsers({ users }),
      new Api.InputPrivacyValueDisallowChatParticipants({ chats: [55n, 1234567890n] }),
      new Api.InputPrivacyValueAllowContacts(),
    ],
  ],
  ['nothing said', { isUnspecified: true }, []],
  [
    'close friends but one',
    { visibility: 'closeFriends', blockedUsers: [user] },
    [new Api.InputPrivacyValueDisallowUsers({ users })],
  ],
])('%s', (_, rules, expected) => {
  // The converter reads the length of all four lists, so each must exist. A case's own fields are
  // spread last and win over these defaults. The case 'nothing said' keeps 'nobody', which
  // isUnspecified must then suppress.
  const none = { allowedUsers: [], allowedChats: [], blockedUsers: [], blockedChats: [] };
  expect(toInputPrivacyRules({ visibility: 'nobody', ...none, ...rules })).toStrictEqual(expected);
});
