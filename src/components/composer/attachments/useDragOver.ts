/*
 * Tracks whether something is dragged over an element and hands the data of a drop to the caller.
 * Enter, over, leave and drop events all cancel the shared timer, so the dragged-over state ends
 * only at a drop or when no such event follows a leave for 150 ms.
 */
import { usePersistentRef, useStableCallback, useState } from '../../../framework';

const LEAVE_DELAY_MS = 150;

/** Lets users drop files on an element. Moving the pointer between its child elements doesn't count as leaving it. */
export function useDragOver(onDrop: (transfer: DataTransfer) => void) {
  const [isDraggedOver, setIsDraggedOver] = useState(false);
  const timerRef = usePersistentRef<ReturnType<typeof setTimeout>>();

  const stay = useStableCallback((event: DragEvent) => {
    // Without this, the browser wouldn't accept the element as a drop target.
    event.preventDefault();
    clearTimeout(timerRef.current);
    setIsDraggedOver(true);
  });
  const leave = useStableCallback((event: DragEvent & { readonly currentTarget: HTMLElement }) => {
    clearTimeout(timerRef.current);
    // With a null relatedTarget, contains returns false, so the timer starts and a following
    // dragover can still cancel it.
    if (event.currentTarget.contains(event.relatedTarget as Node | null)) return;
    timerRef.current = setTimeout(() => setIsDraggedOver(false), LEAVE_DELAY_MS);
  });
  const drop = useStableCallback((event: DragEvent) => {
    event.preventDefault();
    clearTimeout(timerRef.current);
    setIsDraggedOver(false);
    if (event.dataTransfer) onDrop(event.dataTransfer);
  });

  return { isDraggedOver, dragHandlers: { onDragEnter: stay, onDragOver: stay, onDragLeave: leave, onDrop: drop } };
}
