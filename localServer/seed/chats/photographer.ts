/*
 * Fills the chat from June to Ada with media of unusual shapes and sizes, then gives June a set of
 * profile photos, one of them moving. The messages are handed to the timeline, while the photos
 * are stored right away. A portrait is stored as a still emblem first; the moving one then gets a
 * video file and a matching entry on the same photo row.
 */
import { readFileSync } from 'node:fs';
import { photoFile, storePhoto } from '../../files/media';
import type { Messenger } from '../../messenger';
import { previewOf } from '../../methods/messages/linkPreviews';
import { Api } from '../../schema';
import { userKey } from '../../world/peers';
import { place } from '../../world/posting';
import { emblem } from '../pictures';
import { DAY, MINUTE, type Setting } from '../setting';

const GALLERY = 'https://example.org/gallery/harbour';
const LONG_CAPTION = [
  'The lighthouse, from the last step to the lamp.',
  'Two hundred and twelve steps, and I counted every one of them.',
  'Halfway up there is a window, and behind it the sea.',
  'Then the stairs turn narrow, and one hears the wind.',
  'At the top the keeper had put the kettle on.',
  'He says that the light can be seen for eighteen miles.',
  'On a clear night it is twenty.',
  'On the way down I counted two hundred and eleven.',
  'I shall have to go again.',
  'Who comes along?',
].join('\n');

/** June sends Ada media that need care: very wide and tall pictures, long videos, a damaged one, and files. */
export function planPhotographer({ server, people, media, timeline, now }: Setting): void {
  const { ada, june } = people;
  const sent = [
    { media: media.panorama, text: 'The whole bay, from end to end' },
    { media: media.tower, text: LONG_CAPTION },
    { media: media.tour, text: 'Once round the bay, a minute and a half' },
    { media: media.stroll, text: 'Along the quay' },
    { media: media.damaged, text: 'After this the camera fell into the water' },
    { media: media.photoFile },
    { media: media.videoFile },
    { text: `The rest is in the gallery: ${GALLERY}`, media: previewOf(server.world, GALLERY) },
    { text: 'Which one goes on your wall? I print it before Friday.' },
  ];
  // The first message comes one minute after the mark of four days ago, the ninth and last nine
  // minutes after it.
  for (const [i, draft] of sent.entries()) {
    const message = { ...draft, to: userKey(ada.id), senderId: june.id };
    timeline.at(now - 4 * DAY + (i + 1) * MINUTE, (date) => place(server.world, { ...message, date }));
  }
  // The names leave out the second place, which the moving portrait takes below. The photos June
  // had before stay, behind the new ones.
  const [first, third, fourth] = [14, 15, 16].map((number) => storePortrait(server, number));
  june.photoIds = [first, storeMovingPortrait(server), third, fourth, ...june.photoIds];
}

function storePortrait(server: Messenger, number: number): bigint {
  const { variants, stripped } = emblem(number);
  return storePhoto(server, variants, { stripped }).id;
}

function storeMovingPortrait(server: Messenger): bigint {
  const id = storePortrait(server, 9);
  const bytes = readFileSync(new URL('../media/round.mp4', import.meta.url));
  // The file is stored under the type "u", and the VideoSize below carries the same type. Keep the
  // two equal, and take the size from the bytes, so that the row describes the file that is really
  // there.
  server.files.put(photoFile(id, 'u'), bytes);
  const photo = server.world.photos.get(id)!;
  photo.videoSizes = [new Api.VideoSize({ type: 'u', w: 400, h: 400, size: bytes.length, videoStartTs: 0 })];
  return id;
}
