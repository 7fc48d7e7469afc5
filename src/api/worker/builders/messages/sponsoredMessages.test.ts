/*
 * Checks that a sponsored message with an invite takes its title from the invited chat and has no
 * chatId.
 */
import { expect, test } from 'vitest';
import { Api } from '../../../kordex';
import { toAppSponsoredMessage } from './sponsoredMessages';

test('a sponsored message leads to a chat by its invite', () => {
  const chatInvite = new Api.ChatInviteAlready({
    chat: new Api.Chat({ id: 5n, title: 'Pond', photo: new Api.ChatPhotoEmpty() }),
  });
  const sponsored = new Api.SponsoredMessage({
    randomId: new Uint8Array([1, 200]),
    message: 'Come in',
    chatInvite,
    chatInviteHash: 'abc',
    showPeerPhoto: true,
  });
  // Byte 200 is 0xC8, so randomId pins one character per byte. The expiry depends on the real
  // clock and is checked by type only.
  expect(toAppSponsoredMessage(sponsored)).toEqual({
    randomId: '\u0001\u00c8',
    isBot: false,
    text: { text: 'Come in' },
    expiresAt: expect.any(Number),
    isAvatarShown: true,
    chatInviteHash: 'abc',
    chatInviteTitle: 'Pond',
  });
});
