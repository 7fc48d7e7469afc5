/*
 * Draws square portraits from a description of colours and hair, plus an optional pose. Parts are
 * laid from back to front: hair behind the head, shirt and neck, ears and face, then front hair,
 * features and glasses. Most parts hang on the middle of the face and move with the pose, while
 * the shirt stays in place and the foot of the neck follows halfway. Nothing is random, so the
 * same description and pose give the same picture.
 */
import type { Picture } from '../../files/jpeg';
import { blend, blob, type Colour, ellipse, fill, paper, stroke } from './painting';

type Looks = {
  wall: Colour;
  skin: Colour;
  hair: Colour;
  shirt: Colour;
  /**
   * The style picks the front hair and what lies behind or above the head. A new style without
   * further code gets only the fringe.
   */
  style: 'short' | 'long' | 'bun' | 'curls' | 'bob' | 'hat';
  hasBeard?: boolean;
  /**
   * The frame's colour. Leaving it out means no glasses.
   */
  glasses?: Colour;
};

/** The position of the face, and how far its eyes and mouth are open. */
type Pose = { x?: number; y?: number; eyes?: number; mouth?: number };

const FAIR: Colour = [247, 212, 186];
const TAN: Colour = [226, 174, 134];
const BROWN: Colour = [164, 108, 74];
const DEEP: Colour = [112, 70, 50];

const BLACK: Colour = [38, 32, 40];
const CHESTNUT: Colour = [104, 58, 38];
const COPPER: Colour = [196, 92, 44];
const BLOND: Colour = [232, 190, 110];
const SILVER: Colour = [206, 208, 214];

const JUNE: Looks = { wall: [255, 190, 90], skin: BROWN, hair: CHESTNUT, shirt: [40, 110, 110], style: 'bob' };

/** How each person looks, in the order of `NAMES`. Further looks of June follow, who has several profile photos. */
export const LOOKS: Looks[] = [
  { wall: [255, 205, 120], skin: FAIR, hair: COPPER, shirt: [52, 98, 122], style: 'bob' },
  { wall: [120, 190, 220], skin: TAN, hair: CHESTNUT, shirt: [240, 240, 232], style: 'hat', hasBeard: true },
  { wall: [150, 200, 160], skin: FAIR, hair: BLACK, shirt: [190, 70, 70], style: 'bun', glasses: [50, 44, 54] },
  { wall: [250, 170, 130], skin: DEEP, hair: BLACK, shirt: [250, 214, 90], style: 'short', glasses: [240, 240, 240] },
  { wall: [180, 160, 230], skin: BROWN, hair: BLACK, shirt: [255, 120, 110], style: 'curls' },
  { wall: [240, 150, 170], skin: FAIR, hair: BLOND, shirt: [60, 130, 120], style: 'long' },
  { wall: [200, 210, 130], skin: TAN, hair: BLACK, shirt: [70, 90, 140], style: 'short', hasBeard: true },
  { wall: [170, 220, 215], skin: FAIR, hair: BLACK, shirt: [250, 250, 244], style: 'long' },
  { wall: [90, 100, 160], skin: FAIR, hair: SILVER, shirt: [44, 48, 76], style: 'short', glasses: [60, 60, 70] },
  JUNE,
  { wall: [110, 180, 150], skin: DEEP, hair: BLACK, shirt: [230, 90, 60], style: 'hat' },
  { wall: [220, 180, 230], skin: FAIR, hair: COPPER, shirt: [90, 70, 130], style: 'curls', glasses: [120, 50, 60] },
  { wall: [130, 170, 230], skin: TAN, hair: BLOND, shirt: [250, 230, 200], style: 'curls', hasBeard: true },
  { wall: [240, 220, 160], skin: FAIR, hair: SILVER, shirt: [160, 60, 80], style: 'bun' },
  { ...JUNE, wall: [120, 190, 200], shirt: [240, 200, 90], style: 'bun' },
  { ...JUNE, wall: [200, 160, 220], shirt: [250, 244, 232], glasses: [70, 50, 60] },
  { ...JUNE, wall: [160, 204, 140], shirt: [190, 70, 90], style: 'hat' },
  { ...JUNE, wall: [250, 150, 130], shirt: [60, 60, 100], style: 'curls' },
];

