// The animated icons of calls. They are white, since the page colours them.
import { animation, box, cutOut, group, map, shape, track } from '../lottie.mjs';
import { readIcon } from '../shapes.mjs';

const WHITE = '#FFFFFF';
const SLASH = 'M116 112L396 408';

/**
 * Which parts of an icon are visible in a state: 1 for shown, 0 for hidden. A list of states has entries of the form
 * [frame, state].
 */
const HAND = { hand: 1, microphone: 0, slash: 0 };
const MUTED = { hand: 0, microphone: 1, slash: 1 };
const SPEAKING = { hand: 0, microphone: 1, slash: 0 };

/**
 * Turns the list of states into one track per part, with 1 for shown and 0 for hidden. The
 * microphone and the hand use their track as scale, the slash as the length that is drawn. Frames
 * in `states` must ascend. A third item in an entry is the easing of a change that skips the
 * two-step transition.
 */
function drawVoice({ states, isFilled, width }) {
  // The old part begins to shrink before the new one grows.
  const part = (name, arrive = 'back') =>
    track(
      ...states.flatMap(([at, state, jump], index) => {
        // The first entry has no predecessor and is compared with itself, which gives one plain
        // key frame.
        const [from, { [name]: before }] = states[index - 1] ?? [at, state];
        const value = state[name];
        // Repeating a state keeps its values until that frame: in `voiceAllowTalk` the hand rests
        // from 0 to 10 before it shrinks. Without the repetition, the change would start at frame
        // 0.
        if (jump || value === before) return [[at, value, jump]];
        // The change is split at 40% of its time. From frame 10 to 44, `middle` is round(10 +
        // 13.6) = 24: a leaving part has gone by then, and an arriving one starts there and is
        // complete at 44.
        const middle = Math.round(from + (at - from) * 0.4);
        return value
          ? [
              [middle, 0],
              [at, 1, arrive],
            ]
          : [
              [middle, 0, 'in'],
              [at, 0],
            ];
      }),
    );
  // The slash arrives with 'out' because 'back' goes beyond its target, and a line can't be drawn
  // further than its end at 1.
  const slash = (lineWidth) =>
    shape(SLASH, { line: WHITE, width: lineWidth, trim: map(part('slash', 'out'), (drawn) => [0, drawn]) });
  const microphone = part('microphone');
  const hand = part('hand');
  // Later parts lie over earlier ones. The cut is three times as wide as the slash: at a width of
  // 42 it removes 126, which leaves a gap of 42 on both sides. Both use the same track, so the gap
  // grows with the slash.
  return [
    cutOut(slash(3 * width), group({ scale: microphone, pivot: [256, 256] }, drawMicrophone(isFilled, width))),
    slash(width),
    group(
      { scale: hand, pivot: [256, 300], turn: map(hand, (shown) => 40 * shown - 40) },
      isFilled ? drawHand() : drawIcon('hand-palm', 1.75),
    ),
  ];
}

function drawMicrophone(isFilled, width) {
  return [
    isFilled ? box(196, 76, 120, 220, 60, { fill: WHITE }) : box(200, 80, 112, 212, 56, { line: WHITE, width }),
    shape('M130 236C130 314 184 368 256 368S382 314 382 236', { line: WHITE, width }),
    shape('M256 368V432', { line: WHITE, width }),
  ];
}

function drawIcon(name, size) {
  // Icons are centred on [128, 128]. The shift brings that point to [256, 256], and scaling around
  // it keeps it there: at 1.75, the corner [0, 0] lands at 128 - 224 + 128 = 32.
  return group({ at: [256 - 128, 256 - 128], pivot: [128, 128], scale: size }, shape(readIcon(name), { fill: WHITE }));
}

const FINGERS = [
  { x: 168, tip: 142 },
  { x: 224, tip: 104 },
  { x: 280, tip: 116 },
  { x: 336, tip: 164 },
];
const FOLDED_TIP = 292;

/** For each finger, from the index finger on, how far its tip leans to the right. Folded fingers are `undefined`. */
const OPEN = [-16, -5, 6, 18];
const POINT = [-4, undefined, undefined, undefined];
const VICTORY = [-32, 26, undefined, undefined];
const HORNS = [-22, undefined, undefined, 22];

function drawHand(pose = OPEN) {
  // With VICTORY, the first finger becomes M168 330L136 142 and the folded third one M280 330L280
  // 292. Both forms are one move and one line, so one can turn into the other between key frames.
  return [
    ...FINGERS.map(({ x, tip }, index) =>
      shape(
        map(pose, ({ [index]: lean }) => `M${x} 330L${x + (lean ?? 0)} ${lean === undefined ? FOLDED_TIP : tip}`),
        { line: WHITE, width: 46 },
      ),
    ),
    shape('M145 300H359V356C359 418 316 452 258 452C212 452 184 436 158 402L88 316C70 292 100 266 122 284L145 306Z', {
      fill: WHITE,
    }),
  ];
}

const WRIST = [256, 440];

