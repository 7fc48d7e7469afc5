/*
 * Derives from the global state what the middle column needs to render. `selectMiddleColumnState`
 * first collects the values that exist without an open chat, and returns just these if no list is
 * open. Otherwise it adds the rights, the pinned messages and the loading needs of the current
 * list. The column narrows this result to a `ShownChat`, which is passed on to the open chat.
 */
import { getCanPostInChat, getHasPinRight, isChatBasicGroup, isChatSuperGroup } from '../../../global/helpers';
import {
  selectChat,
  selectChatFullInfo,
  selectCurrentMessageList,
  selectCurrentTextSearch,
  selectDraft,
  selectIsCommentsThread,
  selectIsPageTransitionEnabled,
  selectIsRightColumnShown,
  selectPinnedIds,
  selectTabRecord,
  selectTheme,
} from '../../../global/selectors';
import type { GlobalState, MessageListEntry, MessageListType, ThemeKey } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID, GENERAL_TOPIC_ID } from '../../../shared/constants';
import type { AppChat } from '../../../shared/types';
import { type ChatGate, selectChatGate } from '../footer/chatGate';

/** On a tablet, the header has room for a title of this length beside a pinned message. */
const MAX_SHORT_TITLE_LENGTH = 30;

export type MiddleColumnState = {
  isPageReady: boolean;
  theme: ThemeKey;
  customBackground?: string;
  backgroundColor?: string;
  patternColor?: string;
  isBackgroundBlurred?: boolean;
  leftColumnWidth?: number;
  isLeftColumnShown: boolean;
  isRightColumnShown: boolean;
  isSelectModeActive: boolean;
  isSeenByModalOpen: boolean;
  isMobileSearchOpen: boolean;
  withInterfaceAnimations: boolean;
  shouldSkipHistoryAnimations: boolean;
  /**
   * Index of the topmost entry in `messageLists`: three lists give 2. No list and one list both
   * give 0, so opening the first chat doesn't change the key.
   */
  currentTransitionKey: number;
  chatId?: string;
  threadId?: number;
  messageListType?: MessageListType;
  /** Only set where the user can't write, to explain the reason. */
  closedChat?: AppChat;
  /** The server's time in seconds at which a restriction of the user ends. */
  restrictedUntil?: number;
  isComments?: boolean;
  hasDraftReply?: boolean;
  pinnedIds?: number[];
  topMessageId?: number;
  hasPinned?: boolean;
  hasLongTitle?: boolean;
  /**
   * False in the list of pinned messages, even where the user may write in the chat itself.
   */
  canPost?: boolean;
  canUnpin?: boolean;
  gate?: ChatGate;
  /** Requests have to wait for this, since earlier ones may stay without an answer. */
  isSynced: boolean;
  areChatSettingsLoaded?: boolean;
  shouldLoadFullChat?: boolean;
};

/** A chat as the column shows it. On phones, it's kept while the chat slides away. */
export type ShownChat = MessageListEntry & {
  isComments: boolean;
  /**
   * Stricter than the field of the same name in `MiddleColumnState`: it's also false behind a gate
   * and for the placeholder chat.
   */
  canPost: boolean;
  canUnpin: boolean;
  gate?: ChatGate;
  /**
   * Depends on the window width as well as on the chat, so it can change while the same chat stays
   * open.
   */
  hasTools: boolean;
  /** Explains why the user can't write in the chat. */
  restriction?: string;
};

