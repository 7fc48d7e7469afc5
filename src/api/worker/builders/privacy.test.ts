/*
 * Checks how a list of privacy rules is reduced to one visibility and four lists of exceptions,
 * including how bare chat ids are told apart.
 */
import { afterEach, expect, test } from 'vitest';
import { Api } from '../../kordex';
import { addEntitiesToLocalDb, refillLocalDb } from '../localDb';
import { toAppPrivacyRules } from './privacy';

// The last test stores a group, which must not be known to another test.
afterEach(() => refillLocalDb());

test('the first rule on everybody decides, exceptions stand beside it', () => {
  expect(
    toAppPrivacyRules([
      new Api.PrivacyValueDisallowAll(),
      new Api.PrivacyValueAllowContacts(),
      new Api.PrivacyValueDisallowUsers({ users: [3n] }),
    ]),
  ).toEqual({ visibility: 'nobody', allowUserIds: [], allowChatIds: [], blockUserIds: ['3'], blockChatIds: [] });
});

test('exceptions alone leave the visibility open', () => {
  expect(toAppPrivacyRules([new Api.PrivacyValueAllowUsers({ users: [1n, 2n] })])).toMatchObject({
    visibility: 'nobody',
    isUnspecified: true,
    allowUserIds: ['1', '2'],
  });
});

test('a bare chat id is a basic group when that group is known', () => {
  addEntitiesToLocalDb([new Api.Chat({ id: 55n, title: 'Pond', photo: new Api.ChatPhotoEmpty() })]);
  const rules = [new Api.PrivacyValueAllowChatParticipants({ chats: [55n, 56n] })];
  // Group 55 was stored above, so it gets the basic group form. Nothing is stored for 56, so it is
  // treated as a channel.
  expect(toAppPrivacyRules(rules).allowChatIds).toEqual(['-55', '-10056']);
});
