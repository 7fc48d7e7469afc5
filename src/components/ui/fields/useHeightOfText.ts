import {
  queueMutateTask,
  queueReflowTask,
  type Ref,
  useMutatePhaseEffect,
  usePersistentRef,
  useSharedResizeObserver,
} from '../../../framework';

/** Keeps a text area exactly as high as its text. */
export function useHeightOfText(ref: Ref<HTMLTextAreaElement | undefined>, value?: string) {
  const widthRef = usePersistentRef<number>();

  useMutatePhaseEffect(() => fitHeight(ref.current), [value]);

  // Lines break elsewhere when a phone is turned, and a field that was mounted hidden had none at all.
  useSharedResizeObserver(ref, ({ contentRect }) => {
    if (contentRect.width === widthRef.current) return;
    widthRef.current = contentRect.width;
    queueMutateTask(() => fitHeight(ref.current));
  });
}

/** Call it in the mutate phase. */
function fitHeight(field?: HTMLTextAreaElement) {
  if (!field) return;

  // The margin keeps the place of the collapsed field, or a dialog that is scrolled to its end would jump.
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
