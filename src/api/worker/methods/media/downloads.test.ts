/*
 * Checks `downloadMedia` from the address that the page asks for to the bytes it receives. A mock
 * client stands in for the server, and a stubbed `caches` records what is written to the disk. The
 * tests cover which client method and type belong to an address, what is cached, and how an
 * expired file reference is renewed. They share `localDb`, the mocks and `cachedKeys`, which the
 * hooks fill before and reset after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeProtocolChannel, makeProtocolDocument, makeProtocolPhoto } from '../../../../../test/protocolObjects';
import { ApiMediaFormat } from '../../../../shared/constants';
import { Api, type ParlevoxClient } from '../../../kordex';
import { setClient } from '../../client';
import { addEntitiesToLocalDb, addMessageToLocalDb, addPhotoToLocalDb, localDb, refillLocalDb } from '../../localDb';
import { downloadMedia } from './downloads';

const { BlobUrl, DownloadUrl, Progressive } = ApiMediaFormat;
const png = Uint8Array.of(0x89, 0x50, 0x4e, 0x47);
const client = {
  invoke: vi.fn(),
  downloadMedia: vi.fn(),
  downloadProfilePhoto: vi.fn(),
  downloadStickerSetThumb: vi.fn(),
  downloadStaticMap: vi.fn(),
};
/**
 * Each entry is the name of a cache and the last part of the address, such as "pv-media
 * document7".
 */
const cachedKeys: string[] = [];
const storedCopy = new Blob(['stored'], { type: 'image/jpeg' });

beforeEach(() => {
  // Only the address of photo 9 in size x has a stored copy. Other lookups miss, so those
  // downloads reach the client.
  const open = async (name: string) => ({
    put: async (address: string) => void cachedKeys.push(`${name} ${address.split('/').at(-1)}`),
    match: async (address: string) =>
      address.endsWith('photo9?size=x') ? { headers: new Headers(), blob: async () => storedCopy } : undefined,
  });
  vi.stubGlobal('caches', { open });
  setClient(client as unknown as ParlevoxClient);
  // The reset also drops call counts and answers left by the previous test. Each call gets its own
  // copy of the bytes, since the code under test may give the buffer away.
  for (const method of Object.values(client)) method.mockReset().mockImplementation(async () => png.slice());

  const document = makeProtocolDocument({ id: 7n, mimeType: 'text/html', size: 1_000_000n });
  localDb.documents['7'] = document;
  localDb.stickerSets['12'] = new Api.StickerSet({
    id: 12n,
    accessHash: 1n,
    title: '',
    shortName: '',
    count: 1,
  });
  localDb.documents['12'] = makeProtocolDocument({ id: 12n, mimeType: 'application/x-vxsticker' });
  addEntitiesToLocalDb([new Api.User({ id: 42n }), makeProtocolChannel()]);
});
afterEach(() => {
  refillLocalDb();
  // Emptied in place, because the stub of `caches` holds on to this very array.
  cachedKeys.length = 0;
  vi.unstubAllGlobals();
});

// The columns are the address, the client method it should lead to, the type of the result and its
// full size. With a `size` in the address, a thumbnail is loaded, whose type differs from the
// document's: `document7` is text/html, but `document7?size=m` is image/jpeg.
test.each([
  ['stickerSet12', 'downloadStickerSetThumb', 'image/png', undefined],
  ['sticker12?size=m', 'downloadMedia', 'image/webp', undefined],
  ['sticker12', 'downloadMedia', 'application/x-vxsticker', 1000],
  ['document7?size=m', 'downloadMedia', 'image/jpeg', 1_000_000],
  ['document7', 'downloadMedia', 'text/html', 1_000_000],
  ['avatar-1001234567890?abc', 'downloadProfilePhoto', 'image/png', undefined],
  ['profile42?abc', 'downloadProfilePhoto', 'image/png', undefined],
  ['staticMap:55?lat=1&long=2&w=3&h=4&zoom=5&scale=1', 'downloadStaticMap', 'image/png', undefined],
] as const)('%s comes by %s as %s', async (url, method, mimeType, fullSize) => {
  const media = await downloadMedia({ url, mediaFormat: BlobUrl });
  expect(client[method]).toHaveBeenCalledOnce();
  expect(media).toMatchObject({ mimeType, dataBlob: { size: png.length, type: mimeType } });
  expect(media?.fullSize).toBe(fullSize);
});

test('a range of a document is handed over and not kept', async () => {
  const media = await downloadMedia({ url: 'document7', mediaFormat: Progressive, start: 0, end: 3 });
  expect(client.downloadMedia.mock.lastCall![1]).toMatchObject({ start: 0, end: 3 });
  // The bytes come as a buffer and not as a blob. `fullSize` is the size of the whole document,
  // not of the range, so the caller knows how much is left.
  expect(media).toMatchObject({
    dataBlob: '',
    arrayBuffer: png.buffer,
    // The address of the file belongs to this site, so with its own type a file could run as a page of this site.
    mimeType: 'application/octet-stream',
    fullSize: 1_000_000,
  });
  expect(cachedKeys).toEqual([]);
});

