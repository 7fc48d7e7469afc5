/*
 * Checks the chat lists and unread counters that `ChatFolders` derives from the global state.
 * `makeListed` builds a state with chats, matching users and folders, and `readFolder` passes it
 * to a fresh instance for cases that need a single update. Tests about what persists between
 * updates keep one instance and feed it successive states. The last test does this with random
 * changes and compares each result with `computePlainly`, a second implementation of the same
 * rules, so a change of the rules has to be made in both.
 */
import { expect, test } from 'vitest';
import { makeChat, makeGlobal, makeMessage, makeUser } from '../../../test/makers';
import { SeededRandom } from '../../../test/simulation/simulatedTime';
import { ALL_FOLDER_ID, ARCHIVED_FOLDER_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import type { AppChat, AppChatFolder, AppTopic } from '../../shared/types';
import * as reducers from '../reducers';
import { patch } from '../reducers/patch';
import type { GlobalState } from '../types';
import { ChatFolders } from './chatFolders';

const FOLDER_ID = 2;
/**
 * With all three on, a chat is muted only by its own fields, so the table below can set `isMuted`
 * without regard to the chat type.
 */
const NOTIFIED = { hasPrivateChatsNotifications: true, hasGroupNotifications: true, hasBroadcastNotifications: true };

function makeFolder(fields: Partial<AppChatFolder>): AppChatFolder {
  return { id: FOLDER_ID, title: 'Folder', includedChatIds: [], excludedChatIds: [], ...fields };
}

function makeListed(chats: AppChat[], folders: AppChatFolder[] = []): GlobalState {
  // An id that starts with '-' belongs to a group or channel. The others are private chats and
  // need a user record, from which contacts and bots are told apart.
  let global = makeGlobal({
    chats,
    users: chats.filter(({ id }) => !id.startsWith('-')).map(({ id }) => makeUser({ id })),
  });
  global = reducers.replaceSettings(global, NOTIFIED);
  global = reducers.replaceChatListIds(
    global,
    'active',
    chats.map(({ id }) => id),
  );
  return withFolders(global, folders);
}

function withFolders(global: GlobalState, folders: AppChatFolder[]) {
  // Replaces the whole record of folders, so a folder that is not passed is removed. If an id
  // occurs twice, the later folder wins.
  const byId = Object.fromEntries(folders.map((folder) => [folder.id, folder]));
  return patch(global, { chatFolders: patch(global.chatFolders, { byId }) });
}

function readFolder(global: GlobalState, folderId = FOLDER_ID) {
  const folders = new ChatFolders();
  folders.update(global);
  return { ids: folders.readList(folderId)?.orderedIds, unread: folders.unreadCountersById[folderId] };
}

/**
 * The counts differ, so that a sum shows which topics were counted: 5 for both, 2 or 3 for one
 * alone.
 */
const topics = { 1: { unreadCount: 2 } as AppTopic, 2: { unreadCount: 3 } as AppTopic };

/**
 * Only topic 2 gets a value of its own. Topic 1 has none and follows the chat, so in a muted forum
 * where topic 2 is explicitly not muted, 3 is expected instead of 5.
 */
const withMuted = (isMuted: boolean) => ({ ...topics, 2: { ...topics[2], isMuted } });

// The last value is the expected notification count, or undefined if the chat must stay out of the
// folder. A 0 therefore still means that the chat is listed, as for a mark on a muted chat. Muting
// removes ordinary unread messages from the count but not mentions: 4 unread with 2 mentions gives
// 2. A forum adds up its topics and mentions, 2 + 3 + 1 = 6, and falls back to its own
// `unreadCount` while the topics are not loaded.
test.each<[string, Partial<AppChat>, Partial<AppChatFolder>, number | undefined]>([
  ['read chat of its kind', {}, { groups: true }, 0],
  ['chat of another kind', {}, { channels: true, bots: true, contacts: true, nonContacts: true }, undefined],
  ['unread messages', { unreadCount: 4 }, { groups: true, excludeRead: true }, 4],
  ['mark without a count', { hasUnreadMark: true }, { groups: true, excludeRead: true }, 1],
  ['mark on a muted chat', { hasUnreadMark: true, isMuted: true }, { groups: true }, 0],
  ['muted chat', { unreadCount: 4, isMuted: true }, { groups: true, excludeMuted: true }, undefined],
  [
    'muted chat with mentions',
    { unreadCount: 4, unreadMentionsCount: 2, isMuted: true },
    { groups: true, excludeMuted: true },
    2,
  ],
  ['forum', { isForum: true, unreadCount: 2, unreadMentionsCount: 1, topics }, { groups: true }, 6],
  ['forum with a muted topic', { isForum: true, unreadCount: 2, topics: withMuted(true) }, { groups: true }, 2],
  [
    'muted forum with a topic that is not muted',
    { isForum: true, unreadCount: 2, topics: withMuted(false), isMuted: true },
    { groups: true },
    3,
  ],
  ['forum whose topics are not loaded', { isForum: true, unreadCount: 2 }, { groups: true, excludeRead: true }, 2],
  ['pinned chat against the rules', {}, { pinnedChatIds: ['-1'], excludeRead: true }, 0],
  ['excluded chat', {}, { includedChatIds: ['-1'], pinnedChatIds: ['-1'], excludedChatIds: ['-1'] }, undefined],
  ['chat that was left', { isNotJoined: true }, { includedChatIds: ['-1'] }, undefined],
])('the folders and counters for a %s', (_, chatFields, folderFields, notificationsCount) => {
  // Chat '-2' is always included, so the folder is never empty. An empty folder would not be known
  // yet, its list would be undefined, and the check for a chat that stays out would get undefined
  // instead of false.
  const global = makeListed(
    [makeChat({ id: '-1', ...chatFields }), makeChat({ id: '-2' })],
    [makeFolder({ ...folderFields, includedChatIds: ['-2', ...(folderFields.includedChatIds ?? [])] })],
  );
  const { ids, unread } = readFolder(global);
  expect(ids?.includes('-1')).toBe(notificationsCount !== undefined);
  expect(unread?.notificationsCount).toBe(notificationsCount ?? 0);
});

test('the service chat is only listed while it has messages', () => {
  const id = SERVICE_NOTIFICATIONS_USER_ID;
  const cleared = makeMessage({ content: { action: { type: 'historyClear', text: '' } } as never });
  // The second chat keeps the main list from being empty, for which `readList` would return
  // undefined.
  const isListed = (lastMessage?: typeof cleared) =>
    readFolder(makeListed([makeChat({ id, lastMessage }), makeChat({ id: '-2' })]), ALL_FOLDER_ID).ids?.includes(id);
  expect([isListed(), isListed(cleared), isListed(makeMessage())]).toEqual([false, false, true]);
});

test('chats with the same date keep their order, and an unchanged list stays the same object', () => {
  const folders = new ChatFolders();
  const readIds = () => folders.readList(ALL_FOLDER_ID)?.orderedIds;
  const ids = ['-1', '-2', '-3', '-4'];
  // The dates fall from 100 to 97, which gives the order of `ids`. Raising '-3' to 100 then ties
  // it with '-1', which was ahead before and has to stay ahead.
  let global = makeListed(ids.map((id, index) => makeChat({ id, creationDate: 100 - index })));
  folders.update(global);

  global = reducers.updateChatEntry(global, '-3', { creationDate: 100 });
  folders.update(global);
  const list = readIds();
  expect(list).toEqual(['-1', '-3', '-2', '-4']);

  const counters = folders.unreadCountersById;
  // The chat record is a new object, but nothing that affects the order or the counters has
  // changed. Hence the checks by identity: code that compares the results this way must not see a
  // change.
  folders.update(reducers.updateChatEntry(global, '-2', { title: 'New title', unreadCount: 0 }));
  expect(readIds()).toBe(list);
  expect(folders.unreadCountersById).toBe(counters);
});

test('a folder without chats only counts as empty after all chats have loaded', () => {
  const folders = new ChatFolders();
  const read = (folderId: number) => folders.readList(folderId)?.orderedIds;
  let global = makeListed([makeChat({ id: '-1' })], [makeFolder({ bots: true })]);
  // The archive folder is only created once its list of ids exists, even an empty one.
  global = reducers.replaceChatListIds(global, 'archived', []);
  folders.update(global);
  // The main list is known because it has a chat. The other two are empty, which could still mean
  // that their chats have not arrived, so they read as undefined.
  expect([read(ALL_FOLDER_ID), read(ARCHIVED_FOLDER_ID), read(FOLDER_ID)]).toEqual([['-1'], undefined, undefined]);

  global = patch(global, { chats: patch(global.chats, { isFullyLoaded: { active: true, archived: true } }) });
  folders.update(global);
  expect([read(ARCHIVED_FOLDER_ID), read(FOLDER_ID)]).toEqual([[], []]);

  // The list is loaded again, which resets `isFullyLoaded`. Then the user creates another folder.
  global = patch(global, { chats: patch(global.chats, { isFullyLoaded: { active: false, archived: true } }) });
  // Folder 3 has no chats either, but reads as empty at once, because the instance remembers that
  // everything was loaded before. Folder 2 is undefined for another reason: it is no longer among
  // the records and was deleted.
  folders.update(withFolders(global, [makeFolder({ id: 3, bots: true })]));
  expect([read(FOLDER_ID), read(3)]).toEqual([undefined, []]);
});

/** Computes the content of a folder from scratch, to compare it with the optimized result. */
function computePlainly(global: GlobalState, folderId: number) {
  const { byId, listIds, orderedPinnedIds } = global.chats;
  const { byKey, notifyExceptions } = global.settings;
  const folder = global.chatFolders.byId[folderId] as AppChatFolder | undefined;
  const [active, archived] = [listIds.active ?? [], listIds.archived ?? []];

  const chats = Array.from(new Set([...active, ...archived]), (id) => {
    const chat = byId[id];
    const isGroup = chat.type === 'chatTypeSuperGroup';
    const isNotified =
      (chat.type === 'chatTypePrivate' && byKey.hasPrivateChatsNotifications) ||
      (isGroup && byKey.hasGroupNotifications) ||
      (chat.type === 'chatTypeChannel' && byKey.hasBroadcastNotifications);
    // An exception for the chat beats everything else: with `{ isMuted: false }`, even a muted
    // chat of a type whose notifications are off counts as not muted.
    const isMuted = notifyExceptions[id]?.isMuted ?? Boolean(chat.isMuted || !isNotified);
    const [unreadCount, mentionsCount] = [chat.unreadCount ?? 0, chat.unreadMentionsCount ?? 0];
    const isUnread = Boolean(unreadCount || mentionsCount || chat.hasUnreadMark);
    // With 5 unread messages and 2 mentions, the chat adds 5 + 2 = 7. With mentions alone it adds
    // just those, and with only a mark it adds 1. A read chat also gets 1 here, which has no
    // effect since the sum below only runs over unread chats.
    const ownCount = unreadCount || (mentionsCount ? 0 : 1);
    return { id, chat, isGroup, isMuted, isUnread, mentionsCount, ownCount, date: chat.lastMessage?.date ?? 0 };
  }).filter(({ id, chat, isGroup, isMuted, isUnread, mentionsCount }) => {
    const isArchived = chat.folderId === ARCHIVED_FOLDER_ID;
    if (chat.isNotJoined) return false;
    // A chat can be in both lists for a while. Its own `folderId` then decides, so it never shows
    // up in the main list and the archive at once.
    if (folderId === ALL_FOLDER_ID) return active.includes(id) && !isArchived;
    if (folderId === ARCHIVED_FOLDER_ID) return archived.includes(id) && isArchived;
    // The order of these checks is part of the rules: exclusion beats inclusion and pins, and both
    // of these beat the flags below.
    if (!folder || folder.excludedChatIds.includes(id)) return false;
    if (folder.includedChatIds.includes(id) || folder.pinnedChatIds?.includes(id)) return true;
    if (folder.excludeArchived && isArchived) return false;
    if (folder.excludeRead && !isUnread) return false;
    if (folder.excludeMuted && isMuted && !mentionsCount) return false;
    if (chat.type === 'chatTypeChannel') return Boolean(folder.channels);
    if (isGroup) return Boolean(folder.groups);
    const user = global.users.byId[id];
    if (user.type === 'userTypeBot') return Boolean(folder.bots);
    return Boolean(user.isContact ? folder.contacts : folder.nonContacts);
  });

  const listPins = folderId === ALL_FOLDER_ID ? orderedPinnedIds.active : orderedPinnedIds.archived;
  const pinnedIds = (folder ? folder.pinnedChatIds : listPins) ?? [];
  // No rule for equal dates is needed, because the random test never gives two messages the same
  // date.
  const rest = chats.filter(({ id }) => !pinnedIds.includes(id)).sort((a, b) => b.date - a.date);
  const unread = chats.filter(({ isUnread }) => isUnread);
  // Pinned chats lead in the order of the pins, not by date. A pin whose chat is not in this
  // folder is skipped.
  return {
    orderedIds: [
      ...pinnedIds.filter((pinnedId) => chats.some(({ id }) => id === pinnedId)),
      ...rest.map(({ id }) => id),
    ],
    unread: {
      chatsCount: unread.length,
      notificationsCount: unread.reduce(
        (sum, { mentionsCount, isMuted, ownCount }) => sum + mentionsCount + (isMuted ? 0 : ownCount),
        0,
      ),
    },
  };
}

test('after random changes, all folders are the same as computed from scratch', () => {
  for (let seed = 1; seed <= 20; seed++) followRandomChanges(seed);
});

function followRandomChanges(seed: number) {
  // All random choices come from this generator, and the seed is part of each failure message, so
  // a failing run can be followed on its own.
  const random = new SeededRandom(seed);
  const pickSome = (items: readonly string[]) => items.filter(() => random.happens(0.15));
  // Every third id is a private chat: '100', '-101', '-102', '103' and so on, which gives 10 users
  // and 20 groups or channels.
  const ids = Array.from({ length: 30 }, (_, index) => (index % 3 ? String(-100 - index) : String(100 + index)));
  // Lies above the initial dates 0 to 29 and grows with each message, so a new message moves its
  // chat ahead of the other unpinned ones.
  let date = 1000;

  const makeRandomFolder = (id: number) => {
    const flags = [
      'contacts',
      'nonContacts',
      'groups',
      'channels',
      'bots',
      'excludeMuted',
      'excludeRead',
      'excludeArchived',
    ];
    // The three id lists are picked independently and may overlap, which tests their precedence.
    // The pins are reversed so that their order differs from that of `ids`.
    return makeFolder({
      id,
      ...Object.fromEntries(flags.map((flag) => [flag, random.happens(0.5)])),
      includedChatIds: pickSome(ids),
      excludedChatIds: pickSome(ids),
      pinnedChatIds: pickSome(ids).reverse(),
    });
  };

  // Each change returns a new state. Some ignore the id, since they affect settings, pins or
  // folders as a whole.
  const changes: ((global: GlobalState, id: string) => GlobalState)[] = [
    (global, id) => reducers.updateChatEntry(global, id, { lastMessage: makeMessage({ date: date++ }) }),
    (global, id) => reducers.updateChatEntry(global, id, { unreadCount: random.pick([0, 0, 1, 5]) }),
    (global, id) => reducers.updateChatEntry(global, id, { unreadMentionsCount: random.pick([0, 0, 2]) }),
    (global, id) => reducers.updateChatEntry(global, id, { hasUnreadMark: random.happens(0.5) }),
    (global, id) => reducers.updateChatEntry(global, id, { isMuted: random.happens(0.5) }),
    (global, id) => reducers.addNotifyException(global, id, { isMuted: random.happens(0.5) }),
    (global) => reducers.replaceSettings(global, { hasGroupNotifications: random.happens(0.5) }),
    (global, id) => reducers.moveChatToList(global, id, random.pick([ALL_FOLDER_ID, ARCHIVED_FOLDER_ID])),
    (global, id) => reducers.markChatLeft(global, id),
    (global, id) =>
      reducers.addChatListIds(reducers.updateChatEntry(global, id, { isNotJoined: false }), 'active', [id]),
    (global, id) =>
      id.startsWith('-') ? global : reducers.updateUserEntry(global, id, { isContact: random.happens(0.5) }),
    (global) => {
      const listType = random.pick(['active', 'archived'] as const);
      // The pins are picked from all ids, so some belong to chats that are in the other list or
      // were left.
      return reducers.updateChatListSecondaryInfo(global, listType, {
        orderedPinnedIds: pickSome(ids),
        totalChatCount: 30,
      });
    },
    (global) => {
      // Removes one folder and mostly puts a new one with the same id in its place. If the picked
      // folder is already gone, the new one gets id 2 and replaces a folder 2 that still exists.
      const { [random.pick([2, 3, 4])]: changed, ...others } = global.chatFolders.byId;
      return withFolders(global, [
        ...Object.values(others),
        ...(random.happens(0.8) ? [makeRandomFolder(changed?.id ?? 2)] : []),
      ]);
    },
  ];

  let global = makeListed(
    ids.map((id, index) =>
      makeChat({
        id,
        type: id.startsWith('-') ? random.pick(['chatTypeSuperGroup', 'chatTypeChannel']) : 'chatTypePrivate',
        lastMessage: makeMessage({ date: index }),
      }),
    ),
    [2, 3, 4].map(makeRandomFolder),
  );
  // The empty archive list makes the archive folder exist from the start, and one bot among the
  // users gives the `bots` flag something to match.
  global = reducers.updateUserEntry(reducers.replaceChatListIds(global, 'archived', []), '100', {
    type: 'userTypeBot',
  });
  // Without this, an empty folder would read as undefined, while `computePlainly` returns an empty
  // list for it.
  global = patch(global, { chats: patch(global.chats, { isFullyLoaded: { active: true, archived: true } }) });

  // One instance serves all passes, because the test is about state carried over from earlier
  // updates. A fresh one would compute everything anew and hide a missed change.
  const folders = new ChatFolders();
  for (let pass = 0; pass < 100; pass++) {
    folders.update(global);
    // The ids are read again in each pass, since the changes add and remove folders.
    for (const folderId of [ALL_FOLDER_ID, ARCHIVED_FOLDER_ID, ...Object.keys(global.chatFolders.byId).map(Number)]) {
      const { orderedIds, unread } = computePlainly(global, folderId);
      const where = `seed ${seed}, pass ${pass}, folder ${folderId}`;
      expect(folders.readList(folderId)?.orderedIds, where).toEqual(orderedIds);
      expect(folders.unreadCountersById[folderId], where).toEqual(unread);
      expect(folders.chatsCountById[folderId], where).toBe(orderedIds.length);
    }
    // Several changes may come between two updates, so the instance also has to cope with combined
    // ones, such as a chat that moves while its folder is replaced.
    for (let count = random.between(1, 5); count > 0; count--) global = random.pick(changes)(global, random.pick(ids));
  }
}
