/*
 * Keeps the page's title and icon in step with the open chat and, while the tab is blurred, with
 * the number of new notifications. Losing the focus stores the current count as a baseline and
 * starts a timer that calls `updatePageTitle`, which alternates between chat and count. A global
 * listener calls the same action when the chat's title changes. The timer and the last seen title
 * are kept in the module, the baseline in the global state.
 */
import { getTranslateFunction } from '../../../app/localization';
import { setFaviconUnread, setPageTitle, setPageTitleDebounced } from '../../../app/page/pageTitle';
import { addActionHandler, addGlobalListener, getActions } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import { getAllNotificationsCount } from '../../../global/folderManager';
import { getChatTitle } from '../../../global/helpers';
import { writeTabState } from '../../../global/reducers';
import { selectChat, selectCurrentMessageList, selectIsCurrentUser, selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { INACTIVE_MARKER, PAGE_TITLE } from '../../../shared/constants';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** While the window has no focus, its title shows the number of new messages. */
    onTabFocusChange: { isBlurred: boolean; tabId?: number };
    updatePageTitle: { tabId?: number } | undefined;
  }
}

/**
 * Shorter than the one-second turns of the title, so that no turn is missed.
 */
const TITLE_INTERVAL_MS = 500;

let titleTimer: ReturnType<typeof setInterval> | undefined;
let formerChatTitle: string | undefined;

// Updates the title when another chat opens, and when the open one has loaded or
// was renamed. After locking the screen or signing out, the title must not contain it.
addGlobalListener((global) => {
  const chatTitle = selectOpenChatTitle(global);
  // Without this comparison, every change of the global state would update the title.
  if (chatTitle === formerChatTitle) return;
  formerChatTitle = chatTitle;
  getActions().updatePageTitle();
});

addActionHandler('onTabFocusChange', (global, actions, { isBlurred, tabId = readCurrentTabId() }) => {
  // Stops the old timer in both cases, so repeated losses of focus never leave two running.
  clearInterval(titleTimer);
  if (isBlurred) titleTimer = setInterval(() => actions.updatePageTitle({ tabId }), TITLE_INTERVAL_MS);

  // The baseline for counting; regaining the focus removes it.
  const initialUnreadNotifications = isBlurred ? getAllNotificationsCount() : undefined;
  return { ...writeTabState(global, { isBlurred }, tabId), initialUnreadNotifications };
});

addActionHandler('updatePageTitle', (global, _actions, payload) => {
  // A title with the marker is kept, whatever chat is open or how many messages arrive.
  if (document.title.includes(INACTIVE_MARKER)) {
    setFaviconUnread(false);
    setPageTitle(`${PAGE_TITLE} ${INACTIVE_MARKER}`);
    return;
  }

  const newCount = countNewNotifications(global, payload?.tabId);
  // Even seconds belong to the count: 1,700,000,001,500 ms rounds to 1,700,000,002 and shows it,
  // while 1,700,000,001,000 ms shows the chat.
  const isCountTurn = Math.round(Date.now() / 1000) % 2 === 0;
  if (newCount > 0 && isCountTurn) {
    setFaviconUnread(true);
    setPageTitle(`${newCount} notification${newCount > 1 ? 's' : ''}`);
    return;
  }

  setFaviconUnread(false);
  const chatTitle = selectOpenChatTitle(global, payload?.tabId);
  // Only the chat's title is debounced. The plain title is set directly, so a chat's name doesn't
  // stay longer after a lock or sign-out.
  if (chatTitle) setPageTitleDebounced(chatTitle);
  else setPageTitle(PAGE_TITLE);
});

function countNewNotifications(global: GlobalState, tabId?: number) {
  const { initialUnreadNotifications } = global;
  // The tab that had the focus before may only report its loss after this one has got it.
  if (!selectTabRecord(global, tabId)?.isBlurred || initialUnreadNotifications === undefined) return 0;
  // Can be negative if older notifications were read elsewhere in the meantime; the caller shows a
  // count only above 0.
  return getAllNotificationsCount() - initialUnreadNotifications;
}

function selectCanShowChat({ passcode, settings }: GlobalState) {
  return settings.byKey.canDisplayChatInTitle && !passcode.isScreenLocked;
}

/**
 * Gives undefined if no chat is open, if it hasn't loaded, or if the settings or the lock forbid
 * showing it.
 */
function selectOpenChatTitle(global: GlobalState, tabId?: number) {
  const list = selectCurrentMessageList(global, tabId);
  const chat = list && selectChat(global, list.chatId);
  if (!chat || !selectCanShowChat(global)) return undefined;

  const title = getChatTitle(getTranslateFunction(), chat, selectIsCurrentUser(global, chat.id));
  // A forum's thread that has no entry in `topics` falls back to the title of the group.
  const topic = chat.isForum ? chat.topics?.[list.threadId] : undefined;
  return topic ? `${title} › ${topic.title}` : title;
}
