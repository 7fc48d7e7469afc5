import { dropKeys, mapObjectValues, selectKeys } from '../../shared/collections';
import { ALL_FOLDER_ID, ARCHIVED_FOLDER_ID, GLOBAL_CACHE_CUSTOM_EMOJI_LIMIT } from '../../shared/constants';
import type { AppMessage } from '../../shared/types';
import { getOrderedChatIds } from '../folderManager';
import { getMessageReplyInfo } from '../helpers/messages';
import { DEFAULT_GLOBAL_STATE } from '../initialState';
import type { GlobalState } from '../types';
import {
  findUnsentIds,
  forgetLocalFiles,
  getOpenLists,
  getVisibleMessages,
  reduceMessages,
  reduceOutbox,
  reduceScheduledMessages,
} from './storedMessages';

const GLOBAL_CACHE_USER_LIMIT = 500;
const GLOBAL_CACHE_CHAT_LIMIT = 200;

/** The senders of the last messages are stored first for this many rows of the chat list, more than a screen shows. */
const NAMED_SENDERS_LIMIT = 50;

/** The row of the archive shows the names of its newest chats. */
const ARCHIVE_PREVIEW_LENGTH = 5;

/** How a field is stored: unchanged, not at all, or reduced to what the next start needs. */
type CacheRule<Field extends keyof GlobalState> = 'store' | 'drop' | ((global: GlobalState) => GlobalState[Field]);

const CACHE_RULES: { [Field in keyof GlobalState]-?: CacheRule<Field> } = {
  authState: 'store',
  authPhoneNumber: 'store',
  authIsLoading: 'drop',
  authIsLoadingQrCode: 'drop',
  authError: 'drop',
  authRememberMe: 'store',
  authNearestCountry: 'store',
  authIsCodeViaApp: 'drop',
  authHint: 'drop',
  authQrCode: 'drop',
  isSigningInByLink: 'drop',
  isAccountLost: 'drop',
  isLoggingOut: 'drop',
  loggingOutTabId: 'drop',
  isCacheApiSupported: 'drop',
  connectionState: 'drop',
  isSynced: 'drop',
  isSyncing: 'drop',
  isFetchingDifference: 'drop',
  serverTimeOffset: 'drop',
  currentUserId: 'store',
  appConfig: 'store',
  config: 'drop',
  push: 'store',
  passcode: ({ passcode }) =>
    selectKeys(passcode, ['isScreenLocked', 'hasPasscode', 'invalidAttemptsCount', 'timeoutUntil']),
  twoFaSettings: 'drop',
  activeSessions: 'drop',
  activeWebSessions: 'drop',
  countryList: 'drop',

  users: reduceUsers,
  contactList: 'store',
  blocked: 'drop',
  chats: reduceChats,
  chatFolders: 'store',
  topPeers: 'store',
  topInlineBots: 'store',
  recentlyFoundChatIds: 'store',
  trustedBotIds: 'store',
  pageDevicesByBotId: 'store',
  attachMenu: 'drop',
  peerColors: 'store',

  messages: reduceMessages,
  scheduledMessages: reduceScheduledMessages,
  outbox: reduceOutbox,
  readMarks: 'store',
  fileUploads: 'drop',
  transcriptions: 'drop',
  translations: 'drop',
  serviceNotifications: 'store',
  stories: 'drop',

  groupCalls: 'drop',
  phoneCall: 'drop',

  recentEmojis: 'store',
  recentCustomEmojis: 'store',
  emojiKeywords: 'drop',
  stickers: 'drop',
  customEmojis: reduceCustomEmojis,
  gifs: 'drop',
  animatedEmojis: 'drop',
  animatedEmojiEffects: 'drop',
  genericEmojiEffects: 'drop',
  premiumGifts: 'drop',
  defaultTopicIconsId: 'drop',
  defaultStatusIconsId: 'drop',
  availableReactions: ({ availableReactions }) =>
    availableReactions?.map((reaction) => selectKeys(reaction, ['reaction', 'staticIcon', 'title', 'isInactive'])),
  topReactions: 'store',
  recentReactions: 'store',

  settings: ({ settings: { byKey, themes, performance } }) => ({
    ...DEFAULT_GLOBAL_STATE.settings,
    byKey,
    themes,
    performance,
  }),
  attachmentSettings: 'store',
  archiveSettings: 'store',
  audioPlayer: 'store',
  mediaViewer: 'store',
  isAppUpdateAvailable: 'drop',
  isElectronUpdateAvailable: 'drop',
  shouldShowContextMenuHint: 'store',
  leftColumnWidth: 'store',
  lastIsChatInfoShown: 'store',
  initialUnreadNotifications: 'drop',

  byTabId: 'drop',
};

/** Returns whether any field that is stored has changed. While people only speak in a call, for example, none does. */
export function isWorthCaching(global: GlobalState, cached?: GlobalState) {
  return Object.entries(CACHE_RULES).some(([key, rule]) => {
    const field = key as keyof GlobalState;
    // The tabs themselves are not stored, but their open chats are.
    return (rule !== 'drop' || field === 'byTabId') && global[field] !== cached?.[field];
  });
}

