/*
 * Checks how photos and documents of the protocol become the app's records: previews, file names,
 * videos, stickers and sticker sets. The protocol objects below are shared by the tests, and each
 * test adds the attributes that decide what kind of file a document is. Two pieces of state
 * outlast a test, the record store and the flag for WebM support, so both are set again around
 * each one.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { makeProtocolDocument, makeProtocolPhoto } from '../../../../test/protocolObjects';
import { Api } from '../../kordex';
import { localDb, refillLocalDb } from '../localDb';
import { storeIsWebmSupported } from '../platform';
import {
  toAppAudio,
  toAppCoveredStickerSet,
  toAppDocument,
  toAppPathThumbnail,
  toAppPhoto,
  toAppSticker,
  toAppStrippedThumbnail,
  toAppVideo,
} from './media';

const stripped = new Api.PhotoStrippedSize({ type: 'i', bytes: new Uint8Array([1, 40, 30, 9]) });
const photoSize = new Api.PhotoSize({ type: 'm', w: 320, h: 200, size: 500 });
/**
 * The outline decodes to "M-1,2Az": 0x41 is 65 and gives "-1", 0x82 is 130 and gives ",2", and
 * 0xc0 is 192 and gives the first character of the table. M and z are added around them.
 */
const pathSize = new Api.PhotoPathSize({ type: 'j', bytes: new Uint8Array([0x41, 0x82, 0xc0]) });
/**
 * The bytes are the letters "abc", which are "YWJj" in base64. The sticker test below looks for
 * that text.
 */
const cachedSize = new Api.PhotoCachedSize({ type: 's', w: 90, h: 80, bytes: new Uint8Array([97, 98, 99]) });
const videoAttribute = new Api.DocumentAttributeVideo({ duration: 3, w: 640, h: 360 });
const stickerAttribute = new Api.DocumentAttributeSticker({
  alt: '🦆',
  stickerset: new Api.InputStickerSetID({ id: 1n, accessHash: 2n }),
});

// Some tests switch the support off and don't switch it back, so it's set before each test.
beforeEach(() => storeIsWebmSupported(true));
afterEach(() => refillLocalDb());

