/*
 * Paints still pictures of items in code, with positions and lengths measured in picture heights,
 * so a picture 1.5 times as wide as high runs from 0 to 1.5 across. Each scene starts from a
 * background, either plain paper or a landscape or bay from the sibling modules, and lays shapes
 * over it. Later shapes cover earlier ones, so the order of the calls is the stacking order. The
 * lamp follows the middle of the picture, while the other scenes use fixed positions up to about
 * 1.4 and need a picture that wide to show whole.
 */
import type { Picture } from '../../files/jpeg';
import { drawLandscape } from './landscapes';
import { blend, type Colour, ellipse, fill, type Point, paper, polygon, stroke } from './painting';
import { glitter, gull } from './scenery';
import { drawBay } from './views';

const WHITE: Colour = [255, 255, 255];
const RED: Colour = [214, 70, 62];
const BRASS: Colour = [206, 152, 76];
const IRON: Colour = [58, 62, 82];

/** A postcard with a small picture of the coast and a white edge. */
function postcard(picture: Picture, [x, y]: Point, turn: number, sky: Colour, land: Colour): void {
  const [cos, sin] = [Math.cos(turn), Math.sin(turn)];
  // Both arguments are half sizes, so 0.3 and 0.21 give a card 0.6 wide and 0.42 high before its
  // corners are turned around the middle.
  const sheet = (half: number, high: number) =>
    polygon(
      [
        [-half, -high],
        [half, -high],
        [half, high],
        [-half, high],
      ].map(([dx, dy]): Point => [x + dx * cos - dy * sin, y + dx * sin + dy * cos]),
    );
  const paint = (px: number, py: number): Colour => {
    // Turns the point back by the card's angle, so the tests below can work as if the card were
    // upright with its middle at 0, 0.
    const [dx, dy] = [(px - x) * cos + (py - y) * sin, (py - y) * cos - (px - x) * sin];
    if (dy > 0.09) return blend(land, [40, 90, 130], 0.7);
    // This ridge swings between 0 and 0.06 and so stays above the water, which starts at 0.09. The
    // angle shifts the wave, so cards with different tilts get different hills.
    if (dy > 0.03 + 0.03 * Math.sin(dx * 14 + turn * 9)) return land;
    return Math.hypot(dx - 0.12, dy + 0.07) < 0.04 ? [255, 246, 214] : blend(sky, WHITE, (dy + 0.2) * 1.6);
  };
  const shadow = sheet(0.31, 0.22);
  // Only the distance is shifted, not the box. That still fits because `fill` widens the box by
  // the softness of 0.04, and the shadow ends 0.02 past its edge after moving down by 0.02. A
  // larger shift would be cut off.
  fill(picture, { ...shadow, distance: (px, py) => shadow.distance(px - 0.012, py - 0.02) }, IRON, 0.35, 0.04);
  fill(picture, sheet(0.3, 0.21), WHITE);
  fill(picture, sheet(0.27, 0.18), paint);
}

