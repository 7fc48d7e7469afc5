/*
 * Keeps scheduled messages and the lists of their ids in step with updates. Each id belongs to the
 * chat's main list and, if the message is in another thread, to the list of that thread as well.
 * New and changed messages are merged with their stored records, while a confirmed one replaces
 * its local version under the id from the server. List changes are gathered in a `ThreadsDraft`
 * and take effect with `commit`.
 */
import type { AppActions } from '../../../global/actionPayloads';
import { sortIdsDesc } from '../../../global/helpers';
import {
  deleteChatScheduledMessages,
  removeFromOutbox,
  ThreadsDraft,
  updateScheduledMessageEntry,
} from '../../../global/reducers';
import {
  selectChatScheduledMessages,
  selectScheduledIds,
  selectScheduledMessage,
  selectThreadIdFromMessage,
} from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppMessage, AppUpdateOf } from '../../../shared/types';
import { updateUpload } from '../outbox';
import { mergeMessageKeepingMedia } from './mergeMessage';

export function applyNewScheduledMessage(
  global: GlobalState,
  { chatId, id, message }: AppUpdateOf<'newScheduledMessage'>,
): GlobalState {
  return addScheduledId(mergeMessageKeepingMedia(global, chatId, id, message, true), message);
}

export function applyScheduledMessageChange(
  global: GlobalState,
  { chatId, id, message }: AppUpdateOf<'updateScheduledMessage'>,
): GlobalState {
  const stored = selectScheduledMessage(global, chatId, id);
  // A change to a message that isn't stored is ignored, so it can't create an entry here.
  if (!stored) return global;

  const newGlobal = mergeMessageKeepingMedia(global, chatId, id, message, true);
  // The main list is rebuilt from all stored records of the chat, whatever thread they belong to.
  const ids = Object.values(selectChatScheduledMessages(newGlobal, chatId) ?? {}).map((current) => current.id);
  const draft = new ThreadsDraft(newGlobal);
  draft.merge(chatId, CHAT_MAIN_THREAD_ID, { scheduledIds: sortIdsDesc(ids) });

  const threadId = selectThreadIdFromMessage(newGlobal, stored);
  const threadIds = selectScheduledIds(newGlobal, chatId, threadId);
  // The thread's own list is only sorted again, not rebuilt, since the chat's records include
  // messages of other threads.
  if (threadId !== CHAT_MAIN_THREAD_ID && threadIds) {
    draft.merge(chatId, threadId, { scheduledIds: sortIdsDesc([...threadIds]) });
  }
  return draft.commit();
}

export function applySentScheduledMessage(
  global: GlobalState,
  actions: AppActions,
  { chatId, localId, message }: AppUpdateOf<'updateScheduledMessageSendSucceeded'>,
): GlobalState {
  // If the answer took long, the message may have been sent already.
  if (message.date <= serverNowSeconds()) actions.loadScheduledHistory({ chatId });

  // Has to be read before the local entry is deleted below, because fields missing in the server's
  // record are taken from it.
  const local = selectScheduledMessage(global, chatId, localId);
  const sent = { ...local, ...message, previousLocalId: localId };
  const listed = removeFromOutbox(addScheduledId(global, message), localId);
  const newGlobal = deleteChatScheduledMessages(listed, chatId, [localId]);
  return updateUpload(updateScheduledMessageEntry(newGlobal, chatId, message.id, sent), localId);
}

function addScheduledId(global: GlobalState, message: AppMessage): GlobalState {
  const { chatId, id } = message;
  const draft = new ThreadsDraft(global);
  // For a message in the main thread, both ids are equal and the set leaves one, so the list is
  // handled once.
  for (const threadId of new Set([CHAT_MAIN_THREAD_ID, selectThreadIdFromMessage(global, message)])) {
    const ids = selectScheduledIds(global, chatId, threadId) ?? [];
    // An id that is already listed isn't added again, so a repeated update creates no duplicate.
    if (!ids.includes(id)) draft.merge(chatId, threadId, { scheduledIds: [...ids, id] });
  }
  return draft.commit();
}
