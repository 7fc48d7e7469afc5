import { getActions } from '../../../global';
import { debounce } from '../../../shared/schedulers';

/** Of the field in the column beside the chat. */
export const CHAT_SEARCH_INPUT_ID = 'chat-search-input';

const TYPING_PAUSE_MS = 200;

const searchSoon = debounce(() => getActions().searchTextMessagesLocal(), TYPING_PAUSE_MS, false);

/** Finds messages of the open chat when nothing more is typed. */
export function searchInOpenChat(query: string) {
  getActions().setLocalTextSearchQuery({ query });
  if (query) searchSoon();
}
