/*
 * Stores the media that the seeded chats show, from files in the media folder and from the
 * pictures module. createAttachments stores everything while it builds its result, a record of
 * finished message media, so code that uses an entry twice refers to the same stored file. Its
 * small inner functions differ in the attributes they add, and end in storeDocument or storePhoto.
 * seedWallPapers works separately and registers its documents in the world by slug.
 */
import { readFileSync } from 'node:fs';
import { type MediaTools, offerRecording, storeDocument, storePhoto } from '../files/media';
import { Api } from '../schema';
import { firstFrame, landscape, upright, view } from './pictures';

const WAVEFORM_BYTES = 63;

/** Creates media of every kind. Each file is made once and used by many messages. */
export function createAttachments(tools: MediaTools) {
  // Stores a file and wraps it for a message. The bytes are read from the file unless the caller
  // passes its own, as the damaged videos do. Every call stores a document anew, which lets
  // clip.mp4 serve as a video, a damaged video and a plain file, under three names.
  const document = (
    file: string,
    mimeType: string,
    attributes: Api.TypeDocumentAttribute[],
    shown?: ReturnType<typeof firstFrame>,
    bytes = readMedia(file),
  ) => {
    const made = storeDocument(tools, {
      bytes,
      mimeType,
      attributes,
      ...shown,
    });
    // The wrapper can be opened again through its document field. The tide story does so to put
    // two encodings into one message.
    return new Api.MessageMediaDocument({ document: made });
  };
  const named = (fileName: string) => new Api.DocumentAttributeFilename({ fileName });
  // Flags in the last argument are spread last, so they add to or replace the ones set here, such
  // as noSound for the GIF.
  const video = (duration: number, w: number, h: number, more = {}) =>
    new Api.DocumentAttributeVideo({ duration, w, h, supportsStreaming: true, ...more });
  // Sine times cosine stays between -1 and 1, so the values stay between 10 and 170 and fit into a
  // byte. The first one is 90. All voice messages share this waveform.
  const waveform = Uint8Array.from({ length: WAVEFORM_BYTES }, (_, i) => 90 + 80 * Math.sin(i / 3) * Math.cos(i / 7));
  const spoken = (file: string, duration: number) =>
    document(file, 'audio/ogg', [new Api.DocumentAttributeAudio({ voice: true, duration, waveform })]);

  // Unlike the numbered landscapes, these pictures are chosen by name, and the parameter's type
  // follows whatever names view accepts.
  const seen = (name: Parameters<typeof view>[0]) => {
    const { variants, stripped } = view(name);
    return new Api.MessageMediaPhoto({ photo: storePhoto(tools, variants, { stripped }) });
  };

  /** Overwrites the video's index, so that no player can play it. */
  const damage = (bytes: Buffer) => bytes.fill(0, 32, 8192);

  // The calls below run in the order of the properties, so moving an entry also changes the order
  // in which the files are stored.
  return {
    photos: Array.from({ length: 12 }, (_, i) => {
      // Of the twelve photos, those with i = 3, 7 and 11 go to data centre 4 and the others to 2.
      const { variants, stripped } = landscape(i);
      // Some photos are stored at another data centre, so that clients have to connect to a second one.
      const photo = storePhoto(tools, variants, { stripped, dcId: i % 4 === 3 ? 4 : 2 });
      return new Api.MessageMediaPhoto({ photo });
    }),
    views: { goat: seen('goat'), lighthouse: seen('lighthouse'), owls: seen('owls'), pickle: seen('pickle') },
    seal: document('seal.mp4', 'video/mp4', [video(8, 640, 360), named('pier-4.mp4')], firstFrame('seal')),
    video: document('clip.mp4', 'video/mp4', [video(8, 640, 360), named('harbour.mp4')], firstFrame('clip')),
    tour: document('tour.mp4', 'video/mp4', [video(90, 1920, 1080), named('round-the-bay.mp4')], firstFrame('tour')),
    stroll: document(
      'stroll.mp4',
      'video/mp4',
      [video(31, 640, 360), named('along-the-quay.mp4')],
      firstFrame('stroll'),
    ),
    damaged: document(
      'clip.mp4',
      'video/mp4',
      [video(8, 640, 360), named('wet-camera.mp4')],
      firstFrame('clip'),
      damage(readMedia('clip.mp4')),
    ),
    panorama: photoOf(tools, 'panorama', [2560, 520]),
    tower: photoOf(tools, 'tower', [520, 2560]),
    videoFile: document('clip.mp4', 'video/mp4', [named('harbour-uncut.mp4')], firstFrame('clip')),
    photoFile: new Api.MessageMediaDocument({
      document: storeDocument(tools, {
        bytes: readMedia('pictures/panorama-w.jpg'),
        mimeType: 'image/jpeg',
        attributes: [new Api.DocumentAttributeImageSize({ w: 2560, h: 520 }), named('panorama-original.jpg')],
        thumb: { type: 'm', width: 320, height: 65, bytes: readMedia('pictures/panorama-m.jpg') },
      }),
    }),
    upright: Array.from({ length: 7 }, (_, i) => {
      const { variants, stripped } = upright(i);
      return new Api.MessageMediaPhoto({ photo: storePhoto(tools, variants, { stripped }) });
    }),
    evening: document('stories/evening.mp4', 'video/mp4', [video(7, 360, 640)], firstFrame('evening')),
    /** This story has a second encoding, since not every browser plays the first one. */
    tide: new Api.MessageMediaDocument({
      document: document('stories/tide.mp4', 'video/mp4', [video(9, 360, 640)], firstFrame('tide')).document,
      altDocument: document('stories/tidePlain.mp4', 'video/mp4', [video(9, 360, 640)], firstFrame('tide')).document,
    }),
    damagedUpright: document(
      'stories/evening.mp4',
      'video/mp4',
      [video(7, 360, 640)],
      firstFrame('evening'),
      damage(readMedia('stories/evening.mp4')),
    ),
    gif: document(
      'animation.mp4',
      'video/mp4',
      [video(3, 320, 240, { noSound: true }), named('at-anchor.mp4'), new Api.DocumentAttributeAnimated()],
      firstFrame('animation'),
    ),
    round: document('round.mp4', 'video/mp4', [video(4, 400, 400, { roundMessage: true })], firstFrame('round')),
    hello: spoken('sounds/hello.ogg', 3),
    story: spoken('sounds/story.ogg', 9),
    recording: new Api.MessageMediaDocument({
      document: offerRecording(tools, 25 * 60, {
        title: 'A Night at the Harbour',
        performer: 'June Abbott',
        fileName: 'night-at-the-harbour.wav',
      }),
    }),
    voice: spoken('voice.ogg', 6),
    song: document('song.mp3', 'audio/mpeg', [
      new Api.DocumentAttributeAudio({ duration: 12, title: 'Five Steps Up', performer: 'The Sine Waves' }),
      named('five-steps-up.mp3'),
    ]),
    file: new Api.MessageMediaDocument({
      document: storeDocument(tools, {
        bytes: Buffer.from('4 cups of flour\n1 1/2 cups of water\n2 teaspoons of salt\nPatience, a night of it\n'),
        mimeType: 'text/plain',
        attributes: [named('bread.txt')],
      }),
    }),
    place: new Api.MessageMediaVenue({
      geo: new Api.GeoPoint({ lat: 59.9075, long: 10.7531, accessHash: 1n }),
      title: 'The Old Boathouse',
      address: '4 Quay Street',
      provider: 'local',
      venueId: '1',
      venueType: 'arts_entertainment/default',
    }),
  };
}

