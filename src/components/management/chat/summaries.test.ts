/*
 * Checks the text that countPermissions returns for a table of forbidden rights, covering groups
 * with and without topics, merged rights and rights that are not loaded.
 */
import { expect, test } from 'vitest';
import type { AppChatBannedRights } from '../../../shared/types';
import { countPermissions } from './summaries';

/**
 * These nine rights lower the count by eight, since stickers and GIFs share one place: 13 - 8 = 5.
 */
const allMedia: AppChatBannedRights = {
  sendPolls: true,
  sendPhotos: true,
  sendVideos: true,
  sendRoundvideos: true,
  sendAudios: true,
  sendVoices: true,
  sendDocs: true,
  sendStickers: true,
  sendGifs: true,
};

// sendPlain is not a counted right, so forbidding text and links takes away one place and gives
// 12/13.
test.each<[string, AppChatBannedRights | undefined, boolean, string]>([
  ['nothing is forbidden', {}, false, '13/13'],
  ['nothing is forbidden in a forum', {}, true, '14/14'],
  ['text and links are forbidden', { sendPlain: true, embedLinks: true }, false, '12/13'],
  ['all messages are forbidden', { ...allMedia, sendMessages: true, embedLinks: true }, false, '3/13'],
  ['all media are forbidden', allMedia, false, '5/13'],
  ['forbidden GIFs count as forbidden stickers', { sendGifs: true }, false, '12/13'],
  ['the permissions are not loaded yet', undefined, true, '0/14'],
])('permissions are counted: %s', (_what, bannedRights, isForum, expected) => {
  expect(countPermissions(bannedRights, isForum)).toBe(expected);
});
