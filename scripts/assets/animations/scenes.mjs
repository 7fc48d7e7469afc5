// The animations at the top of settings and management screens.
import { animation, box, cutOut, group, map, oval, shape, track } from '../lottie.mjs';
import { BRAND, confetti, GREEN, INK, PAPER, popIn, ROSE, sparkle, VIOLET, WHITE, wiggle, YELLOW } from './parts.mjs';

const line = (path, color, width) => shape(path, { line: color, width });

/**
 * The content lies between the back and the front, so the front hides its lower part. `open` is a
 * number or a track from 0 to 1. At 1 the front is 5% wider and 16% lower around its bottom, which
 * moves its upper edge from 188 to 420 - 232 * 0.84, about 225.
 */
function drawFolder(open, ...content) {
  return [
    shape('M84 150C84 132 98 118 116 118H206C218 118 228 123 235 132L254 156H396C414 156 428 170 428 188V400H84Z', {
      fill: ['#6F7BEA', '#5B62D2'],
    }),
    content,
    group(
      { pivot: [256, 420], scale: map(open, (part) => [1 + 0.05 * part, 1 - 0.16 * part]) },
      shape(
        'M84 214C84 200 96 188 110 188H402C416 188 428 200 428 214V390C428 408 414 422 396 422H116C98 422 84 408 84 390Z',
        { fill: BRAND },
      ),
      line('M124 222H300', '#9CC9FB', 10),
    ),
  ];
}

/** Paper that slides out of something. Its lower end stays inside. */
function slideOut({ x, width, bottom, from, to, at, fill }, ...marks) {
  const [left, right] = [x - width / 2, x + width / 2];
  const top = track([at, from], [at + 26, to, 'back']);
  // Just the upper edge depends on `y`, while `bottom` is fixed: the sheet grows instead of
  // moving, and its lower end can't come out. The commands stay the same, so the path can change
  // smoothly between key frames.
  const sheet = (y) =>
    `M${left} ${y + 22}C${left} ${y + 10} ${left + 10} ${y} ${left + 22} ${y}H${right - 22}C${right - 10} ${y} ${right} ${y + 10} ${right} ${y + 22}V${bottom}H${left}Z`;
  // The marks are written for the final position. From 240 to 92, they start 148 lower and end
  // with an offset of 0, together with the paper's edge.
  return [shape(map(top, sheet), { fill }), group({ at: map(top, (y) => [0, y - to]) }, marks)];
}

/**
 * The turn has the same frames and easing as the slide. The paper starts at 240, below the front's
 * upper edge even when the folder is open, so it is hidden at first.
 */
function drawSheet(x, at, angle, top, fill, ...marks) {
  return group(
    { turn: track([at, 0], [at + 26, angle, 'back']), pivot: [x, 360] },
    slideOut({ x, width: 108, bottom: 390, from: 240, to: top, at, fill }, marks),
  );
}

/**
 * The sheets start 8 frames apart, and the last one, in the middle, lies over the other two. It
 * has arrived at 50, long before the folder begins to close at 90.
 */
const foldersAll = animation(
  120,
  drawFolder(
    track([0, 0], [14, 1, 'back'], [90, 1], [108, 0.5]),
    drawSheet(176, 8, -12, 92, ROSE, oval(176, 140, 22, 22, { fill: WHITE }), line('M146 190H206', WHITE, 10)),
    drawSheet(336, 16, 12, 92, GREEN, oval(336, 140, 22, 22, { fill: WHITE }), line('M306 190H366', WHITE, 10)),
    drawSheet(256, 24, 0, 62, YELLOW, oval(256, 112, 24, 24, { fill: WHITE }), line('M224 164H288', WHITE, 10)),
  ),
  sparkle(98, 84, 22, 48),
  sparkle(424, 96, 26, 56, '#F46A8E'),
);

