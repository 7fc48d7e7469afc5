/*
 * Opens and closes the poll form of a tab, and passes votes and the closing of polls on to the
 * API. The form is plain tab state. Votes and closings are requests, and none of the handlers here
 * writes their outcome to the global state. Withdrawing a vote takes the same path as voting.
 */
import { callApi } from '../../../app/callApi';
import { addActionHandler } from '../../../global';
import { writeTabState } from '../../../global/reducers';
import { selectChat, selectChatMessage } from '../../../global/selectors';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens the form for a new poll. Without `isQuiz`, the user can choose between poll and quiz. */
    openPollModal: { isQuiz?: boolean; tabId?: number } | undefined;
    closePollModal: { tabId?: number } | undefined;
    sendPollVote: { chatId: string; messageId: number; options: string[]; onRefuse?: () => void };
    cancelPollVote: { chatId: string; messageId: number };
    closePoll: { chatId: string; messageId: number };
  }
}

addActionHandler('openPollModal', (global, _actions, payload) =>
  writeTabState(global, { pollModal: { isOpen: true, isQuiz: payload?.isQuiz } }, payload?.tabId),
);

addActionHandler('closePollModal', (global, _actions, payload) =>
  writeTabState(global, { pollModal: { isOpen: false } }, payload?.tabId),
);

addActionHandler('sendPollVote', async (global, _actions, { chatId, messageId, options, onRefuse }) => {
  const chat = selectChat(global, chatId);
  // For an unknown chat no request is made and `isDone` is undefined, so `onRefuse` runs then as
  // well as after a falsy answer.
  const isDone = chat && (await callApi('sendPollVote', { chat, messageId, options }));
  if (!isDone) onRefuse?.();
});

addActionHandler('cancelPollVote', (_global, actions, { chatId, messageId }) => {
  // A vote without options replaces the earlier one. No `onRefuse` is passed, so a refusal has no
  // effect here.
  actions.sendPollVote({ chatId, messageId, options: [] });
});

addActionHandler('closePoll', (global, _actions, { chatId, messageId }) => {
  const chat = selectChat(global, chatId);
  const poll = selectChatMessage(global, chatId, messageId)?.content.poll;
  if (chat && poll) void callApi('closePoll', { chat, messageId, poll });
});
