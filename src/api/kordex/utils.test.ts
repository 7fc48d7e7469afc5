/*
 * Checks the choice of host and part size, the rebuilding of stripped thumbnails and the
 * conversion of records to input peers. The server profile is replaced by a global stub for one
 * test.
 */
import { expect, test, vi } from 'vitest';

import { jpegHeader } from '../../../localServer/files/jpeg';
import { Api } from './tl';
import { getDC, getDownloadPartSize, getInputPeer, getUploadPartSize, strippedPhotoToJpg } from './utils';

const MIB = 1024 * 1024;

test('each data centre has its usual and its download host', () => {
  const dataCentres = [
    { id: 2, host: 'two.example', alternateHost: 'two-files.example' },
    { id: 3, host: '127.0.0.1', port: 8003 },
  ];
  vi.stubGlobal('__SERVER_PROFILE__', { apiId: 1, apiHash: '', publicKeys: [], dataCentres });
  expect(getDC(2)).toEqual({ id: 2, ipAddress: 'two.example', port: 443 });
  expect(getDC(2, true).ipAddress).toBe('two-files.example');
  // Without an alternate host the usual one is used for downloads too, and a given port replaces
  // 443.
  expect(getDC(3, true)).toEqual({ id: 3, ipAddress: '127.0.0.1', port: 8003 });
  expect(() => getDC(6)).toThrow('Cannot find the DC with the ID of 6');
  vi.unstubAllGlobals();
});

// Limits are inclusive: 65536 bytes still get 64 KiB, and one byte more moves to the next row.
test.each([
  [65536, 64, 128],
  [65537, 128, 128],
  [100 * MIB + 1, 256, 256],
  [3000 * MIB, 1024, 512],
])('a file of %i bytes comes in parts of %i KiB and leaves in parts of %i', (size, download, upload) => {
  expect(getDownloadPartSize(size)).toBe(download);
  expect(getUploadPartSize(size)).toBe(upload);
});

test('a stripped thumbnail becomes a whole picture', () => {
  const jpeg = strippedPhotoToJpg(Uint8Array.of(1, 40, 30, 7, 8, 9));
  // A header of 623 bytes replaces the first three bytes. Bytes two and three go into it in
  // swapped order.
  expect(Buffer.from(jpeg.subarray(0, 623))).toEqual(jpegHeader(30, 40, 20));
  // The contents follow unchanged, closed by the two bytes that end a JPEG.
  expect([...jpeg.subarray(623)]).toEqual([7, 8, 9, 0xff, 0xd9]);
  const other = Uint8Array.of(2, 40, 30, 7);
  // Data that doesn't begin with 1 comes back as the same object.
  expect(strippedPhotoToJpg(other)).toBe(other);
});

test('a peer can be named by any record of it', () => {
  const self = new Api.User({ id: 5n, accessHash: 7n, self: true });
  expect(getInputPeer(self)).toBeInstanceOf(Api.InputPeerSelf);
  expect(getInputPeer(self, false)).toEqual(new Api.InputPeerUser({ userId: 5n, accessHash: 7n }));
  // A wrapper that is no protocol object is opened through its `entity`.
  expect(getInputPeer({ entity: new Api.PeerChat({ chatId: 3n }) })).toEqual(new Api.InputPeerChat({ chatId: 3n }));
  expect(() => getInputPeer(new Api.User({ id: 5n }))).toThrow('User without accessHash');
  expect(() => getInputPeer(new Api.Pong())).toThrow('Cannot cast Pong to any kind of InputPeer');
});
