/*
 * Lists changes that a user can make, as rows of data that a test can go through. A row has an
 * action to make the change, a function that reads the result from the global state, and the names
 * of the requests that bring it; `load` sends such a request. The actions and readers find their
 * chats, messages and topics through small lookups, which search the state they are given. Nothing
 * is remembered between calls, so what a row relies on must already be in that state. Many rows
 * touch the same few chats and people, so they can influence each other.
 */
import type { Control } from '../../localServer/control/control';
import { jpegHeader } from '../../localServer/files/jpeg';
import type { AppActions } from '../../src/global/actionPayloads';
import type { GlobalState } from '../../src/global/types';
import type { AppMessage, AppPrivacyKey } from '../../src/shared/types';

/**
 * The own account in these rows: its name, bio, usernames, photo and stories are read under this
 * id. It is also one of the two identities between which 'sender' switches.
 */
const ADA = '100000001';
/**
 * The contact who is renamed, blocked, restricted and hidden, and the default of `user`. His id
 * also serves as a chat id, for the title of the chat with him and for his pin in a folder.
 */
const BEN = '100000002';
/**
 * Used in several roles: a chat to pin and archive, a contact, a member and an administrator.
 * 'members of a group' removes her from the group in which two other rows change her rights, so
 * these rows are not independent.
 */
const CLARA = '100000003';
/**
 * Comes in by phone number on odd numbers and is deleted on even ones. He may be unknown to the
 * state before that, so his row reads him with `?.`.
 */
const GUS = '100000007';
/**
 * Takes turns with Ben as the one close friend, so that each change has someone to remove and
 * someone to add.
 */
const JUNE = '100000010';
/** A group of Ada's with one of everything, which is open on all devices. */
export const GROUP = '-1001500000012';
/**
 * The chat for all rows about single topics. Topic 1 is left to 'hidden topic'; the rows that
 * edit, pin or mute a topic take another one through `topicOf`.
 */
const FORUM = '-1001500000003';
/**
 * Serves for signatures and for the discussion group. The latter links it to `GROUP`, which most
 * other rows change as well.
 */
const CHANNEL = '-1001500000017';
/**
 * Kept apart from `GROUP` for the settings of history, hidden members and topics.
 */
const PRIVATE_GROUP = '-1001500000016';
/**
 * The channel that is left on odd numbers and joined again on even ones. The row looks for it in
 * the list of active chats.
 */
const NEWS = '-1001500000001';

/** The requests whose answers show the changes. */
const LOADS = {
  /** After a break of the line, or at the start of the page. */
  sync: (actions) => actions.sync(),
  // Asks for the group alone. Rows that name both this and `sync` can get their change by either
  // way.
  chat: (actions) => actions.requestChatUpdate({ chatId: GROUP }),
  fullChat: (actions) => actions.loadFullChat({ chatId: GROUP, force: true }),
  privateGroup: (actions) => actions.loadFullChat({ chatId: PRIVATE_GROUP, force: true }),
  forum: (actions) => actions.loadFullChat({ chatId: FORUM, force: true }),
  topics: (actions) => actions.loadTopics({ chatId: FORUM, force: true }),
  // Thread -1 is the one under which 'pinned message' reads its ids, and the same as in
  // `MESSAGE_LIST`.
  pins: (actions) => actions.loadPinnedMessages({ chatId: GROUP, threadId: -1 }),
  // The request needs the id of a message, which is looked up by its text. That message must
  // already be in the state.
  reactions: (actions, global) => actions.loadMessageReactions({ chatId: GROUP, ids: [textOf(global).id] }),
  // The answer is not read from the chat but from the state of a tab, through `links`.
  links: (actions) => actions.loadExportedChatInvites({ chatId: GROUP }),
  me: (actions) => actions.loadFullUser({ userId: ADA }),
  // Brings more than his name: 'blocked people' and 'photo of a contact' read his full info, which
  // a mere list of users need not contain.
  ben: (actions) => actions.loadFullUser({ userId: BEN }),
  // 'contact' checks two places after this, the flag of the user and the ids in the contact list,
  // so that they can't contradict each other unnoticed.
  contacts: (actions) => actions.loadContactList(),
  blocked: (actions) => actions.loadBlockedUsers(),
  sessions: (actions) => actions.loadAuthorizations(),
  privacy: (actions) => actions.loadPrivacySettings(),
  content: (actions) => actions.loadContentSettings(),
  newcomers: (actions) => actions.loadGlobalPrivacySettings(),
  notifications: (actions) => actions.loadNotificationSettings(),
  // A third way to learn of a muted chat, besides `sync` and `chat`.
  exceptions: (actions) => actions.loadNotificationExceptions(),
  folders: (actions) => actions.loadChatFolders(),
  favorites: (actions) => actions.loadFavoriteStickers(),
  gifs: (actions) => actions.loadSavedGifs(),
  stories: (actions) => actions.loadPeerStories({ peerId: ADA }),
  // 'story on the profile' names this and `stories`, both for the own account.
  pinnedStories: (actions) => actions.loadPeerPinnedStories({ peerId: ADA }),
  benStories: (actions) => actions.loadPeerStories({ peerId: BEN }),
  channel: (actions) => actions.loadFullChat({ chatId: CHANNEL, force: true }),
  stickerSets: (actions) => actions.loadStickerSets(),
  recentStickers: (actions) => actions.loadRecentStickers(),
  recentReactions: (actions) => actions.loadRecentReactions(),
  attachBots: (actions) => actions.loadAttachBots(),
  config: (actions) => actions.loadConfig(),
  // Scheduled messages are kept apart from the others in the state, so no other request in the
  // rows stands for them.
  scheduled: (actions) => actions.loadScheduledHistory({ chatId: GROUP }),
  // Takes the message that 'edited text' works on, the latest own one with text. Before there is
  // one, the group's fixed text message serves instead, so the request has a valid id either way.
  message: (actions, global) => actions.loadMessage({ chatId: GROUP, messageId: (ownOf(global) ?? textOf(global)).id }),
} satisfies Record<string, (actions: AppActions, global: GlobalState) => void>;