test('the bytes of a stored object stay with it', async () => {
  // The file's four bytes lie in the middle of a six-byte packet, and `subarray` only gives a view
  // of it. Handing over `.buffer` of the view would pass on all six bytes, along with memory that
  // the packet's owner still uses.
  const packet = Uint8Array.of(0, ...png, 0);
  client.downloadMedia.mockResolvedValue(packet.subarray(1, 5));
  const media = await downloadMedia({ url: 'document7?size=m', mediaFormat: Progressive });
  expect(media!.arrayBuffer).toEqual(png.buffer);
  expect(media!.arrayBuffer).not.toBe(packet.buffer);
});

// The limit is 512 * 1024 = 524,288 bytes and is itself still cached, while one byte more is not.
// A file requested as `DownloadUrl` is cached beyond that limit. Avatars have a cache of their
// own.
test.each([
  ['avatar42?abc', BlobUrl, 4, ['pv-media-avatars avatar42?abc']],
  ['document7', BlobUrl, 524_288, ['pv-media document7']],
  ['document7', BlobUrl, 524_289, []],
  ['document7', DownloadUrl, 524_289, ['pv-media document7']],
])('for %s in format %i with %i bytes, the cache gets %j', async (url, mediaFormat, size, expected) => {
  for (const method of [client.downloadMedia, client.downloadProfilePhoto])
    method.mockResolvedValue(new Uint8Array(size));
  await downloadMedia({ url, mediaFormat });
  // The cache may be written after the download has resolved. A timer runs after the promises that
  // are already pending, so the keys are there when they are compared.
  await new Promise((resolve) => setTimeout(resolve));
  expect(cachedKeys).toEqual(expected);
});

test('the page gets the copy of a picture that is on the disk, since its own would stay in memory', async () => {
  addPhotoToLocalDb(makeProtocolPhoto({ id: 9n }));
  const media = await downloadMedia({ url: 'photo9?size=x', mediaFormat: BlobUrl });
  // `toBe` compares identity: a new blob with the same content would not do.
  expect(media?.dataBlob).toBe(storedCopy);
});

test('a download that the store or the server does not have gives no error', async () => {
  // Document 8 is not in the store. In the second case the sticker set is known, but the client
  // returns nothing for it.
  expect(await downloadMedia({ url: 'document8', mediaFormat: BlobUrl })).toBeUndefined();
  client.downloadStickerSetThumb.mockResolvedValue(undefined);
  expect(await downloadMedia({ url: 'stickerSet12', mediaFormat: BlobUrl })).toBeUndefined();
});

test('an expired reference is renewed once, through the message that brought it', async () => {
  const peerId = new Api.PeerUser({ userId: 42n });
  const media = new Api.MessageMediaPhoto({ photo: makeProtocolPhoto() });
  const message = new Api.Message({ id: 5, peerId, message: '', date: 1, media });
  addMessageToLocalDb(message);
  // The same message with another text, so that the two can be told apart in the calls below.
  const renewed = new Api.Message({ ...message, message: 'new' });
  client.invoke.mockResolvedValue(new Api.messages.Messages({ messages: [renewed], chats: [], users: [] }));
  // Each attempt fails, also the one after the renewal. This shows that the second error is passed
  // on instead of starting another round.
  client.downloadMedia.mockRejectedValue(new Error('FILE_REFERENCE_EXPIRED'));

  await expect(downloadMedia({ url: 'msg42-5?size=x', mediaFormat: BlobUrl })).rejects.toThrow(
    'FILE_REFERENCE_EXPIRED',
  );
  expect(client.invoke).toHaveBeenCalledOnce();
  // First the stored message was tried, then the one that the server sent in its place.
  expect(client.downloadMedia.mock.calls.map(([source]) => source)).toEqual([message, renewed]);
});

test('an expired reference to a bought photo is renewed as well', async () => {
  const bought = new Api.MessageMediaPhoto({ photo: makeProtocolPhoto() });
  // The photo lies one level deeper here, inside the invoice's `extendedMedia`, and the renewal
  // has to find it there.
  const media = new Api.MessageMediaInvoice({
    title: '',
    description: '',
    currency: 'EUR',
    extendedMedia: new Api.MessageExtendedMedia({ media: bought }),
  });
  const message = new Api.Message({ id: 5, peerId: new Api.PeerUser({ userId: 42n }), message: '', date: 1, media });
  addMessageToLocalDb(message);
  client.invoke.mockResolvedValue(new Api.messages.Messages({ messages: [message], chats: [], users: [] }));
  // Only the first attempt fails. The second falls back to the answer set in `beforeEach`.
  client.downloadMedia.mockRejectedValueOnce(new Error('FILE_REFERENCE_EXPIRED'));
  expect(await downloadMedia({ url: 'msg42-5?size=x', mediaFormat: BlobUrl })).toBeDefined();
});

