/*
 * Builds media files whose contents contradict themselves while their type and attributes stay
 * plausible. Intact sources are loaded once at import, and each call damages a copy of one of
 * them. Binary formats get a few extreme integers, while stickers have numbers replaced in their
 * JSON before it is compressed. All choices come from the given random source, so adding, removing
 * or reordering draws changes which file a seed produces.
 */
import { readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { Api } from '../../localServer/schema';
import { animate } from '../../localServer/seed/stickers/animation';
import type { SeededRandom } from '../../test/simulation/simulatedTime';

/**
 * A new kind needs an entry in DAMAGES, and also an opener in run.ts, since both records are keyed
 * by this type.
 */
export type Kind = 'video' | 'sound' | 'sticker' | 'picture';

export type DamagedFile = { bytes: Buffer; mimeType: string; attributes: Api.TypeDocumentAttribute[] };

const EXTREMES = [0, 1, 0xffff, 0xffffff, 0x7fffffff, 0x80000000, 0xffffffff];
const MOST_CHANGES = 4;
/** The tables of videos and sounds. Each begins with its name, some flags and a count. */
const TABLES = ['stsz', 'stts', 'ctts', 'stsc', 'stco', 'stss', 'stsd', 'sgpd', 'sbgp'];

const video = readMedia('clip.mp4');
const sound = readMedia('song.mp3');
const film = readMedia('tour.mp4');
const picture = readMedia('pictures/tower-x.jpg');
const sticker = JSON.stringify(animate('smile', [1, 0.8, 0.2], 'hop'));

/** Makes a file of each kind that claims impossible counts and lengths. */
export const DAMAGES: Record<Kind, (random: SeededRandom) => DamagedFile> = {
  // Changes start at the index and, unless they aim at a table, end before the media data. This
  // needs a clip in which 'moov' comes before 'mdat'.
  video: (random) => ({
    bytes: changeNumbers(video, random, video.indexOf('moov'), video.indexOf('mdat')),
    mimeType: 'video/mp4',
    attributes: [new Api.DocumentAttributeVideo({ duration: 8, w: 640, h: 360, supportsStreaming: true })],
  }),
  sound(random) {
    const isMusic = random.happens(0.5);
    // The music is one copy or fifty in a row, damaged within the first 4000 bytes. Otherwise a
    // film is passed off as a sound, damaged anywhere from its index on.
    const source = isMusic ? Buffer.concat(Array(random.pick([1, 50])).fill(sound)) : film;
    const start = isMusic ? 0 : film.indexOf('moov');
    const bytes = changeNumbers(source, random, start, isMusic ? 4000 : source.length);
    // In a sound without an index, each byte can look like the beginning of another piece.
    if (random.happens(0.3)) bytes.fill(random.pick([0, 255]), random.below(1000));
    return {
      bytes,
      mimeType: isMusic ? 'audio/mpeg' : 'audio/mp4',
      attributes: [new Api.DocumentAttributeAudio({ duration: 12, title: 'Damaged' })],
    };
  },
  // About one number in a hundred is replaced, so a short animation may stay as it was.
  sticker: (random) => ({
    bytes: gzipSync(
      sticker.replace(/-?\d+(\.\d+)?/g, (number) => (random.happens(0.01) ? pickNumber(random) : number)),
    ),
    mimeType: 'application/x-vxsticker',
    attributes: [
      new Api.DocumentAttributeImageSize({ w: 512, h: 512 }),
      new Api.DocumentAttributeSticker({ alt: '🙂', stickerset: new Api.InputStickerSetEmpty() }),
    ],
  }),
  // Starting at 2 spares the marker by which a JPEG is recognized.
  picture: (random) => ({
    bytes: changeNumbers(picture, random, 2, 700),
    mimeType: 'image/jpeg',
    attributes: [new Api.DocumentAttributeImageSize({ w: 520, h: 2560 })],
  }),
};

/** Overwrites some numbers of two or four bytes. */
function changeNumbers(file: Buffer, random: SeededRandom, start: number, end: number) {
  // Buffer.from copies the bytes. Writing into `file` itself would carry the damage over to all
  // later files.
  const changed = Buffer.from(file);
  for (let count = 1 + random.below(MOST_CHANGES); count; count--) {
    const table = file.indexOf(random.pick(TABLES), start);
    // indexOf gives -1 for a missing name, which is below any start, even 0. Such a change falls
    // back to a random position.
    const isTableHit = table >= start && random.happens(0.5);
    // Adding 8 skips the four bytes of the name and four of flags, so the first possible target is
    // the count. The other branch leaves room for four bytes before `end`.
    const position = isTableHit ? table + 8 + 4 * random.below(3) : start + random.below(end - start - 4);
    const value = random.pick(EXTREMES);
    // The mask is needed because writeUInt16BE throws above 0xffff. It turns 0x7fffffff into
    // 0xffff and 0x80000000 into 0.
    if (random.happens(0.3)) changed.writeUInt16BE(value & 0xffff, position);
    else changed.writeUInt32BE(value, position);
  }
  return changed;
}

/**
 * Strings, because they are put into JSON text. Each is a valid JSON number, even 1e300.
 */
const pickNumber = (random: SeededRandom) => random.pick(['0', '-1', '1e5', '1e9', '1e300', '4294967295', '1e-300']);

function readMedia(name: string) {
  // Resolved from this module, so the working directory doesn't matter. A missing file already
  // throws at import.
  return readFileSync(new URL(`../../localServer/seed/media/${name}`, import.meta.url));
}
