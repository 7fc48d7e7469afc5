/*
 * Turns drawings into the encoded pictures that the sample data stores as photos and thumbnails.
 * Each exported function draws one subject at several sizes and hands the work to `drawOnce` under
 * a key made of the kind and the subject. Two helpers do the encoding: one makes complete JPEG
 * files, the other a tiny preview without its header. The key must name everything that changes
 * the result, or two subjects would share a picture.
 */
import { encodeJpeg, encodeScan, type Picture } from '../files/jpeg';
import type { PhotoVariant } from '../files/media';
import { drawEmblem, type Emblem } from './drawing/emblems';
import { FILMS } from './drawing/films';
import { drawLandscape } from './drawing/landscapes';
import { VIEWS } from './drawing/views';
import { drawOnce } from './drawOnce';

const QUALITY = 82;
const STRIPPED_QUALITY = 20;
const STRIPPED_SIDE = 40;

export function landscape(number: number) {
  return drawOnce(`landscape-${number}`, () => ({
    variants: [variant('m', drawLandscape(number, 320, 240)), variant('x', drawLandscape(number, 640, 480))],
    stripped: strip(drawLandscape(number, STRIPPED_SIDE, (STRIPPED_SIDE * 3) / 4)),
  }));
}

/** The landscapes in upright format, for stories. */
export function upright(number: number) {
  // Keeps 9 to 16 at each size. The preview is 23 by 40, since 40 * 9 / 16 = 22.5 is rounded up.
  return drawOnce(`upright-${number}`, () => ({
    variants: [variant('m', drawLandscape(number, 180, 320)), variant('x', drawLandscape(number, 405, 720))],
    stripped: strip(drawLandscape(number, Math.round((STRIPPED_SIDE * 9) / 16), STRIPPED_SIDE)),
  }));
}

/** The pictures that belong to conversations. */
export function view(name: keyof typeof VIEWS) {
  return drawOnce(`view-${name}`, () => ({
    variants: [variant('m', VIEWS[name](320, 240)), variant('x', VIEWS[name](800, 600))],
    stripped: strip(VIEWS[name](STRIPPED_SIDE, (STRIPPED_SIDE * 3) / 4)),
  }));
}

/** The first frame of a film, for its thumbnail. */
export function firstFrame(name: keyof typeof FILMS) {
  const { size, open } = FILMS[name];
  const draw = (longSide: number) => {
    // Scales the longer side to `longSide` and keeps the proportions. A film of 640 by 360 gets a
    // thumbnail of 320 by 180 and a preview of 40 by 23.
    const [width, height] = size.map((side) => Math.round((side * longSide) / Math.max(...size)));
    return open(width, height)(0);
  };
  return drawOnce(`film-${name}`, () => ({ thumb: variant('m', draw(320)), stripped: strip(draw(STRIPPED_SIDE)) }));
}

export function emblem(subject: Emblem) {
  // Emblems are square and use other size letters than the pictures above, by which
  // `seedCrowdedGroup` tells them apart.
  return drawOnce(`emblem-${subject}`, () => ({
    variants: [variant('a', drawEmblem(subject, 160)), variant('c', drawEmblem(subject, 640))],
    stripped: strip(drawEmblem(subject, STRIPPED_SIDE)),
  }));
}

function variant(type: string, picture: Picture): PhotoVariant {
  return { type, width: picture.width, height: picture.height, bytes: encodeJpeg(picture, QUALITY) };
}

/**
 * Makes a thumbnail that is small enough to be sent with its message. Clients add the header, which is the same for
 * all.
 */
function strip(picture: Picture): Buffer {
  // Height comes before width. Each takes a single byte, so neither side may exceed 255, which
  // STRIPPED_SIDE keeps well below.
  return Buffer.concat([Buffer.from([1, picture.height, picture.width]), encodeScan(picture, STRIPPED_QUALITY)]);
}
