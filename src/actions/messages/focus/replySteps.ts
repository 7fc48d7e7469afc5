import { addActionHandler } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import {
  selectCurrentMessageList,
  selectDraft,
  selectIsViewportNewest,
  selectLastMessageId,
  selectListedIds,
  selectViewportIds,
} from '../../../global/selectors';
import type { GlobalState, MessageListEntry } from '../../../global/types';
import { isLocalMessageId } from '../../../shared/messageIds';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Replies to the message before (-1) or after (1) the one in the
     * draft's reply. Without a reply, starts with the newest message.
     */
    replyToNextMessage: { targetIndexDelta: number; tabId?: number };
  }
}

addActionHandler('replyToNextMessage', (global, actions, { targetIndexDelta, tabId = readCurrentTabId() }) => {
  const list = selectCurrentMessageList(global, tabId);
  if (!list || !selectViewportIds(global, list.chatId, list.threadId, tabId)) return;

  const messageId = findReplyTarget(global, list, targetIndexDelta, tabId);
  if (!messageId) return;
  const { chatId, threadId } = list;
  actions.updateDraftReplyInfo({ replyToMsgId: messageId, tabId });
  actions.focusMessage({ chatId, threadId, messageId, tabId });
});

function findReplyTarget(
  global: GlobalState,
  { chatId, threadId }: MessageListEntry,
  targetIndexDelta: number,
  tabId: number,
) {
  const repliedId = selectDraft(global, chatId, threadId)?.replyInfo?.replyToMsgId;
  if (!repliedId || !selectIsViewportNewest(global, chatId, threadId, tabId)) {
    // Rounded down, because the server can only use the id of a sent message.
    return Math.floor(selectLastMessageId(global, chatId, threadId) ?? 0);
  }
  const ids = (selectListedIds(global, chatId, threadId) ?? []).filter((id) => !isLocalMessageId(id));
  return ids[ids.indexOf(repliedId) + targetIndexDelta] as number | undefined;
}
