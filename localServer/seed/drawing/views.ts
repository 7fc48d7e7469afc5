/*
 * Composes whole scenes from a numbered landscape, optional water and the figures of the scenery
 * module. `drawBay` lays water over the lower part of a landscape, and the scenes add reflections,
 * shadows and figures from back to front. Times and angles are fixed values, so the same size
 * gives the same picture. Positions are in picture heights and do not adapt to the width, so a
 * narrow picture loses what lies on the right.
 */
import type { Picture } from '../../files/jpeg';
import { drawLandscape } from './landscapes';
import { below, blend, blob, type Colour, ellipse, fill, type Point, polygon, stroke } from './painting';
import { boat, glitter, gull, lighthouse } from './scenery';

const WHITE: Colour = [255, 255, 255];

/** A landscape with water in front. */
export function drawBay(
  width: number,
  height: number,
  number: number,
  horizon: number,
  near: Colour,
  far: Colour,
): Picture {
  const picture = drawLandscape(number, width, height);
  // The water hides whatever the landscape has below the horizon. With a horizon near 0.6 it is
  // mainly the farthest hills, around 0.5, that remain. The horizon must be less than 1, as the
  // gradient divides by the rest.
  fill(
    picture,
    below(() => horizon, horizon),
    (_x, y) => blend(far, near, (y - horizon) / (1 - horizon)),
  );
  return picture;
}

