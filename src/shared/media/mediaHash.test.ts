/*
 * Checks how media hashes and streaming addresses are split into their parts. The table covers the
 * kinds of media and peers, and a separate test covers the size suffix and text without a known
 * kind.
 */
import { expect, test } from 'vitest';
import { parseMediaHash } from './mediaHash';

// Some rows guard the order of steps in the parser. If "sticker" were tried before "stickerSet",
// `stickerSet7` would give the id `Set7`. If the start of the address weren't removed first, the
// host `msg.example.org` would be taken for a message.
test.each([
  ['videoAvatar5?size=u', { mediaMatchType: 'videoAvatar', entityType: 'videoAvatar', entityId: '5', sizeType: 'u' }],
  ['stickerSet7', { mediaMatchType: 'stickerSet', entityType: 'stickerSet', entityId: '7' }],
  ['msg-1001234567890-15:99?download', { mediaMatchType: 'msg', entityType: 'msg', entityId: '-1001234567890-15' }],
  [
    'https://web.parlevox.example/a/progressive/msg12-15:99?fileSize=1000&mimeType=video/mp4',
    { mediaMatchType: 'msg', entityType: 'msg', entityId: '12-15' },
  ],
  [
    'msg12-15:-99?size=x',
    { mediaMatchType: 'msg', entityType: 'msg', entityId: '12-15', fileId: '-99', sizeType: 'x' },
  ],
  ['avatar42?123', { mediaMatchType: 'avatar', entityType: 'user', entityId: '42' }],
  ['avatar-4123456789?1', { mediaMatchType: 'avatar', entityType: 'chat', entityId: '-4123456789' }],
  ['profile-5123456789?1', { mediaMatchType: 'profile', entityType: 'channel', entityId: '-5123456789' }],
  ['profile-123456789?1', { mediaMatchType: 'profile', entityType: 'chat', entityId: '-123456789' }],
  ['avatar-1001234567890?1', { mediaMatchType: 'avatar', entityType: 'channel', entityId: '-1001234567890' }],
  [
    'staticMap:-77?lat=1.5&long=2&accuracyRadius=9',
    {
      mediaMatchType: 'staticMap',
      entityType: 'staticMap',
      entityId: '-77',
      params: '?lat=1.5&long=2&accuracyRadius=9',
    },
  ],
  [
    'webDocument:https://site.example/photo1?a=1&b=2',
    { mediaMatchType: 'webDocument', entityType: 'webDocument', entityId: 'https://site.example/photo1?a=1&b=2' },
  ],
  ['https://msg.example.org/progressive/document9?a=1', { mediaMatchType: 'document', entityId: '9' }],
  ['./download/msg5-6:7?download&filename=gif1', { mediaMatchType: 'msg', entityId: '5-6' }],
])('%s', (hash, expected) => {
  // Only the listed fields are compared, so a row can leave out parts such as the `fileId` 99 in
  // `msg12-15:99`.
  expect(parseMediaHash(hash)).toMatchObject(expected);
});

// `params` keeps the whole suffix `?size=m`, while `sizeType` is just its first letter after the
// equals sign. Other queries, such as `?download`, leave both undefined.
test('the size is only read from a size suffix', () => {
  expect(parseMediaHash('document5?download')?.sizeType).toBeUndefined();
  expect(parseMediaHash('document5?size=m')).toMatchObject({ sizeType: 'm', params: '?size=m' });
  expect(parseMediaHash('something5')).toBeUndefined();
});
