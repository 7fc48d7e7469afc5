import {
  getSelectedRange,
  placeCaretAtEnd,
  queueReflowTask,
  REM,
  type Ref,
  type Signal,
  toggleKeptClass,
  useMutatePhaseEffect,
  usePersistentRef,
  useSharedResizeObserver,
  useSignalEffect,
  useStableCallback,
} from '../../../framework';
import { getActions } from '../../../global';
import { clampValue } from '../../../shared/numbers';
import { refreshCustomEmojiPlaceholders } from '../../common/customEmoji/customEmojiRegistry';
import { forgetEdits, forgetEditsAfterPaint } from './forgetEdits';
import { hasFormatLeft, isInputEmpty } from './isInputEmpty';

type Options = {
  inputRef: Ref<HTMLDivElement | undefined>;
  scrollerRef: Ref<HTMLDivElement | undefined>;
  getHtml: Signal<string>;
  isActive: boolean;
  /** In px. */
  maxHeight: number;
};

/**
 * Writes the text of the parent component into the editable element and adapts the height of the field. Neither causes
 * a render.
 */
export function useInputContent({ inputRef, scrollerRef, getHtml, isActive, maxHeight }: Options) {
  const heightRef = usePersistentRef(0);

  const updateHeight = useStableCallback(() => {
    queueReflowTask(() => {
      const input = inputRef.current;
      const contentHeight = input?.offsetHeight;
      if (!contentHeight) return undefined;

      const height = Math.min(contentHeight, maxHeight);
      const scrollTop = findScrollToCaret(input, scrollerRef.current!.scrollTop, height);
      return () => applyHeight(height, contentHeight > height, scrollTop);
    });
  });

  function applyHeight(height: number, isOverflown: boolean, scrollTop?: number) {
    const scroller = scrollerRef.current;
    if (!scroller) return;

    toggleKeptClass(scroller, 'overflown', isOverflown);
    if (scrollTop !== undefined) scroller.scrollTop = scrollTop;
    const oldHeight = heightRef.current;
    if (height === oldHeight) return;

    heightRef.current = height;
    // Larger changes take a little longer. The first height is set without an animation.
    const duration = oldHeight ? Math.round(50 * Math.log(Math.abs(height - oldHeight))) : 0;
    scroller.style.transitionDuration = `${duration}ms`;
    scroller.style.height = `${height}px`;
  }

  const writeContent = useStableCallback(() => {
    const input = inputRef.current;
    const html = isActive ? getHtml() : '';
    // Typed text is already in the input. Writing it again would move the caret.
    if (!input || input.innerHTML === html) return;
    // The line break that browsers leave in an emptied field stays, so that the user can undo the deletion.
    if (!html && isInputEmpty(input) && !hasFormatLeft(input)) return;
    input.innerHTML = html;
    if (html) forgetEdits(input);
    else forgetEditsAfterPaint(input);
    if (input === document.activeElement) placeCaretAtEnd(input, true);
    loadCustomEmojis(input);
  });

  // The text is written at once. If the user typed a letter before the next frame, it would be added to the text that
  // has just been sent.
  useSignalEffect(writeContent, [getHtml]);
  useMutatePhaseEffect(() => {
    // At first, the message list is scrolled before the height of the input is known. Without the limit, a long draft
    // would leave no room for the list.
    scrollerRef.current!.style.maxHeight = `${maxHeight}px`;
    writeContent();
    updateHeight();
  }, [getHtml, isActive, maxHeight]);

  // The text wraps into more lines if the input gets narrower.
  useSharedResizeObserver(inputRef, updateHeight);
}

/** Returns the scroll position that shows the caret. Browsers only scroll to it after typing, not after pasting. */
function findScrollToCaret(input: HTMLElement, scrollTop: number, height: number) {
  const range = getSelectedRange();
  if (input !== document.activeElement || !range?.collapsed) return undefined;

  // A caret between two elements has no size, so the letter before it is measured.
  const letter = range.cloneRange();
  letter.setStart(range.endContainer, Math.max(0, range.endOffset - 1));
  const box = Array.from(letter.getClientRects()).at(-1);
  if (!box) return undefined;

  const { top } = input.getBoundingClientRect();
  return clampValue(scrollTop, box.bottom - top + REM - height, box.top - top - REM);
}

/** Loads the custom emoji of a draft, which may not appear anywhere else on the page. */
function loadCustomEmojis(input: HTMLElement) {
  const placeholders = input.querySelectorAll<HTMLElement>('.custom-emoji.placeholder');
  if (!placeholders.length) return;

  getActions().loadCustomEmojis({ ids: Array.from(placeholders, ({ dataset }) => dataset.documentId!) });
  refreshCustomEmojiPlaceholders();
}
