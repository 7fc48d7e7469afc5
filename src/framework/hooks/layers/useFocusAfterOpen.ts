import type { NoneToVoid } from '../../../shared/schedulers';
import { measureDuringMutate, queueMutateTask } from '../../domPhases';
import { HAS_COARSE_POINTER } from '../../page/environment';
import { isMobileLayoutNow } from '../../page/layoutFlags';
import type { Ref } from '../../vexel/primitiveHooks';
import { useEffectWithPrevious } from '../state/effects';
import { useStableCallback } from '../state/useStableCallback';

const AFTER_CLOSE_DELAY_MS = 300;

/** Focuses the field of a layer as soon as the layer opens, so that no typed letter is lost. */
export function useFocusAfterOpen(inputRef: Ref<HTMLElement | undefined>, isOpen: boolean, onAfterClose?: NoneToVoid) {
  const handleAfterClose = useStableCallback(onAfterClose);

  useEffectWithPrevious(
    ([wasOpen]) => {
      if (isOpen) {
        // On phones the keyboard would cover half of the screen.
        if (HAS_COARSE_POINTER && isMobileLayoutNow()) return undefined;

        queueMutateTask(() => {
          const input = inputRef.current;
          // Without `preventScroll`, browsers scroll to the field while the layer is still sliding in.
          if (input?.isConnected) measureDuringMutate(() => input.focus({ preventScroll: true }));
        });
        return undefined;
      }

      if (!wasOpen) return undefined;
      inputRef.current?.blur();
      const timer = setTimeout(handleAfterClose, AFTER_CLOSE_DELAY_MS);
      return () => clearTimeout(timer);
    },
    [isOpen],
  );
}
