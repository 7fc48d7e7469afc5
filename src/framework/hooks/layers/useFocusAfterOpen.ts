import type { NoneToVoid } from '../../../shared/schedulers';
import { measureDuringMutate, queueMutateTask } from '../../domPhases';
import { isMobileLayoutNow } from '../../page/layoutFlags';
import type { Ref } from '../../vexel/primitiveHooks';
import { useEffectWithPrevious } from '../state/effects';
import { useStableCallback } from '../state/useStableCallback';

// Focusing while the layer still slides makes browsers scroll it.
const FOCUS_DELAY_MS = 500;
const AFTER_CLOSE_DELAY_MS = 300;

export function useFocusAfterOpen(inputRef: Ref<HTMLElement | undefined>, isOpen: boolean, onAfterClose?: NoneToVoid) {
  const handleAfterClose = useStableCallback(onAfterClose);

  useEffectWithPrevious(
    ([wasOpen]) => {
      if (isOpen) {
        // There the keyboard would cover half of the screen.
        if (isMobileLayoutNow()) return undefined;

        const timer = setTimeout(() => {
          queueMutateTask(() => {
            const input = inputRef.current;
            if (input?.isConnected) measureDuringMutate(() => input.focus());
          });
        }, FOCUS_DELAY_MS);
        return () => clearTimeout(timer);
      }

      if (!wasOpen) return undefined;
      inputRef.current?.blur();
      const timer = setTimeout(handleAfterClose, AFTER_CLOSE_DELAY_MS);
      return () => clearTimeout(timer);
    },
    [isOpen],
  );
}