/** Points relative to the middle of the face. */
type Outline = [x: number, y: number][];

/**
 * Styles without an entry get no outline behind the head. Their bun or curls are drawn from
 * ellipses instead.
 */
const HAIR_BEHIND: Partial<Record<Looks['style'], Outline>> = {
  long: [
    [-0.21, -0.1],
    [0, -0.27],
    [0.21, -0.1],
    [0.24, 0.34],
    [0, 0.4],
    [-0.24, 0.34],
  ],
  bob: [
    [-0.22, -0.08],
    [0, -0.27],
    [0.22, -0.08],
    [0.235, 0.17],
    [0, 0.2],
    [-0.235, 0.17],
  ],
};
/**
 * The first six points run over the crown from one temple to the other, and the last three come
 * back along the hairline. `blob` closes and smooths the outline, so the order of the points
 * matters.
 */
const SHORT_HAIR: Outline = [
  [-0.18, -0.03],
  [-0.175, -0.16],
  [-0.05, -0.245],
  [0.1, -0.235],
  [0.185, -0.13],
  [0.18, -0.03],
  [0.15, -0.1],
  [0.05, -0.135],
  [-0.1, -0.12],
];
const FRINGE: Outline = [
  [-0.185, 0.02],
  [-0.19, -0.13],
  [0, -0.255],
  [0.19, -0.13],
  [0.185, 0.02],
  [0.14, -0.09],
  [0.03, -0.15],
  [-0.1, -0.1],
];
/**
 * The bottom edge arches up in the middle. The hat band, from 0.14 to 0.07 above the middle of the
 * face, covers it.
 */
const HAT: Outline = [
  [-0.195, -0.09],
  [-0.17, -0.23],
  [0, -0.32],
  [0.17, -0.23],
  [0.195, -0.09],
  [0, -0.125],
];
/**
 * The upper edge dips to 0.085 in the middle and so ends just above the lips, which start at
 * 0.092.
 */
const BEARD: Outline = [
  [-0.17, 0.02],
  [-0.1, 0.07],
  [0, 0.085],
  [0.1, 0.07],
  [0.17, 0.02],
  [0.13, 0.18],
  [0, 0.245],
  [-0.13, 0.18],
];

