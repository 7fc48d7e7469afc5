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

/** Where there is little room, the profile lies over the chat, also below what was opened from there. */
export function uncoverChat() {
  if (window.innerWidth <= scaleWithText(LARGE_SCREEN_MIN_WIDTH)) {
    getActions().toggleChatInfo({ force: false }, { forceSyncOnIOs: true });
  }
}
