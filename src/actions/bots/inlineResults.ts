/*
 * Sends a result that the user has picked from an inline bot to the chat and thread of a message
 * list. The reply and the link preview are cleared before the server answers, and the slow mode
 * wait starts then too, unless the message is scheduled. If sending fails, the question goes back
 * into the draft.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { startSlowModeWait } from '../../global/reducers';
import { selectChat, selectDraft, selectSendAsPeer, selectThreadReplyInfo } from '../../global/selectors';
import type { MessageListEntry } from '../../global/types';
import type { AppFormattedText } from '../../shared/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    sendInlineBotResult: {
      id: string;
      queryId: string;
      messageList: MessageListEntry;
      /** The text of the query. It returns to the message input if the result can't be sent. */
      question?: AppFormattedText;
      isSilent?: boolean;
      scheduledAt?: number;
      tabId?: number;
    };
  }
}

addActionHandler('sendInlineBotResult', async (global, actions, payload) => {
  const { id, queryId, messageList, question, isSilent, scheduledAt, tabId } = payload;
  const { chatId, threadId } = messageList;
  const chat = selectChat(global, chatId);
  if (!chat || !id) return;

  const replyInfo = selectThreadReplyInfo(global, chatId, threadId, selectDraft(global, chatId, threadId)?.replyInfo);
  actions.resetDraftReplyInfo({ tabId });
  actions.clearWebPagePreview({ tabId });
  // Takes the state anew, because the two actions above may have changed it and writing from
  // `global` would undo that.
  if (!scheduledAt) setGlobal(startSlowModeWait(getGlobal(), chatId));
  const isSent = await callApi('sendInlineBotResult', {
    chat,
    resultId: id,
    queryId,
    replyInfo,
    sendAs: selectSendAsPeer(global, chatId),
    isSilent,
    scheduleDate: scheduledAt,
  });

  // Text typed during the wait is kept, and the question is then dropped.
  const hasWrittenOn = Boolean(selectDraft(getGlobal(), chatId, threadId)?.text);
  if (!isSent && question && !hasWrittenOn) actions.saveDraft({ chatId, threadId, text: question });
});
