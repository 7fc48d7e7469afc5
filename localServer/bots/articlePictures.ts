import { encodeJpeg } from '../files/jpeg';
import { Api } from '../schema';
import { drawLandscape } from '../seed/pictures';

const SIDE = 100;
const ADDRESS = 'https://pictures.example/';

/** The small picture beside an article. No such host is ever asked: clients get its files from the server. */
export function thumbOf(number: number): Api.WebDocument {
  return new Api.WebDocument({
    url: `${ADDRESS}${number}.jpg`,
    accessHash: 1n,
    size: draw(number).length,
    mimeType: 'image/jpeg',
    attributes: [new Api.DocumentAttributeImageSize({ w: SIDE, h: SIDE })],
  });
}

export function pictureAt(url: string): Buffer | undefined {
  const number = url.startsWith(ADDRESS) ? Number.parseInt(url.slice(ADDRESS.length), 10) : Number.NaN;
  return Number.isNaN(number) ? undefined : draw(number);
}

const drawn = new Map<number, Buffer>();

function draw(number: number): Buffer {
  const known = drawn.get(number);
  if (known) return known;
  const picture = encodeJpeg(drawLandscape(number, SIDE, SIDE));
  drawn.set(number, picture);
  return picture;
}
