/*
 * Adds the bots as users, from a table of plans. seedBots walks through the table, gives every bot
 * an id by its position, and returns the rows under the names of their plans, so that other seeds
 * can write bots.market. seedBot turns one plan into a user and stores its pictures on the way.
 */
import { storePhoto } from '../files/media';
import type { Messenger } from '../messenger';
import { Api } from '../schema';
import type { UserRow } from '../world/types';
import { addUser, FIRST_ID } from './accounts';
import type { Emblem } from './drawing/emblems';
import { emblem, landscape } from './pictures';

/**
 * Only the two names are required. Commands, picture and appButton belong to the bot's info, which
 * is made only for plans with a description, so without one they have no effect.
 */
type BotPlan = {
  firstName: string;
  username: string;
  inlinePlaceholder?: string;
  description?: string;
  /**
   * Each pair holds the command, without a slash, and the text that explains it.
   */
  commands?: [command: string, description: string][];
  /** The number of the landscape in the bot's description. */
  picture?: number;
  photo?: Emblem;
  isVerified?: boolean;
  /** The label of the button beside the message input that opens the bot's web app. */
  appButton?: string;
};

/**
 * The order matters, since ids follow from it: a plan inserted in the middle shifts the ids of all
 * later bots. Checking with satisfies keeps the exact keys, from which Bots is made.
 */
const PLANS = {
  gif: { firstName: 'GIF', username: 'gif', inlinePlaceholder: 'Search GIFs' },
  weather: {
    firstName: 'Weather',
    username: 'weatherbot',
    description: 'Tells you whether to take an umbrella.',
    picture: 4,
    photo: 'weather',
    commands: [
      ['today', 'The weather today'],
      ['week', 'The next seven days'],
    ],
  },
  desk: {
    firstName: 'Front Desk',
    username: 'deskbot',
    inlinePlaceholder: 'Ask the desk',
    description: 'Rooms, keys and good advice, at any hour.',
    commands: [
      ['menu', 'Keys with a hint in the input'],
      ['once', 'Keys that go away after one press'],
      ['phone', 'Asks for your number'],
      ['poll', 'Lets you ask the others'],
      ['reply', 'Waits for an answer'],
      ['buttons', 'Buttons below a message'],
      ['hide', 'Takes the keys away'],
    ],
  },
  shelf: {
    firstName: 'Bookshelf',
    username: 'shelfbot',
    inlinePlaceholder: 'Search books',
    description: 'Finds a book for every mood.',
  },
  shop: {
    firstName: 'Harbour Shop',
    username: 'shopbot',
    photo: 'shop',
  },
  tables: {
    firstName: 'Harbour Tables',
    username: 'tablebot',
    inlinePlaceholder: 'Search tables',
    description: 'A table by the window, in two minutes.',
    photo: 'tables',
    isVerified: true,
    appButton: 'Book',
  },
  market: {
    firstName: 'Night Market',
    username: 'marketbot',
    description: 'What the stalls have tonight.',
    photo: 'market',
    appButton: 'Stalls',
  },
  ferry: { firstName: 'Ferry Tickets', username: 'ferrybot', photo: 'ferry', isVerified: true },
  premium: {
    firstName: 'Premium',
    username: 'premiumbot',
    description: 'Parlevox Premium for you and your friends.',
  },
} satisfies Record<string, BotPlan>;

export type Bots = Record<keyof typeof PLANS, UserRow>;

export function seedBots(server: Messenger): Bots {
  // Ids start 50 after FIRST_ID: gif gets 100_000_051 and premium, the ninth, 100_000_059. Other
  // users must stay out of this range, since addUser stores rows by id.
  const bots = Object.entries(PLANS).map(([name, plan], i) => [
    name,
    seedBot(server, plan, FIRST_ID + 50n + BigInt(i)),
  ]);
  // Object.fromEntries loses the exact keys. The cast restores them, and holds because every plan
  // yields one entry.
  return Object.fromEntries(bots) as Bots;
}

function seedBot(server: Messenger, plan: BotPlan, id: bigint): UserRow {
  const {
    firstName,
    username,
    inlinePlaceholder,
    description,
    commands = [],
    picture,
    photo,
    isVerified,
    appButton,
  } = plan;
  // Compared with undefined, since a picture number of 0 would count as missing in a plain truth
  // test.
  const shown = picture === undefined ? undefined : landscape(picture);
  // The menu button depends on the plan: an app button wins over commands, and commands win over
  // the default. So tables gets a button for its web app, weather gets its list of commands, and
  // shelf, with neither, gets the default.
  return addUser(server, {
    id,
    firstName,
    isBot: true,
    isVerified,
    inlinePlaceholder,
    photoIds: photo === undefined ? [] : [storePhoto(server, emblem(photo).variants, emblem(photo)).id],
    usernames: [{ name: username, isActive: true, isEditable: false }],
    botInfo:
      description === undefined
        ? undefined
        : new Api.BotInfo({
            userId: id,
            description,
            descriptionPhoto: shown && storePhoto(server, shown.variants, { stripped: shown.stripped }),
            commands: commands.map(([command, text]) => new Api.BotCommand({ command, description: text })),
            menuButton: appButton
              ? new Api.BotMenuButton({ text: appButton, url: `https://${username}.example/app` })
              : commands.length
                ? new Api.BotMenuButtonCommands()
                : new Api.BotMenuButtonDefault(),
          }),
  });
}
