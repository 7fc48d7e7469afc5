/*
 * Builds sticker sets from short plans, without any asset files. Each plan entry gives an
 * emoticon, a mood and a colour, from which a vector animation in Lottie's JSON format is put
 * together and gzipped, with a drawn sign as its thumbnail. The documents are stored first, and
 * the set that lists their ids is entered in the world after them. Ids are computed from positions
 * in the plans, so the order of sets and stickers is part of the data. The small helpers at the
 * end each return one piece of the Lottie tree.
 */
import { gzipSync } from 'node:zlib';
import { type MediaTools, storeDocument } from '../files/media';
import { Api } from '../schema';
import { type Colour, drawSign, type Mood } from './signs';

const MIME_TYPE = 'application/x-vxsticker';
/**
 * Length of the loop. At the 60 frames per second set in `animate` it lasts two seconds.
 */
const FRAMES = 120;

/**
 * What differs between sets. `purpose` marks a set that has a special job, and its absence an
 * ordinary one. `isEmoji` turns the stickers into custom emoji.
 */
type SetPlan = {
  title: string;
  shortName: string;
  purpose?: string;
  isEmoji?: boolean;
  stickers: [emoticon: string, mood: Mood, colour: Colour][];
};

const YELLOW: Colour = [1, 0.8, 0.2];
const RED: Colour = [0.93, 0.27, 0.33];
const BLUE: Colour = [0.32, 0.6, 0.94];
const GREEN: Colour = [0.35, 0.76, 0.45];
const VIOLET: Colour = [0.62, 0.42, 0.9];
const ORANGE: Colour = [0.98, 0.55, 0.2];

const FACES: SetPlan['stickers'] = [
  ['😀', 'smile', YELLOW],
  ['😢', 'sad', BLUE],
  ['😉', 'wink', GREEN],
  ['😮', 'surprised', ORANGE],
  ['❤', 'heart', RED],
  ['🌟', 'star', YELLOW],
  ['☀', 'sun', ORANGE],
  ['💧', 'drop', BLUE],
];

const REACTIONS: SetPlan['stickers'] = [
  ['👍', 'smile', YELLOW],
  ['👎', 'sad', ORANGE],
  ['❤', 'heart', RED],
  ['🔥', 'drop', ORANGE],
  ['🎉', 'star', VIOLET],
  ['😁', 'smile', GREEN],
  ['🤔', 'wink', YELLOW],
  ['😢', 'sad', BLUE],
  ['👏', 'star', YELLOW],
  ['🤩', 'surprised', VIOLET],
];

/**
 * The position of a plan decides its set id, and with it the ids of its documents, so inserting a
 * plan in the middle renumbers all that follow.
 */
const PLANS: SetPlan[] = [
  { title: 'Round Friends', shortName: 'RoundFriends', stickers: FACES },
  {
    title: 'Evening Crew',
    shortName: 'EveningCrew',
    stickers: FACES.slice(0, 5).map(([emoticon, mood]) => [emoticon, mood, VIOLET]),
  },
  { title: 'Tiny Signs', shortName: 'TinySigns', isEmoji: true, stickers: FACES },
  { title: 'More Signs', shortName: 'MoreSigns', isEmoji: true, stickers: REACTIONS.slice(0, 6) },
  { title: 'Reactions', shortName: 'Reactions', purpose: 'Reactions', stickers: REACTIONS },
  {
    title: 'Animated Emoji',
    shortName: 'AnimatedEmojis',
    purpose: 'AnimatedEmoji',
    stickers: [...FACES, ...REACTIONS],
  },
  {
    title: 'Emoji Effects',
    shortName: 'EmojiAnimations',
    purpose: 'AnimatedEmojiAnimations',
    stickers: [
      ['❤', 'heart', RED],
      ['🎉', 'star', VIOLET],
      ['👍', 'sun', YELLOW],
    ],
  },
  {
    title: 'Reaction Effects',
    shortName: 'EmojiGenericAnimations',
    purpose: 'EmojiGenericAnimations',
    stickers: [
      ['0', 'star', YELLOW],
      ['1', 'sun', ORANGE],
    ],
  },
  {
    title: 'Gifts',
    shortName: 'PremiumGifts',
    purpose: 'PremiumGifts',
    stickers: [
      ['1️⃣', 'star', BLUE],
      ['2️⃣', 'star', VIOLET],
      ['3️⃣', 'heart', RED],
      ['4️⃣', 'sun', YELLOW],
    ],
  },
  { title: 'Topic Icons', shortName: 'TopicIcons', purpose: 'EmojiDefaultTopicIcons', isEmoji: true, stickers: FACES },
  {
    title: 'Statuses',
    shortName: 'StatusEmojis',
    purpose: 'EmojiDefaultStatuses',
    isEmoji: true,
    stickers: FACES.slice(4),
  },
];