/**
 * The cut has a radius of 70 and the badge one of 58, which leaves a gap of 12 around it. Both pop
 * in at 26 around the same point, so the gap grows with the badge. Keep their frame and centre
 * equal.
 */
const foldersNew = animation(
  120,
  cutOut(
    popIn(26, [392, 386], oval(392, 386, 70, 70, { fill: WHITE })),
    group(
      { pivot: [256, 420], scale: track([0, 1], [10, [1.05, 0.93], 'out'], [24, 1, 'back']) },
      drawFolder(0, drawSheet(256, 6, 0, 96, PAPER, line('M222 140H290M222 166H290', '#B9C4DC', 10))),
    ),
  ),
  popIn(
    26,
    [392, 386],
    oval(392, 386, 58, 58, { fill: GREEN }),
    group({ pivot: [392, 386], turn: track([26, -90], [52, 0, 'back']) }, line('M392 360V412M366 386H418', WHITE, 15)),
  ),
  sparkle(470, 300, 24, 50),
  sparkle(330, 468, 18, 58, '#55A9F7'),
);

/**
 * The badge has its full size at 54, and the wiggle starts at 64, after which the folder closes
 * over the sheets again.
 */
const foldersShare = animation(
  140,
  drawFolder(
    track([0, 0], [12, 1, 'back'], [84, 1], [100, 0]),
    drawSheet(190, 8, -10, 92, PAPER, line('M160 140H220M160 166H220', '#B9C4DC', 10)),
    drawSheet(322, 14, 10, 92, PAPER, line('M292 140H352M292 166H352', '#B9C4DC', 10)),
  ),
  popIn(
    34,
    [256, 316],
    group(
      { turn: wiggle(64, 10), pivot: [256, 316] },
      shape('M238 338L226 350C212 364 190 364 176 350S162 314 176 300L204 272C218 258 240 258 254 272', {
        line: WHITE,
        width: 19,
      }),
      shape('M274 294L286 282C300 268 322 268 336 282S350 318 336 332L308 360C294 374 272 374 258 360', {
        line: WHITE,
        width: 19,
      }),
    ),
  ),
  sparkle(96, 92, 24, 56, '#F46A8E'),
  sparkle(420, 84, 28, 64),
);

/**
 * The shape is described by distances from the middle line at 256, which `side` mirrors: `x(80)`
 * is 336 for 1 and 176 for -1. Angles are mirrored in the same way. The beaks lie nearest to the
 * middle, so the two ducks face each other. The lower half of the beak is the part that turns, and
 * the upper half is drawn over its hinge.
 */
function drawDuck(side, colors, beakOpen, nod) {
  const x = (value) => 256 + side * value;
  return group(
    { pivot: [x(120), 420], turn: map(nod, (angle) => side * angle) },
    shape(
      `M${x(30)} 330C${x(44)} 316 ${x(66)} 318 ${x(80)} 318C${x(130)} 326 ${x(170)} 330 ${x(220)} 296C${x(236)} 370 ${x(190)} 436 ${x(120)} 436S${x(14)} 380 ${x(30)} 330Z`,
      { fill: colors },
    ),
    group(
      { pivot: [x(42), 268], turn: map(beakOpen, (angle) => side * angle) },
      shape(`M${x(44)} 266C${x(28)} 268 ${x(12)} 278 ${x(14)} 286S${x(30)} 292 ${x(50)} 286Z`, { fill: '#F07A2E' }),
    ),
    shape(`M${x(46)} 250C${x(30)} 250 ${x(8)} 262 ${x(12)} 272S${x(34)} 278 ${x(54)} 276Z`, { fill: '#FF9A4D' }),
    oval(x(80), 258, 54, 54, { fill: colors }),
    oval(x(64), 246, 9, 11, { fill: INK }),
    oval(x(67), 242, 3, 3, { fill: WHITE }),
    shape(`M${x(96)} 360C${x(120)} 342 ${x(164)} 346 ${x(184)} 350C${x(176)} 392 ${x(126)} 404 ${x(96)} 360Z`, {
      fill: INK,
      fade: 0.13,
    }),
  );
}

