import { HAS_COARSE_POINTER, placeCaretAtEnd } from '../../framework';
import { getActions, getGlobal } from '../../global';
import { selectIsCurrentMessageList } from '../../global/selectors';
import { CHAT_MAIN_THREAD_ID, EDITABLE_INPUT_CSS_SELECTOR } from '../../shared/constants';

/** Opens a chat that the user has chosen in a list, even if it's open already. */
export function openListedChat(id: string) {
  const list = { chatId: id, threadId: CHAT_MAIN_THREAD_ID, type: 'thread' } as const;
  const wasOpen = selectIsCurrentMessageList(getGlobal(), list);
  getActions().openChat({ id, shouldReplaceHistory: true });
  if (wasOpen) returnToOpenChat();
}

/** Shows the newest message, and lets the user write, as after opening another chat. */
export function returnToOpenChat() {
  getActions().focusLastMessage();
  const input = document.querySelector<HTMLElement>(EDITABLE_INPUT_CSS_SELECTOR);
  // On a touch screen, the keyboard would cover the messages.
  if (input && !HAS_COARSE_POINTER) placeCaretAtEnd(input);
}