/**
 * Reads the file again on every call. The damaged videos depend on this, since damage overwrites
 * the buffer that it gets, and a shared one would spoil the intact videos too.
 */
function readMedia(file: string): Buffer {
  return readFileSync(new URL(`./media/${file}`, import.meta.url));
}

/** Makes a photo, in all usual sizes, from a picture that is stored as a file. */
function photoOf(tools: MediaTools, name: string, [width, height]: [number, number]): Api.MessageMediaPhoto {
  // The number is the length of the longer side, whichever that is.
  const variants = [
    ['m', 320],
    ['x', 800],
    ['y', 1280],
    ['w', 2560],
  ] as const;
  const photo = storePhoto(
    tools,
    variants.map(([type, side]) => {
      // A panorama of 2560 by 520 has a scale of 320 / 2560 = 0.125 for the first size, which
      // gives 320 by 65. For the tower, the same scale gives 65 by 320. Nothing is resized here,
      // so the stored pictures must already have these measurements.
      const scale = side / Math.max(width, height);
      const bytes = readMedia(`pictures/${name}-${type}.jpg`);
      return { type, width: Math.round(width * scale), height: Math.round(height * scale), bytes };
    }),
  );
  return new Api.MessageMediaPhoto({ photo });
}

/**
 * Stores four landscapes as image documents. Since i starts at 0, dusk gets landscape 1 and snow
 * gets landscape 4.
 */
export function seedWallPapers(tools: MediaTools): void {
  for (const [i, slug] of ['dusk', 'night', 'dunes', 'snow'].entries()) {
    const { variants, stripped } = landscape(i + 1);
    // The first variant becomes the thumbnail and the second one the document itself, so landscape
    // has to return at least two, the smaller one first. Further variants are not used.
    const [thumb, { width, height, bytes }] = variants;
    const attributes = [new Api.DocumentAttributeImageSize({ w: width, h: height })];
    const document = storeDocument(tools, { bytes, mimeType: 'image/jpeg', attributes, thumb, stripped });
    tools.world.wallPapers.set(slug, document.id);
  }
}

/**
 * Derived from the returned object, so an entry that is added there is known to all users of the
 * type without a change here.
 */
export type Attachments = ReturnType<typeof createAttachments>;