/**
 * The bubble grows out of its tip near the duck's head and is gone after 72 frames. The dots hop
 * one after another, 5 frames apart, and the last one lands at `at + 42`, before the bubble begins
 * to shrink at `at + 62`.
 */
function drawSpeech(side, at, colors) {
  const x = (value) => 256 + side * value;
  const dots = [88, 120, 152].map((offset, index) =>
    group(
      {
        at: track([at + 14 + index * 5, [0, 0]], [at + 22 + index * 5, [0, -12], 'out'], [at + 32 + index * 5, [0, 0]]),
      },
      oval(x(offset), 128, 9, 9, { fill: WHITE }),
    ),
  );
  return group(
    { pivot: [x(96), 190], scale: track([at, 0], [at + 16, 1, 'back'], [at + 62, 1], [at + 72, 0, 'in']) },
    shape(
      `M${x(62)} 82H${x(178)}C${x(202)} 82 ${x(216)} 100 ${x(216)} 128S${x(202)} 174 ${x(178)} 174H${x(118)}L${x(88)} 198C${x(82)} 202 ${x(78)} 198 ${x(78)} 192V174H${x(62)}C${x(38)} 174 ${x(24)} 156 ${x(24)} 128S${x(38)} 82 ${x(62)} 82Z`,
      { fill: colors },
    ),
    dots,
  );
}

/**
 * Opens the beak four times, 14 frames apart. `quack(14)` opens it at 20, 34, 48 and 62 and ends
 * at 69, while the nod of that duck still lasts. `at` must be above 0, since that frame has its
 * own key.
 */
const quack = (at) =>
  track(
    [0, 0],
    [at, 0],
    ...[0, 14, 28, 42].flatMap((late) => [
      [at + late + 6, -16, 'out'],
      [at + late + 13, 0],
    ]),
  );

/**
 * Waves through fixed points at y = 430. The control points lie twice `height` away, so a crest
 * reaches 1.5 times `height`: 9 gives 13.5, or y = 416.5. A negative height swaps crests and
 * troughs, and alternating the two makes the water move.
 */
const ripples = (height) =>
  `M24 430C48 ${430 - 2 * height} 76 ${430 - 2 * height} 101 430S154 ${430 + 2 * height} 178 430S231 ${430 - 2 * height} 256 430S309 ${430 + 2 * height} 334 430S386 ${430 - 2 * height} 411 430S464 ${430 + 2 * height} 488 430`;

/**
 * The second duck repeats the first one's part 84 frames later, so they talk in turn. The last key
 * frames equal the first, which allows a loop. The water comes after the ducks and covers their
 * lower edge.
 */
const discussionGroups = animation(
  180,
  drawDuck(-1, YELLOW, quack(14), track([0, 0], [10, 0], [22, -5, 'out'], [70, -5], [84, 0], [179, 0])),
  drawDuck(1, BRAND, quack(98), track([0, 0], [94, 0], [106, -5, 'out'], [154, -5], [168, 0], [179, 0])),
  shape(track([0, ripples(9)], [45, ripples(-9)], [90, ripples(9)], [135, ripples(-9)], [179, ripples(9)]), {
    line: '#6DBBFA',
    width: 16,
  }),
  drawSpeech(-1, 12, YELLOW),
  drawSpeech(1, 96, VIOLET),
);

/**
 * The keyhole turns first, then the shackle rises by 52, and it drops back at 70. The squash at 72
 * and the wiggle from 78 look like the result of that impact, so they have to move along if its
 * timing changes. The shackle is drawn before the body, which hides the ends of its legs while it
 * is closed.
 */
