import { encodeJpeg } from '../files/jpeg';
import { Api } from '../schema';
import { drawLandscape } from '../seed/drawing/landscapes';
import { drawOnce } from '../seed/drawOnce';

const ADDRESS = 'https://pictures.example/';

/** The small picture beside an article. No such host is ever asked: clients get its files from the server. */
export function thumbOf(number: number): Api.WebDocument {
  return describe(number, 100, 100);
}

/** What a shop shows of its goods. */
export function goodsPictureOf(number: number): Api.WebDocument {
  return describe(number, 480, 320);
}

export function pictureAt(url: string): Buffer | undefined {
  const [number, width, height] = url.startsWith(ADDRESS) ? (url.match(/\d+/g) ?? []).map(Number) : [];
  return height ? draw(number, width, height) : undefined;
}

function describe(number: number, width: number, height: number): Api.WebDocument {
  return new Api.WebDocument({
    url: `${ADDRESS}${number}/${width}/${height}.jpg`,
    accessHash: 1n,
    size: draw(number, width, height).length,
    mimeType: 'image/jpeg',
    attributes: [new Api.DocumentAttributeImageSize({ w: width, h: height })],
  });
}

function draw(number: number, width: number, height: number): Buffer {
  const name = `article-${number}-${width}-${height}`;
  return Buffer.from(drawOnce(name, () => encodeJpeg(drawLandscape(number, width, height))));
}
