/*
 * Turns a mouse drag into a width of the left column. During the drag, the width is written
 * straight to the element, and only the end of the drag stores it through an action. A stored
 * width comes back as `storedWidth` and is written again by an effect.
 */
import {
  queueMutateTask,
  type Ref,
  useDeferredEffect,
  useMountEffect,
  usePersistentRef,
  useStableCallback,
} from '../../../framework';
import { getActions } from '../../../global';

const CURSOR_CLASS_NAME = 'cursor-ew-resize';
const WIDTH_PROPERTY = '--left-column-width';

/** Lets the user drag the border between the chat list and the chat. */
export function useLeftColumnResize(leftColumnRef: Ref<HTMLElement | undefined>, storedWidth: number | undefined) {
  const dragRef = usePersistentRef<AbortController>();

  function writeWidth(width: number | undefined) {
    const column = leftColumnRef.current;
    if (!column) return;
    if (width === undefined) {
      column.style.width = '';
      column.style.removeProperty(WIDTH_PROPERTY);
    } else {
      column.style.width = `${width}px`;
      column.style.setProperty(WIDTH_PROPERTY, `${width}px`);
    }
  }

  useDeferredEffect(() => {
    if (storedWidth !== undefined) queueMutateTask(() => writeWidth(storedWidth));
  }, [storedWidth]);
  // Otherwise the listeners on the document and the cursor class would outlive the column.
  useMountEffect(() => () => dragRef.current?.abort());

  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    const column = leftColumnRef.current;
    if (!column) return;

    event.preventDefault();
    const startX = event.clientX;
    const startWidth = column.offsetWidth;
    // In right-to-left languages, the chat list is at the right side.
    const sign = getComputedStyle(column).direction === 'rtl' ? -1 : 1;
    document.body.classList.add(CURSOR_CLASS_NAME);

    const drag = new AbortController();
    dragRef.current?.abort();
    dragRef.current = drag;
    drag.signal.addEventListener('abort', () => document.body.classList.remove(CURSOR_CLASS_NAME));

    // Stores the measured width, not the one computed from the pointer, since styles may limit it.
    const stop = () => {
      drag.abort();
      // A click without a drag must not store the width, which otherwise follows that of the window.
      if (column.offsetWidth === startWidth) return;
      getActions().setLeftColumnWidth({ leftColumnWidth: column.offsetWidth });
    };
    // One signal removes all three listeners at once.
    const { signal } = drag;
    // From a width of 300 at x = 300, moving to x = 350 gives 350. In a right-to-left layout,
    // moving 50px to the left does the same.
    document.addEventListener(
      'mousemove',
      ({ clientX }) => writeWidth(Math.ceil(startWidth + sign * (clientX - startX))),
      { signal },
    );
    document.addEventListener('mouseup', stop, { signal });
    // If the window loses the focus, the release of the button may never be reported.
    window.addEventListener('blur', stop, { signal });
  });

  const handleDoubleClick = useStableCallback(() => {
    // Has to clear the styles itself, since the effect above skips an undefined width.
    writeWidth(undefined);
    getActions().resetLeftColumnWidth();
  });

  return { handleMouseDown, handleDoubleClick };
}
