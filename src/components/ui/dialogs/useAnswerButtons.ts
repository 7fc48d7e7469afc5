import { useArrowKeyFocus, useInstanceUniqueId, usePersistentRef } from '../../../framework';

/** For a dialog that asks something: the id of its question, and props for the element with the buttons that answer it. */
export function useAnswerButtons(isOpen: boolean) {
  const questionId = useInstanceUniqueId();
  const ref = usePersistentRef<HTMLDivElement>();
  const onKeyDown = useArrowKeyFocus(ref, isOpen, undefined, '.Button');
  return { questionId, buttonsProps: { ref, role: 'group', 'aria-labelledby': questionId, onKeyDown } };
}
