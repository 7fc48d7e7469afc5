/*
 * Changes the management and statistics state of one tab, by default the current one. The
 * functions patch what `selectTabRecord` finds, and the result reaches the tab through
 * `writeTabState`. A chart goes the longest way: `updateStatisticsGraph` merges it into the chat's
 * statistics, `updateStatistics` puts these into the map of chats, and `updateStatisticsState`
 * writes the map to the tab.
 */
import type { ManagementProgress } from '../../shared/enums';
import type { GraphRecord } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { selectTabRecord } from '../selectors/tabs';
import type {
  ChatStatistics,
  GlobalState,
  ManagementState,
  PostStatisticsState,
  StatisticsGraphName,
  StatisticsState,
} from '../types';
import { patch } from './patch';
import { writeTabState } from './tabs';

export function updateManagementProgress(
  global: GlobalState,
  progress: ManagementProgress,
  tabId = readCurrentTabId(),
): GlobalState {
  return writeTabState(global, { management: patch(selectTabRecord(global, tabId)?.management, { progress }) }, tabId);
}

export function updateManagement(
  global: GlobalState,
  chatId: string,
  changes: Partial<ManagementState>,
  tabId = readCurrentTabId(),
): GlobalState {
  const management = selectTabRecord(global, tabId)?.management;
  // Merges from the inside out, so the chat's other fields and the other chats stay.
  const byChatId = patch(management?.byChatId, { [chatId]: patch(management?.byChatId[chatId], changes) });
  return writeTabState(global, { management: patch(management, { byChatId }) }, tabId);
}

export function updateStatisticsState(
  global: GlobalState,
  changes: Partial<StatisticsState>,
  tabId = readCurrentTabId(),
): GlobalState {
  return writeTabState(global, { statistics: patch(selectTabRecord(global, tabId)?.statistics, changes) }, tabId);
}

export function updateStatistics(
  global: GlobalState,
  chatId: string,
  statistics: ChatStatistics,
  tabId = readCurrentTabId(),
): GlobalState {
  // Unlike in `updateManagement`, the chat's entry is replaced as a whole, so `statistics` has to
  // be complete.
  const byChatId = patch(selectTabRecord(global, tabId)?.statistics.byChatId, { [chatId]: statistics });
  return updateStatisticsState(global, { byChatId }, tabId);
}

export function updateMessageStatistics(
  global: GlobalState,
  currentMessage: PostStatisticsState | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  // Either a message or a story is current, so this unsets the story, even when `currentMessage`
  // is undefined.
  return updateStatisticsState(global, { currentMessage, currentStory: undefined }, tabId);
}

export function updateStoryStatistics(
  global: GlobalState,
  currentStory: PostStatisticsState | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  return updateStatisticsState(global, { currentStory, currentMessage: undefined }, tabId);
}

/** Without `graph`, the statistics don't show this chart. */
export function updateStatisticsGraph(
  global: GlobalState,
  chatId: string,
  name: StatisticsGraphName,
  graph: GraphRecord | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  const stored = selectTabRecord(global, tabId)?.statistics.byChatId[chatId];
  // The chat's other charts have to be merged in here, because `updateStatistics` replaces the
  // entry.
  return updateStatistics(global, chatId, patch<ChatStatistics>(stored, { [name]: graph }), tabId);
}
