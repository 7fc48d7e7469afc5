import { getActions } from '../../../global';

/** Lets the user look for words in the open chat. */
export function openChatSearch() {
  getActions().openLocalTextSearch();
  // Phones bring up their keyboard only as an answer to the press itself.
  document.querySelector<HTMLElement>('#MobileSearch input')?.focus();
}
