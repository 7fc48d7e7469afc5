import { useDeferredEffect, useLatestValueRef, useMemo, useState } from '../../../framework';

/**
 * Tells whether the open list continues below the visible messages. If so, a button leads down, and a shade covers the
 * list's lower edge.
 */
export function useListEnd(list: string | undefined) {
  const [isFabShown, setIsFabShown] = useState(false);
  const [isNotchShown, setIsNotchShown] = useState(false);
  const openListRef = useLatestValueRef(list);

  useDeferredEffect(() => {
    if (!list) return;
    // An empty list reports nothing, so the values of the previous list are reset here.
    setIsFabShown(false);
    setIsNotchShown(false);
  }, [list]);

  const { onFabToggle, onNotchToggle } = useMemo(() => {
    // The covered list still reports new messages, which are ignored.
    const onlyWhileOpen = (toggle: (isShown: boolean) => void) => (isShown: boolean) => {
      if (openListRef.current === list) toggle(isShown);
    };
    return { onFabToggle: onlyWhileOpen(setIsFabShown), onNotchToggle: onlyWhileOpen(setIsNotchShown) };
  }, [list]);

  return { isFabShown, isNotchShown, onFabToggle, onNotchToggle };
}
