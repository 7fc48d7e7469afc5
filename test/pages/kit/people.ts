/*
 * Fills the global state with invented users, chats, topics and stories, so that components which
 * expect a loaded account can be shown without a server. The people and most pictures are made
 * while the module loads; each picture is drawn as an SVG data URI and stored in the `pictures`
 * map under the hash it will be asked for by. `setUpPeople` then joins the records into one state,
 * sets it and gives the framework a lookup into that map. The records refer to one another by id,
 * so an id changed in one place must be changed in the statuses, full infos, stories and tab as
 * well.
 */
import { configureFramework } from '../../../src/framework';
import { setGlobal } from '../../../src/global';
import '../../../src/actions/signedIn';
import '../../../src/actions/ui/toastsAndDialogs';
import type { ThemeKey } from '../../../src/global/types';
import type { AppPhoto, AppTopic, AppUserStatus } from '../../../src/shared/types';
import { makeChat, makeCustomEmoji, makeGlobal, makeTab, makeUser } from '../../makers';

/**
 * Keys are complete media hashes, including the part after the question mark, and the values are
 * URLs that an image can show. A hash that differs only in its size is another key, hence the
 * loops below that store one picture several times.
 */
const pictures = new Map<string, string>();

/** Lets components find this media as if it had been loaded. */
export function keepInMemory(mediaHash: string, url: string) {
  // A second call with the same hash replaces the earlier URL.
  pictures.set(mediaHash, url);
}

