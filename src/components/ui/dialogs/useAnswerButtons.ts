import { useArrowKeyFocus, useDeferredEffect, useInstanceUniqueId, usePersistentRef } from '../../../framework';
import { findTabStops } from '../focus/tabStops';

/**
 * For dialogs with a question. Returns an id for the element
 * with the question, and props for the element with the buttons.
 */
export function useAnswerButtons(isOpen: boolean) {
  const questionId = useInstanceUniqueId();
  const ref = usePersistentRef<HTMLDivElement>();
  const onKeyDown = useArrowKeyFocus(ref, isOpen, undefined, '.Button');

  // In some dialogs, the question is a choice in place of a text, which may be one with a link. Keyboard users make it
  // before they come to the buttons.
  useDeferredEffect(() => {
    const question = isOpen && document.getElementById(questionId);
    if (question && !question.querySelector('p, a')) findTabStops(question)[0]?.focus();
  }, [isOpen]);

  return { questionId, buttonsProps: { ref, role: 'group', 'aria-labelledby': questionId, onKeyDown } };
}