describe('previews', () => {
  // The stripped picture has no usable size of its own in the record: it takes 320 × 200 from the
  // photo size beside it, or 100 × 100 when it's alone. Without a stripped picture there is no
  // thumbnail, even if other sizes are listed.
  test('a stripped picture stands for the largest listed size, or for a square', () => {
    expect(toAppStrippedThumbnail([stripped])).toMatchObject({ width: 100, height: 100 });
    const thumbnail = toAppStrippedThumbnail([stripped, photoSize])!;
    expect(thumbnail).toMatchObject({ width: 320, height: 200 });
    // A JPEG file begins with ff d8 ff.
    expect(thumbnail.dataUri).toMatch(/^data:image\/jpeg;base64,\/9j\//);
    expect(toAppStrippedThumbnail([photoSize])).toBeUndefined();
  });

  test('an outline becomes a drawing', () => {
    const { dataUri, width } = toAppPathThumbnail(pathSize, { w: 512, h: 256 });
    expect(width).toBe(512);
    expect(dataUri).toMatch(/^data:image\/svg\+xml;utf8,<\?xml /);
    expect(dataUri).toContain('viewBox="0 0 512 256"');
    expect(dataUri).toContain('d="M-1,2Az"');
  });
});

// The markup entry has neither width nor file, so the list must skip it. The photo without
// videoSizes leaves isVideo undefined, not false.
test('a profile photo that moves keeps its films, without those drawn from an emoji', () => {
  const film = new Api.VideoSize({ type: 'u', w: 640, h: 640, size: 100, videoStartTs: 0.5 });
  const markup = new Api.VideoSizeEmojiMarkup({ emojiId: 1n, backgroundColors: [] });
  expect(toAppPhoto(makeProtocolPhoto({ videoSizes: [markup, film] }))).toMatchObject({
    id: '55',
    sizes: [{ width: 800, height: 600, type: 'x' }],
    isVideo: true,
    videoSizes: [{ type: 'u', width: 640, height: 640, size: 100, videoStartTs: 0.5 }],
  });
  expect(toAppPhoto(makeProtocolPhoto()).isVideo).toBeUndefined();
});

describe('files', () => {
  // The protocol sends missing tags as empty strings. As undefined, they let the app fall back to
  // another name.
  test('a song whose tags are empty goes by the name of its file', () => {
    const attributes = [new Api.DocumentAttributeAudio({ duration: 9, title: '', performer: '' })];
    expect(toAppAudio(makeProtocolDocument({ attributes }))).toMatchObject({ title: undefined, performer: undefined });
  });

  // The sizes differ on purpose: 320 × 200 belongs to the preview, 640 × 360 to the video
  // attribute. This shows which of them a record took. Names such as file77.pdf are built from the
  // document's id and MIME type when no name is given.
  test.each([
    ['a plain file', {}, { fileName: 'file77.pdf' }],
    [
      'a film sent as a file, without a video attribute',
      { mimeType: 'video/mp4', thumbs: [photoSize] },
      { fileName: 'file77.mp4', mediaType: 'video', mediaSize: { width: 320, height: 200 } },
    ],
    [
      'a GIF with its own proportions',
      { mimeType: 'video/mp4', thumbs: [photoSize], attributes: [videoAttribute] },
      { mediaType: 'video', mediaSize: { width: 640, height: 360 } },
    ],
    [
      'a named file with an outline',
      { thumbs: [pathSize, photoSize], attributes: [new Api.DocumentAttributeFilename({ fileName: 'a.pdf' })] },
      { fileName: 'a.pdf', thumbnail: expect.objectContaining({ width: 320, height: 200 }) },
    ],
    [
      'a program whose name reads as "a.exe.pdf"',
      { attributes: [new Api.DocumentAttributeFilename({ fileName: 'a.\u202Efdp.exe' })] },
      { fileName: 'a.fdp.exe' },
    ],
  ])('%s', (_, fields, expected) => {
    const document = toAppDocument(makeProtocolDocument(fields));
    expect(document).toMatchObject(expected);
    // toMatchObject ignores fields that a case doesn't list. This line makes sure that the files
    // without an expected mediaType really have none.
    expect(document?.mediaType).toBe('mediaType' in expected ? expected.mediaType : undefined);
  });

  // The MIME type "video/html" would give the unnamed file the ending .html, so .mp4 is added to
  // it as it is to boats.exe. The ending .MOV is accepted in capitals and stays.
  test('a video is saved with the ending of one, whatever name its sender gave it', () => {
    const names = ['boats.exe', 'boats.MOV', undefined].map((fileName) => {
      const attributes = [videoAttribute, ...(fileName ? [new Api.DocumentAttributeFilename({ fileName })] : [])];
      return toAppVideo(makeProtocolDocument({ mimeType: 'video/html', attributes }))?.fileName;
    });
    expect(names).toEqual(['boats.exe.mp4', 'boats.MOV', 'video77.html.mp4']);
  });

  test('a WebM film is a video only where it can be played', () => {
    const film = makeProtocolDocument({ mimeType: 'video/webm', attributes: [videoAttribute] });
    expect(toAppVideo(film)).toMatchObject({ fileName: 'video77.webm', size: 1000, isGif: false });
    storeIsWebmSupported(false);
    expect(toAppVideo(film)).toBeUndefined();
    // An MP4 file isn't affected by the WebM flag. It's refused here because it has no video
    // attribute.
    expect(toAppVideo(makeProtocolDocument({ mimeType: 'video/mp4' }))).toBeUndefined();
  });
});

describe('stickers', () => {
  // The free flag is read from custom emoji alone. The empty sticker set has neither id nor short
  // name and is therefore reported as missing.
  test('a custom emoji without the free flag costs premium, a plain sticker never does', () => {
    const customEmoji = new Api.DocumentAttributeCustomEmoji({
      alt: '🦆',
      stickerset: new Api.InputStickerSetEmpty(),
      textColor: true,
    });
    expect(toAppSticker(makeProtocolDocument({ attributes: [customEmoji] }))).toMatchObject({
      isCustomEmoji: true,
      isFree: false,
      shouldUseTextColor: true,
      stickerSetInfo: { isMissing: true },
    });
    expect(toAppSticker(makeProtocolDocument({ attributes: [stickerAttribute] }))).toMatchObject({
      emoji: '🦆',
      isCustomEmoji: false,
      isFree: true,
      stickerSetInfo: { id: '1', accessHash: '2' },
    });
  });

  test('a video sticker is dropped only where neither film nor still picture can be shown', () => {
    storeIsWebmSupported(false);
    const film = { mimeType: 'video/webm', attributes: [stickerAttribute] };
    // The same film is refused without a picture and accepted with one. The cached picture then
    // gives both the thumbnail and the size of the sticker.
    expect(toAppSticker(makeProtocolDocument(film))).toBeUndefined();
    expect(toAppSticker(makeProtocolDocument({ ...film, thumbs: [cachedSize] }))).toMatchObject({
      isVideo: true,
      width: 90,
      thumbnail: { dataUri: 'data:image/webp;base64,YWJj', width: 90, height: 80 },
    });
  });

  test('the full-screen effect is not offered when the sender had no premium', () => {
    const effect = new Api.VideoSize({ type: 'f', w: 512, h: 512, size: 1 });
    const document = makeProtocolDocument({ attributes: [stickerAttribute], videoThumbs: [effect] });
    expect(toAppSticker(document)?.hasEffect).toBe(true);
    expect(toAppSticker(document, true)?.hasEffect).toBe(false);
  });

  // Document 2 has no sticker attribute, so it isn't stored. The pack still names it, but finds no
  // record of it and lists sticker 1 alone.
  test('a full set lists its stickers by emoji and keeps their documents', () => {
    const sticker = makeProtocolDocument({ id: 1n, attributes: [stickerAttribute] });
    const set = toAppCoveredStickerSet(
      new Api.StickerSetFullCovered({
        set: new Api.StickerSet({ id: 3n, accessHash: 4n, title: 'Ducks', shortName: 'ducks', count: 1 }),
        packs: [new Api.StickerPack({ emoticon: '🦆', documents: [1n, 2n] })],
        documents: [sticker, makeProtocolDocument({ id: 2n })],
      }),
    );
    expect(set.stickers?.map(({ id }) => id)).toEqual(['1']);
    expect(set.packs?.['🦆']?.map(({ id }) => id)).toEqual(['1']);
    // toBe asks for the same object: the store must keep the protocol's document itself, not the
    // app's record of it.
    expect(localDb.documents['1']).toBe(sticker);
    expect(localDb.documents['2']).toBeUndefined();
  });
});
