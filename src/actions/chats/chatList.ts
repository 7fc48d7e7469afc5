import { callApi } from '../../app/callApi';
import { waitForFreeLine } from '../../app/freeLine';
import { translate } from '../../app/localization';
import { addActionHandler, getGlobal } from '../../global';
import type { ActionPayloads, AppActions } from '../../global/actionPayloads';
import { getOrderedChatIds } from '../../global/folderManager';
import { selectChat, selectCurrentMessageList, selectUser } from '../../global/selectors';
import type { ChatListType } from '../../global/types';
import { ALL_FOLDER_ID, CHAT_MAIN_THREAD_ID, IS_DEBUG, PLACEHOLDER_CHAT_ID } from '../../shared/constants';
import { makeLatestRequests } from '../../shared/requests';
import { sleep, throttle } from '../../shared/schedulers';
import { loadChatListSlice } from './chatListSlice';

const TOP_CHATS_PRELOAD_LIMIT = 20;

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Loads a whole chat list. Stops if the connection is lost. */
    loadAllChats: {
      listType: ChatListType;
      /** Loads the list from the start. Chats that are missing in the answers are removed. */
      shouldReplace?: boolean;
      /** Called when the newest chats have loaded. */
      onReplace?: () => void;
    };
    /**
     * Closes chats that were opened by an address and don't belong to
     * the account. This is only known after all chats have loaded.
     */
    leaveUnknownChats: undefined;
    /** Loads the newest chats again, because an update belongs to a chat that isn't in the list yet. */
    loadTopChats: undefined;
    /** Loads the messages of the top chats in advance, so that these open immediately. */
    preloadTopChatMessages: undefined;
    /** Loads the record of a private chat that has no messages yet. */
    fetchChat: { chatId: string };
  }
}

/** Successful requests are not limited, since each one adds new chats or ends the list. */
const MAX_FAILED_SLICES = 100;
/**
 * The pause between the second attempt and the third. It grows
 * with each attempt, because a server may need minutes to recover.
 */
const RETRY_PAUSE_MS = 50;
const TOP_CHATS_THROTTLE_MS = 3000;
const PRELOAD_PAUSE_MS = 100;
/** After this many failed attempts, which take some seconds, the user gets a message. */
const MAX_SILENT_FAILURES = 10;
const SYNC_OFFER_ID = 'syncOffer';
const LASTING_NOTIFICATION_MS = 24 * 60 * 60 * 1000;

let loadTopSlices = makeTopSlicesLoader();

/** The current load of each list. A new load replaces the one before, which then stops. */
const loads = makeLatestRequests<ChatListType>();

addActionHandler('reset', () => {
  loadTopSlices = makeTopSlicesLoader();
  loads.endAll();
});

addActionHandler('loadAllChats', async (_global, actions, payload) => {
  const { listType, shouldReplace } = payload;
  if (loads.has(listType) && !shouldReplace) return;

  const isLatest = loads.begin(listType);
  await loadToEnd(actions, payload, isLatest).finally(() => {
    if (isLatest()) loads.end(listType);
  });
  actions.leaveUnknownChats();
});

async function loadToEnd(
  actions: AppActions,
  { listType, shouldReplace, onReplace }: ActionPayloads['loadAllChats'],
  isLatest: () => boolean,
) {
  let isReplacing = shouldReplace;
  let failedCount = 0;
  while (failedCount < MAX_FAILED_SLICES) {
    const global = getGlobal();
    const isReady = global.connectionState === 'connectionStateReady' && global.authState === 'authorizationStateReady';
    const isOver = global.chats.isFullyLoaded[listType] || !isLatest();
    if (!isReady || (!isReplacing && isOver)) return;

    const offset = isReplacing ? undefined : global.chats.nextOffsets[listType];
    const hasArrived = await loadChatListSlice({
      listType,
      offset,
      shouldReplace: isReplacing,
      isPartOfWholeList: true,
    });
    if (!hasArrived) {
      await sleep(RETRY_PAUSE_MS * failedCount++);
      if (isReplacing && listType === 'active' && failedCount === MAX_SILENT_FAILURES) offerNewSync(actions);
    }
    if (!hasArrived || !isReplacing) continue;
    isReplacing = false;
    withdrawOffer(actions);
    onReplace?.();
    // Replacing the list has also removed contacts without a chat.
    if (listType === 'active' && getGlobal().contactList) actions.loadContactList();
  }
  if (IS_DEBUG) console.error(`[loadAllChats] ${failedCount} requests failed`);
}

/** Offers another attempt if even the first chats can't be loaded. */
function offerNewSync(actions: AppActions) {
  for (const tabId of Object.keys(getGlobal().byTabId).map(Number)) {
    actions.showNotification({
      localId: SYNC_OFFER_ID,
      message: translate('The server does not give out your chats.'),
      actionText: translate('Try again'),
      action: { action: 'sync', payload: undefined },
      duration: LASTING_NOTIFICATION_MS,
      tabId,
    });
  }
}

function withdrawOffer(actions: AppActions) {
  for (const [tabId, { notifications = [] }] of Object.entries(getGlobal().byTabId)) {
    const isOffered = notifications.some(({ localId }) => localId === SYNC_OFFER_ID);
    if (isOffered) actions.dismissNotification({ localId: SYNC_OFFER_ID, tabId: Number(tabId) });
  }
}

addActionHandler('leaveUnknownChats', (global, actions) => {
  const { active, archived } = global.chats.isFullyLoaded;
  if (!active || !archived) return;

  for (const tabId of Object.keys(global.byTabId).map(Number)) {
    const { chatId } = selectCurrentMessageList(global, tabId) ?? {};
    if (!chatId || chatId === PLACEHOLDER_CHAT_ID || selectChat(global, chatId)) continue;
    if (selectUser(global, chatId)) {
      actions.fetchChat({ chatId });
    } else {
      actions.openPreviousChat({ tabId });
      actions.showNotification({ message: translate('Chat does not exist'), tabId });
    }
  }
});

addActionHandler('loadTopChats', () => loadTopSlices());

function makeTopSlicesLoader() {
  return throttle(() => {
    void loadChatListSlice({ listType: 'active' });
    void loadChatListSlice({ listType: 'archived' });
  }, TOP_CHATS_THROTTLE_MS);
}

addActionHandler('preloadTopChatMessages', async (_global, actions) => {
  const preloadedIds = new Set<string>();
  while (preloadedIds.size < TOP_CHATS_PRELOAD_LIMIT) {
    await sleep(PRELOAD_PAUSE_MS);
    await waitForFreeLine();

    const global = getGlobal();
    const shownIds = new Set(
      Object.keys(global.byTabId).map((tabId) => selectCurrentMessageList(global, Number(tabId))?.chatId),
    );
    // Right after signing in, the folders have no order yet. The chats then have the order in which the server listed
    // them.
    const orderedIds = getOrderedChatIds(ALL_FOLDER_ID) ?? global.chats.listIds.active;
    const chatId = orderedIds?.find((id) => !shownIds.has(id) && !preloadedIds.has(id));
    if (!chatId) return;
    preloadedIds.add(chatId);
    actions.loadViewportMessages({ chatId, threadId: CHAT_MAIN_THREAD_ID });
  }
});

addActionHandler('fetchChat', (global, _actions, { chatId }) => {
  if (selectChat(global, chatId)) return;
  const user = selectUser(global, chatId);
  if (chatId === global.currentUserId) void callApi('fetchChat', { type: 'self' });
  else if (user) void callApi('fetchChat', { type: 'user', user });
});
