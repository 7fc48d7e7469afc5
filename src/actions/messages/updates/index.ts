/*
 * Receives the updates about new, changed, sent, failed and deleted messages and leads each to the
 * function that computes the next state. Deletions are also remembered while messages are being
 * sent, because a message can be deleted before its own confirmation arrives. Confirmations look
 * up that memory and then delete the message after all. Some cases also start actions that load
 * data again, and return undefined if they have no new state themselves.
 */
import { addActionHandler } from '../../../global';
import type { AppActions } from '../../../global/actionPayloads';
import { readCurrentTabId } from '../../../global/currentTabId';
import { isCommonBoxChat } from '../../../global/helpers';
import { deleteChatMessages, removeChatFromChatLists, updateChatMessages } from '../../../global/reducers';
import { selectChat, selectChatMessages, selectCommonBoxIdsByChat } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../../shared/constants';
import { isLocalMessageId } from '../../../shared/messageIds';
import { isUserId } from '../../../shared/peerIds';
import type { AppUpdateOf } from '../../../shared/types';
import { addUpdateHandler } from '../../addUpdateHandler';
import { clearUnreadReactions } from '../../chats/countAsSeen';
import { noteDeletion } from '../historyRequests';
import { applyMessageChange, applyNewMessages } from './arrivals';
import { applyNewScheduledMessage, applyScheduledMessageChange, applySentScheduledMessage } from './scheduled';
import { applySendFailure, applySentMessage } from './sendResults';
import { applyPinnedIds, applyThreadInfos } from './threads';
import { deleteMessagesInTwoPhases, deleteScheduledMessagesInTwoPhases } from './twoPhaseDeletion';

addUpdateHandler((global, actions, update) => {
  switch (update['@type']) {
    // A single message is wrapped in a list and takes the same path as a batch, so both follow the
    // same rules for counts and animations.
    case 'newMessage':
      return applyNewMessages(global, actions, [update]);
    case 'newMessages':
      return applyNewMessages(global, actions, update.messages);
    case 'updateMessage':
      return applyMessageChange(global, update);
    case 'updateMessageSendSucceeded':
      return applyConfirmation(global, actions, update);
    case 'updateMessageSendFailed':
      return applySendFailure(global, actions, update);
    case 'newScheduledMessage':
      return applyNewScheduledMessage(global, update);
    case 'updateScheduledMessage':
      return applyScheduledMessageChange(global, update);
    case 'updateScheduledMessageSendSucceeded':
      return applySentScheduledMessage(global, actions, update);

    case 'deleteMessages':
      return applyDeletion(global, actions, update);
    case 'deleteScheduledMessages':
      return deleteScheduledMessagesInTwoPhases(global, update.chatId, update.ids);
    case 'deleteHistory':
      return applyHistoryDeletion(global, actions, update.chatId);
    case 'resetMessages':
      return reloadMessages(global, actions, update.id);

    case 'updateCommonBoxMessages': {
      let newGlobal = global;
      // The update names no chat, so its ids are first sorted by chat. Each round continues from
      // `newGlobal`, as otherwise only the changes of the last chat would remain.
      for (const [chatId, ids] of selectCommonBoxIdsByChat(global, update.ids)) {
        newGlobal = updateChatMessages(newGlobal, chatId, ids, update.messageUpdate);
      }
      return newGlobal;
    }
    case 'updateChannelMessages':
      return updateChatMessages(global, update.channelId, update.ids, update.messageUpdate);
    case 'updatePinnedIds':
      return applyPinnedIds(global, update);
    case 'updateThreadInfos':
      return applyThreadInfos(global, actions, update);
    case 'updateServiceNotification':
      // Without the service chat, the note is dropped. Otherwise the action stores it and sends
      // out its own 'newMessage', so there is no state to return here.
      if (selectChat(global, SERVICE_NOTIFICATIONS_USER_ID)) {
        actions.createServiceNotification({ message: update.message });
      }
      return undefined;
    default:
      return undefined;
  }
});

/** Messages that were deleted while others were being sent. An id that is confirmed later may be among them. */
const deletedIds = new Set<string>();