/**
 * Comes from the keys themselves, so a row that names an unknown request doesn't compile. That
 * works because `LOADS` uses `satisfies`; annotated as a `Record<string, …>`, its keys would be
 * plain strings.
 */
export type LoadName = keyof typeof LOADS;

/**
 * Hands over the state in every case, though just `reactions` and `message` use it, to find the id
 * they ask for.
 */
export const load = (name: LoadName, actions: AppActions, global: GlobalState) => LOADS[name](actions, global);

/**
 * `see` often builds a new array, so two results must be compared by their content. Many rows wrap
 * a flag in `Boolean`, so that a missing flag and `false` count as the same. Values with more than
 * two choices use the number itself: `[7, 30, 90][time % 3]` gives 30, 90 and 7 for 1, 2 and 3.
 * Where an action only toggles, `press` first compares the state with `isOdd` and does nothing if
 * they agree, or it would switch the wrong way.
 */
export type Change = [
  what: string,
  /** Requests that bring it. */
  loads: LoadName[],
  see: (global: GlobalState) => unknown,
  /** Makes the change with this number, each to something else. `isOdd` serves for what has only two values. */
  press: (actions: AppActions, time: number, isOdd: boolean, global: GlobalState) => void,
  /** What other people do before each change. */
  prepare?: (control: Control, global: GlobalState) => void,
];

/**
 * Means `GROUP` unless told otherwise. The rows read fields of the result without a check, so the
 * chat must have been loaded.
 */
const chat = ({ chats }: GlobalState, id = GROUP) => chats.byId[id];
/**
 * The empty object lets rows read fields before the full info has come. A flag then reads as
 * `false`, so "not loaded" and "off" look alike; a row about such a flag can't tell them apart.
 */
const full = ({ chats }: GlobalState, id = GROUP) => chats.fullInfoById[id] ?? {};
/**
 * Has no fallback for unknown people, unlike `full`. Whoever asks for someone that may be missing
 * has to use `?.`.
 */
const user = ({ users }: GlobalState, id = BEN) => users.byId[id];
/**
 * Integer keys come out in rising order whatever the order of insertion. So the last element is
 * the message with the highest id, on which `at(-1)`, `slice(-5)` and `findLast` in the rows rely.
 */
const messagesOf = ({ messages }: GlobalState) => Object.values(messages.byChatId[GROUP].byId);
/**
 * `fits` may return any value and counts by its truthiness, so callers can end in an optional text
 * or object. The `!` checks nothing: without a match the result is `undefined`, and reading its id
 * throws.
 */
const find = (global: GlobalState, fits: (message: AppMessage) => unknown) => messagesOf(global).find(fits)!;
/**
 * Recognises the message by the start of its text instead of a fixed id. Pins and reactions go to
 * this one, so its text has to stay as it is and no second message should begin like it with a
 * lower id.
 */
const textOf = (global: GlobalState) => find(global, ({ content }) => content.text?.text.startsWith('A channel'));
/**
 * The newest outgoing message that has text. It can be `undefined`, and both users provide for
 * that: the request falls back to `textOf`, and 'edited text' sends a message first.
 */
const ownOf = (global: GlobalState) =>
  messagesOf(global).findLast(({ isOutgoing, content }) => isOutgoing && content.text);
/**
 * Without `as const`, the type would widen to `string` and no longer fit the actions. Rows about
 * scheduled messages spread this and replace `type`, and the draft adds its text.
 */
const MESSAGE_LIST = { chatId: GROUP, threadId: -1, type: 'thread' as const };
/**
 * `Object.values` makes a new array, so sorting it leaves the state alone. The first element is
 * the earliest message, the one that gets deleted or moved. The list is empty while nothing is
 * scheduled, and deleting needs at least one entry.
 */
const scheduledOf = ({ scheduledMessages }: GlobalState) =>
  Object.values(scheduledMessages.byChatId[GROUP]?.byId ?? {}).sort((a, b) => a.date - b.date);