export function seedStickers(tools: MediaTools): void {
  for (const [i, plan] of PLANS.entries()) seedSet(tools, plan, BigInt(9000 + i));
}

/**
 * Document ids are the set id times 100 plus the index: set 9004 owns 900400, 900401 and so on. A
 * set can therefore hold at most 100 stickers before it runs into the ids of the next one.
 */
function seedSet(tools: MediaTools, plan: SetPlan, id: bigint): void {
  const { world } = tools;
  // The same hash goes into the reference that each document carries and into the set itself, so
  // that the two agree.
  const accessHash = world.randomLong();
  const stickerset = new Api.InputStickerSetID({ id, accessHash });
  const documents = plan.stickers.map(([alt, mood, colour], i) =>
    storeDocument(tools, {
      id: id * 100n + BigInt(i),
      bytes: gzipSync(JSON.stringify(animate(mood, colour))),
      mimeType: MIME_TYPE,
      thumb: drawSign(mood, colour),
      attributes: [
        new Api.DocumentAttributeImageSize({ w: 512, h: 512 }),
        plan.isEmoji
          ? new Api.DocumentAttributeCustomEmoji({ free: true, alt, stickerset })
          : new Api.DocumentAttributeSticker({ alt, stickerset }),
        new Api.DocumentAttributeFilename({ fileName: 'AnimatedSticker.vxs' }),
      ],
    }),
  );
  // Several stickers may share an emoticon, but each emoticon gets one pack. Animated Emoji has 18
  // stickers and 16 packs, since ❤ and 😢 occur in both of its lists.
  const emoticons = [...new Set(plan.stickers.map(([emoticon]) => emoticon))];
  // The packs match documents to plan entries by index, so `documents` has to keep the order of
  // `plan.stickers`. An emoji set shows its first document as its icon and so needs at least one
  // sticker.
  world.stickerSets.set(id, {
    purpose: plan.purpose,
    documentIds: documents.map((document) => document.id),
    stills: plan.purpose === 'Reactions' ? storeStills(tools, plan, id) : undefined,
    packs: emoticons.map(
      (emoticon) =>
        new Api.StickerPack({
          emoticon,
          documents: documents.filter((_, i) => plan.stickers[i][0] === emoticon).map((document) => document.id),
        }),
    ),
    set: new Api.StickerSet({
      animated: true,
      emojis: plan.isEmoji,
      id,
      accessHash,
      title: plan.title,
      shortName: plan.shortName,
      thumbDocumentId: plan.isEmoji ? documents[0].id : undefined,
      count: documents.length,
    }),
  });
}

/** Menus show reactions as pictures until the pointer comes near. */
function storeStills(tools: MediaTools, { stickers }: SetPlan, setId: bigint): Record<string, bigint> {
  // The result is keyed by emoticon, so a repeated emoticon would keep only its last picture.
  return Object.fromEntries(
    stickers.map(([emoticon, mood, colour], i) => {
      const still = drawSign(mood, colour);
      const attributes = [new Api.DocumentAttributeImageSize({ w: still.width, h: still.height })];
      // The offset of 50 keeps the stills apart from the animations of the same set: 900450
      // onwards next to 900400 onwards. That holds while the set has no more than 50 stickers.
      const source = {
        id: setId * 100n + 50n + BigInt(i),
        bytes: still.bytes,
        mimeType: 'image/png',
        attributes,
        thumb: still,
      };
      return [emoticon, storeDocument(tools, source).id];
    }),
  );
}

/** A small vector animation: a body that breathes, with a face where it has one. */
function animate(mood: Mood, colour: Colour): object {
  const hasFace = !['heart', 'star', 'sun', 'drop'].includes(mood);
  // The face keeps a constant scale, so only the body behind it breathes.
  const face = hasFace ? [layer(faceShapes(mood), still([100, 100]))] : [];
  // The fill comes after the shapes because in Lottie it paints those that precede it in the
  // group.
  const body = layer([...bodyShapes(mood), fill(colour)], pulse());
  return {
    v: '5.5.2',
    fr: 60,
    ip: 0,
    op: FRAMES,
    w: 512,
    h: 512,
    nm: mood,
    ddd: 0,
    assets: [],
    layers: [...face, body],
  };
}

/**
 * Wraps shapes in one group on a layer whose origin is the middle of the 512 by 512 canvas. Shape
 * coordinates thus run from -256 to 256, with y growing downwards. The group's own transform has
 * to close the list of items.
 */
function layer(shapes: object[], scale: object): object {
  return {
    ddd: 0,
    ind: shapes.length,
    ty: 4,
    sr: 1,
    ks: { o: still(100), r: still(0), p: still([256, 256, 0]), a: still([0, 0, 0]), s: scale },
    ao: 0,
    shapes: [{ ty: 'gr', it: [...shapes, identity()] }],
    ip: 0,
    op: FRAMES,
    st: 0,
    bm: 0,
  };
}