const lock = animation(
  150,
  group(
    {
      pivot: [256, 440],
      turn: wiggle(78, 7),
      scale: track([0, 1], [66, 1], [72, [1.06, 0.92], 'out'], [86, 1, 'back']),
    },
    group(
      { at: track([0, [0, 0]], [14, [0, 8]], [26, [0, -52], 'back'], [58, [0, -52]], [70, [0, 0], 'in']) },
      line('M170 262V182C170 134 208 96 256 96S342 134 342 182V262', '#8F98B8', 38),
      line('M170 250V182C170 134 208 96 256 96', '#A9B1CC', 14),
    ),
    box(112, 218, 288, 222, 54, { fill: BRAND }),
    line('M154 254H258', '#A7CEFB', 12),
    group(
      { pivot: [256, 322], turn: track([0, 0], [8, 0], [24, 90, 'back'], [56, 90], [72, 0, 'back']) },
      oval(256, 312, 27, 27, { fill: WHITE }),
      shape('M243 318H269L276 372C277 379 272 384 266 384H246C240 384 235 379 236 372Z', { fill: WHITE }),
    ),
  ),
  sparkle(84, 150, 28, 76),
  sparkle(436, 190, 24, 82, '#F46A8E'),
  sparkle(424, 92, 18, 90, '#55A9F7'),
);

function drawPerson(x, y, radius, colors) {
  return [
    oval(x, y, radius, radius, { fill: colors }),
    oval(x, y - radius * 0.22, radius * 0.3, radius * 0.3, { fill: WHITE }),
    shape(
      `M${x - radius * 0.54} ${y + radius * 0.56}C${x - radius * 0.5} ${y + radius * 0.06} ${x + radius * 0.5} ${y + radius * 0.06} ${x + radius * 0.54} ${y + radius * 0.56}C${x + radius * 0.3} ${y + radius * 0.72} ${x - radius * 0.3} ${y + radius * 0.72} ${x - radius * 0.54} ${y + radius * 0.56}Z`,
      { fill: WHITE },
    ),
  ];
}

const hop = (at) => track([0, [0, 0]], [at, [0, 0]], [at + 9, [0, -26], 'out'], [at + 18, [0, 0], 'in']);

/**
 * Two cuts separate the overlapping circles: 132 against a radius of 118 leaves a gap of 14 around
 * the middle person, and 63 against 51 leaves 12 around the badge. The tick is drawn from 50 on,
 * when the badge has almost grown.
 */
const requests = animation(
  130,
  cutOut(
    oval(256, 256, 132, 132, { fill: WHITE }),
    group({ at: hop(4) }, drawPerson(118, 276, 80, YELLOW)),
    group({ at: hop(12) }, drawPerson(394, 276, 80, ROSE)),
  ),
  cutOut(
    popIn(40, [348, 354], oval(348, 354, 63, 63, { fill: WHITE })),
    group(
      { pivot: [256, 256], scale: track([0, 1], [22, 1], [32, 0.93, 'out'], [46, 1, 'back']) },
      drawPerson(256, 256, 118, BRAND),
    ),
  ),
  popIn(
    40,
    [348, 354],
    oval(348, 354, 51, 51, { fill: GREEN }),
    shape('M324 356L341 373L374 338', { line: WHITE, width: 15, trim: track([50, [0, 0]], [66, [0, 1], 'out']) }),
  ),
  sparkle(440, 150, 26, 62),
  sparkle(88, 130, 22, 70, '#55A9F7'),
);

/**
 * The flap of an envelope. When it opens, its tip turns over the upper edge, and it moves from in front of the letter
 * to behind it.
 */
const flap = (tip, shown, fill) =>
  shape(
    map(tip, (y) => `M80 222L240 ${y}C250 ${y + (y > 222 ? 7 : -7)} 262 ${y + (y > 222 ? 7 : -7)} 272 ${y}L432 222Z`),
    { fill, fade: shown },
  );

/**
 * The flap is drawn twice, behind the letter and in front of everything. At 17 'hold' hides the
 * front one and shows the other. Their tips are then at 230 and 214, 8 below and 8 above the fold
 * at 222, so the exchange is hardly visible. The letter starts at 24, once the flap is out of its
 * way, and the heart beats after it has arrived at 50.
 */
