import { encodeJpeg } from '../files/jpeg';
import { Api } from '../schema';
import { GOODS_VIEWS } from '../seed/drawing/goods';
import { drawLandscape } from '../seed/drawing/landscapes';
import { drawOnce } from '../seed/drawOnce';

const ADDRESS = 'https://pictures.example/';

/**
 * The small picture beside an article. Clients never ask the host in its address: they get the file from the server.
 */
export function thumbOf(number: number): Api.WebDocument {
  return describe(String(number), 100, 100);
}

/** The picture of something that the shop sells. */
export function goodsPictureOf(name: keyof typeof GOODS_VIEWS): Api.WebDocument {
  return describe(name, 480, 320);
}

export function pictureAt(url: string): Buffer | undefined {
  const [subject, width, height] = url.startsWith(ADDRESS) ? url.slice(ADDRESS.length).split(/[/.]/) : [];
  return height ? draw(subject, Number(width), Number(height)) : undefined;
}

function describe(subject: string, width: number, height: number): Api.WebDocument {
  return new Api.WebDocument({
    url: `${ADDRESS}${subject}/${width}/${height}.jpg`,
    accessHash: 1n,
    size: draw(subject, width, height).length,
    mimeType: 'image/jpeg',
    attributes: [new Api.DocumentAttributeImageSize({ w: width, h: height })],
  });
}

/** The subject is the name of goods from the shop, or the number of a landscape, which articles show. */
function draw(subject: string, width: number, height: number): Buffer {
  const paint = () =>
    Object.hasOwn(GOODS_VIEWS, subject)
      ? GOODS_VIEWS[subject as keyof typeof GOODS_VIEWS](width, height)
      : drawLandscape(Number(subject), width, height);
  return Buffer.from(drawOnce(`article-${subject}-${width}-${height}`, () => encodeJpeg(paint())));
}
