/*
 * Takes the user to a message or a chat, in both cases calling `uncoverChat` before the action
 * that navigates.
 */
import { scaleWithText } from '../../../framework';
import { getActions } from '../../../global';
import { LARGE_SCREEN_MIN_WIDTH } from '../../../shared/constants';

export function showMessage(messageId: number, chatId: string) {
  uncoverChat();
  getActions().focusMessage({ chatId, messageId });
}

export function showChat(id: string) {
  uncoverChat();
  getActions().openChat({ id });
}

/** In narrow windows, closes the profile, which would cover the chat. */
export function uncoverChat() {
  // A window exactly as wide as the scaled limit still counts as narrow.
  if (window.innerWidth <= scaleWithText(LARGE_SCREEN_MIN_WIDTH)) {
    getActions().toggleChatInfo({ force: false }, { forceSyncOnIOs: true });
  }
}
