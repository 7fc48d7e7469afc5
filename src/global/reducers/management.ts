import type { ManagementProgress } from '../../shared/enums';
import type { AppChannelStatistics, AppGroupStatistics, GraphRecord } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { selectTabRecord } from '../selectors/tabs';
import type { GlobalState, ManagementState, PostStatisticsState } from '../types';
import { patch } from './patch';
import { writeTabState } from './tabs';

type ChatStatistics = AppChannelStatistics | AppGroupStatistics;
type GraphName = Extract<keyof AppChannelStatistics | keyof AppGroupStatistics, `${string}Graph`>;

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
  const byChatId = patch(management?.byChatId, { [chatId]: patch(management?.byChatId[chatId], changes) });
  return writeTabState(global, { management: patch(management, { byChatId }) }, tabId);
}

/** Leaves the statistics of a single message or story. */
export function updateStatistics(
  global: GlobalState,
  chatId: string,
  statistics: ChatStatistics,
  tabId = readCurrentTabId(),
): GlobalState {
  const byChatId = patch(selectTabRecord(global, tabId)?.statistics.byChatId, { [chatId]: statistics });
  return writeTabState(global, { statistics: { byChatId } }, tabId);
}

export function updateMessageStatistics(
  global: GlobalState,
  currentMessage: PostStatisticsState | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  const statistics = patch(selectTabRecord(global, tabId)?.statistics, { currentMessage, currentStory: undefined });
  return writeTabState(global, { statistics }, tabId);
}

export function updateStoryStatistics(
  global: GlobalState,
  currentStory: PostStatisticsState | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  const statistics = patch(selectTabRecord(global, tabId)?.statistics, { currentStory, currentMessage: undefined });
  return writeTabState(global, { statistics }, tabId);
}

export function updateStatisticsGraph(
  global: GlobalState,
  chatId: string,
  name: GraphName,
  graph: GraphRecord,
  tabId = readCurrentTabId(),
): GlobalState {
  const statistics = selectTabRecord(global, tabId)?.statistics;
  const chatStatistics = patch<ChatStatistics>(statistics?.byChatId[chatId], { [name]: graph });
  const byChatId = patch(statistics?.byChatId, { [chatId]: chatStatistics });
  return writeTabState(global, { statistics: patch(statistics, { byChatId }) }, tabId);
}
