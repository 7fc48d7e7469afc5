/*
 * Checks how protocol media, formatted text, polls and web pages become parts of an app message.
 * Several cases compare only the names of the filled fields, since the kind of media decides where
 * its content goes. The last test also looks into the local database, which is filled as a side
 * effect of building a web page.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { makeProtocolDocument, makeProtocolPhoto } from '../../../../../test/protocolObjects';
import { Api } from '../../../kordex';
import { localDb } from '../../localDb';
import { storeIsWebmSupported } from '../../platform';
import { toAppFormattedText } from '../formattedText';
import { toAppMediaContent, toAppMessageContent, toAppPoll, toAppWebPage } from './messageContent';

const geo = new Api.GeoPoint({ long: 1.5, lat: 2.5, accessHash: 3n });
const stickerAttribute = new Api.DocumentAttributeSticker({ alt: '🦆', stickerset: new Api.InputStickerSetEmpty() });

function makeFile(mimeType: string, ...attributes: Api.TypeDocumentAttribute[]) {
  return new Api.MessageMediaDocument({ document: makeProtocolDocument({ mimeType, attributes }) });
}

/**
 * There is no sticker attribute here, only a file name and a size of 512 by 512. The duration is
 * the sole difference between the cases that use it: 3 seconds give a sticker, 4 a film.
 */
function makeWebmFile(duration: number) {
  const fileName = new Api.DocumentAttributeFilename({ fileName: 'screen.webm' });
  return makeFile('video/webm', fileName, new Api.DocumentAttributeVideo({ duration, w: 512, h: 512 }));
}

function makeFilm(isRound: boolean) {
  return makeFile('video/mp4', new Api.DocumentAttributeVideo({ duration: 1, w: 10, h: 10, roundMessage: isRound }));
}

// The platform's support is module state, so it is set for each test instead of relying on a
// default or on the order of tests.
beforeEach(() => storeIsWebmSupported(true));

test('entities keep the fields of their kind, and an empty list stays a list', () => {
  // The id of the emoji is 2^53 + 1, the first whole number that a JavaScript number can't hold.
  // It survives only if the bigint goes straight to a string.
  expect(
    toAppFormattedText('text', [
      new Api.MessageEntityBold({ offset: 0, length: 1 }),
      new Api.MessageEntityMentionName({ offset: 1, length: 1, userId: 42n }),
      new Api.MessageEntityCustomEmoji({ offset: 2, length: 2, documentId: 9007199254740993n }),
    ]).entities,
  ).toEqual([
    { type: 'MessageEntityBold', offset: 0, length: 1 },
    { type: 'MessageEntityMentionName', offset: 1, length: 1, userId: '42' },
    { type: 'MessageEntityCustomEmoji', offset: 2, length: 2, documentId: '9007199254740993' },
  ]);
  expect(toAppFormattedText('text', [])).toEqual({ text: 'text', entities: [] });
  // Without a list, entities stays unset, which differs from the empty list above.
  expect(toAppFormattedText('text')).toEqual({ text: 'text' });
});

describe('the kind of a file decides which field contains it', () => {
  test.each([
    ['video sticker', 'sticker', makeFile('video/webm', stickerAttribute)],
    ['video sticker sent as a file', 'sticker', makeWebmFile(3)],
    ['film in the format of stickers', 'video', makeWebmFile(4)],
    ['film', 'video', makeFilm(false)],
    ['film without its attribute', 'document', makeFile('video/mp4')],
    ['song', 'audio', makeFile('audio/mpeg', new Api.DocumentAttributeAudio({ duration: 9 }))],
    ['voice note', 'voice', makeFile('audio/ogg', new Api.DocumentAttributeAudio({ duration: 9, voice: true }))],
    ['any other file', 'document', makeFile('text/plain')],
  ])('%s: %s', (_, part, media) => {
    // All keys are compared, so the media must fill exactly one field. Even a second key with the
    // value undefined would fail.
    expect(Object.keys(toAppMediaContent(media)!)).toEqual([part]);
  });
});

describe('text beside media', () => {
  // In the first case the photo has a lifetime, so only the caption remains. In the second, the
  // result is empty although the message has a text.
  test.each([
    [
      'a photo that destroys itself leaves its caption',
      new Api.MessageMediaPhoto({
        photo: makeProtocolPhoto(),
        ttlSeconds: 5,
      }),
      ['text'],
    ],
    ['media of a later version hides the text too', new Api.MessageMediaUnsupported(), []],
    ['a round film has no caption', makeFilm(true), ['video']],
    ['a film keeps its caption', makeFilm(false), ['video', 'text']],
  ])('%s', (_, media, parts) => {
    // The text is the same in each case, so the differences come from the media alone. The order
    // counts too: 'video' has to be set before 'text'.
    expect(Object.keys(toAppMessageContent({ message: 'Hello', media }))).toEqual(parts);
  });
});

