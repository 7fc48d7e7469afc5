import { expect, test } from 'vitest';
import type { AppChatBannedRights } from '../../../shared/types';
import { countPermissions } from './summaries';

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

test.each<[string, AppChatBannedRights | undefined, boolean, string]>([
  ['nothing is forbidden', {}, false, '13/13'],
  ['nor in a forum', {}, true, '14/14'],
  ['no text, and so no links', { sendPlain: true, embedLinks: true }, false, '12/13'],
  ['nothing to send', { ...allMedia, sendMessages: true, embedLinks: true }, false, '3/13'],
  ['text and links alone', allMedia, false, '5/13'],
  ['GIFs take stickers with them', { sendGifs: true }, false, '12/13'],
  ['nothing is known yet', undefined, true, '0/14'],
])('permissions are counted: %s', (_what, bannedRights, isForum, expected) => {
  expect(countPermissions(bannedRights, isForum)).toBe(expected);
});
