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

type Options = {
  inputRef: Ref<HTMLDivElement | undefined>;
  scrollerRef: Ref<HTMLDivElement | undefined>;
  getHtml: Signal<string>;
  isActive: boolean;
  /** In px. */
  maxHeight: number;
};

/** Shows in the editable element what its host holds, and lets the field grow with it, all without a render. */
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
    // Further ways take a little longer. The first height is no change.
    const duration = oldHeight ? Math.round(50 * Math.log(Math.abs(height - oldHeight))) : 0;
    scroller.style.transitionDuration = `${duration}ms`;
    scroller.style.height = `${height}px`;
  }

  const writeContent = useStableCallback(() => {
    const input = inputRef.current;
    const html = isActive ? getHtml() : '';
    // What was typed stands there already, and writing it again would move the caret.
    if (!input || input.innerHTML === html) return;
    input.innerHTML = html;
    if (input === document.activeElement) placeCaretAtEnd(input, true);
    loadCustomEmojis(input);
  });

  // At once: the next letter may come before the next frame, and would bring back what has just been sent.
  useSignalEffect(writeContent, [getHtml]);
  useMutatePhaseEffect(() => {
    // At the start the messages above look for their place before the height is known: a long draft left them none.
    scrollerRef.current!.style.maxHeight = `${maxHeight}px`;
    writeContent();
    updateHeight();
  }, [getHtml, isActive, maxHeight]);

  // Lines also break elsewhere in a narrower window.
  useSharedResizeObserver(inputRef, updateHeight);
}

/** Browsers follow the caret when something is typed, but not when it is pasted. */
function findScrollToCaret(input: HTMLElement, scrollTop: number, height: number) {
  const range = getSelectedRange();
  if (input !== document.activeElement || !range?.collapsed) return undefined;

  // Between two elements a caret has no place of its own.
  const letter = range.cloneRange();
  letter.setStart(range.endContainer, Math.max(0, range.endOffset - 1));
  const box = Array.from(letter.getClientRects()).at(-1);
  if (!box) return undefined;

  const { top } = input.getBoundingClientRect();
  return clampValue(scrollTop, box.bottom - top + REM - height, box.top - top - REM);
}

/** A draft may hold emoji that are nowhere else on the page. */
function loadCustomEmojis(input: HTMLElement) {
  const placeholders = input.querySelectorAll<HTMLElement>('.custom-emoji.placeholder');
  if (!placeholders.length) return;

  getActions().loadCustomEmojis({ ids: Array.from(placeholders, ({ dataset }) => dataset.documentId!) });
  refreshCustomEmojiPlaceholders();
}
