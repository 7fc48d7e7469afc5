// Parts that several animations share: entrances, sparkles and confetti.
import { box, group, shape, track } from '../lottie.mjs';

export const BLUE = ['#6DBBFA', '#3390EC'];
export const VIOLET = ['#A995F8', '#7A63DC'];
export const BRAND = ['#55A9F7', '#8266E6'];
export const YELLOW = ['#FFDD7F', '#FFB84D'];
export const GREEN = ['#7BDC96', '#3FB866'];
export const ROSE = ['#FFA5B8', '#F46A8E'];
export const PAPER = ['#FFFFFF', '#E9EDF7'];
export const INK = '#33244F';
export const WHITE = '#FFFFFF';

const CONFETTI = ['#FFC44D', '#F46A8E', '#55A9F7', '#8266E6', '#4FC97A', '#FF8A5C'];

/** Lets something grow from its middle, a little beyond its size at first. */
export function popIn(at, [x, y], ...children) {
  return group({ pivot: [x, y], scale: track([at, 0], [at + 20, 1, 'back']) }, ...children);
}

export function sparkle(x, y, size, at, color = '#FFC44D') {
  const star = `M${x} ${y - size}C${x + size * 0.15} ${y - size * 0.3} ${x + size * 0.3} ${y - size * 0.15} ${x + size} ${y}C${x + size * 0.3} ${y + size * 0.15} ${x + size * 0.15} ${y + size * 0.3} ${x} ${y + size}C${x - size * 0.15} ${y + size * 0.3} ${x - size * 0.3} ${y + size * 0.15} ${x - size} ${y}C${x - size * 0.3} ${y - size * 0.15} ${x - size * 0.15} ${y - size * 0.3} ${x} ${y - size}Z`;
  return group(
    {
      pivot: [x, y],
      scale: track([at, 0], [at + 12, 1, 'back'], [at + 30, 0, 'in']),
      turn: track([at, -30], [at + 30, 40, 'linear']),
    },
    shape(star, { fill: color }),
  );
}

/**
 * Confetti that bursts from a point and then slowly falls. `angles` are the limits of its direction: 0 is right, 90 is
 * up.
 */
export function confetti({ from, at, count, angles, reach, seed = 5 }) {
  // The same seed gives the same pieces. A value depends on how many were drawn before it, so one
  // more `random()` call in the loop would change the rest of the burst.
  const random = makeRandom(seed);
  return Array.from({ length: count }, (_, index) => {
    const angle = ((angles[0] + (angles[1] - angles[0]) * random()) * Math.PI) / 180;
    const distance = reach * (0.45 + 0.55 * random());
    // y grows downwards, hence the minus: an angle of 90 and a distance of 100 give [0, -100].
    const top = [Math.cos(angle) * distance, -Math.sin(angle) * distance];
    const sway = (random() - 0.5) * 90;
    const start = at + Math.round(random() * 6);
    const end = start + 78 + Math.round(random() * 24);
    const color = CONFETTI[index % CONFETTI.length];
    // Every third piece, beginning with the first, is 14 by 14 and gets a corner radius of 7
    // below, which makes it a circle.
    const [width, height] = index % 3 ? [20, 12] : [14, 14];
    // A piece is drawn at `from`, and its `at` track is the way from there. The key frames at
    // `start - 1` and `start` make it appear suddenly, so the burst has to begin at frame 1 or
    // later to avoid a negative frame.
    return group(
      {
        at: track(
          [start, [0, 0]],
          [start + 22, top, 'out'],
          [end, [top[0] + sway, top[1] + 170 + 120 * random()], 'in'],
        ),
        pivot: from,
        turn: track([start, 0], [end, (random() - 0.5) * 1400, 'linear']),
        scale: track([start - 1, 0], [start, 1, 'hold'], [end - 16, 1], [end, 0, 'in']),
      },
      box(from[0] - width / 2, from[1] - height / 2, width, height, index % 3 ? 4 : 7, { fill: color }),
    );
  });
}

/**
 * Swings that die down within 30 frames: `wiggle(78, 7)` passes -7, 7, -4.9 and 3.5 and rests
 * again at 108.
 */
export const wiggle = (at, angle) =>
  track(
    [at, 0],
    [at + 5, -angle, 'out'],
    [at + 11, angle],
    [at + 17, -angle * 0.7],
    [at + 23, angle * 0.5],
    [at + 30, 0],
  );

function makeRandom(seed) {
  // A seed of 0 would keep the state at 0 and return 0 forever. Seed 5 starts at 39595, and its
  // first result is 1911290245 / 2147483647, about 0.89.
  let state = seed * 7919;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}
