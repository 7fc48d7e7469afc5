/*
 * Decides whether the current selection can be formatted, and keeps the open state, the position
 * and the range for the formatter. Selection changes go through a debounced check, while the
 * formatter itself and the Android context menu run the same check directly. A flag for the
 * browser's context menu blocks opening while that menu is shown. Closing is separate from a
 * failed check, because it also moves the caret.
 */
import {
  isRangeInsideElement,
  PLATFORM_IS_ANDROID,
  PLATFORM_IS_IOS,
  type Ref,
  selectRange,
  useDebouncedFunction,
  useDeferredEffect,
  useLayoutFlags,
  usePersistentRef,
  useStableCallback,
  useState,
} from '../../../framework';
import { countEmojiOnly } from '../../../shared/emoji/countEmojiOnly';
import { clampValue } from '../../../shared/numbers';

type Options = {
  inputRef: Ref<HTMLDivElement | undefined>;
  inputId: string;
  scrollerRef: Ref<HTMLDivElement | undefined>;
  isSuppressed: boolean;
};

const SELECTION_QUIET_MS = 260;
const CONTEXT_MENU_CLOSE_MS = 100;
const TEXT_FORMATTER_SAFE_AREA = 140;

/** Opens the text formatter above the selected text of the message input. */
export function useFormatterOpening({ inputRef, inputId, scrollerRef, isSuppressed }: Options) {
  const { isMobile } = useLayoutFlags();
  const [isFormatterOpen, setIsFormatterOpen] = useState(false);
  const [anchorPosition, setAnchorPosition] = useState<{ x: number; y: number }>();
  const [selectedRange, setSelectedRange] = useState<Range>();
  // A ref, because the flag is read when a selection is examined and doesn't affect what is
  // rendered.
  const isContextMenuOpenRef = usePersistentRef(false);
  const contextMenuTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();

  const findRange = useStableCallback(() =>
    isSuppressed || PLATFORM_IS_IOS ? undefined : findFormattableRange(inputId),
  );

  // Opens, moves or closes the formatter, depending on the selection. If there is no suitable
  // range, the formatter closes but the selection isn't touched, unlike in closeFormatter.
  const examineNow = useStableCallback(() => {
    // While the user types a URL into the formatter, the selection has to stay as it is.
    if (isFormatterOpen && document.activeElement?.closest('.TextFormatter')) return;

    const range = findRange();
    const scroller = scrollerRef.current;
    const canOpen = range && scroller && !isContextMenuOpenRef.current;
    setIsFormatterOpen(Boolean(canOpen));
    if (!canOpen) return;

    const rangeBox = range.getBoundingClientRect();
    const scrollerBox = scroller.getBoundingClientRect();
    // In a narrow field, the formatter is centred.
    const safeArea = Math.min(TEXT_FORMATTER_SAFE_AREA, scrollerBox.width / 2);
    // Relative to the left edge of the scroller, as is the anchor. In a scroller 600 px wide, the
    // safe area is 140, so a middle of 30 becomes 140. At a width of 200, both limits are 100,
    // which is the centre.
    const middle = rangeBox.left + rangeBox.width / 2 - scrollerBox.left;
    setAnchorPosition({
      // On phones, the formatter is nearly as wide as the screen.
      x: isMobile
        ? window.innerWidth / 2 - scrollerBox.left
        : clampValue(middle, safeArea, scrollerBox.width - safeArea),
      y: Math.max(rangeBox.top - scrollerBox.top, 0),
    });
    setSelectedRange(range);
  });
  const examineSelection = useDebouncedFunction(examineNow, [], SELECTION_QUIET_MS, true);

  // Does nothing if the formatter is already closed. Otherwise a late call would collapse a
  // selection that the user has made since.
  const closeFormatter = useStableCallback(() => {
    if (!isFormatterOpen) return;
    setIsFormatterOpen(false);

    // Puts the caret after the selected text, so that the user can continue to write.
    const selection = document.getSelection();
    if (inputRef.current?.contains(selection?.focusNode ?? null)) {
      selection!.collapseToEnd();
    } else if (selectedRange?.endContainer.isConnected) {
      // The focus is elsewhere, for example in the formatter, so the caret is restored from the
      // stored range. This needs a range whose end is still in the document, since the content may
      // have been replaced in the meantime.
      selectedRange.collapse(false);
      selectRange(selectedRange);
    }
  });

  const noteContextMenu = useStableCallback(() => {
    // A timer from an earlier press would otherwise mark the menu that has just opened as closed.
    clearTimeout(contextMenuTimerRef.current);
    isContextMenuOpenRef.current = true;
  });

  const toggleOnAndroid = useStableCallback((event: MouseEvent) => {
    if (isFormatterOpen) {
      closeFormatter();
    } else {
      // Keeps the browser from showing its own menu in place of the formatter.
      event.preventDefault();
      event.stopPropagation();
      examineNow();
    }
  });

  useDeferredEffect(() => {
    function handlePress(event: MouseEvent | KeyboardEvent) {
      // A mouse press or Escape closes the context menu. Other keys leave the flag as it is.
      if (!isContextMenuOpenRef.current || ('key' in event && event.key !== 'Escape')) return;
      // The flag outlasts the press by 100 ms, so a selection that is examined in between doesn't
      // open the formatter yet.
      contextMenuTimerRef.current = setTimeout(() => {
        isContextMenuOpenRef.current = false;
      }, CONTEXT_MENU_CLOSE_MS);
    }

    // Listens in the capture phase, so that elements which stop the event further down don't hide
    // it.
    document.addEventListener('mousedown', handlePress, true);
    document.addEventListener('keydown', handlePress, true);
    return () => {
      document.removeEventListener('mousedown', handlePress, true);
      document.removeEventListener('keydown', handlePress, true);
    };
  }, []);

  return {
    formatter: {
      isOpen: isFormatterOpen,
      anchorPosition,
      selectedRange,
      setSelectedRange,
      findRange,
      onOpen: examineNow,
      onClose: closeFormatter,
    },
    examineSelection,
    noteContextMenu,
    handleContextMenu: PLATFORM_IS_ANDROID ? toggleOnAndroid : undefined,
  };
}

/**
 * Returns the live range of the selection, or undefined if nothing is selected, if the range isn't
 * in the given input, or if the text is blank or consists of emoji.
 */
function findFormattableRange(inputId: string) {
  const selection = document.getSelection();
  if (!selection?.rangeCount || selection.isCollapsed) return undefined;

  const range = selection.getRangeAt(0);
  const text = selection.toString().trim();
  return isRangeInsideElement(range, inputId) && text && !countEmojiOnly(text) ? range : undefined;
}
