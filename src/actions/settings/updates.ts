/*
 * Turns incoming updates on notifications and two-factor settings into a new global state. One
 * handler picks the reducer by the update's type and returns its result, without storing anything
 * itself. Exceptions for a chat take a longer path, because they touch both the chat's entry and
 * the list of exceptions.
 */
import { translate } from '../../app/localization';
import {
  addNotifyException,
  mergeTwoFaSettings,
  updateChatEntry,
  updateNotifyDefaults,
  updateTopicEntry,
} from '../../global/reducers';
import { selectChat, selectNotifyExceptions } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { selectKeys } from '../../shared/collections';
import { translateNumbered } from '../../shared/translateFunction';
import type { AppUpdateOf } from '../../shared/types';
import { addUpdateHandler } from '../addUpdateHandler';

const MUTE_FIELDS = ['isMuted', 'muteUntil'] as const;

addUpdateHandler((global, _actions, update) => {
  switch (update['@type']) {
    case 'updateNotifySettings':
      return updateNotifyDefaults(global, update.peerType, update.isSilent, update.shouldShowPreviews);
    case 'updateNotifyExceptions':
      return applyNotifyException(global, update);
    case 'updateTopicNotifyExceptions':
      return updateTopicEntry(global, update.chatId, update.topicId, selectKeys(update, MUTE_FIELDS));
    case 'updateTwoFaStateWaitCode':
      return mergeTwoFaSettings(global, { isLoading: false, waitingEmailCodeLength: update.length });
    case 'updateTwoFaError':
      return mergeTwoFaSettings(global, { error: translateNumbered(translate, update.message) });
    default:
      return undefined;
  }
});

/**
 * Passes one state on to the next: the chat's entry is changed first, if the chat is known, and
 * the exception is then added for unknown chats, too.
 */
function applyNotifyException(global: GlobalState, update: AppUpdateOf<'updateNotifyExceptions'>) {
  const { '@type': _name, chatId, ...exception } = update;
  const newGlobal = selectChat(global, chatId)
    ? updateChatEntry(global, chatId, selectKeys(exception, MUTE_FIELDS))
    : global;
  // Only complete settings of the chat contain `muteUntil`. Other
  // updates keep the stored fields, for example for previews.
  const stored = 'muteUntil' in exception ? undefined : selectNotifyExceptions(global)[chatId];
  // Later fields win: stored { muteUntil: 5, shouldShowPreviews: true } and an update of {
  // shouldShowPreviews: false } keep `muteUntil` at 5. The test above asks for the key, so
  // `muteUntil: undefined` also counts as complete.
  return addNotifyException(newGlobal, chatId, { ...stored, ...exception });
}