export function selectMiddleColumnState(global: GlobalState, isMobile: boolean): MiddleColumnState {
  const theme = selectTheme(global);
  const { background, backgroundColor, patternColor, isBlurred } = global.settings.themes[theme] ?? {};
  const tab = selectTabRecord(global);
  const { messageLists, isLeftColumnShown, selectedMessages, seenByModal, shouldSkipHistoryAnimations } = tab;
  const state: MiddleColumnState = {
    isPageReady: tab.uiReadyState > 0,
    isSynced: Boolean(global.isSynced),
    theme,
    customBackground: background,
    backgroundColor,
    patternColor,
    isBackgroundBlurred: isBlurred,
    leftColumnWidth: global.leftColumnWidth,
    isLeftColumnShown,
    isRightColumnShown: selectIsRightColumnShown(global, isMobile),
    isSelectModeActive: Boolean(selectedMessages),
    isSeenByModalOpen: Boolean(seenByModal),
    isMobileSearchOpen: Boolean(isMobile && selectCurrentTextSearch(global)),
    withInterfaceAnimations: selectIsPageTransitionEnabled(global),
    shouldSkipHistoryAnimations: Boolean(shouldSkipHistoryAnimations),
    currentTransitionKey: Math.max(0, messageLists.length - 1),
  };

  // Without an open list, the fields that describe a chat stay undefined. Callers have to check
  // `chatId` before they use them.
  const list = selectCurrentMessageList(global);
  if (!list) return state;

  const { chatId, threadId, type } = list;
  // May be undefined although a list is open. Then `canPost` is false, and `closedChat` is
  // undefined too, so no reason is shown.
  const chat = selectChat(global, chatId);
  const isMainThread = threadId === CHAT_MAIN_THREAD_ID;
  const isComments = selectIsCommentsThread(global, chatId, threadId);
  const pinnedIds = chat?.isRestricted ? undefined : selectPinnedIds(global, chatId, threadId);
  // A thread outside a forum hangs on one message, whose id is the thread id. That message becomes
  // `topMessageId` and makes `hasPinned` true even without pinned ids. In a forum, the same kind
  // of id stands for a topic.
  const isMessageThread = !isMainThread && !chat?.isForum;
  const hasDraftReply = Boolean(selectDraft(global, chatId, threadId)?.replyInfo);
  // The main thread of a forum is blocked when its general topic is closed. A reply in the draft
  // lifts this block.
  const isGeneralTopicClosed =
    isMainThread && !hasDraftReply && chat?.isForum && Boolean(chat.topics?.[GENERAL_TOPIC_ID]?.isClosed);
  const mustJoin = Boolean(chat?.isNotJoined && chat.isJoinToSend);
  // Still ignores the list type, because `closedChat` below needs the plain right to write. For
  // pinned messages of a writable chat, this is true, while the returned `canPost` is false.
  const canPost = Boolean(chat && getCanPostInChat(chat, threadId, isComments) && !mustJoin && !isGeneralTopicClosed);

  // A title of 30 characters counts as short, one of 31 or a missing one as long. The full info is
  // requested only for unrestricted groups whose members aren't known yet.
  return {
    ...state,
    chatId,
    threadId,
    messageListType: type,
    closedChat: canPost || type === 'pinned' ? undefined : chat,
    restrictedUntil: chat?.currentUserBannedRights?.untilDate,
    isComments,
    hasDraftReply,
    pinnedIds,
    topMessageId: isMessageThread ? threadId : undefined,
    hasPinned: isMessageThread || Boolean(type !== 'pinned' && pinnedIds?.length),
    hasLongTitle: !chat?.title || chat.title.length > MAX_SHORT_TITLE_LENGTH,
    canPost: canPost && type !== 'pinned',
    canUnpin: chat && getHasPinRight(chat),
    gate: selectChatGate(global, list),
    areChatSettingsLoaded: Boolean(chat?.settings),
    shouldLoadFullChat:
      chat &&
      !chat.isRestricted &&
      (isChatBasicGroup(chat) || isChatSuperGroup(chat)) &&
      !selectChatFullInfo(global, chatId)?.members,
  };
}

/**
 * Thread 7 of chat 42 gives `42-7-thread` or `42-7-pinned`, so both lists of one thread count as
 * different.
 */
export function getListKey({ chatId, threadId, type }: MessageListEntry) {
  return `${chatId}-${threadId}-${type}`;
}