/** Draws a person in front of a coloured wall. */
function paint(hue: number) {
  // The hues are offsets from one number, so each person gets a matching set of colours. They may
  // pass 360, because CSS takes hues modulo a full turn: with 330 the lamp gets 370, which is the
  // same as 10.
  const svg =
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><rect width="100" height="100" fill="hsl(${hue} 45% 72%)"/>` +
    `<circle cx="78" cy="22" r="11" fill="hsl(${hue + 40} 80% 88%)"/>` +
    `<path d="M14 100c0-26 16-38 36-38s36 12 36 38z" fill="hsl(${hue + 160} 40% 38%)"/>` +
    `<circle cx="50" cy="42" r="19" fill="hsl(28 55% 74%)"/>` +
    `<path d="M30 42c-3-22 10-28 20-28s24 6 20 28c-4-12-10-14-20-14s-16 2-20 14z" fill="hsl(${hue + 200} 30% 24%)"/></svg>`;
  // Encoding is needed because the markup holds percent signs, quotes and angle brackets, and a
  // bare percent sign in a URL starts an escape sequence.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}

/**
 * Besides returning the photo, this stores its drawing, so a photo written by hand as a plain
 * object would have no picture to find. `fields` is spread last and can replace any default, even
 * the thumbnail.
 */
export function makePhoto(id: string, hue: number, fields: Partial<AppPhoto> = {}): AppPhoto {
  const dataUri = paint(hue);
  // For the id 1001 the keys are `photo1001?size=m` and `photo1001?size=c`. Making the same id
  // again overwrites both, which is harmless for 1020 since it gets hue 60 each time.
  for (const size of ['m', 'c']) pictures.set(`photo${id}?size=${size}`, dataUri);
  return { id, sizes: [], thumbnail: { dataUri, width: 40, height: 40 }, ...fields };
}

/**
 * Returns fields to be spread into a user or a chat. They include a `photos` list with this one
 * photo, so a longer list has to come after the spread, as it does for Ada.
 */
function makeAvatar(peerId: string, photo: AppPhoto) {
  // The hash joins the owner and the photo: peer 2 with photo 1001 gives `avatar2?1001` and
  // `profile2?1001`. The picture is taken from the thumbnail, so the photo must have one, as those
  // from `makePhoto` do by default.
  for (const size of ['avatar', 'profile']) pictures.set(`${size}${peerId}?${photo.id}`, photo.thumbnail!.dataUri);
  return { avatarHash: photo.id, photos: [photo] };
}

/**
 * One drawing serves every custom emoji made here. Its colours begin with a hash sign, which would
 * start the fragment of a URL if it were not encoded below.
 */
const STAR =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20"><circle cx="10" cy="10" r="9" fill="#ffb743"/>' +
  '<path d="M6 8v1M14 8v1M6 12c2 3 6 3 8 0" stroke="#7a4a00" stroke-width="1.5" stroke-linecap="round" fill="none"/></svg>';

/**
 * Stores the picture both with and without a size, so it is found under either hash. This runs
 * only in `setUpPeople`, so the picture is not in the map before that call.
 */
function makeShownEmoji(id: string) {
  for (const hash of [`sticker${id}`, `sticker${id}?size=m`]) {
    pictures.set(hash, `data:image/svg+xml,${encodeURIComponent(STAR)}`);
  }
  return makeCustomEmoji({ id });
}

/**
 * The first of these is also Ada's avatar, so it must stay at index 0 to match the hash stored by
 * `makeAvatar`.
 */
const adaPhotos = [makePhoto('1001', 200), makePhoto('1002', 20), makePhoto('1003', 110)];

/**
 * The property names are for the examples, while the state knows these users by `id`. Between them
 * they cover the awkward cases: no first name, a deleted account, a very long name, a name written
 * from right to left, and one that starts with an emoji.
 */
const users = {
  self: makeUser({
    id: '1',
    firstName: 'Joan',
    lastName: 'Clarke',
    photos: [makePhoto('1021', 330), makePhoto('1020', 60)],
    isSelf: true,
    phoneNumber: '447700900123',
  }),
  ada: makeUser({
    id: '2',
    firstName: 'Ada',
    lastName: 'Lovelace',
    isVerified: true,
    isPremium: true,
    hasStories: true,
    isContact: true,
    phoneNumber: '447700900456',
    usernames: [
      { username: 'ada', isActive: true, isEditable: true },
      { username: 'lovelace', isActive: true },
      { username: 'countess', isActive: true },
    ],
    ...makeAvatar('2', adaPhotos[0]),
    photos: adaPhotos,
  }),
  grace: makeUser({
    id: '3',
    firstName: 'Grace',
    lastName: 'Hopper',
    hasStories: true,
    isCloseFriend: true,
    emojiStatus: { documentId: '500' },
  }),
  fox: makeUser({ id: '4', firstName: '🦊 Fox', lastName: 'Terrier', isPremium: true }),
  unnamed: makeUser({ id: '5', firstName: undefined, phoneNumber: '447700900789' }),
  deleted: makeUser({ id: '6', type: 'userTypeDeleted', firstName: undefined }),
  long: makeUser({
    id: '7',
    firstName: 'Augusta Wilhelmina Theodora',
    lastName: 'von und zu Oberhausen-Niederbachem',
    isVerified: true,
    fakeType: 'scam',
    ...makeAvatar('7', makePhoto('1007', 300)),
  }),
  arabic: makeUser({ id: '8', firstName: 'ليلى', lastName: 'الخوارزمي', hasStories: true }),
  bot: makeUser({ id: '9', type: 'userTypeBot', firstName: 'Weather', lastName: 'Bot', fakeType: 'fake' }),
};

/**
 * Keyed by user id; users 1, 5, 6 and 9 have no entry and so show what happens without a status.
 * `wasOnline` is in whole seconds, hence the division of the milliseconds by 1000, and lies five
 * minutes before the module was loaded.
 */
const statuses: Record<string, AppUserStatus> = {
  '2': { type: 'userStatusOnline', expires: 0 },
  '3': { type: 'userStatusOffline', wasOnline: Math.floor(Date.now() / 1000) - 300 },
  '4': { type: 'userStatusRecently' },
  '7': { type: 'userStatusLastWeek' },
  '8': { type: 'userStatusOnline', expires: 0 },
};

/**
 * Callers must give an id and a title; the rest has neutral defaults. As `fields` comes last, a
 * colour such as Travel's replaces the 0.
 */
function makeTopic(fields: Partial<AppTopic> & Pick<AppTopic, 'id' | 'title'>): AppTopic {
  return {
    date: 0,
    iconColor: 0,
    lastMessageId: 1,
    unreadCount: 0,
    unreadMentionsCount: 0,
    unreadReactionsCount: 0,
    fromId: '1',
    ...fields,
  };
}

/**
 * The ids become keys in the forum below, so two equal ones would leave only the later topic
 * there. Topic 2 is the thread that the tab opens, and topic 9 takes its icon from custom emoji
 * 500, which `setUpPeople` registers.
 */
export const topics = [
  makeTopic({ id: 1, title: 'General' }),
  makeTopic({ id: 2, title: 'Travel', iconColor: 0x6fb9f0 }),
  makeTopic({ id: 3, title: 'Garden', iconColor: 0x8eee98 }),
  makeTopic({ id: 4, title: 'Music', iconColor: 0xcb86db }),
  makeTopic({ id: 5, title: 'Help', iconColor: 0xfb6f5f }),
  makeTopic({ id: 6, title: 'Weddings', iconColor: 0xff93b2 }),
  makeTopic({ id: 7, title: '🍋 Recipes', iconColor: 0xffd67e }),
  makeTopic({ id: 8, title: 'Odds and ends' }),
  makeTopic({ id: 9, title: 'Smiles', iconEmojiId: '500' }),
];

/**
 * The forum turns the topic list into a record by id, while the exported array keeps the order. It
 * gives no `type` and so depends on what `makeChat` fills in.
 */
const chats = {
  group: makeChat({ id: '-100', type: 'chatTypeBasicGroup', title: 'Book club', membersCount: 5 }),
  channel: makeChat({
    id: '-1001000000001',
    type: 'chatTypeChannel',
    title: 'Harbour news',
    membersCount: 1234,
    isVerified: true,
    hasStories: true,
    usernames: [{ username: 'harbour', isActive: true }],
    ...makeAvatar('-1001000000001', makePhoto('1010', 170)),
  }),
  forum: makeChat({
    id: '-1001000000002',
    title: 'Neighbours',
    membersCount: 86,
    isForum: true,
    topics: Object.fromEntries(topics.map((topic) => [topic.id, topic])),
  }),
  restricted: makeChat({ id: '-1001000000003', type: 'chatTypeChannel', title: 'Lost island', isRestricted: true }),
};

/**
 * Both groups share one namespace, and a chat with the same property name as a user would hide
 * that user.
 */
export const people = { ...users, ...chats };

/**
 * Only ids are given and `byId` stays empty, so there are no story contents to open. With the ids
 * 1 to 5 and 2 as the last one read, the stories 3, 4 and 5 come after it; without `lastReadId`
 * none is marked as read.
 */
const makeStories = (orderedIds: number[], lastReadId?: number) => ({
  byId: {},
  orderedIds,
  pinnedIds: [],
  lastReadId,
});

/**
 * Call this before showing components that read these people or their pictures. Each call sets the
 * state anew from the fixtures, with only the theme differing.
 */
export function setUpPeople(theme: ThemeKey) {
  const global = makeGlobal({ users: Object.values(users), chats: Object.values(chats), currentUserId: '1' });
  // The tab starts in the Travel topic of the forum, for which thread info is set below under the
  // same chat and thread ids.
  const tab = makeTab({ messageLists: [{ chatId: chats.forum.id, threadId: 2, type: 'thread' }] });
  const { settings } = global;
  // The nested spreads keep what `makeGlobal` put beside the replaced keys; without them, setting
  // `statusesById` would drop the users themselves. The cast is needed because several records are
  // partial, such as members that have nothing but a `userId`.
  setGlobal({
    ...global,
    users: {
      ...global.users,
      statusesById: statuses,
      fullInfoById: {
        '1': { fallbackPhoto: makePhoto('1020', 60) },
        '3': { personalPhoto: makePhoto('1030', 250) },
        '2': { bio: 'Writes about engines, numbers and birds.\nAnswers letters on Sundays: ada@example.org' },
      },
    },
    chats: {
      ...global.chats,
      fullInfoById: {
        [chats.group.id]: {
          members: ['1', '2', '3', '4', '8'].map((userId) => ({ userId })),
          inviteLink: 'https://vx.example/+bookclub',
          about: 'One book a month, cake every time.',
        },
      },
    },
    stories: {
      ...global.stories,
      byPeerId: {
        '2': makeStories([1, 2, 3, 4, 5], 2),
        '3': makeStories([1]),
        '8': makeStories([1, 2, 3], 3),
        [chats.channel.id]: makeStories(
          Array.from({ length: 60 }, (_, index) => index + 1),
          30,
        ),
      },
    },
    messages: {
      ...global.messages,
      byChatId: {
        [chats.forum.id]: {
          byId: {},
          threadsById: {
            2: { threadInfo: { chatId: chats.forum.id, threadId: 2, messagesCount: 1421, isCommentsInfo: false } },
          },
        },
      },
    },
    byTabId: { [tab.id]: tab },
    countryList: {
      general: [],
      phoneCodes: [{ iso2: 'GB', defaultName: 'United Kingdom', countryCode: '44', patterns: ['XXXX XXXXXX'] }],
    },
    customEmojis: { ...global.customEmojis, byId: { '500': makeShownEmoji('500') } },
    settings: { ...settings, byKey: { ...settings.byKey, theme } },
  } as typeof global);

  // The map is read at each request, so pictures added later through `keepInMemory` are found too.
  // An unknown hash gives undefined.
  configureFramework({ getMediaFromMemory: (mediaHash) => pictures.get(mediaHash) });
}
