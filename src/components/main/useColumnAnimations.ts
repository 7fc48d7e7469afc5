/*
 * Turns changes of the column flags into two sliding states and the width state of the message
 * list. Each slide is also registered as a heavy animation, which waitForColumn ends together with
 * the sliding state.
 */
import {
  onTransitionFinished,
  PLATFORM_IS_ANDROID,
  queueMutateAfterMeasure,
  startHeavyAnimation,
  useEffectWithPrevious,
  useState,
} from '../../framework';

type Columns = {
  isLeftColumnOpen: boolean;
  isMiddleColumnOpen: boolean;
  isRightColumnOpen: boolean;
  withInterfaceAnimations: boolean;
  noRightColumnAnimation: boolean;
};

const END_TIMEOUT_MS = 1000;

/** Reports when columns start and stop sliding, so that other work can wait. */
export function useColumnAnimations({
  isLeftColumnOpen,
  isMiddleColumnOpen,
  isRightColumnOpen,
  withInterfaceAnimations,
  noRightColumnAnimation,
}: Columns) {
  const [isLeftColumnAnimating, setIsLeftColumnAnimating] = useState(false);
  const [isRightColumnAnimating, setIsRightColumnAnimating] = useState(false);
  const [isMessageListNarrow, setIsMessageListNarrow] = useState(isRightColumnOpen);

  useEffectWithPrevious(
    ([wasLeftColumnOpen]) => {
      // On the first run there is no previous value, so the initial layout does not count as a
      // slide.
      if (wasLeftColumnOpen === undefined || !withInterfaceAnimations) return;

      if (PLATFORM_IS_ANDROID) {
        queueMutateAfterMeasure(() => {
          document.body.classList.toggle('android-left-blackout-open', !isLeftColumnOpen);
        });
      }
      setIsLeftColumnAnimating(true);
      // The end of the left column's slide is read from the transition of the middle column.
      waitForColumn('MiddleColumn', () => setIsLeftColumnAnimating(false));
    },
    [isLeftColumnOpen],
  );

  useEffectWithPrevious(
    ([wasRightColumnOpen, wasMiddleColumnOpen]) => {
      // This effect also runs when only the middle column changes, which must not start a slide on
      // the right.
      if (wasRightColumnOpen === undefined || wasRightColumnOpen === isRightColumnOpen) return;

      // Without a slide there is no end to wait for, so the width changes at once. Otherwise it
      // keeps its old value until the slide is over.
      if (!wasMiddleColumnOpen || noRightColumnAnimation) {
        setIsMessageListNarrow(isRightColumnOpen);
        return;
      }
      setIsRightColumnAnimating(true);
      waitForColumn('RightColumn', () => {
        setIsRightColumnAnimating(false);
        setIsMessageListNarrow(isRightColumnOpen);
      });
    },
    [isRightColumnOpen, isMiddleColumnOpen],
  );

  return { isLeftColumnAnimating, isRightColumnAnimating, isMessageListNarrow };
}

function waitForColumn(id: string, onEnd: () => void) {
  const endHeavyAnimation = startHeavyAnimation();
  const finish = () => {
    endHeavyAnimation();
    onEnd();
  };
  const column = document.getElementById(id);
  // A missing element has no transition, so the heavy animation must be ended here or it would
  // stay open.
  if (column) onTransitionFinished(column, finish, END_TIMEOUT_MS);
  else finish();
}
