/*
 * Copies messages to the clipboard as HTML and as plain text at the same time. Both actions only
 * determine the chat and the ids, then `writeMessagesToClipboard` sorts the messages, drops those
 * that can't be copied and builds a header with the author for each. The HTML is put together from
 * escaped parts and the formatted text, which has its own conversion.
 */
import { getTranslateFunction } from '../../../app/localization';
import { writeHtmlToClipboard } from '../../../framework';
import { addActionHandler } from '../../../global';
import {
  buildMessageSummary,
  describeMessageContent,
  getMessageContentEmoji,
  getMessageSummaryText,
  getSenderTitle,
  sortIdsAsc,
} from '../../../global/helpers';
import {
  selectAllowedMessageActions,
  selectChat,
  selectCurrentMessageList,
  selectIsMessageProtected,
  selectMessagesByListType,
  selectSender,
  selectTabRecord,
} from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppMessage } from '../../../shared/types';
import { formattedTextToCopiedHtml } from '../../../text/copiedHtml';
import { escapeHtml } from '../../../text/html';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    copySelectedMessages: { tabId?: number } | undefined;
    /** Copies messages of the open chat. */
    copyMessagesByIds: { messageIds: number[]; tabId?: number };
  }
}

addActionHandler('copySelectedMessages', (global, _actions, payload) => {
  const selection = selectTabRecord(global, payload?.tabId)?.selectedMessages;
  if (selection) writeMessagesToClipboard(global, selection.chatId, selection.messageIds, payload?.tabId);
});

addActionHandler('copyMessagesByIds', (global, _actions, { messageIds, tabId }) => {
  const messageList = selectCurrentMessageList(global, tabId);
  if (messageList) writeMessagesToClipboard(global, messageList.chatId, messageIds, tabId);
});

/** Skips messages that must not be copied. */
function writeMessagesToClipboard(global: GlobalState, chatId: string, messageIds: readonly number[], tabId?: number) {
  // The open list supplies the type and the thread for the checks below, while the messages come
  // from `chatId`. Without an open list nothing is copied.
  const messageList = selectCurrentMessageList(global, tabId);
  if (!messageList || !selectChat(global, chatId)) return;

  const messagesById = selectMessagesByListType(global, chatId, messageList.type);
  // Sorts a copy, because the ids may belong to the selection in the global state. Ids without a
  // loaded message yield an empty array and so disappear.
  const messages = sortIdsAsc([...messageIds])
    .flatMap((id) => messagesById?.[id] ?? [])
    .filter(
      (message) =>
        !selectIsMessageProtected(global, message) &&
        selectAllowedMessageActions(global, message, messageList.threadId).canCopy,
    );
  // Leaves the clipboard as it is when no message passed the checks.
  if (!messages.length) return;

  const translate = getTranslateFunction();
  const headers = messages.map((message) => `> ${getAuthor(global, translate, message)}:`);
  const plainText = messages.map(
    (message, index) => `${headers[index]}\n${buildMessageSummary(translate, message, false, 0, true)}\n`,
  );
  const html = messages.map(
    (message, index) => `${escapeHtml(headers[index])}<br>${messageToHtml(translate, message)}<br>`,
  );
  void writeHtmlToClipboard(html.join('<br>'), plainText.join('\n'));
}

function getAuthor(global: GlobalState, translate: TranslateFunction, message: AppMessage) {
  const sender = selectSender(global, message);
  return (sender ? getSenderTitle(translate, sender) : message.forwardInfo?.hiddenUserName) ?? '';
}

/** Stands for the text while everything around it is escaped. It never occurs in texts. */
const TEXT_MARK = '\uFFFF';

function messageToHtml(translate: TranslateFunction, message: AppMessage) {
  const { text } = message.content;
  const textHtml = text ? formattedTextToCopiedHtml(text) : escapeHtml(getMessageSummaryText(message) ?? '');
  // An empty text is passed on as empty, without the mark, so the replacement below then finds
  // nothing.
  const description = describeMessageContent(translate, message, textHtml && TEXT_MARK, true);
  const emoji = getMessageContentEmoji(message);
  // The description is escaped before the text goes in, otherwise the tags of the text would be
  // escaped, too. The replacement is a function because a plain string would be searched for
  // patterns: a text with `$&` would get the mark inserted in that place.
  return escapeHtml(emoji ? `${emoji} ${description}` : description).replace(TEXT_MARK, () => textHtml);
}