/** Draws a person in front of a sunny wall. */
export function drawPortrait(looks: Looks, side: number, { x = 0, y = 0, eyes = 1, mouth = 0 }: Pose = {}): Picture {
  const { wall, skin, hair, shirt, style, hasBeard, glasses } = looks;
  const dark = blend(skin, [90, 30, 30], 0.22);
  const shine = blend(hair, [255, 255, 255], 0.12);
  // The wall is lightest at the top left. The share passes 1 near the bottom right and reaches
  // 1.25, so the colour there goes a little darker than `wall`: a channel of 90 ends near 76.
  const picture = paper(side, side, (px, py) => blend(blend(wall, [255, 255, 255], 0.35), wall, (px + py) / 1.6));
  const lay = (shape: ReturnType<typeof ellipse>, paint: Colour, opacity = 1, softness = 0) =>
    fill(picture, shape, paint, opacity, softness);
  const [cx, cy] = [0.5 + x, 0.45 + y];

  const around = (outline: Outline) => blob(outline.map(([dx, dy]) => [cx + dx, cy + dy]));

  const hairBehind = HAIR_BEHIND[style];
  // This has to come before the face and neck, which would otherwise vanish behind the hair.
  if (hairBehind) lay(around(hairBehind), hair);
  if (style === 'bun') lay(ellipse(cx + 0.02, cy - 0.28, 0.085), hair);
  if (style === 'curls') {
    for (let i = 0; i < 11; i++) {
      // With y pointing down, angles from 0.93 to 2.07 times pi run from the left side over the
      // top to the right, so the curls frame the head but leave the chin free.
      const angle = Math.PI * (0.93 + (i / 10) * 1.14);
      lay(ellipse(cx + 0.185 * Math.cos(angle), cy - 0.04 + 0.2 * Math.sin(angle), 0.075), i % 2 ? hair : shine);
    }
  }

  lay(ellipse(0.5, 1.08, 0.37, 0.33), shirt);
  // The foot of the neck takes half of the sideways shift. With x = 0.04 the head is at 0.54, the
  // foot of the neck at 0.52 and the shirt still at 0.5.
  lay(stroke([cx, cy + 0.12], [0.5 + x / 2, 0.76], 0.15), dark);
  lay(ellipse(0.5 + x / 2, 0.765, 0.105, 0.05), dark);

  // The ears are centred on the edge of the face, which is painted next and hides their inner
  // halves.
  for (const to of [-1, 1]) lay(ellipse(cx + to * 0.172, cy + 0.02, 0.03, 0.042), dark);
  lay(ellipse(cx, cy, 0.172, 0.215), skin);
  if (hasBeard) lay(around(BEARD), hair);
  else for (const to of [-1, 1]) lay(ellipse(cx + to * 0.105, cy + 0.065, 0.034, 0.022), [236, 110, 100], 0.28, 0.02);

  lay(around(style === 'short' ? SHORT_HAIR : FRINGE), style === 'curls' ? shine : hair);
  if (style === 'hat') {
    lay(around(HAT), shirt);
    lay(stroke([cx - 0.17, cy - 0.105], [cx + 0.17, cy - 0.105], 0.07), blend(shirt, [40, 50, 90], 0.3));
  }

  const ink: Colour = [52, 36, 40];
  for (const to of [-1, 1]) {
    // Closed eyes keep a height of 0.004 and show as thin lines. A height of 0 would make
    // `ellipse` divide by zero.
    lay(ellipse(cx + to * 0.068, cy + 0.005, 0.0165, 0.004 + 0.0165 * eyes), ink);
    lay(
      stroke([cx + to * 0.045, cy - 0.048], [cx + to * 0.095, cy - 0.042], 0.011),
      blend(hair, ink, 0.4),
      style === 'hat' ? 0.7 : 0.85,
    );
  }
  lay(ellipse(cx, cy + 0.052, 0.016, 0.01), dark);
  // The three upper points stay fixed and only the lower ones drop as the mouth opens: the middle
  // one moves from 0.132 to 0.172 at `mouth` = 1.
  const lips: Outline = [
    [-0.06, 0.092],
    [0, 0.11],
    [0.06, 0.092],
    [0.03, 0.124 + mouth * 0.03],
    [0, 0.132 + mouth * 0.04],
    [-0.03, 0.124 + mouth * 0.03],
  ];
  // A mouth open by more than 0.3 shows its dark inside, otherwise a pale smile.
  lay(around(lips), mouth > 0.3 ? [120, 40, 50] : [255, 250, 246]);

  if (glasses) {
    for (const to of [-1, 1]) {
      const ring = ellipse(cx + to * 0.07, cy + 0.005, 0.052, 0.048);
      // The absolute distance turns the filled ellipse into a ring that reaches 0.005 to both
      // sides of its outline.
      lay({ ...ring, distance: (px, py) => Math.abs(ring.distance(px, py)) - 0.005 }, glasses);
    }
    // The bridge spans exactly the gap between the two outlines, as 0.07 - 0.052 = 0.018.
    lay(stroke([cx - 0.018, cy], [cx + 0.018, cy], 0.009), glasses);
  }
  return picture;
}
