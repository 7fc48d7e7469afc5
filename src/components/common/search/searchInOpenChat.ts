import { getActions } from '../../../global';
import { debounce } from '../../../shared/schedulers';

/** The id of the search field in the column beside the chat. */
export const CHAT_SEARCH_INPUT_ID = 'chat-search-input';

const TYPING_PAUSE_MS = 200;

const searchSoon = debounce(() => getActions().searchTextMessagesLocal(), TYPING_PAUSE_MS, false);

/** Searches in the current chat when the user stops typing. */
export function searchInOpenChat(query: string) {
  getActions().setLocalTextSearchQuery({ query });
  if (query) searchSoon();
}
