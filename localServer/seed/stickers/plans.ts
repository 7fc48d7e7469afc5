/*
 * Holds the contents of all sticker sets as plain data, apart from how they are drawn and stored.
 * The face and reaction lists are reused by several sets, in part recoloured or cut short, so a
 * change to one entry shows up in each of them.
 */
import type { Motion } from './animation';
import type { Colour, Mood } from './signs';

export type SetPlan = {
  title: string;
  shortName: string;
  /**
   * Left out for ordinary sets, which are the ones users can have installed. The value 'Reactions'
   * also makes the seeding add still pictures.
   */
  purpose?: string;
  isEmoji?: boolean;
  /**
   * Whether the custom emoji of the set need premium. `effects` is the number of stickers with an effect, which need it
   * as well.
   */
  isPaid?: boolean;
  /**
   * Applies to that many stickers from the start of the list, so their order matters.
   */
  effects?: number;
  stickers: [emoticon: string, mood: Mood, colour: Colour, motion?: Motion][];
};

const YELLOW: Colour = [1, 0.8, 0.2];
const RED: Colour = [0.93, 0.27, 0.33];
const BLUE: Colour = [0.32, 0.6, 0.94];
const GREEN: Colour = [0.35, 0.76, 0.45];
const VIOLET: Colour = [0.62, 0.42, 0.9];
const ORANGE: Colour = [0.98, 0.55, 0.2];

export const FACES: SetPlan['stickers'] = [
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
  ['🔥', 'flame', ORANGE],
  ['🎉', 'star', VIOLET],
  ['😁', 'smile', GREEN],
  ['🤔', 'wink', YELLOW],
  ['😢', 'sad', BLUE],
  ['👏', 'star', YELLOW],
  ['🤩', 'surprised', VIOLET],
];

/** A hundred stickers, with each face in many colours and motions. */
export const HUNDRED: SetPlan['stickers'] = Array.from({ length: 100 }, (_, i) => {
  // The face changes with every sticker, the colour after each round of 8 faces, and the motion
  // after 48, when all 6 colours have had their round. Sticker 50 is thus a wink (50 % 8 = 2) in
  // yellow (6 % 6 = 0) that hops (50 / 48 gives 1). No combination occurs twice.
  const [emoticon, mood] = FACES[i % FACES.length];
  const colours = [YELLOW, BLUE, RED, GREEN, VIOLET, ORANGE];
  const motions: Motion[] = ['sway', 'hop', 'breathe', 'spin'];
  // The 48 is 8 faces times 6 colours and has to follow if either list changes length.
  return [emoticon, mood, colours[Math.floor(i / FACES.length) % colours.length], motions[Math.floor(i / 48) % 4]];
});

/**
 * Set ids come from the position in this list, so a new plan belongs at the end. The order matters
 * for ordinary sets too, because the first three without a purpose are picked by position when
 * sets are installed for users.
 */
export const PLANS: SetPlan[] = [
  { title: 'Round Friends', shortName: 'RoundFriends', stickers: FACES },
  {
    title: 'Evening Crew',
    shortName: 'EveningCrew',
    effects: 3,
    stickers: FACES.slice(0, 5).map(([emoticon, mood]) => [emoticon, mood, VIOLET]),
  },
  { title: 'Tiny Signs', shortName: 'TinySigns', isEmoji: true, stickers: FACES },
  { title: 'More Signs', shortName: 'MoreSigns', isEmoji: true, isPaid: true, stickers: REACTIONS.slice(0, 6) },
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
  { title: 'A Hundred Faces', shortName: 'HundredFaces', stickers: HUNDRED },
  {
    title: 'Hello There',
    shortName: 'HelloThere',
    stickers: [
      ['👋', 'hand', YELLOW, 'sway'],
      ['👋', 'hand', ORANGE, 'sway'],
      ['👋', 'hand', GREEN, 'hop'],
    ],
  },
];
