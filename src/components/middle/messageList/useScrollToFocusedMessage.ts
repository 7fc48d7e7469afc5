import {
  addKeptClass,
  animateScrollTop,
  queueMeasureTask,
  queueReflowTask,
  queueScrollAnimation,
  type Ref,
  useMutatePhaseEffect,
  usePersistentRef,
} from '../../../framework';
import type { FocusDirection } from '../../../shared/enums';
import { followJump, forgetStop } from '../column/useMessageKeys';
import { findLastEntry } from './listMeasures';

const MARGIN_PX = 20;
const MAX_DISTANCE_PX = 750;
const MAX_DISTANCE_NO_HIGHLIGHT_PX = 500;

type FocusOptions = {
  elementRef: Ref<HTMLElement | undefined>;
  chatId: string;
  isFocused: boolean;
  /** The direction from which the message scrolls in, if it wasn't rendered before. */
  focusDirection?: FocusDirection;
  noFocusHighlight?: boolean;
  /** The composer is opening or closing, so the position is calculated for the final height of the list. */
  isResizingContainer?: boolean;
  isJustAdded?: boolean;
  hasFocusedQuote?: boolean;
};

/** Scrolls to the message after a jump. */
export function useScrollToFocusedMessage({
  elementRef,
  chatId,
  isFocused,
  focusDirection,
  noFocusHighlight = false,
  isResizingContainer = false,
  isJustAdded = false,
  hasFocusedQuote = false,
}: FocusOptions) {
  const isNewRef = usePersistentRef(!isJustAdded);

  useMutatePhaseEffect(() => {
    const isNew = isNewRef.current;
    isNewRef.current = false;

    const element = elementRef.current;
    const list = element?.closest<HTMLElement>('.MessageList');
    if (!isFocused || !element || !list) return;

    // Without a highlight, the target is the newest message, such as one that the user has just sent. Others may have
    // arrived below it, so the list scrolls to the last one.
    const target = (noFocusHighlight && findLastEntry(list)) || element;
    const scrollArguments = [
      list,
      target,
      noFocusHighlight ? 'end' : 'centerOrTop',
      MARGIN_PX,
      noFocusHighlight ? MAX_DISTANCE_NO_HIGHLIGHT_PX : MAX_DISTANCE_PX,
      focusDirection,
      undefined,
      isResizingContainer,
    ] as const;

    const queueScroll = () => queueScrollAnimation(...scrollArguments);
    if (isNew) {
      // A new list is scrolled before it's painted. The animation is queued as well, since the list may still grow in
      // the same frame.
      queueReflowTask(() => {
        const scroll = animateScrollTop(...scrollArguments, true);
        return () => {
          scroll();
          queueScroll();
        };
      });
    } else {
      queueScroll();
    }
    queueMeasureTask(() => (noFocusHighlight ? forgetStop(list) : followJump(list, element)));

    if (hasFocusedQuote) {
      const quote = element.querySelector('.is-quote');
      if (quote) addKeptClass(quote, 'animate');
    }
  }, [elementRef, chatId, isFocused, focusDirection, noFocusHighlight, isResizingContainer, hasFocusedQuote]);
}
