import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import { shouldLeadAlbum } from '../../../global/helpers';
import {
  replaceEditedMessage,
  replaceTabThreadParam,
  replaceThreadParam,
  updateThread,
} from '../../../global/reducers';
import {
  selectAllowedMessageActions,
  selectCurrentMessageList,
  selectIsCurrentMessageList,
  selectMessageIdsByListType,
  selectMessagesByListType,
} from '../../../global/selectors';
import type { GlobalState, MessageListEntry, MessageListType, ReadingPlace } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import { sleep } from '../../../shared/schedulers';
import type { AppFormattedText, AppMessage } from '../../../shared/types';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    setReadingPlace: { chatId: string; threadId: number; place: ReadingPlace; tabId?: number };
    /** Starts editing a message of the open list. Without `messageId`, editing ends. */
    setEditingId: { messageId?: number; tabId?: number };
    /** Keeps what the user has typed while editing a message. */
    setEditingDraft: { text?: AppFormattedText; chatId: string; threadId: number; type: MessageListType };
    /**
     * Starts editing the newest message of the open list that can
     * still be changed. If a message is being sent, waits for it.
     */
    editLastMessage: { isStillMeant?: () => boolean; tabId?: number } | undefined;
  }
}

const SENDING_CHECK_MS = 50;
const MAX_SENDING_WAIT_MS = 2000;

/**
 * For changes that replace the text of the input. They are not delayed by animations, because the user may be typing.
 */
const AT_ONCE = { forceOnHeavyAnimation: true };

addActionHandler('setReadingPlace', (global, _actions, { chatId, threadId, place, tabId }) =>
  replaceTabThreadParam(
    replaceThreadParam(global, chatId, threadId, 'lastReadingPlace', place),
    chatId,
    threadId,
    'readingPlace',
    place,
    tabId,
  ),
);

addActionHandler('setEditingId', (global, _actions, { messageId, tabId }) => {
  const list = selectCurrentMessageList(global, tabId);
  if (list) setGlobal(replaceEditedMessage(global, list, messageId), AT_ONCE);
});

addActionHandler('setEditingDraft', (global, _actions, { text, chatId, threadId, type }) =>
  // The scheduled messages of all threads are in one list.
  type === 'scheduled'
    ? updateThread(global, chatId, CHAT_MAIN_THREAD_ID, { editingScheduledDraft: text })
    : updateThread(global, chatId, threadId, { editingDraft: text }),
);

addActionHandler('editLastMessage', async (global, _actions, payload) => {
  const { isStillMeant, tabId = readCurrentTabId() } = payload ?? {};
  const list = selectCurrentMessageList(global, tabId);
  if (!list) return;

  const { chatId } = list;
  // If the user has just sent a message, they want to edit that one, and not an older one.
  for (let waitedMs = 0; isSendingTo(chatId); waitedMs += SENDING_CHECK_MS) {
    if (waitedMs >= MAX_SENDING_WAIT_MS) return;
    await sleep(SENDING_CHECK_MS);
    if (isStillMeant?.() === false) return;
  }

  const newGlobal = getGlobal();
  if (!selectIsCurrentMessageList(newGlobal, list, tabId)) return;
  const message = findLastEditable(newGlobal, list, tabId);
  if (message) setGlobal(replaceEditedMessage(newGlobal, list, message.id), AT_ONCE);
});

function findLastEditable(global: GlobalState, { chatId, threadId, type }: MessageListEntry, tabId: number) {
  const messagesById: Record<number, AppMessage | undefined> = selectMessagesByListType(global, chatId, type) ?? {};
  const ids = selectMessageIdsByListType(global, chatId, threadId, type, tabId) ?? [];
  const messages = ids.flatMap((id) => messagesById[id] ?? []);
  if (type === 'scheduled') messages.sort((a, b) => a.date - b.date);
  const last = messages.findLast((message) => selectAllowedMessageActions(global, message, threadId).canEdit);
  if (!last?.isInAlbum) return last;

  const album = messages.filter(({ groupedId }) => groupedId === last.groupedId);
  return album.reduce((main, message) => (shouldLeadAlbum(message, main) ? message : main));
}

const isSendingTo = (chatId: string) =>
  Object.values(getGlobal().outbox).some((entry) => entry.chatId === chatId && (entry.message ?? entry.forwarding));
