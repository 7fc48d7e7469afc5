// The monkey that is shown during the sign-in. It covers its eyes while a password is typed.
import { animation, box, group, map, oval, shape, track } from '../lottie.mjs';
import { BLUE, confetti, GREEN, PAPER, ROSE, YELLOW } from './parts.mjs';

const FUR = ['#9A86F5', '#6C57D2'];
const DEEP_FUR = ['#7E69E3', '#5A46BC'];
const SKIN = '#FFDFC6';
const WARM_SKIN = '#F6BE98';
const PINK = '#FF9C9C';
const DARK = '#33244F';
const WHITE = '#FFFFFF';

const HEAD = [256, 250];
const HIDDEN_HAND = [0, 330];

/**
 * Draws the monkey. Each argument is a value or a track of key frames. `look` is the direction of the eyes, from -1 to
 * 1 to the right and down, and `eyes` how far they are open. `left` and `right` move the hands away from the eyes that
 * they cover.
 */
function drawMonkey({
  look = [0, 0],
  eyes = 1,
  tilt = 0,
  bob = [0, 0],
  ears = 0,
  tail = 0,
  mouth = SMILE,
  isLaughing,
  left,
  right,
}) {
  // Layers nearer to the viewer move further, so the head seems to turn. For a look of [1, 0] the
  // muzzle moves 24 to the right, while the ears, with -7, go to the left. Vertical movement is
  // reduced to 70%.
  const follow = (strength) => map(look, ([x, y]) => [x * strength, y * strength * 0.7]);
  // Drawn from back to front. The arms come after the head group and outside it, so they can cover
  // the eyes and don't take part in its tilt and bob. An arm that isn't passed leaves `undefined`
  // in the list.
  return [
    drawTail(tail),
    shape('M108 560C100 440 160 372 256 372S412 440 404 560Z', { fill: DEEP_FUR }),
    shape('M180 560C176 476 208 430 256 430S336 476 332 560Z', { fill: SKIN }),
    shape('M152 530C150 500 154 478 164 458', { line: '#4F3CAB', width: 7 }),
    shape('M360 530C362 500 358 478 348 458', { line: '#4F3CAB', width: 7 }),
    oval(256, 388, 74, 20, { fill: '#4F3CAB', fade: 0.45 }),
    group(
      { at: bob, turn: tilt, pivot: [256, 400] },
      group({ at: follow(-7) }, drawEar(1, ears), drawEar(-1, ears)),
      group({ at: follow(4) }, drawTuft(), oval(...HEAD, 156, 142, { fill: FUR })),
      group({ at: follow(15) }, drawFace()),
      group({ at: follow(18) }, drawEye(198, look, eyes), drawEye(314, look, eyes)),
      group({ at: follow(24) }, drawMuzzle(mouth, isLaughing)),
    ),
    left && drawArm(-1, left),
    right && drawArm(1, right),
  ];
}

/**
 * Both mouths are one move and one curve, which lets `tracking` change one into the other. They
 * must be set before the first call of `drawMonkey`, whose default is SMILE.
 */
const SMILE = 'M214 330C226 352 286 352 298 330';
const SMALL_O = 'M240 336C246 350 266 350 272 336';

function drawTail(turn) {
  return group(
    { turn, pivot: [392, 520] },
    shape('M372 540C440 520 470 470 462 410C456 366 424 350 404 368C388 384 398 408 418 404', {
      line: '#6C57D2',
      width: 26,
    }),
  );
}

/**
 * `side` is 1 for the right ear and -1 for the left, and it mirrors the angle too: -9 turns the
 * left ear by 9. The pivot lies 40 towards the head, inside its outline, so the ear stays
 * attached.
 */
function drawEar(side, turn) {
  const x = HEAD[0] + side * 158;
  return group(
    { turn: map(turn, (angle) => side * angle), pivot: [x - side * 40, 262] },
    oval(x, 246, 54, 56, { fill: FUR }),
    oval(x + side * 3, 250, 33, 36, { fill: PINK, fade: 0.85 }),
  );
}

