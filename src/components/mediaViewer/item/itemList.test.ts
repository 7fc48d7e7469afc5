/*
 * Checks the functions that decide which items the viewer can move through and which one comes
 * next. One fixed chat of six messages serves the tests of the list, and the tests of moving and
 * deleting work on plain arrays of ids. An item is a message id or the index of a profile photo,
 * and the two follow different rules after a deletion.
 */
import { expect, test } from 'vitest';
import { makeMessage, makeUser } from '../../../../test/makers';
import { MediaViewerOrigin } from '../../../shared/enums';
import type { AppMessageContent, AppPhoto, AppVideo } from '../../../shared/types';
import { findAfterDeletion, findListedId, findNeighbour, listItems } from './itemList';

const photo: AppPhoto = { id: '1', sizes: [] };
const video: AppVideo = { id: '2', mimeType: 'video/mp4', duration: 9, fileName: 'a.mp4', size: 1 };
const image = { id: '3', fileName: 'a.png', size: 1, mimeType: 'image/png', mediaType: 'photo' } as const;

/**
 * The position plus one becomes the message id: 1 is a photo, 2 a GIF, 3 a text, 4 a round video,
 * 5 an image file and 6 a video.
 */
const CONTENTS: AppMessageContent[] = [
  { photo },
  { video: { ...video, isGif: true } },
  { text: { text: 'Hello' } },
  { video: { ...video, isRound: true } },
  { document: image },
  { video },
];
const messagesById = Object.fromEntries(
  CONTENTS.map((content, index) => [index + 1, makeMessage({ id: index + 1, content })]),
);
const collection = { messagesById, ids: [1, 2, 3, 4, 5, 6] };

test.each([
  ['in a chat', MediaViewerOrigin.Inline, [1, 5, 6]],
  ['among shared media', MediaViewerOrigin.SharedMedia, [1, 6]],
])('%s, the viewer only shows photos and videos', (_, origin, expected) => {
  expect(listItems({ message: messagesById[1] }, { ...collection, origin })).toEqual(expected);
});

test('the picture of a link has no neighbours, and all profile photos belong together', () => {
  const webPage = { id: 1, url: 'https://example.org', displayUrl: 'example.org', photo };
  // Message 7 isn't in the collection. It is listed all the same, because the media of a link is
  // handled before the ids are looked at.
  expect(listItems({ message: makeMessage({ id: 7, content: { webPage } }) }, collection)).toEqual([7]);
  expect(listItems({ avatarOwner: makeUser({ photos: [photo, photo] }), photoIndex: 1 }, {})).toEqual([0, 1]);
});

// The GIF has the index -1 in the list. Forwards, -1 + 1 gives index 0 and so message 1.
// Backwards, there is nothing to show.
test.each([
  ['the last', 6, 1, undefined],
  ['the first', 1, -1, undefined],
  ['one between', 5, -1, 1],
  ['a GIF', 2, 1, 1],
  ['a GIF', 2, -1, undefined],
] as const)('from %s (%i) in direction %i, the viewer shows %s', (_, id, direction, expected) => {
  expect(findNeighbour([1, 5, 6], id, direction)).toBe(expected);
});

// Messages keep their ids, so after 10 the viewer goes on to 11. Profile photos are renumbered:
// once 0 is gone, the former 1 is the new 0.
test.each([
  ['the only one', [10], 10, false, undefined],
  ['the first', [10, 11, 12], 10, false, 11],
  ['one between', [10, 11, 12], 11, false, 10],
  ['the first profile photo', [0, 1, 2], 0, true, 0],
  ['the last profile photo', [0, 1, 2], 2, true, 1],
])('after %s is deleted, the right item is shown', (_, itemIds, id, areProfilePhotos, expected) => {
  expect(findAfterDeletion(itemIds, id, areProfilePhotos)).toBe(expected);
});

test('a message is found under its new id after it was sent', () => {
  const sent = { 12: makeMessage({ id: 12, previousLocalId: 11.000001 }) };
  expect(findListedId([10, 12], 11.000001, sent)).toBe(12);
});
