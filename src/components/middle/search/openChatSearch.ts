import { holdTypingForNextInput } from '../../../framework';
import { getActions } from '../../../global';
import { CHAT_SEARCH_INPUT_ID } from '../../common/search/searchInOpenChat';

/** Lets the user look for words in the open chat. */
export function openChatSearch() {
  getActions().openLocalTextSearch();
  const input = document.querySelector<HTMLElement>(`#MobileSearch input, #${CHAT_SEARCH_INPUT_ID}`);
  // Phones bring up their keyboard only as an answer to the press itself.
  input?.focus({ preventScroll: true });
  // The first time, its code has to be loaded.
  if (!input || input !== document.activeElement) holdTypingForNextInput();
}
