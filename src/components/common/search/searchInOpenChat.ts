import { getActions } from '../../../global';
import { debounce } from '../../../shared/schedulers';

const TYPING_PAUSE_MS = 200;

const searchSoon = debounce(() => getActions().searchTextMessagesLocal(), TYPING_PAUSE_MS, false);

/** Finds messages of the open chat when nothing more is typed. */
export function searchInOpenChat(query: string) {
  getActions().setLocalTextSearchQuery({ query });
  if (query) searchSoon();
}