const storyOf = ({ stories }: GlobalState, peerId: string, id: number) => {
  const story = stories.byPeerId[peerId]?.byId[id];
  // An entry can exist without its content. It then counts as absent, and callers get `undefined`,
  // which also narrows the type to stories with content.
  return story?.content && story;
};
/**
 * Makes a new file for each press, with the same bytes. So the rows for photos don't look at the
 * picture but at hashes and ids to notice a change.
 */
const makePhoto = () => new File([new Uint8Array(jpegHeader(200, 200, 80))], 'photo.jpg', { type: 'image/jpeg' });
/**
 * Leaves out quizzes and closed polls, as the same poll gets a new vote with every press. The
 * answer alternates by `time % 2`: 4 votes for the first and 5 for the second.
 */
const pollOf = (global: GlobalState) =>
  find(global, ({ content: { poll } }) => poll && !poll.summary.quiz && !poll.summary.closed);
/**
 * Skips topic 1, which 'hidden topic' uses. Of the others it finds the lowest id, while 'deleted
 * topics' removes the highest listed one, so the two meet only if a single topic is left. Topics
 * must be loaded, as the rows read the result without a check.
 */
const topicOf = (global: GlobalState) => Object.values(chat(global, FORUM).topics ?? {}).find(({ id }) => id !== 1)!;
/**
 * Returns a reader for one key, which fits directly as the `see` of a row.
 */
const privacyOf = (key: AppPrivacyKey) => (global: GlobalState) => global.settings.privacy[key];
/**
 * Invite links belong to the state of a tab, and this takes the first one, so there must be a tab.
 * The result is `undefined` until the links have been loaded. Rows that show titles sort them, so
 * the order in which links arrive makes no difference.
 */
const links = ({ byTabId }: GlobalState) => Object.values(byTabId)[0].management.byChatId[GROUP]?.invites;
/**
 * The ids that actions on a topic have in common. Rows spread them and add what they change.
 */
const topic = (global: GlobalState) => ({ chatId: FORUM, topicId: topicOf(global).id });
/**
 * `flatMap` filters and maps in one go, since an empty array adds nothing: with Ben as a friend
 * and June as none, the result is Ben's id alone. It is both what the row shows and the former
 * list that the action needs, so the two agree.
 */
const closeFriends = ({ users }: GlobalState) =>
  Object.values(users.byId).flatMap(({ id, isCloseFriend }) => (isCloseFriend ? id : []));
/**
 * Each number has its own name, such as "Name 3" for 3, so two presses in a row never set the same
 * text.
 */
const nameOf = (time: number) => `Name ${time}`;