/** Serializes the part of the global that the next start needs to show the chat list and the open chats at once. */
export function serializeGlobalForCache(global: GlobalState) {
  const copy = Object.entries(CACHE_RULES).map(([field, rule]) => {
    const source = rule === 'drop' ? DEFAULT_GLOBAL_STATE : global;
    return [field, typeof rule === 'function' ? rule(global) : source[field as keyof GlobalState]];
  });
  return JSON.stringify(Object.fromEntries(copy));
}

/**
 * For a storage that is too small for the whole copy. Removes the users, chats and messages that can be
 * loaded again. What the user has done on this device is kept.
 */
export function omitServerRecords(global: GlobalState): GlobalState {
  const { users, chats, customEmojis } = DEFAULT_GLOBAL_STATE;
  const byChatId = mapObjectValues(global.messages.byChatId, ({ byId, threadsById }) => ({
    byId: selectKeys(byId, findUnsentIds({ byId })),
    threadsById: mapObjectValues(threadsById, (thread) => dropKeys(thread, ['lastViewportIds'])),
  }));
  return { ...global, users, chats, customEmojis, messages: { ...global.messages, byChatId } };
}

function reduceUsers(global: GlobalState): GlobalState['users'] {
  const { byId, statusesById, fullInfoById } = global.users;
  const openLists = getOpenLists(global);
  const messages = getVisibleMessages(global, openLists);
  const listedIds = getOrderedChatIds(ALL_FOLDER_ID);

  const ids = takeKnownIds(byId, GLOBAL_CACHE_USER_LIMIT, [
    [global.currentUserId],
    openLists.map(({ chatId }) => chatId),
    messages.map(getStoryPeerId),
    messages.map(({ senderId }) => senderId),
    global.topPeers.userIds,
    // The rows of groups start with the name of the last message's sender.
    listedIds?.slice(0, NAMED_SENDERS_LIMIT).map((id) => global.chats.byId[id]?.lastMessage?.senderId),
    listedIds,
    getOrderedChatIds(ARCHIVED_FOLDER_ID),
    global.contactList?.userIds,
    global.recentlyFoundChatIds,
    Object.keys(byId),
  ]);
  return {
    byId: selectKeys(byId, ids),
    statusesById: selectKeys(statusesById, ids),
    fullInfoById: selectKeys(fullInfoById, ids),
  };
}

function reduceChats(global: GlobalState): GlobalState['chats'] {
  const { byId, fullInfoById, listIds, orderedPinnedIds, totalCount } = global.chats;
  const openLists = getOpenLists(global);

  const ids = takeKnownIds(byId, GLOBAL_CACHE_CHAT_LIMIT, [
    [global.currentUserId],
    // Messages in the outbox can only be sent if their chat is known.
    // A new chat is in no list before its first message has been sent.
    Object.values(global.outbox).map(({ chatId }) => chatId),
    openLists.map(({ chatId }) => chatId),
    getVisibleMessages(global, openLists).map(
      (message) => getStoryPeerId(message) ?? getMessageReplyInfo(message)?.replyToPeerId,
    ),
    getOrderedChatIds(ARCHIVED_FOLDER_ID)?.slice(0, ARCHIVE_PREVIEW_LENGTH),
    getOrderedChatIds(ALL_FOLDER_ID),
    getOrderedChatIds(ARCHIVED_FOLDER_ID),
    global.recentlyFoundChatIds,
    Object.keys(byId),
  ]);
  return {
    ...DEFAULT_GLOBAL_STATE.chats,
    listIds: { active: takeListed(ids, listIds.active), archived: takeListed(ids, listIds.archived) },
    orderedPinnedIds,
    totalCount,
    // Members and join requests are left out, since the records of
    // most of these people are not stored. The lists are loaded again.
    byId: mapObjectValues(selectKeys(byId, ids), ({ joinRequests, ...chat }) =>
      chat.lastMessage ? { ...chat, lastMessage: forgetLocalFiles(chat.lastMessage) } : chat,
    ),
    // The number of people online is outdated at the next start.
    fullInfoById: mapObjectValues(selectKeys(fullInfoById, ids), (fullInfo) =>
      dropKeys(fullInfo, ['members', 'onlineCount']),
    ),
  };
}

function reduceCustomEmojis({ customEmojis }: GlobalState): GlobalState['customEmojis'] {
  const lastRendered = customEmojis.lastRendered.slice(0, GLOBAL_CACHE_CUSTOM_EMOJI_LIMIT);
  return { ...DEFAULT_GLOBAL_STATE.customEmojis, lastRendered, byId: selectKeys(customEmojis.byId, lastRendered) };
}

function getStoryPeerId({ content }: AppMessage) {
  return (content.storyData ?? content.webPage?.story)?.peerId;
}

/**
 * Shortens a chat list to the chats that are stored. The next
 * start shows the others after it has loaded the list again.
 */
function takeListed(ids: readonly string[], listedIds: readonly string[] | undefined) {
  const listed = new Set(listedIds);
  return listedIds && ids.filter((id) => listed.has(id));
}

/** Returns the first `limit` ids that have a record. Earlier sources have priority. */
function takeKnownIds(
  byId: Record<string, unknown>,
  limit: number,
  sources: readonly (readonly (string | undefined)[] | undefined)[],
): string[] {
  const taken = new Set<string>();
  for (const source of sources) {
    for (const id of source ?? []) {
      if (taken.size === limit) return Array.from(taken);
      if (id && byId[id]) taken.add(id);
    }
  }
  return Array.from(taken);
}
