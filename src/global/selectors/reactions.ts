/*
 * Answers from the global state which message carries the reactions, which reaction a chat accepts
 * by default and how many the current user may give. For an album the first id comes from the
 * index in the selection selectors; the limits come from the app config. Nothing here changes the
 * state.
 */
import { SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import { isUserId } from '../../shared/peerIds';
import type { AppMessage } from '../../shared/types';
import { canSendReaction } from '../helpers/reactions';
import type { GlobalState } from '../types';
import { selectChatFullInfo } from './chats';
import { selectIsCurrentUserPremium } from './currentUser';
import { selectChatMessage } from './messages';
import { selectMessageIdsByGroupId } from './selection';

/** Files that were sent as a group share the reactions of the first file's message. */
export function selectReactedMessage(global: GlobalState, message: AppMessage): AppMessage {
  const { chatId, groupedId, isInAlbum, isScheduled } = message;
  if (!groupedId || isInAlbum || isScheduled) return message;
  // Without ids Math.min returns Infinity. Whenever the lookup finds no message, the given one is
  // used.
  const firstId = Math.min(...selectMessageIdsByGroupId(global, chatId, groupedId));
  return selectChatMessage(global, chatId, firstId) ?? message;
}

/** Returns the reaction that a double click sends. */
export function selectDefaultReaction(global: GlobalState, chatId: string) {
  if (chatId === SERVICE_NOTIFICATIONS_USER_ID) return undefined;

  const defaultReaction = global.config?.defaultReaction;
  // In a chat with a user, the list of enabled reactions is not consulted.
  if (!defaultReaction || isUserId(chatId)) return defaultReaction;

  // As long as the full info is missing, there is no default reaction for a group.
  const enabledReactions = selectChatFullInfo(global, chatId)?.enabledReactions;
  return enabledReactions && canSendReaction(defaultReaction, enabledReactions) ? defaultReaction : undefined;
}

export function selectMaxUserReactions(global: GlobalState) {
  const { maxUserReactionsPremium = 3, maxUserReactionsDefault = 1 } = global.appConfig ?? {};
  return selectIsCurrentUserPremium(global) ? maxUserReactionsPremium : maxUserReactionsDefault;
}