/** Pictures of the shop's goods, by name. */
export const GOODS_VIEWS = {
  lamp(width: number, height: number): Picture {
    const picture = paper(width, height, (_x, y) => blend([38, 44, 92], [120, 86, 120], y));
    const x = width / height / 2;
    // The wide softness makes this a glow: it keeps its full 0.6 up to 0.17 from the middle and is
    // gone at 0.67.
    fill(picture, ellipse(x, 0.5, 0.42), [255, 204, 120], 0.6, 0.5);
    fill(
      picture,
      polygon([
        [0, 0.86],
        [2 * x, 0.86],
        [2 * x, 1],
        [0, 1],
      ] as Point[]),
      [112, 72, 58],
    );
    for (const to of [-1, 1]) {
      fill(picture, stroke([x + to * 0.19, 0.76], [x + to * 0.19, 0.24], 0.024), BRASS);
      fill(picture, stroke([x + to * 0.19, 0.24], [x, 0.09], 0.016), BRASS);
    }
    fill(picture, ellipse(x, 0.48, 0.135, 0.2), [255, 236, 186], 0.75);
    fill(picture, ellipse(x, 0.52, 0.045, 0.095), [255, 168, 62]);
    fill(picture, ellipse(x, 0.545, 0.022, 0.055), [255, 246, 214]);
    fill(picture, stroke([x - 0.075, 0.38], [x - 0.085, 0.47], 0.02), WHITE, 0.8);
    fill(
      picture,
      polygon([
        [x - 0.12, 0.3],
        [x - 0.07, 0.2],
        [x + 0.07, 0.2],
        [x + 0.12, 0.3],
      ] as Point[]),
      RED,
    );
    fill(picture, stroke([x - 0.11, 0.67], [x + 0.11, 0.67], 0.05), BRASS);
    fill(
      picture,
      polygon([
        [x - 0.14, 0.69],
        [x + 0.14, 0.69],
        [x + 0.22, 0.87],
        [x - 0.22, 0.87],
      ] as Point[]),
      RED,
    );
    fill(picture, stroke([x - 0.2, 0.87], [x + 0.2, 0.87], 0.035), BRASS);
    return picture;
  },

  postcards(width: number, height: number): Picture {
    // The sine gives stripes about 0.16 apart, and adding x slants them slightly. Halving and
    // shifting it keeps the share between 0 and 1.
    const picture = paper(width, height, (x, y) =>
      blend([222, 186, 146], [196, 152, 112], 0.5 + 0.5 * Math.sin(y * 40 + x)),
    );
    postcard(picture, [0.45, 0.42], -0.3, [240, 130, 110], [112, 64, 100]);
    postcard(picture, [1.04, 0.42], 0.26, [90, 160, 214], [90, 150, 104]);
    postcard(picture, [0.74, 0.6], -0.04, [112, 190, 196], [226, 178, 112]);
    return picture;
  },

  ferry(width: number, height: number): Picture {
    const picture = drawBay(width, height, 0, 0.58, [42, 108, 146], [150, 204, 218]);
    glitter(picture, 0.58, 4, WHITE, 50);
    const block = (left: number, top: number, right: number, bottom: number, colour: Colour) =>
      fill(
        picture,
        polygon([
          [left, top],
          [right, top],
          [right, bottom],
          [left, bottom],
        ] as Point[]),
        colour,
      );
    // The parts go from back to front: the lower end of the funnel disappears behind the upper
    // deck, that deck behind the main one, and the main one behind the hull.
    block(0.62, 0.32, 0.76, 0.46, RED);
    block(0.62, 0.35, 0.76, 0.38, WHITE);
    block(0.42, 0.44, 1.06, 0.54, [250, 248, 242]);
    block(0.9, 0.37, 1.04, 0.45, [250, 248, 242]);
    block(0.92, 0.39, 1.045, 0.42, IRON);
    block(0.3, 0.53, 1.16, 0.64, [236, 234, 228]);
    for (let i = 0; i < 8; i++) fill(picture, ellipse(0.48 + i * 0.075, 0.49, 0.022), [96, 140, 164]);
    for (let i = 0; i < 10; i++) fill(picture, ellipse(0.36 + i * 0.08, 0.585, 0.018), [96, 140, 164]);
    fill(
      picture,
      polygon([
        [0.22, 0.63],
        [1.3, 0.61],
        [1.18, 0.78],
        [0.28, 0.78],
      ] as Point[]),
      [44, 82, 136],
    );
    fill(
      picture,
      polygon([
        [0.22, 0.63],
        [1.3, 0.61],
        [1.285, 0.635],
        [0.225, 0.655],
      ] as Point[]),
      WHITE,
    );
    fill(picture, ellipse(0.74, 0.785, 0.56, 0.018), WHITE, 0.7, 0.02);
    // The last argument is a moment in the wing beat, so the three gulls hold their wings
    // differently.
    for (const i of [0, 1, 2]) gull(picture, 0.14 + i * 0.09, 0.22 + i * 0.04, 0.03, i);
    return picture;
  },

  kite(width: number, height: number): Picture {
    const picture = drawLandscape(4, width, height);
    const [top, right, bottom, left]: Point[] = [
      [0.94, 0.1],
      [1.14, 0.34],
      [0.78, 0.62],
      [0.72, 0.24],
    ];
    const middle: Point = [0.89, 0.27];
    fill(picture, polygon([top, right, bottom, left]), RED);
    fill(picture, polygon([top, right, middle]), blend(RED, WHITE, 0.35));
    fill(picture, polygon([left, middle, bottom]), blend(RED, IRON, 0.25));
    // Point 0 is exactly the bottom corner of the kite, so both must change together. Neighbouring
    // strokes share a point, and their round ends close the joints.
    const tail = (i: number): Point => [0.78 - i * 0.055, 0.62 + i * 0.028 + 0.03 * Math.sin(i * 1.3)];
    for (let i = 0; i < 10; i++) fill(picture, stroke(tail(i), tail(i + 1), 0.008), WHITE);
    for (const [i, colour] of [
      [2, [255, 204, 84]],
      [5, WHITE],
      [8, [72, 140, 206]],
    ] as [number, Colour][]) {
      const [x, y] = tail(i);
      for (const to of [-1, 1]) {
        fill(
          picture,
          polygon([
            [x, y],
            [x + to * 0.04, y - 0.03],
            [x + to * 0.04, y + 0.03],
          ]),
          colour,
        );
      }
    }
    // The string ends at 1.02, just below the picture, so that no loose end is visible.
    fill(picture, stroke(middle, [1.3, 1.02], 0.004), WHITE, 0.8);
    return picture;
  },
};