test('bought media stands in place of its invoice, unbought media is a preview', () => {
  const invoice = { title: 'Photo', description: 'Of a duck', currency: 'EUR', totalAmount: 1250n };
  const bought = new Api.MessageExtendedMedia({ media: new Api.MessageMediaPhoto({ photo: makeProtocolPhoto() }) });
  // The photo must sit in its own field, just as if it had been sent without an invoice.
  expect(toAppMediaContent(new Api.MessageMediaInvoice({ ...invoice, extendedMedia: bought }))).toHaveProperty('photo');

  const preview = new Api.MessageExtendedMediaPreview({ w: 300, h: 200 });
  // The preview keeps its size under the app's names, and the total changes from the bigint 1250n
  // to the number 1250.
  expect(toAppMediaContent(new Api.MessageMediaInvoice({ ...invoice, extendedMedia: preview }))).toMatchObject({
    invoice: { amount: 1250, extendedMedia: { width: 300, height: 200 } },
  });
});

test("the picture of an invoice is shown only if the messenger's server passes it on", () => {
  const file = { url: 'https://shop.example/duck.png', size: 9, mimeType: 'image/png', attributes: [] };
  const invoice = { title: 'Duck', description: '', currency: 'EUR', totalAmount: 1250n };
  // The assertions expect the invoice to exist even when its picture is left out, so a missing
  // invoice would throw here.
  const getPhoto = (photo: Api.TypeWebDocument) =>
    toAppMediaContent(new Api.MessageMediaInvoice({ ...invoice, photo }))!.invoice!.photo;
  // Both documents share the same file fields and differ in their class and access hash, so the
  // address alone can't decide.
  expect(getPhoto(new Api.WebDocument({ ...file, accessHash: 1n }))).toMatchObject({ url: file.url });
  expect(getPhoto(new Api.WebDocumentNoProxy(file))).toBeUndefined();
});

test('a place without coordinates is left out', () => {
  const venue = { title: 'Pond', address: 'Park 1', provider: 'map', venueId: 'v', venueType: 'park' };
  // The access hash is a bigint in the protocol and has to arrive as a string.
  expect(toAppMediaContent(new Api.MessageMediaVenue({ ...venue, geo }))).toMatchObject({
    location: { type: 'venue', title: 'Pond', geo: { accessHash: '3' } },
  });
  // The title and address are still known here, yet without a point the whole location is dropped.
  expect(toAppMediaContent(new Api.MessageMediaVenue({ ...venue, geo: new Api.GeoPointEmpty() }))).toBeUndefined();
});

test('the options of a poll travel as one character per byte', () => {
  // The bytes 0x30 and 0x31 are '0' and '1', but 0xff never occurs in valid UTF-8. Decoding the
  // option as UTF-8 would lose that byte, while one character per byte can be turned back exactly.
  const answer = new Api.PollAnswer({ text: 'Yes', option: new Uint8Array([0x30, 0x31, 0xff]) });
  const poll = new Api.Poll({ id: 5n, question: 'Ducks?', answers: [answer] });
  expect(toAppPoll(poll, new Api.PollResults({ recentVoters: [new Api.PeerUser({ userId: 8n })] }))).toMatchObject({
    id: '5',
    summary: { answers: [{ text: 'Yes', option: '01\u00ff' }] },
    results: { recentVoterIds: ['8'] },
  });
});

test('a linked story keeps a way to renew its files', () => {
  const photo = makeProtocolPhoto({ id: 91n });
  const story = new Api.StoryItem({ id: 6, media: new Api.MessageMediaPhoto({ photo }) });
  const attribute = new Api.WebPageAttributeStory({ peer: new Api.PeerUser({ userId: 8n }), id: 6, story });
  const webpage = new Api.WebPage({
    id: 1n,
    url: 'https://a.example',
    displayUrl: 'a.example',
    attributes: [attribute],
  });
  // The web page only refers to the story by its id and peer, and the story's media isn't part of
  // it.
  expect(toAppWebPage(new Api.MessageMediaWebPage({ webpage }))?.story).toEqual({ id: 6, peerId: '8' });
  // The stored photo remembers which story it came from. This is checked separately, since the
  // result above doesn't show it.
  expect(localDb.photos['91']?.storyData).toEqual({ id: 6, peerId: '8' });
});