// The set lives outside the global state, so a reset of that state wouldn't empty it.
addActionHandler('reset', () => deletedIds.clear());

/**
 * Completes a sent message. If its deletion was reported earlier, that deletion could only name
 * the confirmed id, which the local message didn't have yet, so it is repeated here.
 */
function applyConfirmation(
  global: GlobalState,
  actions: AppActions,
  update: AppUpdateOf<'updateMessageSendSucceeded'>,
): GlobalState {
  const { chatId, message } = update;
  const chat = selectChat(global, chatId);
  // Private chats and basic groups share one sequence of ids, so their deletions have no chat id.
  const isDeleted = deletedIds.has(`${chat && isCommonBoxChat(chat) ? undefined : chatId} ${message.id}`);
  // The deletion has to build on the state returned by `applySentMessage`, because it looks for
  // the message under its confirmed id.
  const newGlobal = applySentMessage(global, actions, update);
  return isDeleted ? deleteMessagesInTwoPhases(newGlobal, actions, chatId, [message.id]) : newGlobal;
}

function applyDeletion(global: GlobalState, actions: AppActions, update: AppUpdateOf<'deleteMessages'>) {
  noteDeletion(update);
  const { ids, chatId } = update;
  // A deletion of id 57 without a chat is kept as "undefined 57", the same key that
  // `applyConfirmation` builds for private chats and basic groups. Once the outbox is empty, no
  // confirmation is awaited, so the next deletion clears the set instead of letting it grow.
  if (Object.keys(global.outbox).length) for (const id of ids) deletedIds.add(`${chatId} ${id}`);
  else deletedIds.clear();

  let newGlobal = global;
  // With a `chatId`, there is just one pair of chat and ids. Without one, the ids may belong to
  // several chats and are looked up in the state.
  for (const [id, chatIds] of chatId ? [[chatId, ids] as const] : selectCommonBoxIdsByChat(global, ids)) {
    newGlobal = deleteMessagesInTwoPhases(newGlobal, actions, id, chatIds);
  }
  return newGlobal;
}

/**
 * Empties a chat and takes it off the chat lists. The deletion builds on the state with the marked
 * service notes, so neither change is lost.
 */
function applyHistoryDeletion(global: GlobalState, actions: AppActions, chatId: string): GlobalState {
  let newGlobal = global;
  if (chatId === SERVICE_NOTIFICATIONS_USER_ID) {
    // The notes are marked rather than removed. `createServiceNotification` still finds their ids
    // when it computes the next one, so a new note gets a higher id than the deleted ones it
    // finds.
    const serviceNotifications = global.serviceNotifications.map((entry) => ({ ...entry, isDeleted: true }));
    newGlobal = { ...newGlobal, serviceNotifications };
  }
  const ids = Object.values(selectChatMessages(global, chatId) ?? {}).map(({ id }) => id);
  // If no messages are loaded, there is nothing to delete here, and the chat's record is requested
  // instead.
  if (ids.length) newGlobal = deleteMessagesInTwoPhases(newGlobal, actions, chatId, ids, true);
  else actions.requestChatUpdate({ chatId });
  // The unread reactions are cleared here, because later records of the chat don't change their number.
  return removeChatFromChatLists(clearUnreadReactions(newGlobal, chatId), chatId);
}

/**
 * Removes all messages that can be loaded again, since they may be outdated. Unsent ones only exist here, so they stay.
 */
function reloadMessages(global: GlobalState, actions: AppActions, chatId: string): GlobalState | undefined {
  const ids = Object.values(selectChatMessages(global, chatId) ?? {})
    .map(({ id }) => id)
    .filter((id) => !isLocalMessageId(id));
  // Stops before anything is requested, so private chats and chats with only unsent messages stay
  // as they are.
  if (!ids.length || isUserId(chatId)) return undefined;

  const tabId = readCurrentTabId();
  actions.loadFullChat({ chatId, force: true, tabId });
  actions.loadViewportMessages({ chatId, threadId: CHAT_MAIN_THREAD_ID, tabId });
  // The messages are removed at once, not in two phases as in the other deletions.
  return deleteChatMessages(global, chatId, ids);
}