/** Four animations of a raised hand. Each begins and ends with the open hand. */
const handFilled = animation(
  541,
  group(
    {
      pivot: WRIST,
      turn: track(
        ...[
          [0, 0],
          [18, -20],
          [36, 18],
          [54, -18],
          [72, 18],
          [90, -10],
          [108, 0],
          [120, 0],
        ],
        ...[
          [240, 0],
          [276, 0],
          [292, -12],
          [308, 12],
          [324, -12],
          [340, 0],
          [366, 0],
          [380, -16],
          [394, 14],
          [410, 0],
        ],
        ...[
          [420, 0],
          [446, -14],
          [458, 12],
          [470, -14],
          [482, 12],
          [494, -8],
          [508, 0],
          [540, 0],
        ],
      ),
      at: track(
        ...[
          [0, [0, 0]],
          [120, [0, 0]],
          [144, [0, 12]],
          [156, [0, -26], 'out'],
          [168, [0, 8]],
          [180, [0, -26], 'out'],
          [192, [0, 8]],
          [204, [0, -20], 'out'],
          [220, [0, 0]],
        ],
        ...[
          [446, [0, 0]],
          [458, [0, -10]],
          [470, [0, 8]],
          [482, [0, -10]],
          [494, [0, 0]],
          [540, [0, 0]],
        ],
      ),
    },
    drawHand(
      track(
        ...[
          [0, OPEN],
          [128, OPEN],
          [142, POINT, 'out'],
          [212, POINT],
          [230, OPEN, 'back'],
        ],
        ...[
          [254, OPEN],
          [270, VICTORY, 'out'],
          [346, VICTORY],
          [364, OPEN, 'back'],
        ],
        ...[
          [426, OPEN],
          [442, HORNS, 'out'],
          [504, HORNS],
          [524, OPEN, 'back'],
        ],
      ),
    ),
  ),
);

const handOutline = animation(
  120,
  group(
    {
      pivot: WRIST,
      turn: track([0, 0], [16, -16], [32, 16], [48, -14], [64, 12], [84, 0]),
    },
    drawIcon('hand-palm', 1.75),
  ),
);

/**
 * Two sequences in a row: 0 to 135 runs through the states and back to the hand, and at 136 'hold'
 * switches to the microphone at once, so the second sequence starts with a finished icon.
 */
const voiceMini = animation(
  173,
  ...drawVoice({
    isFilled: true,
    width: 42,
    states: [
      [0, HAND],
      [36, MUTED],
      [69, SPEAKING],
      [99, MUTED],
      [135, HAND],
      [136, SPEAKING, 'hold'],
      [172, HAND],
    ],
  }),
);

const voiceOutlined = animation(
  85,
  ...drawVoice({
    isFilled: false,
    width: 36,
    states: [
      [0, HAND],
      [21, MUTED],
      [22, MUTED],
      [42, SPEAKING],
      [43, SPEAKING],
      [64, MUTED],
      [65, MUTED],
      [84, HAND],
    ],
  }),
);

const voiceAllowTalk = animation(
  60,
  ...drawVoice({
    isFilled: true,
    width: 42,
    states: [
      [0, HAND],
      [10, HAND],
      [44, SPEAKING],
    ],
  }),
);

const voiceMuted = animation(
  60,
  ...drawVoice({
    isFilled: true,
    width: 42,
    states: [
      [0, SPEAKING],
      [10, SPEAKING],
      [40, MUTED],
    ],
  }),
);

const sound = track([0, 1], [17, 0], [34, 1]);
const soundSlash = (width) => shape('M104 104L408 408', { line: WHITE, width, trim: map(sound, (on) => [0, 1 - on]) });
/**
 * Shrinks towards its middle: 1 gives [0, 1], the whole line, and 0 gives [0.5, 0.5], nothing.
 */
const wave = (path) => shape(path, { line: WHITE, width: 36, trim: map(sound, (on) => [(1 - on) / 2, (1 + on) / 2]) });
const speaker = animation(
  35,
  cutOut(soundSlash(108), shape('M64 196H140L252 108V404L140 316H64Z', { fill: WHITE, line: WHITE, width: 30 })),
  wave('M316 186C352 226 352 286 316 326'),
  wave('M372 130C440 200 440 312 372 382'),
  soundSlash(36),
);

const cameraFlip = animation(
  11,
  shape(
    'M84 160H156L190 110H322L356 160H428A32 32 0 0 1 460 192V384A32 32 0 0 1 428 416H84A32 32 0 0 1 52 384V192A32 32 0 0 1 84 160Z',
    { line: WHITE, width: 34 },
  ),
  group({ at: [0, 20], pivot: [256, 256], turn: track([0, 0], [10, 180]) }, drawIcon('arrows-clockwise-bold', 0.86)),
);

/**
 * The keys become file names and are merged with those of `monkeys` and `scenes`, so a key must be
 * unique across the three. Otherwise the later one replaces the earlier.
 */
export const calls = {
  CameraFlip: cameraFlip,
  HandFilled: handFilled,
  HandOutline: handOutline,
  Speaker: speaker,
  VoiceAllowTalk: voiceAllowTalk,
  VoiceMini: voiceMini,
  VoiceMuted: voiceMuted,
  VoiceOutlined: voiceOutlined,
};