function drawTuft() {
  return shape(
    'M206 132C196 104 210 82 232 76C228 88 232 96 240 98C242 78 262 62 288 66C276 76 276 88 282 94C294 86 310 90 316 100C304 104 302 116 306 132Z',
    { fill: ['#9A86F5', '#8C78EC'] },
  );
}

function drawFace() {
  return shape(
    'M256 190C236 166 206 158 180 168C146 181 134 222 150 254C156 266 160 276 158 292C154 340 200 374 256 374S358 340 354 292C352 276 356 266 362 254C378 222 366 181 332 168C306 158 276 166 256 190Z',
    { fill: ['#FFE9D6', '#FFD6B8'] },
  );
}

/**
 * An eye is two drawings, an open ball and a closed lid. Above 0, `open` shows the ball and hides
 * the lid, and at 0 it is the other way round.
 */
function drawEye(x, look, open) {
  const y = 234;
  const lid = shape(`M${x - 27} ${y + 4}C${x - 16} ${y + 18} ${x + 16} ${y + 18} ${x + 27} ${y + 4}`, {
    line: DARK,
    width: 7,
    fade: map(open, (part) => (part > 0 ? 0 : 1)),
  });
  // Closing flattens the ball to 15% of its height, not to nothing. The pivot lies 12 below its
  // middle, so the upper edge travels further than the lower one. A full look to the side moves
  // the pupil by 11, the difference between the radii 33 and 22, just to the edge of the white.
  const ball = group(
    {
      scale: map(open, (part) => [1, Math.max(part, 0.15)]),
      fade: map(open, (part) => (part > 0 ? 1 : 0)),
      pivot: [x, y + 12],
    },
    oval(x, y, 33, 38, { fill: WHITE }),
    group(
      { at: map(look, ([toX, toY]) => [toX * 11, toY * 11]) },
      oval(x, y + 2, 22, 26, { fill: DARK }),
      oval(x - 7, y - 8, 8, 8, { fill: WHITE }),
      oval(x + 8, y + 12, 4, 4, { fill: WHITE, fade: 0.6 }),
    ),
  );
  return [ball, lid];
}

function drawMuzzle(mouth, isLaughing) {
  return [
    oval(180, 300, 20, 12, { fill: PINK, fade: 0.45 }),
    oval(332, 300, 20, 12, { fill: PINK, fade: 0.45 }),
    shape('M238 290C238 282 274 282 274 290C274 300 264 306 256 306S238 300 238 290Z', { fill: DARK }),
    isLaughing
      ? [
          shape('M208 322C208 316 304 316 304 322C304 356 284 372 256 372S208 356 208 322Z', { fill: '#6B2C46' }),
          shape('M228 358C236 344 276 344 284 358C276 368 268 372 256 372S236 368 228 358Z', { fill: PINK }),
        ]
      : shape(mouth, { line: DARK, width: 8 }),
  ];
}

/** The hand is drawn over its eye. The arm connects it with the shoulder. */
function drawArm(side, { at, turn = 0 }) {
  const [x, y] = [256 + side * 60, 246];
  const shoulder = 256 + side * 150;
  // The shoulder stays in place while the other end follows the hand, so the path is built anew
  // for each offset. At [0, 0] the right arm is M406 620C446 540 376 376 326 282. It ignores
  // `turn`: the hand turns around [x, y + 40], close to the arm's end at y + 36, and so they stay
  // joined.
  const arm = map(at, ([moveX, moveY]) => {
    const [handX, handY] = [x + moveX, y + moveY];
    return `M${shoulder} 620C${shoulder + side * 40} ${540 + moveY * 0.4} ${handX + side * 60} ${handY + 130} ${handX + side * 10} ${handY + 36}`;
  });
  const finger = (from, to, bend) =>
    shape(`M${x + from} ${y + 16}L${x + to} ${y - bend}`, { line: WARM_SKIN, width: 30 });
  const gap = (from, to) => shape(`M${x + from} ${y - 2}L${x + to} ${y - 26}`, { line: '#DD9A72', width: 4 });
  return [
    shape(arm, { line: '#5F4AC4', width: 60 }),
    group(
      { at, turn, pivot: [x, y + 40] },
      shape(`M${x - side * 26} ${y + 26}L${x - side * 50} ${y + 6}`, { line: WARM_SKIN, width: 28 }),
      finger(-28, -34, 34),
      finger(0, 0, 46),
      finger(28, 34, 34),
      oval(x, y + 22, 46, 38, { fill: WARM_SKIN }),
      gap(-14, -17),
      gap(14, 17),
    ),
  ];
}

