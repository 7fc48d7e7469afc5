import { usePersistentRef, useStableCallback } from '../../framework';
import { getActions } from '../../global';
import { leaveLeftSearch } from './search/searchField';

const FADE_MS = 250;

/**
 * Closes the search: what was looked for is forgotten when the results have faded out. Whoever opens it before that lets
 * go of it at once, so that nothing newly typed goes with it.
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
