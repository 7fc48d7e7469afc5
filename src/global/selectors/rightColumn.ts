/*
 * Decides what the right column of a tab shows, from the tab's record and the message list that is
 * open in it. Searches are stored by chat and thread, management and statistics by chat. The main
 * selector asks for one possible content after the other, in order of priority, and reuses the
 * smaller selectors for search and management. If the tab has no record, nothing is shown.
 */
import { ManagementProgress, NewChatMembersProgress, RightColumnContent } from '../../shared/enums';
import { readCurrentTabId } from '../currentTabId';
import { getChatThreadKey } from '../helpers/keys';
import type { GlobalState, LocalMediaSearch, LocalTextSearch, ManagementState } from '../types';
import { selectChatFullInfo } from './chats';
import { selectCurrentMessageList } from './messageLists';
import { selectTabRecord } from './tabs';

export function selectCurrentTextSearch(global: GlobalState, tabId = readCurrentTabId()): LocalTextSearch | undefined {
  const threadKey = selectCurrentThreadKey(global, tabId);
  const search =
    threadKey === undefined
      ? undefined
      : (selectTabRecord(global, tabId)?.localTextSearch.byChatThreadKey[threadKey] as LocalTextSearch | undefined);
  // A closed search can stay in the state with isActive false; it counts as none here.
  return search?.isActive ? search : undefined;
}

export function selectCurrentMediaSearch(
  global: GlobalState,
  tabId = readCurrentTabId(),
): LocalMediaSearch | undefined {
  const threadKey = selectCurrentThreadKey(global, tabId);
  // There is no isActive check as for the text search: whatever is stored for the thread is
  // returned.
  return threadKey === undefined
    ? undefined
    : selectTabRecord(global, tabId)?.localMediaSearch.byChatThreadKey[threadKey];
}

export function selectManagement(
  global: GlobalState,
  chatId: string,
  tabId = readCurrentTabId(),
): ManagementState | undefined {
  return selectTabRecord(global, tabId)?.management.byChatId[chatId];
}

export function selectIsSavingManagement(global: GlobalState, tabId = readCurrentTabId()) {
  return selectTabRecord(global, tabId)?.management.progress === ManagementProgress.InProgress;
}

export function selectStatistics(global: GlobalState, chatId: string, tabId = readCurrentTabId()) {
  const statistics = selectTabRecord(global, tabId)?.statistics.byChatId;
  return statistics && chatId in statistics ? statistics[chatId] : undefined;
}

/** Returns the content that was opened last: it lies above the others, so the first match counts. */
export function selectRightColumnContent(
  global: GlobalState,
  isMobile?: boolean,
  tabId = readCurrentTabId(),
): RightColumnContent | undefined {
  // The same tabId has to be passed on to the nested selectors, as they would otherwise fall back
  // to the current tab.
  const tab = selectTabRecord(global, tabId);
  if (!tab) return undefined;

  const messageList = selectCurrentMessageList(global, tabId);
  const { statistics, isStatisticsShown } = tab;

  if (tab.editTopicPanel) return RightColumnContent.EditTopic;
  if (tab.createTopicPanel) return RightColumnContent.CreateTopic;
  if (tab.pollResults.messageId) return RightColumnContent.PollResults;
  // On mobile an open search is skipped and the checks go on, so a shown profile still gives
  // ChatInfo.
  if (!isMobile && selectCurrentTextSearch(global, tabId)) return RightColumnContent.Search;
  if (messageList && selectManagement(global, messageList.chatId, tabId)?.isActive) {
    return RightColumnContent.Management;
  }
  // The flag is the same for all three kinds of statistics, so a chosen message or story has to be
  // checked before the chat as a whole.
  if (isStatisticsShown && statistics.currentMessageId) return RightColumnContent.MessageStatistics;
  if (isStatisticsShown && statistics.currentStoryId) return RightColumnContent.StoryStatistics;
  if (isStatisticsShown && messageList && selectChatFullInfo(global, messageList.chatId)?.canViewStatistics) {
    return RightColumnContent.Statistics;
  }
  if (tab.boostStatistics) return RightColumnContent.BoostStatistics;
  // An empty query means that the panel is open, and undefined that it is closed. A check for
  // truthiness would hide the panel until something is typed.
  if (tab.stickerSearch.query !== undefined) return RightColumnContent.StickerSearch;
  if (tab.gifSearch.query !== undefined) return RightColumnContent.GifSearch;
  if (tab.newChatMembersProgress !== NewChatMembersProgress.Closed) return RightColumnContent.AddingMembers;
  return tab.isChatInfoShown && messageList ? RightColumnContent.ChatInfo : undefined;
}

export function selectIsRightColumnShown(global: GlobalState, isMobile?: boolean, tabId = readCurrentTabId()) {
  // Comparing with undefined also works for an enum member whose value is 0.
  return selectRightColumnContent(global, isMobile, tabId) !== undefined;
}

/**
 * Both searches are looked up by this key. It is undefined while no message list is open.
 */
function selectCurrentThreadKey(global: GlobalState, tabId: number) {
  const messageList = selectCurrentMessageList(global, tabId);
  return messageList && getChatThreadKey(messageList.chatId, messageList.threadId);
}
