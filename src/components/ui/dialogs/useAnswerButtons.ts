import { useArrowKeyFocus, useInstanceUniqueId, usePersistentRef } from '../../../framework';

/**
 * For dialogs with a question. Returns an id for the element
 * with the question, and props for the element with the buttons.
 */
export function useAnswerButtons(isOpen: boolean) {
  const questionId = useInstanceUniqueId();
  const ref = usePersistentRef<HTMLDivElement>();
  const onKeyDown = useArrowKeyFocus(ref, isOpen, undefined, '.Button');
  return { questionId, buttonsProps: { ref, role: 'group', 'aria-labelledby': questionId, onKeyDown } };
}
