import { holdTypingForNextInput } from '../../../framework';
import { getActions } from '../../../global';
import { CHAT_SEARCH_INPUT_ID } from '../../common/search/searchInOpenChat';

export function openChatSearch() {
  getActions().openLocalTextSearch();
  const input = document.querySelector<HTMLElement>(`#MobileSearch input, #${CHAT_SEARCH_INPUT_ID}`);
  // Phones only show their keyboard when a field is focused during the press itself.
  input?.focus({ preventScroll: true });
  // At first, the field is missing until its code is loaded. The typed letters are kept for it.
  if (!input || input !== document.activeElement) holdTypingForNextInput();
}