test.each([
  ['photo', new Api.MessageMediaPhoto({ photo: makeProtocolPhoto() })],
  [
    'link',
    new Api.MessageMediaWebPage({ webpage: new Api.WebPage({ url: '', displayUrl: '', photo: makeProtocolPhoto() }) }),
  ],
])('the picture of a %s can be downloaded although only the page knows its message', async (_, media) => {
  const peerId = new Api.PeerUser({ userId: 42n });
  const message = new Api.Message({ id: 6, peerId, message: '', date: 1, media });
  client.invoke.mockResolvedValue(new Api.messages.Messages({ messages: [message], chats: [], users: [] }));
  // Message 6 is not in the store, so it is requested from the server. The number after the colon
  // is the id of the photo, which the message found has to match.
  expect(await downloadMedia({ url: 'msg42-6:55?size=x', mediaFormat: BlobUrl })).toBeDefined();
  expect(client.downloadMedia.mock.lastCall![0]).toBe(message);
});

test('a scheduled message and an old one with the same id each show their own photo', async () => {
  const photos = [makeProtocolPhoto({ id: 55n }), makeProtocolPhoto({ id: 56n })];
  // Both messages have the number 6 in chat 42, so the number alone can't tell which photo is
  // meant.
  for (const photo of photos) {
    const media = new Api.MessageMediaPhoto({ photo });
    addMessageToLocalDb(
      new Api.Message({ id: 6, peerId: new Api.PeerUser({ userId: 42n }), message: '', date: 1, media }),
    );
  }
  const old = await downloadMedia({ url: 'msg42-6:55?size=x', mediaFormat: BlobUrl });
  expect(old).toMatchObject({ mimeType: 'image/jpeg' });
  // Photo 55 is downloaded by itself, as the message now stored under this number has photo 56.
  // That one is downloaded through its message.
  expect(client.downloadMedia.mock.lastCall![0]).toBe(photos[0]);
  await downloadMedia({ url: 'msg42-6:56?size=x', mediaFormat: BlobUrl });
  expect(client.downloadMedia.mock.lastCall![0]).toMatchObject({ media: { photo: photos[1] } });
});

// The last column is the number of requests expected. In the first case the server is asked, but
// its message has another photo than 56, so the result is refused. In the second, the number
// 6.0001 is one that the server can't know, so it isn't asked.
test.each([
  ['a scheduled message, whose number an old one has as well', 'msg42-6:56?size=x', 1],
  ['a message that is still on its way', 'msg42-6.0001:55?size=x', 0],
])('the media hash of %s never gives the photo of another message', async (_, url, requestCount) => {
  const media = new Api.MessageMediaPhoto({ photo: makeProtocolPhoto() });
  const message = new Api.Message({ id: 6, peerId: new Api.PeerUser({ userId: 42n }), message: '', date: 1, media });
  client.invoke.mockResolvedValue(new Api.messages.Messages({ messages: [message], chats: [], users: [] }));
  expect(await downloadMedia({ url, mediaFormat: BlobUrl })).toBeUndefined();
  expect(client.invoke).toHaveBeenCalledTimes(requestCount);
});

test("the expired reference to a profile photo is renewed by loading the user's photos", async () => {
  // The second argument records whose photo this is. Without it, there would be no user whose
  // photos could be loaded, as the next test shows.
  addPhotoToLocalDb(makeProtocolPhoto({ id: 9n }), '42');
  const renewed = makeProtocolPhoto({ id: 9n });
  client.invoke.mockResolvedValue(new Api.photos.Photos({ photos: [renewed], users: [] }));
  client.downloadMedia.mockRejectedValueOnce(new Error('FILE_REFERENCE_EXPIRED'));
  expect(await downloadMedia({ url: 'photo9?size=c', mediaFormat: BlobUrl })).toBeDefined();
  // The retry has to use the photo from the answer, not the stored one with the expired reference.
  expect(client.downloadMedia.mock.lastCall![0]).toBe(renewed);
});

test('the download of an expired photo fails if no request can bring it again', async () => {
  addPhotoToLocalDb(makeProtocolPhoto({ id: 9n }));
  client.downloadMedia.mockRejectedValue(new Error('FILE_REFERENCE_EXPIRED'));
  await expect(downloadMedia({ url: 'photo9?size=x', mediaFormat: BlobUrl })).rejects.toThrow('FILE_REFERENCE_EXPIRED');
  // With no owner recorded there is nothing to renew the reference with, so there is no second
  // attempt and the first error reaches the caller.
  expect(client.downloadMedia).toHaveBeenCalledOnce();
});