/** What people see and can change. */
export const CHANGES: Change[] = [
  [
    'title of a group',
    ['sync', 'chat'],
    (global) => chat(global).title,
    (actions, time) => actions.updateChat({ chatId: GROUP, title: nameOf(time) }),
  ],
  [
    'description',
    ['fullChat'],
    (global) => full(global).about,
    (actions, time, _odd, global) =>
      actions.updateChat({ chatId: GROUP, title: chat(global).title, about: nameOf(time) }),
  ],
  [
    'mute',
    ['sync', 'chat', 'exceptions'],
    (global) => Boolean(chat(global).isMuted),
    (actions, _time, isMuted) => actions.updateChatMutedState({ chatId: GROUP, isMuted }),
  ],
  [
    'unread mark',
    ['sync', 'chat'],
    (global) => Boolean(chat(global).hasUnreadMark),
    (actions, _time, isOdd, global) =>
      Boolean(chat(global).hasUnreadMark) !== isOdd && actions.toggleChatUnread({ id: GROUP }),
  ],
  [
    'pin of a chat',
    ['sync'],
    ({ chats }) => chats.orderedPinnedIds.active?.includes(CLARA) ?? false,
    (actions, _time, isOdd, { chats }) =>
      (chats.orderedPinnedIds.active?.includes(CLARA) ?? false) !== isOdd && actions.toggleChatPinned({ id: CLARA }),
  ],
  [
    'archive',
    ['sync'],
    ({ chats }) => chats.listIds.archived?.includes(CLARA),
    (actions, _time, isOdd, { chats }) =>
      chats.listIds.archived?.includes(CLARA) !== isOdd && actions.toggleChatArchived({ id: CLARA }),
  ],
  [
    'permissions',
    ['sync', 'chat'],
    (global) => chat(global).defaultBannedRights?.sendPolls,
    (actions, _time, sendPolls) =>
      actions.updateChatDefaultBannedRights({ chatId: GROUP, bannedRights: { sendPolls } }),
  ],
  [
    'protected content',
    ['sync', 'chat'],
    (global) => Boolean(chat(global).isProtected),
    (actions, _time, isProtected) => actions.toggleIsProtected({ chatId: GROUP, isProtected }),
  ],
  [
    'who can write',
    ['sync', 'chat'],
    (global) => Boolean(chat(global).isJoinToSend),
    (actions, _time, isEnabled) => actions.toggleJoinToSend({ chatId: GROUP, isEnabled }),
  ],
  [
    'approval of new members',
    ['sync', 'chat'],
    (global) => Boolean(chat(global).isJoinRequest),
    (actions, _time, isEnabled) => actions.toggleJoinRequest({ chatId: GROUP, isEnabled }),
  ],
  [
    'signatures',
    ['sync'],
    (global) => Boolean(chat(global, CHANNEL).isSignaturesShown),
    (actions, _time, isEnabled) => actions.toggleSignatures({ chatId: CHANNEL, isEnabled }),
  ],
  [
    'history for new members',
    ['privateGroup'],
    (global) => Boolean(full(global, PRIVATE_GROUP).isPreHistoryHidden),
    (actions, _time, isEnabled) => actions.togglePreHistoryHidden({ chatId: PRIVATE_GROUP, isEnabled }),
  ],
  [
    'allowed reactions',
    ['fullChat'],
    (global) => full(global).enabledReactions?.type,
    (actions, _time, isOdd) =>
      actions.setChatEnabledReactions({
        chatId: GROUP,
        enabledReactions: isOdd ? { type: 'all' } : { type: 'some', allowed: [{ emoticon: '👍' }] },
      }),
  ],
  [
    'sender',
    ['fullChat'],
    (global) => full(global).sendAsId,
    (actions, _time, isOdd) => actions.saveDefaultSendAs({ chatId: GROUP, sendAsId: isOdd ? GROUP : ADA }),
  ],
  [
    'restriction of a member',
    ['fullChat'],
    (global) => Boolean(full(global).members?.find(({ userId }) => userId === BEN)?.bannedRights?.sendPolls),
    (actions, _time, sendPolls) =>
      actions.updateChatMemberBannedRights({ chatId: GROUP, userId: BEN, bannedRights: { sendPolls } }),
  ],
  [
    'rights of an administrator',
    ['fullChat'],
    (global) => Boolean(full(global).adminMembersById?.[CLARA]?.adminRights?.pinMessages),
    (actions, _time, pinMessages) =>
      actions.updateChatAdmin({ chatId: GROUP, userId: CLARA, adminRights: { banUsers: true, pinMessages } }),
  ],
  [
    'invite links',
    ['links'],
    (global) =>
      links(global)
        ?.map(({ title = '' }) => title)
        .sort(),
    (actions, time) => actions.exportChatInvite({ chatId: GROUP, title: nameOf(time) }),
  ],
  [
    'active username of a group',
    ['sync'],
    (global) => chat(global).usernames?.map(({ username }) => username),
    (actions, time) => actions.updatePublicLink({ username: `show_and_tell_${time}` }),
  ],
  [
    'view as messages',
    ['forum', 'sync'],
    (global) => Boolean(chat(global, FORUM).isForumAsMessages),
    (actions, _time, isEnabled) => actions.setViewForumAsMessages({ chatId: FORUM, isEnabled }),
  ],
  [
    'title of a topic',
    ['topics'],
    (global) => topicOf(global).title,
    (actions, time, _odd, global) => actions.editTopic({ ...topic(global), title: nameOf(time) }),
  ],
  [
    'closed topic',
    ['topics'],
    (global) => Boolean(topicOf(global).isClosed),
    (actions, _time, isClosed, global) => actions.editTopic({ ...topic(global), isClosed }),
  ],
  [
    'pin of a topic',
    ['topics'],
    (global) => [Boolean(topicOf(global).isPinned), chat(global, FORUM).orderedPinnedTopicIds ?? []],
    (actions, _time, isPinned, global) => actions.toggleTopicPinned({ ...topic(global), isPinned }),
  ],
  [
    'mute of a topic',
    ['topics'],
    (global) => Boolean(topicOf(global).isMuted),
    (actions, _time, isMuted, global) => actions.updateTopicMutedState({ ...topic(global), isMuted }),
  ],
  [
    'new topics',
    ['topics'],
    (global) => chat(global, FORUM).listedTopicIds?.length,
    (actions, time) => actions.createTopic({ chatId: FORUM, title: nameOf(time), iconColor: 0x6fb9f0 }),
  ],
  [
    'pinned message',
    ['pins', 'sync'],
    ({ messages }) => messages.byChatId[GROUP].threadsById[-1].pinnedIds,
    (actions, _time, isOdd, global) =>
      actions.pinMessage({ messageId: textOf(global).id, isUnpin: !isOdd, isSilent: true }),
  ],
  [
    'reaction to a message',
    ['reactions', 'sync'],
    (global) =>
      (textOf(global).reactions?.results ?? []).map(({ reaction, count, chosenOrder }) => [
        reaction.emoticon,
        count,
        chosenOrder !== undefined,
      ]),
    (actions, _time, isOdd, global) =>
      Boolean(textOf(global).reactions?.results.some(({ chosenOrder }) => chosenOrder !== undefined)) !== isOdd &&
      actions.toggleReaction({ chatId: GROUP, messageId: textOf(global).id, reaction: { emoticon: '👍' } }),
  ],
  [
    'vote in a poll',
    ['sync'],
    (global) =>
      pollOf(global).content.poll?.results.results?.map(({ isChosen, votersCount }) => [
        Boolean(isChosen),
        votersCount,
      ]),
    (actions, time, _odd, global) =>
      actions.sendPollVote({
        chatId: GROUP,
        messageId: pollOf(global).id,
        options: [pollOf(global).content.poll!.summary.answers[time % 2].option],
      }),
  ],
  [
    'own name',
    ['me', 'sync'],
    (global) => user(global, ADA).lastName,
    (actions, time, _odd, { users }) =>
      actions.updateProfile({ firstName: 'Ada', lastName: nameOf(time), bio: users.fullInfoById[ADA]?.bio }),
  ],
  [
    'own bio',
    ['me'],
    ({ users }) => users.fullInfoById[ADA]?.bio,
    (actions, time, _odd, global) =>
      actions.updateProfile({ firstName: 'Ada', lastName: user(global, ADA).lastName, bio: nameOf(time) }),
  ],
  [
    'own username',
    ['me'],
    (global) => user(global, ADA).usernames?.map(({ username }) => username),
    (actions, time) => actions.updateProfile({ username: `ada_winter_${time}` }),
  ],
  [
    'active username',
    ['me'],
    (global) => user(global, ADA).usernames?.map(({ isActive }) => Boolean(isActive)),
    (actions, _time, isActive) => actions.toggleUsername({ username: 'northwind', isActive }),
  ],
  [
    'order of usernames',
    ['me'],
    (global) => user(global, ADA).usernames?.map(({ username }) => username),
    (actions, _time, isOdd, global) =>
      actions.sortUsernames({
        usernames: (user(global, ADA).usernames ?? [])
          .map(({ username }) => username)
          .sort((a, b) => (isOdd ? 1 : -1) * a.localeCompare(b)),
      }),
  ],
  [
    'name of a contact',
    ['ben', 'contacts', 'sync'],
    (global) => [user(global).lastName, chat(global, BEN).title],
    (actions, time) => actions.updateContact({ userId: BEN, firstName: 'Ben', lastName: nameOf(time) }),
  ],
  [
    'contact',
    ['contacts', 'ben'],
    (global) => [Boolean(user(global, CLARA).isContact), global.contactList?.userIds.includes(CLARA)],
    (actions, _time, isOdd) =>
      isOdd
        ? actions.deleteContact({ userId: CLARA })
        : actions.updateContact({ userId: CLARA, firstName: 'Clara', lastName: 'Moss' }),
  ],
  [
    'contact by phone number',
    ['contacts'],
    (global) => [Boolean(user(global, GUS)?.isContact), global.contactList?.userIds.includes(GUS)],
    (actions, _time, isOdd) =>
      isOdd
        ? actions.importContact({ phoneNumber: '12025550107', firstName: 'Gus' })
        : actions.deleteContact({ userId: GUS }),
  ],
  [
    'close friends',
    ['contacts'],
    closeFriends,
    (actions, _time, isOdd, global) =>
      actions.saveCloseFriends({ formerIds: closeFriends(global), userIds: [isOdd ? BEN : JUNE] }),
  ],
  [
    'blocked people',
    ['blocked', 'ben'],
    ({ blocked, users }) => [
      [...(blocked.ids ?? [])].sort(),
      blocked.totalCount,
      Boolean(users.fullInfoById[BEN]?.isBlocked),
    ],
    (actions, _time, isOdd) => (isOdd ? actions.blockUser : actions.unblockUser)({ userId: BEN }),
  ],
  [
    'who can see the number',
    ['privacy'],
    privacyOf('phoneNumber'),
    (actions, time) =>
      actions.setPrivacyVisibility({
        privacyKey: 'phoneNumber',
        visibility: (['contacts', 'everybody', 'nobody'] as const)[time % 3],
      }),
  ],
  [
    'exceptions',
    ['privacy'],
    privacyOf('lastSeen'),
    (actions, time) =>
      actions.setPrivacySettings({
        privacyKey: 'lastSeen',
        isAllowList: false,
        updatedIds: [[BEN], [CLARA], [BEN, CLARA]][time % 3],
      }),
  ],
  [
    'sensitive media',
    ['content'],
    ({ settings }) => Boolean(settings.byKey.isSensitiveEnabled),
    (actions, _time, isOdd) => actions.updateContentSettings(isOdd),
  ],
  [
    'archive for strangers',
    ['newcomers'],
    ({ settings }) => Boolean(settings.byKey.shouldArchiveAndMuteNewNonContact),
    (actions, _time, isOdd) => actions.updateGlobalPrivacySettings({ shouldArchiveAndMuteNewNonContact: isOdd }),
  ],
  [
    'notifications of groups',
    ['notifications'],
    ({ settings }) => settings.byKey.hasGroupNotifications,
    (actions, _time, isSilent) =>
      actions.updateNotificationSettings({ peerType: 'group', isSilent, shouldShowPreviews: true }),
  ],
  [
    'notifications of new contacts',
    ['notifications'],
    ({ settings }) => settings.byKey.hasContactJoinedNotifications,
    (actions, _time, isSilent) => actions.updateContactSignUpNotification({ isSilent }),
  ],
  [
    'end of unused sessions',
    ['sessions'],
    ({ activeSessions }) => activeSessions.ttlDays,
    (actions, time) => actions.changeSessionTtl({ days: [7, 30, 90][time % 3] }),
  ],
  [
    'calls of a session',
    ['sessions'],
    ({ activeSessions: { byHash } }) =>
      Object.values(byHash).find(({ platform }) => platform === 'Android')?.areCallsEnabled,
    (actions, _time, areCallsEnabled, { activeSessions: { byHash } }) =>
      actions.changeSessionSettings({
        hash: Object.values(byHash).find(({ platform }) => platform === 'Android')!.hash,
        areCallsEnabled,
      }),
  ],
  [
    'title of a folder',
    ['folders'],
    ({ chatFolders }) => chatFolders.byId[2].title,
    (actions, time, _odd, { chatFolders }) => {
      // Saving takes no arguments, so the folder has to be put into the editor first, then
      // changed, then saved. Starting from the stored folder keeps its other fields.
      actions.foldersDispatch({ type: 'editFolder', payload: chatFolders.byId[2] });
      // Changes the title in the editor only; the folder itself follows with `saveEditedFolder`.
      actions.foldersDispatch({ type: 'setTitle', payload: `F ${time}` });
      actions.saveEditedFolder();
    },
  ],
  [
    'chats of a folder',
    ['folders'],
    ({ chatFolders }) => [...chatFolders.byId[2].includedChatIds].sort(),
    (actions, _time, isOdd) =>
      actions.editChatFolders({ chatId: GROUP, idsToAdd: isOdd ? [2] : [], idsToRemove: isOdd ? [] : [2] }),
  ],
  [
    'order of folders',
    ['folders'],
    ({ chatFolders }) => chatFolders.orderedIds,
    (actions, _time, isOdd) => actions.sortChatFolders({ folderIds: isOdd ? [3, 0, 2] : [0, 2, 3] }),
  ],
  [
    'favourite stickers',
    ['favorites'],
    ({ stickers }) => stickers.favorite.stickers.map(({ id }) => id),
    (actions, _time, _odd, { stickers }) => actions.faveSticker({ sticker: stickers.favorite.stickers.at(-1)! }),
  ],
  [
    'saved GIFs',
    ['gifs'],
    ({ gifs }) => gifs.saved.gifs?.map(({ id }) => id),
    (actions, _time, _odd, { gifs }) => actions.saveGif({ gif: gifs.saved.gifs!.at(-1)! }),
  ],
  [
    'story on the profile',
    ['pinnedStories', 'stories'],
    ({ stories }) => stories.byPeerId[ADA]?.pinnedIds?.includes(4) ?? false,
    (actions, _time, isPinned) => actions.toggleStoryPinned({ peerId: ADA, storyId: 4, isPinned }),
  ],
  [
    'hidden stories',
    ['sync', 'ben'],
    (global) => [Boolean(user(global).areStoriesHidden), global.stories.orderedPeerIds.archived.includes(BEN)],
    (actions, _time, isHidden) => actions.toggleStoriesHidden({ peerId: BEN, isHidden }),
  ],
  [
    'translations of a chat',
    ['fullChat'],
    (global) => Boolean(full(global).isTranslationDisabled),
    (actions, _time, isOdd) => actions.togglePeerTranslations({ chatId: GROUP, isEnabled: !isOdd }),
  ],
  [
    'photo of a group',
    ['sync', 'chat', 'fullChat'],
    (global) => [chat(global).avatarHash, full(global).profilePhoto?.id],
    (actions, _time, _odd, global) =>
      actions.updateChat({ chatId: GROUP, title: chat(global).title, photo: makePhoto() }),
  ],
  [
    'own photo',
    ['me', 'sync'],
    (global) => [user(global, ADA).avatarHash, global.users.fullInfoById[ADA]?.profilePhoto?.id],
    (actions) => actions.updateProfile({ photo: makePhoto() }),
  ],
  [
    'edited text',
    ['sync', 'message'],
    (global) => ownOf(global)?.content.text?.text,
    (actions, time, _odd, global) => {
      // Looked up once, so that choosing the message and choosing the action can't disagree.
      const own = ownOf(global);
      // `editMessage` is given a list and a text but no id, so the message to edit has to be set
      // before.
      if (own) actions.setEditingId({ messageId: own.id });
      // Both actions take the same arguments. If 1 finds no own message, it sends "Name 1", which
      // 2 can then edit to "Name 2".
      (own ? actions.editMessage : actions.sendMessage)({ messageList: MESSAGE_LIST, text: nameOf(time) });
    },
  ],
  [
    'sent and deleted messages',
    ['sync'],
    (global) =>
      messagesOf(global)
        .slice(-5)
        .map(({ id, content }) => [id, content.text?.text]),
    (actions, time, isOdd, global) =>
      isOdd
        ? actions.sendMessage({ messageList: MESSAGE_LIST, text: nameOf(time) })
        : actions.deleteMessages({ messageIds: [messagesOf(global).at(-1)!.id], shouldDeleteForAll: true }),
  ],
  [
    'draft',
    ['sync', 'chat'],
    ({ messages }) => messages.byChatId[GROUP].threadsById[-1].draft?.text?.text,
    (actions, time, isOdd) =>
      isOdd
        ? actions.saveDraft({ ...MESSAGE_LIST, text: { text: nameOf(time) } })
        : actions.clearDraft({ chatId: GROUP }),
  ],
  [
    'unread count',
    ['sync', 'chat'],
    (global) => chat(global).unreadCount ?? 0,
    (actions, _time, isOdd, global) =>
      actions.markMessageListRead({ maxId: messagesOf(global).at(isOdd ? -2 : -3)!.id }),
    (control, global) => {
      // The recipient is named by title, and 'title of a group' changes that, so it is read anew
      // each time.
      const to = chat(global).title;
      // Three new messages leave room for two different results. If they have the ids 11, 12 and
      // 13, an odd number reads up to 12 and leaves one unread, and an even number reads up to 11
      // and leaves two.
      for (const text of ['One', 'Two', 'Three']) control.sendAs({ phone: '12025550102', to, text });
    },
  ],
  [
    'scheduled messages',
    ['scheduled'],
    (global) => scheduledOf(global).map(({ id, content }) => [id, content.text?.text]),
    (actions, time, isOdd, global) =>
      isOdd
        ? actions.sendMessage({
            messageList: { ...MESSAGE_LIST, type: 'scheduled' },
            text: nameOf(time),
            scheduledAt: 2_000_000_000 + time,
          })
        : actions.deleteScheduledMessages({ messageIds: [scheduledOf(global)[0].id] }),
  ],
  [
    'time of a scheduled message',
    ['scheduled'],
    (global) => scheduledOf(global).map(({ date }) => date),
    (actions, time, _odd, global) => {
      // The earliest one, or `undefined` if nothing is scheduled.
      const [message] = scheduledOf(global);
      // Differs for each number, so moving the message is always visible in the dates: 5 gives
      // 2,000,000,005.
      const scheduledAt = 2_000_000_000 + time;
      // Without a message to move, one is scheduled for the same time. Either way, the time of
      // this press appears among the dates, and the next press has something to move.
      if (message) actions.rescheduleMessage({ chatId: GROUP, messageId: message.id, scheduledAt });
      else actions.sendMessage({ messageList: { ...MESSAGE_LIST, type: 'scheduled' }, text: 'Later', scheduledAt });
    },
  ],
  [
    'hidden members',
    ['privateGroup'],
    (global) => Boolean(full(global, PRIVATE_GROUP).areParticipantsHidden),
    (actions, _time, isEnabled) => actions.toggleParticipantsHidden({ chatId: PRIVATE_GROUP, isEnabled }),
  ],
  [
    'members of a group',
    ['fullChat'],
    (global) => full(global).members?.some(({ userId }) => userId === CLARA),
    (actions, _time, isOdd) =>
      isOdd
        ? actions.deleteChatMember({ chatId: GROUP, userId: CLARA })
        : actions.addChatMembers({ chatId: GROUP, memberIds: [CLARA] }),
  ],
  [
    'title of an administrator',
    ['fullChat'],
    (global) => full(global).adminMembersById?.[CLARA]?.customTitle,
    (actions, time) =>
      actions.updateChatAdmin({
        chatId: GROUP,
        userId: CLARA,
        adminRights: { banUsers: true },
        customTitle: `T ${time}`,
      }),
  ],
  [
    'title of an invite link',
    ['links'],
    (global) =>
      links(global)
        ?.map(({ title = '' }) => title)
        .sort(),
    (actions, time, _odd, global) => {
      // Passes over the permanent link and takes the first of the others.
      const link = links(global)?.find(({ isPermanent }) => !isPermanent)?.link;
      // If there is only the permanent link, or none has been loaded, a new one is made for a
      // later press to edit. The titles change in both cases.
      if (link) actions.editExportedChatInvite({ chatId: GROUP, link, title: `Edited ${time}` });
      else actions.exportChatInvite({ chatId: GROUP, title: nameOf(time) });
    },
  ],
  [
    'discussion group',
    ['channel'],
    (global) => full(global, CHANNEL).linkedChatId,
    (actions, _time, isOdd) =>
      isOdd
        ? actions.linkDiscussionGroup({ channelId: CHANNEL, chatId: GROUP })
        : actions.unlinkDiscussionGroup({ channelId: CHANNEL }),
  ],
  [
    'topics in a group',
    ['sync', 'chat'],
    (global) => Boolean(chat(global, PRIVATE_GROUP).isForum),
    (actions, _time, isEnabled) => actions.toggleForum({ chatId: PRIVATE_GROUP, isEnabled }),
  ],
  [
    'deleted topics',
    ['topics'],
    (global) => chat(global, FORUM).listedTopicIds?.length,
    (actions, time, isOdd, global) =>
      isOdd
        ? actions.createTopic({ chatId: FORUM, title: nameOf(time), iconColor: 0x6fb9f0 })
        : actions.deleteTopic({ chatId: FORUM, topicId: Math.max(...(chat(global, FORUM).listedTopicIds ?? [])) }),
  ],
  [
    'sticker sets',
    ['stickerSets'],
    ({ stickers }) => stickers.added.setIds,
    (actions, _time, _odd, { stickers }) =>
      actions.toggleStickerSet({ stickerSetId: Object.keys(stickers.setsById).sort()[0] }),
  ],
  [
    'removed favourite stickers',
    ['favorites', 'recentStickers'],
    ({ stickers }) => stickers.favorite.stickers.map(({ id }) => id),
    (actions, _time, isOdd, { stickers: { favorite, recent } }) =>
      isOdd
        ? actions.unfaveSticker({ sticker: favorite.stickers[0] })
        : actions.faveSticker({ sticker: recent.stickers.at(-1)! }),
  ],
  [
    'recent stickers',
    ['recentStickers'],
    ({ stickers }) => stickers.recent.stickers.map(({ id }) => id),
    (actions, _time, _odd, { stickers }) => {
      // The row shows nothing but the ids in their order, and using the sticker that is already
      // first could leave them as they are. So the last one is taken, and the list must not be
      // empty.
      const sticker = stickers.recent.stickers.at(-1)!;
      actions.sendMessage({ messageList: MESSAGE_LIST, sticker });
      // Gets the same sticker that was sent. It was chosen before both actions, since the last
      // place may belong to another one as soon as the list is reordered.
      actions.addRecentSticker({ sticker });
    },
  ],
  [
    'recent reactions',
    ['recentReactions'],
    ({ recentReactions }) => recentReactions.map(({ emoticon }) => emoticon),
    (actions, _time, isOdd, global) =>
      isOdd
        ? actions.toggleReaction({
            chatId: GROUP,
            messageId: messagesOf(global).findLast(({ content }) => !content.action)!.id,
            reaction: { emoticon: '🔥' },
            shouldAddToRecent: true,
          })
        : actions.clearRecentReactions(),
  ],
  [
    'default reaction',
    ['config'],
    ({ config }) => config?.defaultReaction?.emoticon,
    (actions, time) => actions.setDefaultReaction({ reaction: { emoticon: ['👍', '🔥', '❤'][time % 3] } }),
  ],
  [
    'bots of the attachment menu',
    ['attachBots'],
    ({ attachMenu }) => Object.keys(attachMenu.bots),
    (actions, _time, isEnabled, { users }) =>
      actions.toggleAttachBot({
        botId: Object.values(users.byId).find(({ isAttachBot }) => isAttachBot)!.id,
        isEnabled,
      }),
  ],
  [
    'new folders',
    ['folders'],
    ({ chatFolders }) => Object.values(chatFolders.byId).map(({ title }) => title),
    (actions, time, isOdd, { chatFolders }) =>
      isOdd
        ? actions.addChatFolder({ folder: { ...chatFolders.byId[2], title: `F ${time}` } })
        : actions.deleteChatFolder({ id: Math.max(...Object.keys(chatFolders.byId).map(Number)) }),
  ],
  [
    'pin in a folder',
    ['folders'],
    ({ chatFolders }) => chatFolders.byId[2].pinnedChatIds,
    (actions) => actions.toggleChatPinned({ id: BEN, folderId: 2 }),
  ],
  [
    'audience of a story',
    ['stories'],
    (global) => storyOf(global, ADA, 4)?.visibility?.visibility,
    (actions, time) =>
      actions.editStoryPrivacy({
        peerId: ADA,
        storyId: 4,
        privacy: {
          visibility: (['contacts', 'everybody', 'closeFriends'] as const)[time % 3],
          allowUserIds: [],
          allowChatIds: [],
          blockUserIds: [],
          blockChatIds: [],
        },
      }),
  ],
  [
    'reaction to a story',
    ['benStories'],
    (global) => storyOf(global, BEN, 1)?.sentReaction?.emoticon,
    (actions, time) =>
      actions.sendStoryReaction({
        peerId: BEN,
        storyId: 1,
        containerId: '',
        reaction: [undefined, { emoticon: '❤' }, { emoticon: '🔥' }][time % 3],
      }),
  ],
  [
    'membership',
    ['sync'],
    ({ chats }) => chats.listIds.active?.includes(NEWS),
    (actions, _time, isOdd) => (isOdd ? actions.leaveChannel({ chatId: NEWS }) : actions.joinChannel({ chatId: NEWS })),
  ],
  [
    'photo of a contact',
    ['ben'],
    (global) => global.users.fullInfoById[BEN]?.personalPhoto?.id,
    (actions) => actions.uploadContactProfilePhoto({ userId: BEN, file: makePhoto() }),
  ],
  [
    'hidden topic',
    ['topics'],
    (global) => Boolean(chat(global, FORUM).topics?.[1].isHidden),
    (actions, _time, isHidden) => actions.editTopic({ chatId: FORUM, topicId: 1, isHidden }),
  ],
  [
    'revoked invite links',
    ['links'],
    (global) => links(global)?.length,
    (actions, time, isOdd, global) =>
      isOdd
        ? actions.exportChatInvite({ chatId: GROUP, title: nameOf(time) })
        : actions.editExportedChatInvite({ chatId: GROUP, link: links(global)!.at(-1)!.link, isRevoked: true }),
  ],
];
