import { useDeferredEffect, useLatestValueRef, useMemo, useState } from '../../../framework';

/** Whether the open list goes on below: then a button leads there, and a shade lies over the last messages in sight. */
export function useListEnd(list: string | undefined) {
  const [isFabShown, setIsFabShown] = useState(false);
  const [isNotchShown, setIsNotchShown] = useState(false);
  const openListRef = useLatestValueRef(list);

  useDeferredEffect(() => {
    if (!list) return;
    // An empty list says nothing, and would leave what the last one has shown.
    setIsFabShown(false);
    setIsNotchShown(false);
  }, [list]);

  const { onFabToggle, onNotchToggle } = useMemo(() => {
    // The list behind the open one still hears of new messages.
    const onlyWhileOpen = (toggle: (isShown: boolean) => void) => (isShown: boolean) => {
      if (openListRef.current === list) toggle(isShown);
    };
    return { onFabToggle: onlyWhileOpen(setIsFabShown), onNotchToggle: onlyWhileOpen(setIsNotchShown) };
  }, [list]);

  return { isFabShown, isNotchShown, onFabToggle, onNotchToggle };
}
