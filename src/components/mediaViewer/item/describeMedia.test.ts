/*
 * Checks what describeMedia derives from two kinds of source: the content of a message, and the
 * profile photos of a user. The message cases run as a table whose expected objects are partial,
 * so a field that isn't listed there is not compared. The profile photo test compares the file
 * names and hashes of three photos with one owner.
 */
import { expect, test } from 'vitest';
import { makeMessage, makeUser } from '../../../../test/makers';
import type { AppMessageContent } from '../../../shared/types';
import { describeMedia } from './describeMedia';

const sizes = [
  { type: 'm', width: 320, height: 240 },
  { type: 'y', width: 1280, height: 960 },
];
const photo = { id: '5', sizes };
const video = { id: '6', mimeType: 'video/mp4', duration: 9, fileName: 'boats.mp4', size: 99, width: 640, height: 360 };
/**
 * It has no mediaType and an empty mimeType. The two file cases add only a mediaType, and that
 * alone decides between photo and video.
 */
const file = { id: '7', fileName: 'map', size: 88, mimeType: '', mediaSize: { width: 800, height: 500 } };
const link = { id: 1, url: 'https://example.org', displayUrl: 'example.org' };

test.each<[string, AppMessageContent, object]>([
  ['a photo', { photo }, { isPhoto: true, isVideo: false, dimensions: sizes[1], fileName: 'photo1700000001.jpeg' }],
  ['a video', { video }, { isPhoto: false, isVideo: true, dimensions: { width: 640 }, fileSize: 99 }],
  ['an image file', { document: { ...file, mediaType: 'photo' } }, { isPhoto: true, dimensions: { width: 800 } }],
  ['a video file', { document: { ...file, mediaType: 'video' } }, { isVideo: true, fileSize: 88, fileName: 'map' }],
  ['the video of a link', { webPage: { ...link, photo, video } }, { isPhoto: false, isVideo: true }],
])('%s gets the right type, size and file name', (_, content, expected) => {
  expect(describeMedia({ message: makeMessage({ content }) })).toMatchObject(expected);
});

test('each profile photo has its own file, and the current one uses the sizes that chats have loaded', () => {
  // Photo 5 matches the avatarHash and takes the hashes of its owner, while 8 and 9 get hashes
  // from their own ids.
  const photos = [photo, { id: '8', sizes, isVideo: true }, { id: '9', sizes }];
  const avatarOwner = makeUser({ id: '3', avatarHash: '5', photos });
  const described = photos.map((_photo, photoIndex) => describeMedia({ avatarOwner, photoIndex }));
  expect(described.map(({ fileName, fullHash, previewHash }) => [fileName, fullHash, previewHash])).toEqual([
    ['avatar3.jpg', 'profile3?5', 'avatar3?5'],
    ['avatar3.mp4', 'videoAvatar8?size=u', 'photo8?size=c'],
    ['avatar3.jpg', 'photo9?size=c', 'photo9?size=c'],
  ]);
});
