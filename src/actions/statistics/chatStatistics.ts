/*
 * Loads the charts of a channel or group, then requests those for which the answer holds only a
 * token. The answer is stored before the tokens are followed, so that later charts take the place
 * of their tokens. Both steps need the chat's full info, whose `statisticsDcId` goes with the
 * requests.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addUsers, updateStatistics, updateStatisticsGraph, updateStatisticsState } from '../../global/reducers';
import { selectChat, selectChatFullInfo } from '../../global/selectors';
import type { StatisticsGraphName } from '../../global/types';
import { indexByKey } from '../../shared/collections';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Charts that the server still has to compute are loaded afterwards. */
    loadStatistics: { chatId: string; isGroup?: boolean; tabId?: number };
    loadStatisticsAsyncGraph: {
      chatId: string;
      token: string;
      name: StatisticsGraphName;
      isPercentage?: boolean;
      tabId?: number;
    };
  }
}

addActionHandler('loadStatistics', async (global, actions, { chatId, isGroup, tabId }) => {
  const chat = selectChat(global, chatId);
  const fullInfo = selectChatFullInfo(global, chatId);
  if (!chat || !fullInfo) return;

  // Forgets an earlier refusal, which is set again if this request gets no answer either.
  setGlobal(updateStatisticsState(global, { refusedChatId: undefined }, tabId));
  const request = { chat, dcId: fullInfo.statisticsDcId };
  const answer = await (isGroup
    ? callApi('fetchGroupStatistics', request)
    : callApi('fetchChannelStatistics', request));
  if (!answer) {
    setGlobal(updateStatisticsState(getGlobal(), { refusedChatId: chatId }, tabId));
    return;
  }
  // The state is read again after the request, since writing the old `global` would undo changes
  // made meanwhile.
  const withUsers = addUsers(getGlobal(), indexByKey(answer.users, 'id'));
  setGlobal(updateStatistics(withUsers, chatId, answer.stats, tabId));

  for (const [name, token] of Object.entries(answer.stats)) {
    // A string is a token, anything else is already complete. With a finished `growthGraph` and
    // `languagesGraph: 'languages'`, only the latter is requested.
    if (typeof token !== 'string') continue;
    const isPercentage = name === 'languagesGraph';
    actions.loadStatisticsAsyncGraph({ chatId, token, name: name as StatisticsGraphName, isPercentage, tabId });
  }
});

addActionHandler('loadStatisticsAsyncGraph', async (global, _actions, { chatId, token, name, isPercentage, tabId }) => {
  const fullInfo = selectChatFullInfo(global, chatId);
  if (!fullInfo) return;

  const graph = await callApi('fetchStatisticsAsyncGraph', { token, dcId: fullInfo.statisticsDcId, isPercentage });
  // A failed request passes undefined on, which removes the token.
  setGlobal(updateStatisticsGraph(getGlobal(), chatId, name, graph, tabId));
});
