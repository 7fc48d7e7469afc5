import { addActionHandler, type getActions } from '../../global';
import { updateStatisticsState, writeTabState } from '../../global/reducers';
import { selectRightColumnContent, selectTabRecord } from '../../global/selectors';
import type { GlobalState, StatisticsState } from '../../global/types';
import { RightColumnContent } from '../../shared/enums';

/** The statistics that are shown next to the open chat. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    toggleStatistics: { tabId?: number } | undefined;
    /** Shows the statistics of one post in place of those of its channel. Without `messageId`, closes them. */
    toggleMessageStatistics: { messageId?: number; tabId?: number } | undefined;
    toggleStoryStatistics: { storyId?: number; tabId?: number } | undefined;
  }
}

addActionHandler('toggleStatistics', (global, actions, payload) => {
  const wasCovered = uncoverStatistics(global, actions, payload?.tabId);
  const isStatisticsShown = wasCovered || !selectTabRecord(global, payload?.tabId)?.isStatisticsShown;
  return writeTabState(showPost(global, {}, payload?.tabId), { isStatisticsShown }, payload?.tabId);
});

addActionHandler('toggleMessageStatistics', (global, _actions, payload) =>
  showPost(global, { currentMessageId: payload?.messageId }, payload?.tabId),
);

addActionHandler('toggleStoryStatistics', (global, _actions, payload) =>
  showPost(global, { currentStoryId: payload?.storyId }, payload?.tabId),
);

/** Removes the data of the previous post, whose charts would otherwise be shown for the next one. */
function showPost(
  global: GlobalState,
  { currentMessageId, currentStoryId }: Pick<StatisticsState, 'currentMessageId' | 'currentStoryId'>,
  tabId?: number,
) {
  const noFigures = { currentMessage: undefined, currentStory: undefined };
  return updateStatisticsState(global, { currentMessageId, currentStoryId, ...noFigures }, tabId);
}

/** Closes other content of the right column that would cover the statistics. Returns whether there was any. */
export function uncoverStatistics(global: GlobalState, actions: ReturnType<typeof getActions>, tabId?: number) {
  const content = selectRightColumnContent(global, false, tabId);
  if (content === RightColumnContent.Search) actions.closeLocalTextSearch({ tabId });
  else if (content === RightColumnContent.PollResults) actions.closePollResults({ tabId });
  else if (content === RightColumnContent.Management) actions.closeManagement({ tabId });
  else if (content === RightColumnContent.CreateTopic) actions.closeCreateTopicPanel({ tabId });
  else if (content === RightColumnContent.EditTopic) actions.closeEditTopicPanel({ tabId });
  else return false;
  return true;
}
