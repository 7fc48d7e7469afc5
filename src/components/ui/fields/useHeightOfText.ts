import {
  queueMutateTask,
  queueReflowTask,
  type Ref,
  useMutatePhaseEffect,
  usePersistentRef,
  useSharedResizeObserver,
} from '../../../framework';

/** Keeps the height of a text area equal to the height of its text. */
export function useHeightOfText(ref: Ref<HTMLTextAreaElement | undefined>, value?: string) {
  const widthRef = usePersistentRef<number>();

  useMutatePhaseEffect(() => fitHeight(ref.current), [value]);

  // A new width changes the line breaks. A field that was mounted while hidden had no width at all.
  useSharedResizeObserver(ref, ({ contentRect }) => {
    if (contentRect.width === widthRef.current) return;
    widthRef.current = contentRect.width;
    queueMutateTask(() => fitHeight(ref.current));
  });
}

/** Must be called in the mutate phase. */
function fitHeight(field?: HTMLTextAreaElement) {
  if (!field) return;

  // To measure the text, the field is collapsed for a moment. The margin keeps
  // its room, so that a dialog that is scrolled to its end doesn't jump.
  field.style.marginBottom = field.style.height;
  field.style.height = '0';
  field.style.minHeight = '0';

  queueReflowTask(() => {
    const { scrollHeight } = field;
    return () => {
      field.style.marginBottom = '';
      field.style.minHeight = '';
      field.style.height = scrollHeight ? `${scrollHeight}px` : '';
    };
  });
}
