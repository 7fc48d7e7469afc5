import { callApi } from '../../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { addFoundPeers, writeTabState } from '../../../global/reducers';
import { selectChat, selectChatMessage, selectTabRecord } from '../../../global/selectors';
import { dedupe } from '../../../shared/collections';
import type { AppChat } from '../../../shared/types';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** For a new one. Without a given kind the user chooses between poll and quiz. */
    openPollModal: { isQuiz?: boolean; tabId?: number } | undefined;
    closePollModal: { tabId?: number } | undefined;
    sendPollVote: { chatId: string; messageId: number; options: string[] };
    cancelPollVote: { chatId: string; messageId: number };
    closePoll: { chatId: string; messageId: number };
    /** The next of those who voted for the option. */
    loadPollOptionResults: {
      chat: AppChat;
      messageId: number;
      option: string;
      offset?: string;
      limit?: number;
      shouldResetVoters?: boolean;
      tabId?: number;
    };
  }
}

addActionHandler('openPollModal', (global, _actions, payload) =>
  writeTabState(global, { pollModal: { isOpen: true, isQuiz: payload?.isQuiz } }, payload?.tabId),
);

addActionHandler('closePollModal', (global, _actions, payload) =>
  writeTabState(global, { pollModal: { isOpen: false } }, payload?.tabId),
);

addActionHandler('sendPollVote', (global, _actions, { chatId, messageId, options }) => {
  const chat = selectChat(global, chatId);
  if (chat) void callApi('sendPollVote', { chat, messageId, options });
});

addActionHandler('cancelPollVote', (_global, actions, { chatId, messageId }) => {
  actions.sendPollVote({ chatId, messageId, options: [] });
});

addActionHandler('closePoll', (global, _actions, { chatId, messageId }) => {
  const chat = selectChat(global, chatId);
  const poll = selectChatMessage(global, chatId, messageId)?.content.poll;
  if (chat && poll) void callApi('closePoll', { chat, messageId, poll });
});

addActionHandler('loadPollOptionResults', async (_global, _actions, payload) => {
  const { chat, messageId, option, offset, limit, shouldResetVoters, tabId } = payload;
  const answer = await callApi('loadPollOptionResults', { chat, messageId, option, offset, limit });
  if (!answer) return;

  const global = addFoundPeers(getGlobal(), answer);
  const pollResults = selectTabRecord(global, tabId)?.pollResults;
  // The results of another poll have been opened during the wait.
  if (pollResults?.messageId && (pollResults.messageId !== messageId || pollResults.chatId !== chat.id)) {
    setGlobal(global);
    return;
  }

  const knownVoters = shouldResetVoters ? [] : (pollResults?.voters?.[option] ?? []);
  const voters = dedupe([...knownVoters, ...answer.votes.map(({ peerId }) => peerId)]);
  setGlobal(
    writeTabState(
      global,
      {
        pollResults: {
          ...pollResults,
          voters: { ...pollResults?.voters, [option]: voters },
          offsets: { ...pollResults?.offsets, [option]: answer.nextOffset ?? '' },
        },
      },
      tabId,
    ),
  );
});
