import { getSelectedRange } from '../../page/caret';
import { toElement } from '../../page/domHelpers';
import { useDeferredEffect } from '../../vexel/primitiveHooks';
import { useSignalRef } from '../state/signalHooks';

/** Returns a signal of the range that the user has last selected inside an element that matches the selector. */
export function useSelectedRange(selector: string) {
  const [getRange, setRange] = useSignalRef<Range | undefined>(undefined);

  useDeferredEffect(() => {
    function handleSelectionChange() {
      const range = getSelectedRange();
      if (toElement(range?.commonAncestorContainer)?.closest(selector)) setRange(range);
    }

    document.addEventListener('selectionchange', handleSelectionChange);
    return () => document.removeEventListener('selectionchange', handleSelectionChange);
  }, [selector]);

  return getRange;
}