const invite = animation(
  140,
  group(
    { pivot: [256, 420], scale: track([0, 1], [20, 1], [30, [1.04, 0.95], 'out'], [46, 1, 'back']) },
    flap(track([17, 214], [26, 100, 'out']), track([0, 0], [17, 1, 'hold']), ['#5F68D8', '#5058C4']),
    box(76, 214, 360, 190, 30, { fill: '#5058C4' }),
    slideOut(
      { x: 256, width: 268, bottom: 400, from: 232, to: 84, at: 24, fill: PAPER },
      group(
        { pivot: [256, 186], scale: track([0, 1], [50, 1], [60, 1.2, 'out'], [70, 1], [80, 1.2, 'out'], [92, 1]) },
        shape(
          'M256 236C220 212 196 190 196 162C196 140 212 126 230 126C242 126 251 132 256 141C261 132 270 126 282 126C300 126 316 140 316 162C316 190 292 212 256 236Z',
          { fill: ROSE },
        ),
      ),
    ),
    shape(
      'M76 226C76 216 84 214 92 220L240 326C250 333 262 333 272 326L420 220C428 214 436 216 436 226V390C436 410 420 426 400 426H112C92 426 76 410 76 390Z',
      { fill: BRAND },
    ),
    line('M104 402L200 322M408 402L312 322', '#6C8BEE', 10),
    flap(track([8, 336], [17, 230, 'in']), track([0, 1], [17, 0, 'hold']), ['#8896F5', '#6C7AE8']),
  ),
  sparkle(78, 110, 26, 58),
  sparkle(444, 124, 30, 66, '#F46A8E'),
);

/**
 * Each entry is x, radius and start frame. Bubbles right of 250 drift to the right, the others to
 * the left. A bubble lives for 66 frames, so the last one is gone at 104 + 66 = 170, within the
 * 180 of `experimental`.
 */
const bubbles = [
  [216, 12, 0],
  [286, 17, 22],
  [248, 10, 44],
  [300, 12, 62],
  [222, 15, 84],
  [268, 9, 104],
].map(([x, size, at]) =>
  group(
    {
      at: track([at, [0, 0]], [at + 66, [x > 250 ? 16 : -16, -250], 'in']),
      pivot: [x, 378],
      scale: track([at, 0], [at + 14, 1, 'out'], [at + 58, 1.3], [at + 66, 0, 'in']),
    },
    oval(x, 378, size, size, { fill: WHITE, fade: 0.65 }),
  ),
);

/**
 * The ends of the surface stay at y = 300 while `swing` moves its two control points in opposite
 * directions: 16 puts them at 284 and 316, and -16 reverses the slope.
 */
const liquid = (height, swing) =>
  `M${178 - height * 0.1} 300C216 ${300 - swing} 296 ${300 + swing} ${334 + height * 0.1} 300L394 398C404 416 392 436 372 436H140C120 436 108 416 118 398Z`;

/**
 * The liquid and the bubbles lie between the faint glass and its outline. Turn and liquid end as
 * they began, so the scene can repeat.
 */
const experimental = animation(
  180,
  group(
    { pivot: [256, 440], turn: track([0, 0], [30, -4], [75, 4], [120, -4], [160, 0], [179, 0]) },
    shape('M204 92V226L92 402C74 430 94 464 128 464H384C418 464 438 430 420 402L308 226V92Z', {
      fill: ['#C9D9F8', '#B4C4EE'],
      fade: 0.4,
    }),
    shape(
      track([0, liquid(0, 16)], [45, liquid(0, -16)], [90, liquid(0, 16)], [135, liquid(0, -16)], [179, liquid(0, 16)]),
      { fill: ['#F58BC1', '#8266E6'] },
    ),
    bubbles,
    line('M204 96V226L92 402C74 430 94 464 128 464H384C418 464 438 430 420 402L308 226V96', '#8F9BCB', 18),
    line('M182 88H330', '#8F9BCB', 26),
    line('M226 140V232L196 280', WHITE, 12),
  ),
  sparkle(118, 160, 24, 40),
  sparkle(410, 210, 28, 96, '#55A9F7'),
  sparkle(376, 110, 20, 130, '#F46A8E'),
);