function bodyShapes(mood: Mood): object[] {
  if (mood === 'star' || mood === 'sun') {
    // Sun and star are the same star shape. Both have an outer radius of 200, but twelve points
    // with an inner radius of 150 give short rays, and five with 90 give deep notches.
    const points = mood === 'star' ? 5 : 12;
    const inner = mood === 'star' ? 90 : 150;
    return [
      {
        ty: 'sr',
        sy: 1,
        pt: still(points),
        p: still([0, 0]),
        r: still(0),
        ir: still(inner),
        is: still(10),
        or: still(200),
        os: still(10),
      },
    ];
  }
  // The three lists run in parallel: vertices from the bottom tip up the left side and round, then
  // the incoming and outgoing handles, each relative to its vertex. A vertex that is added or
  // removed needs its entry in all three.
  if (mood === 'heart') {
    return [
      path(
        [
          [0, 170],
          [-180, -20],
          [-90, -150],
          [0, -70],
          [90, -150],
          [180, -20],
        ],
        [
          [0, 0],
          [0, 70],
          [-60, 0],
          [0, -40],
          [-50, 0],
          [0, -70],
        ],
        [
          [-60, -50],
          [0, -70],
          [50, 0],
          [0, -40],
          [60, 0],
          [0, 70],
        ],
      ),
    ];
  }
  // The top vertex has no handles and stays a sharp tip. At the other three the handles are
  // opposite, which makes the outline round there.
  if (mood === 'drop') {
    return [
      path(
        [
          [0, -190],
          [130, 60],
          [0, 180],
          [-130, 60],
        ],
        [
          [0, 0],
          [0, -70],
          [70, 0],
          [0, 70],
        ],
        [
          [0, 0],
          [0, 70],
          [-70, 0],
          [0, -70],
        ],
      ),
    ];
  }
  // Every mood with a face gets a plain disc. Its 360 units grow to about 403 at the peak of the
  // pulse, which still fits the canvas.
  return [ellipse(0, 0, 360, 360)];
}

function faceShapes(mood: Mood): object[] {
  // How far the handles of the mouth reach below its corners. The middle of the curve moves by
  // three quarters of that: a smile with 50 sinks from 60 to 97.5, a sad mouth with -45 rises to
  // 26.25.
  const bend = { smile: 50, wink: 40, sad: -45, surprised: 0 }[mood as 'smile'] ?? 0;
  const mouth =
    mood === 'surprised'
      ? ellipse(0, 70, 60, 80)
      : path(
          [
            [-80, 60],
            [80, 60],
          ],
          [
            [0, 0],
            [-40, bend],
          ],
          [
            [40, bend],
            [0, 0],
          ],
          false,
        );
  // The winking eye is a flat slit, 10 high instead of 56.
  const rightEye = mood === 'wink' ? ellipse(65, -45, 56, 10) : ellipse(65, -45, 40, 56);
  return [ellipse(-65, -45, 40, 56), rightEye, mouth, stroke([0.2, 0.15, 0.15], 16), fill([0.2, 0.15, 0.15])];
}

function ellipse(x: number, y: number, width: number, height: number): object {
  return { ty: 'el', p: still([x, y]), s: still([width, height]), d: 1 };
}

/**
 * An open path, such as the mouth, gets no outline between its last and first vertex.
 */
function path(vertices: number[][], incoming: number[][], outgoing: number[][], isClosed = true): object {
  return { ty: 'sh', ks: still({ i: incoming, o: outgoing, v: vertices, c: isClosed }) };
}

/**
 * Colour parts are shares from 0 to 1, not bytes, and the added 1 is the alpha. Opacity, in
 * contrast, is in percent.
 */
function fill(colour: Colour): object {
  return { ty: 'fl', c: still([...colour, 1]), o: still(100), r: 1 };
}

function stroke(colour: Colour, width: number): object {
  return { ty: 'st', c: still([...colour, 1]), o: still(100), w: still(width), lc: 2, lj: 2 };
}

function identity(): object {
  return { ty: 'tr', p: still([0, 0]), a: still([0, 0]), s: still([100, 100]), r: still(0), o: still(100) };
}

/**
 * Lottie's form for a property that doesn't change: `a: 0` says that `k` is the value itself and
 * not a list of keyframes.
 */
function still(value: unknown): object {
  return { a: 0, k: value };
}

/**
 * Widens more than it heightens, 12 against 6 percent, and ends on the scale it began with, so the
 * loop has no jump. The last keyframe needs no easing because no stretch follows it.
 */
function pulse(): object {
  const ease = { i: { x: [0.5], y: [1] }, o: { x: [0.5], y: [0] } };
  return {
    a: 1,
    k: [
      { t: 0, s: [100, 100, 100], ...ease },
      { t: FRAMES / 2, s: [112, 106, 100], ...ease },
      { t: FRAMES, s: [100, 100, 100] },
    ],
  };
}