/**
 * An eye closes in 5 frames, stays shut for 2 and is open again after 14: 40 gives key frames at
 * 40, 45, 47 and 54. The start frames must ascend, lie at least 14 apart and be above 0, which has
 * its own key frame.
 */
const blink = (...frames) =>
  track(
    [0, 1],
    ...frames.flatMap((at) => [
      [at, 1],
      [at + 5, 0, 'in'],
      [at + 7, 0],
      [at + 14, 1, 'out'],
    ]),
  );

/**
 * The tracks end with the values they begin with, so the animation can repeat without a jump. The
 * blinks at 136 and 206 fall into movements of the gaze.
 */
const idle = animation(
  300,
  drawMonkey({
    look: track(
      [0, [0, 0]],
      [70, [0, 0]],
      [84, [-0.8, 0.1], 'out'],
      [128, [-0.8, 0.1]],
      [146, [0.7, -0.2], 'out'],
      [196, [0.7, -0.2]],
      [214, [0, 0], 'out'],
      [299, [0, 0]],
    ),
    eyes: blink(40, 136, 206, 256),
    tilt: track([0, 0], [78, 0], [100, -4], [128, -4], [160, 4], [196, 4], [222, 0], [299, 0]),
    bob: track([0, [0, 0]], [75, [0, 5]], [150, [0, 0]], [225, [0, 5]], [299, [0, 0]]),
    ears: track([0, 0], [228, 0], [234, -9, 'out'], [240, 4], [246, -6], [254, 0, 'out']),
    tail: track([0, 0], [50, 7], [110, -6], [170, 6], [230, -4], [299, 0]),
  }),
);

// The eyes follow the digits from one end of the input to the other.
const tracking = animation(
  181,
  drawMonkey({
    look: track([0, [0, 0]], [15, [-1, 0.9], 'out'], [180, [1, 0.9], 'linear']),
    eyes: 1,
    tilt: track([0, 0], [15, -5, 'out'], [180, 5, 'linear']),
    bob: track([0, [0, 0]], [15, [0, 8], 'out'], [98, [0, 12]], [180, [0, 8]]),
    mouth: track([0, SMILE], [15, SMALL_O, 'out'], [165, SMALL_O], [180, SMILE]),
  }),
);

const covering = { left: { at: [0, 0], turn: 12 }, right: { at: [0, 0], turn: -12 } };

/**
 * The eyes are shut at 24, before the hands arrive at 30 and 33. The final pose, with closed eyes,
 * covering hands, no tilt and a bob of 4, is the one `peek` begins with. Change both together, or
 * the monkey jumps between them.
 */
const close = animation(
  51,
  drawMonkey({
    eyes: track([0, 1], [14, 1], [24, 0, 'in']),
    tilt: track([0, 0], [26, 0], [34, 3], [44, 0]),
    bob: track([0, [0, 0]], [10, [0, -6], 'out'], [28, [0, 10]], [42, [0, 4], 'out']),
    ears: track([0, 0], [26, 0], [34, -7, 'out'], [46, 0]),
    left: {
      at: track([0, HIDDEN_HAND], [4, HIDDEN_HAND], [30, [0, 0], 'back']),
      turn: track([0, -30], [4, -30], [30, 12, 'back']),
    },
    right: {
      at: track([0, HIDDEN_HAND], [7, HIDDEN_HAND], [33, [0, 0], 'back']),
      turn: track([0, 30], [7, 30], [33, -12, 'back']),
    },
  }),
);

