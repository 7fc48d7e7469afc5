/*
 * Checks which hash and which format mediaHash.ts chooses for a message and a target. A table
 * covers the kinds of content, and separate tests cover the addresses for Safari and the choice
 * between streaming and downloading. The browser flags come from a mocked framework module that
 * reads a shared object, so a test can switch a flag while it runs.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { makeMessage } from '../../../test/makers';
import { ApiMediaFormat } from '../../shared/constants';
import type { AppMessageContent } from '../../shared/types';
import { getMessageMediaFormat, getMessageMediaHash, type MediaTarget } from './mediaHash';

/**
 * Calls to vi.mock are moved above the imports, so the object they use must be hoisted too.
 */
const environment = vi.hoisted(() => ({ BROWSER_IS_SAFARI: false, PROGRESSIVE_MEDIA_SUPPORTED: true }));
vi.mock('../../framework', async (importOriginal) => {
  const original = await importOriginal<object>();
  // The getters read the flags anew on each access. Plain values would be fixed when the mock is
  // created, and a later change in a test would have no effect. The rest of the module stays real.
  return Object.defineProperties(
    { ...original },
    {
      BROWSER_IS_SAFARI: { get: () => environment.BROWSER_IS_SAFARI },
      PROGRESSIVE_MEDIA_SUPPORTED: { get: () => environment.PROGRESSIVE_MEDIA_SUPPORTED },
    },
  );
});

beforeEach(() => {
  // Resets the flag that the Safari test sets, so that the order of the tests does not matter.
  environment.BROWSER_IS_SAFARI = false;
});

const file = { size: 1000, fileName: 'f' };
/**
 * With no sizes to choose from, the hash contains the wanted size itself, such as z for 'full'.
 */
const photo = { id: '7', sizes: [] };
const thumbnailSizes = [{ type: 'm', width: 320, height: 200 }];
const smallPhoto = { id: '7', sizes: [...thumbnailSizes, { type: 'x', width: 800, height: 500 }] };
const video = { ...file, id: '99', mimeType: 'video/mp4', duration: 1 };
const document = { ...file, id: '5', mimeType: 'image/png' };
const thumbnail = { width: 1, height: 1, dataUri: 'data:' };
/**
 * The cast allows a sticker with few fields. Its hash needs only the id.
 */
const sticker = { id: '3', stickerSetInfo: { isMissing: true } } as NonNullable<AppMessageContent['sticker']>;
/**
 * The message key for id 15 in the chat that makeMessage uses by default. Media ids and parameters
 * are appended to it.
 */
const BASE = 'msg-1001234567890-15';

test.each<[string, AppMessageContent, MediaTarget, string | undefined]>([
  ['a photo', { photo }, 'full', `${BASE}:7?size=z`],
  ['a small photo, whose largest file the chat shows already', { photo: smallPhoto }, 'full', `${BASE}:7?size=x`],
  ['a photo from this device', { photo: { ...photo, blobUrl: 'blob:' } }, 'inline', undefined],
  ['a photo from this device in the chat list', { photo: { ...photo, blobUrl: 'blob:' } }, 'micro', 'blob:'],
  ['a video that is being sent', { video: { ...video, id: 'temp', blobUrl: 'blob:' } }, 'preview', undefined],
  ['a photo sent as a file', { document: { ...document, mediaType: 'photo' } }, 'full', `${BASE}:5`],
  ['a video', { video }, 'inline', `${BASE}:99`],
  ['a video', { video }, 'download', `${BASE}:99?download`],
  ['a video with a single preview', { video: { ...video, thumbnailSizes } }, 'preview', `${BASE}:99?size=m`],
  ['a web page with a video', { webPage: { id: 1, url: '', displayUrl: '', photo, video } }, 'inline', `${BASE}:99`],
  ['a sticker', { sticker }, 'micro', undefined],
  ['a sticker', { sticker }, 'pictogram', `${BASE}:3?size=m`],
  ['a sticker', { sticker }, 'inline', `${BASE}:3`],
  ['a file without a preview', { document }, 'preview', undefined],
  ['a file with a preview', { document: { ...document, thumbnail } }, 'preview', `${BASE}:5?size=m`],
  ['media without an id', { photo: { ...photo, id: '' } }, 'preview', `${BASE}?size=x`],
  ['text', {}, 'preview', undefined],
])('the media hash of %s', (_, content, target, expected) => {
  expect(getMessageMediaHash(makeMessage({ id: 15, content }), target)).toBe(expected);
});

test('addresses of streams contain the size and type for Safari', () => {
  environment.BROWSER_IS_SAFARI = true;
  expect(getMessageMediaHash(makeMessage({ id: 15, content: { video } }), 'inline')).toBe(
    `${BASE}:99?fileSize=1000&mimeType=video/mp4`,
  );
});

test('videos are streamed for playing and downloaded for saving', () => {
  const message = makeMessage({ content: { video } });
  expect(getMessageMediaFormat(message, 'inline')).toBe(ApiMediaFormat.Progressive);
  expect(getMessageMediaFormat(message, 'preview')).toBe(ApiMediaFormat.BlobUrl);
  expect(getMessageMediaFormat(message, 'download')).toBe(ApiMediaFormat.BlobUrl);
  // 2 ** 32 bytes must exceed MAX_BUFFER_BYTES for this case to reach the branch for large files.
  const large = makeMessage({ content: { video: { ...video, size: 2 ** 32 } } });
  expect(getMessageMediaFormat(large, 'download')).toBe(ApiMediaFormat.DownloadUrl);
});