/** Pictures that belong to conversations in the chats, by name. */
export const VIEWS = {
  /** Ben's rowing boat in the evening. */
  pickle(width: number, height: number): Picture {
    const picture = drawBay(width, height, 1, 0.56, [44, 28, 66], [226, 132, 110]);
    glitter(picture, 0.56, 3, [255, 206, 150], 60);
    // The shadow on the water has to be painted before the boat that lies over it.
    fill(picture, ellipse(0.62, 0.79, 0.3, 0.03), [24, 14, 40], 0.45, 0.04);
    boat(picture, [0.62, 0.78], 0.36, { hull: [104, 168, 84], isOpen: true, tilt: -0.03 });
    for (const i of [0, 1, 2]) gull(picture, 0.95 + i * 0.09, 0.2 + i * 0.04, 0.03, i * 0.7, [70, 40, 80]);
    return picture;
  },

  /** Three owls in an old oak. The last one is very round and very surprised. */
  owls(width: number, height: number): Picture {
    const picture = drawLandscape(2, width, height);
    const bark: Colour = [26, 24, 40];
    fill(
      picture,
      blob([
        [-0.1, 0.76],
        [0.4, 0.7],
        [0.9, 0.72],
        [1.4, 0.66],
        [1.42, 0.7],
        [0.9, 0.78],
        [0.4, 0.775],
        [-0.1, 0.86],
      ]),
      bark,
    );
    for (const [x, y, turn] of [
      [0.1, 0.68, 0.5],
      [1.16, 0.62, -0.6],
      [1.28, 0.76, 0.7],
      [0.24, 0.83, -0.4],
    ]) {
      fill(picture, ellipse(x, y, 0.055, 0.026, turn), [52, 66, 74]);
    }
    // `width` stretches the body and `eye` the coloured part of the eyes, both as factors of the
    // usual size.
    const owls: [x: number, size: number, width: number, eye: number, Colour][] = [
      [0.36, 0.15, 0.8, 0.7, [128, 104, 92]],
      [0.64, 0.165, 0.82, 0.75, [150, 122, 100]],
      [0.95, 0.15, 1.12, 1.15, [178, 150, 124]],
    ];
    for (const [x, size, wide, eye, coat] of owls) {
      // Puts the lower end of the body at 0.715 for any size, for example a middle of 0.565 for
      // size 0.15. The feet further down are centred on the same height.
      const y = 0.715 - size;
      for (const to of [-1, 1]) {
        fill(
          picture,
          polygon([
            [x + to * size * 0.2, y - size * 0.75],
            [x + to * size * 0.62 * wide, y - size * 1.18],
            [x + to * size * 0.68 * wide, y - size * 0.4],
          ]),
          coat,
        );
      }
      fill(picture, ellipse(x, y, size * 0.78 * wide, size), coat);
      fill(picture, ellipse(x, y + size * 0.3, size * 0.5 * wide, size * 0.6), blend(coat, WHITE, 0.3));
      for (const to of [-1, 1]) {
        fill(
          picture,
          ellipse(x + to * size * 0.74 * wide, y + size * 0.2, size * 0.2, size * 0.6, to * 0.15),
          blend(coat, bark, 0.35),
        );
        const [ex, ey] = [x + to * size * 0.3, y - size * 0.32];
        fill(picture, ellipse(ex, ey, size * 0.3), blend(coat, WHITE, 0.55));
        // The pale disc behind has a radius of 0.3, so `eye` must stay below 1.25 to leave a rim.
        // The pupil does not grow with it, which gives the last owl its stare.
        fill(picture, ellipse(ex, ey, size * 0.24 * eye), [255, 214, 110]);
        fill(picture, ellipse(ex, ey, size * 0.12), [24, 20, 30]);
        // The glint is not mirrored: it sits at the upper right in both eyes, as if from one
        // light.
        fill(picture, ellipse(ex + size * 0.04, ey - size * 0.05, size * 0.035), WHITE);
        fill(picture, stroke([x + to * size * 0.2, 0.705], [x + to * size * 0.2, 0.725], size * 0.14), [230, 170, 90]);
      }
      // The pale discs of the eyes meet in the middle, so the beak must come after them.
      fill(
        picture,
        polygon([
          [x - size * 0.09, y - size * 0.2],
          [x + size * 0.09, y - size * 0.2],
          [x, y + size * 0.03],
        ]),
        [240, 170, 80],
      );
    }
    return picture;
  },

  /** A goat in front of a hut. */
  goat(width: number, height: number): Picture {
    const picture = drawLandscape(0, width, height);
    // The goat stands at 0.8, 0.576 and its offsets are scaled by 0.6. The radii and thicknesses
    // below are plain picture heights, so changing the scale moves the parts without resizing
    // them.
    const at = (dx: number, dy: number): Point => [0.8 + dx * 0.6, 0.576 + dy * 0.6];
    const coat: Colour = [250, 246, 238];
    const hut = polygon([at(0.1, 0.01), at(0.1, -0.05), at(0.15, -0.1), at(0.2, -0.05), at(0.2, 0.02)]);
    fill(picture, hut, [130, 84, 66]);
    // The legs start inside the body, which is painted next and hides their upper ends.
    for (const dx of [-0.045, -0.03, 0.03, 0.045]) {
      fill(picture, stroke(at(dx, -0.05), at(dx, 0), 0.006), blend(coat, [90, 80, 90], 0.2));
    }
    fill(picture, ellipse(...at(0, -0.065), 0.036, 0.021), coat);
    fill(picture, stroke(at(-0.045, -0.075), at(-0.07, -0.115), 0.016), coat);
    fill(picture, ellipse(...at(-0.082, -0.122), 0.016, 0.01, 0.35), coat);
    fill(picture, polygon([at(-0.098, -0.112), at(-0.086, -0.108), at(-0.096, -0.08)]), coat);
    for (const dx of [0, 0.012]) {
      fill(picture, stroke(at(dx - 0.072, -0.134), at(dx - 0.05, -0.165), 0.004), [96, 80, 76]);
    }
    fill(picture, stroke(at(0.056, -0.08), at(0.07, -0.098), 0.007), coat);
    return picture;
  },

  lighthouse(width: number, height: number): Picture {
    const picture = drawBay(width, height, 4, 0.62, [40, 112, 132], [150, 206, 200]);
    glitter(picture, 0.62, 5, WHITE, 46);
    // This calls the imported function, as the method's own name is not in scope here. Without an
    // angle it is day.
    lighthouse(picture, [0.86, 0.7], 0.56);
    // The rocks peak near 0.675 at the tower and fall off to both sides, leaving the picture about
    // 0.42 away. They are painted after the tower to cover its foot at 0.7. Their highest possible
    // point, 0.667, has to stay below the box top of 0.65.
    const rocks = (x: number) => 0.675 + Math.min(0.4, Math.abs(x - 0.86) ** 1.5 * 1.2) + 0.008 * Math.sin(x * 37);
    fill(picture, below(rocks, 0.65), (_x, y) => blend([118, 126, 120], [70, 84, 88], (y - 0.66) * 4));
    boat(picture, [0.3, 0.74], 0.12, { hull: [206, 74, 62], sail: [252, 246, 236], tilt: 0.05 });
    gull(picture, 0.16, 0.2, 0.035, 1);
    gull(picture, 0.28, 0.25, 0.026, 2);
    return picture;
  },
};