/**
 * Both eyes open, but just the right hand moves away, 48 to the side and 96 down, so one eye
 * becomes visible.
 */
const peek = animation(
  21,
  drawMonkey({
    look: track([0, [0, 0]], [20, [0.5, 0.5], 'out']),
    eyes: track([0, 0], [12, 1, 'out']),
    tilt: track([0, 0], [20, 5, 'out']),
    bob: [0, 4],
    left: covering.left,
    right: { at: track([0, [0, 0]], [18, [48, 96], 'out']), turn: track([0, -12], [18, 16, 'out']) },
  }),
);

const hop = track(
  ...[0, 24, 48, 72, 96].flatMap((at) => [
    [at, [0, 8]],
    [at + 12, [0, -14], 'out'],
  ]),
  [120, [0, 8]],
  [149, [0, 0]],
);
/**
 * Derived from `hop`, so the hands rise in time with the body: a y of 8 gives -125.2 and -14 gives
 * -160.4, a wider swing than the body's own.
 */
const cheer = (side) => ({
  at: map(hop, ([, y]) => [side * 130, y * 1.6 - 138]),
  turn: track(
    ...[0, 24, 48, 72, 96].flatMap((at) => [
      [at, side * 6],
      [at + 12, side * 26],
    ]),
    [120, side * 10],
  ),
});

// Scales the monkey down, since raised hands and pages of paper need room.
const fromAfar = (...children) => group({ scale: 0.86, pivot: [256, 512] }, ...children);

/**
 * The directions mirror each other around 90, since 180 - 55 = 125 and 180 - 105 = 75, while
 * different seeds keep the pieces from matching. The confetti is drawn behind the monkey and isn't
 * scaled down with it.
 */
const congratulations = animation(
  150,
  confetti({ from: [70, 400], at: 6, count: 26, angles: [55, 105], reach: 390, seed: 3 }),
  confetti({ from: [442, 400], at: 12, count: 26, angles: [75, 125], reach: 390, seed: 4 }),
  fromAfar(
    drawMonkey({
      bob: hop,
      eyes: track([0, 1], [10, 1], [15, 0, 'in'], [70, 0], [76, 1, 'out']),
      tilt: track([0, 0], [24, -4], [48, 4], [72, -4], [96, 4], [120, 0]),
      isLaughing: true,
      left: cheer(-1),
      right: cheer(1),
    }),
  ),
);

function drawWindow(x, y, angle, colors) {
  return group(
    { turn: angle, pivot: [x + 110, y + 80] },
    box(x, y, 220, 170, 20, { fill: colors }),
    box(x + 12, y + 40, 196, 118, 10, { fill: PAPER }),
    [24, 46, 68].map((offset) => oval(x + offset, y + 20, 7, 7, { fill: WHITE })),
  );
}

/** A single picture, for somebody who has opened too many pages. */
export const tooManyPages = animation(
  1,
  fromAfar(
    drawWindow(6, 150, -16, BLUE),
    drawWindow(290, 140, 15, ROSE),
    drawWindow(50, 6, -8, YELLOW),
    drawWindow(244, 0, 9, GREEN),
    drawMonkey({
      look: [0, -0.7],
      mouth: SMALL_O,
      left: { at: [-66, 96], turn: -14 },
      right: { at: [66, 96], turn: 14 },
    }),
  ),
);

/**
 * `tooManyPages` is left out because it becomes a still picture and no animation file. The idle
 * monkey is also looked up by its key for a still.
 */
export const monkeys = {
  Congratulations: congratulations,
  TwoFactorSetupMonkeyIdle: idle,
  TwoFactorSetupMonkeyTracking: tracking,
  TwoFactorSetupMonkeyClose: close,
  TwoFactorSetupMonkeyPeek: peek,
};
