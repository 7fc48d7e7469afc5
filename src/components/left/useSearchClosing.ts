import { usePersistentRef, useStableCallback } from '../../framework';
import { getActions } from '../../global';
import { leaveLeftSearch } from './search/searchField';

const FADE_MS = 250;

/**
 * Closes the search. The query and its filters are reset after the results have faded out. If
 * the search opens again before that, they are reset at once, so that nothing new is lost.
 */
export function useSearchClosing() {
  const timerRef = usePersistentRef<ReturnType<typeof setTimeout>>();

  const finishClosing = useStableCallback(() => {
    if (timerRef.current === undefined) return;
    clearTimeout(timerRef.current);
    timerRef.current = undefined;

    const actions = getActions();
    actions.setGlobalSearchQuery({ query: '' });
    actions.setGlobalSearchDate({});
    actions.setGlobalSearchChatId({});
    actions.setGlobalSearchClosing({ isClosing: false });
  });

  const closeSearch = useStableCallback(() => {
    leaveLeftSearch();
    getActions().setGlobalSearchClosing({ isClosing: true });
    clearTimeout(timerRef.current);
    timerRef.current = setTimeout(finishClosing, FADE_MS);
  });

  return { closeSearch, finishClosing };
}
