import { getSelectedRange } from '../../page/caret';
import { toElement } from '../../page/domHelpers';
import { useDeferredEffect } from '../../vexel/primitiveHooks';
import { useSignalRef } from '../state/signalHooks';

/** A signal of the range that the user selects inside an element of the selector. */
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
