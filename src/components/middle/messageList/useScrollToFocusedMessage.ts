import {
  addKeptClass,
  animateScrollTop,
  queueReflowTask,
  queueScrollAnimation,
  type Ref,
  useMutatePhaseEffect,
  usePersistentRef,
} from '../../../framework';
import type { FocusDirection } from '../../../shared/enums';
import { findLastEntry } from './listMeasures';

const MARGIN_PX = 20;
const MAX_DISTANCE_PX = 750;
const MAX_DISTANCE_NO_HIGHLIGHT_PX = 500;

type FocusOptions = {
  elementRef: Ref<HTMLElement | undefined>;
  chatId: string;
  isFocused: boolean;
  /** From where the message scrolls in, when it was not on screen. */
  focusDirection?: FocusDirection;
  noFocusHighlight?: boolean;
  /** The composer opens or closes: the message is placed for the height that the list will have. */
  isResizingContainer?: boolean;
  isJustAdded?: boolean;
  hasFocusedQuote?: boolean;
};

/** Scrolls the message into view when it is jumped to. */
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

    // Others may have come together with the one that the user has sent.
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
      // A list that has just been loaded must not be seen at another place first. It may still grow in the same frame.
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

    if (hasFocusedQuote) {
      const quote = element.querySelector('.is-quote');
      if (quote) addKeptClass(quote, 'animate');
    }
  }, [elementRef, chatId, isFocused, focusDirection, noFocusHighlight, isResizingContainer, hasFocusedQuote]);
}