/**
 * The cone leans back until 14 and jerks at 21, just as the confetti starts at 20 and the
 * streamers at 22 to 27. A streamer's trim goes from [0, 0] to [0, 1] and then to [1, 1]: it is
 * drawn from its start and vanishes from there too, as if it flew off. The cone comes last and
 * covers the starting points.
 */
const partyPopper = animation(
  150,
  confetti({ from: [222, 286], at: 20, count: 46, angles: [8, 92], reach: 300 }),
  ...[
    ['M230 270C250 200 330 230 320 160S400 110 392 60', '#F46A8E', 24],
    ['M246 290C320 300 320 230 390 250S450 180 484 196', '#4FC97A', 27],
    ['M214 262C190 200 250 170 216 116S250 50 236 24', '#55A9F7', 22],
  ].map(([path, color, at]) =>
    shape(path, {
      line: color,
      width: 13,
      trim: track([at, [0, 0]], [at + 20, [0, 1], 'out'], [at + 62, [1, 1], 'in']),
    }),
  ),
  group(
    {
      pivot: [72, 456],
      turn: track([0, 0], [14, -7], [21, 6, 'out'], [34, 0, 'back']),
      scale: track([0, 1], [14, [0.94, 0.94]], [21, 1.1, 'out'], [36, 1]),
    },
    shape('M152 222C176 214 224 250 252 286C280 322 294 354 280 366L66 462C54 467 44 457 49 445Z', { fill: YELLOW }),
    shape('M128 274C170 300 204 340 222 392L170 415C154 372 132 344 104 326Z', { fill: BRAND }),
    shape('M82 374C102 390 116 410 124 436L82 455C76 436 70 424 60 418Z', { fill: ROSE }),
    shape('M152 222C176 214 224 250 252 286S294 354 280 366C262 378 214 344 186 306S138 234 152 222Z', {
      fill: ['#E8922F', '#C9741F'],
    }),
  ),
);

/** The bars of the logo, moving as if it spoke. They are shown in the middle of the QR code. */
const qrPlane = animation(
  120,
  ...[
    [76, 88, 176],
    [166, 150, 286],
    [256, 236, 396],
    [346, 150, 286],
    [436, 88, 176],
  ].map(([x, top, bottom], index) => {
    // Both ends move by `stretch`, so the middle stays in place: the central bar, 236 to 396,
    // becomes 200 to 432 at 36 and 254 to 378 at -18.
    const bar = (stretch) => `M${x} ${top - stretch}V${bottom + stretch}`;
    // Each bar follows its left neighbour by 7 frames. The last one is at rest at 28 + 64 = 92,
    // well before the closing key frame at 119.
    const at = index * 7;
    return shape(
      track(
        [0, bar(0)],
        [at + 8, bar(0)],
        [at + 20, bar(36), 'out'],
        [at + 34, bar(-18)],
        [at + 48, bar(24)],
        [at + 64, bar(0)],
        [119, bar(0)],
      ),
      { line: WHITE, width: 56 },
    );
  }),
);

/**
 * `Lock` is also looked up by its key for a still picture of frame 0, so the lock has to be closed
 * there.
 */
export const scenes = {
  DiscussionGroupsDucks: discussionGroups,
  Experimental: experimental,
  FoldersAll: foldersAll,
  FoldersNew: foldersNew,
  FoldersShare: foldersShare,
  Invite: invite,
  Lock: lock,
  PartyPopper: partyPopper,
  QrPlane: qrPlane,
  Requests: requests,
};
