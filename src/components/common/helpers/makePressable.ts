import type { ElementEvent } from '../../../framework';
import type { NoneToVoid } from '../../../shared/schedulers';
import { makePressKeyHandler } from '../../ui/helpers/pressKey';

/** Props that make any element a button, for the keyboard and screen readers as well. Nothing without a handler. */
export function makePressable(onPress?: (event: MouseEvent | KeyboardEvent) => void) {
  return onPress && { role: 'button', tabIndex: 0, onClick: onPress, onKeyDown: makePressKeyHandler(onPress) };
}

/** The same for words in a text: whoever draws the pointer over them wants to select some, and does not press them. */
export function makeWordsPressable(onPress?: NoneToVoid) {
  return (
    onPress && {
      ...makePressable(onPress),
      onClick({ currentTarget }: ElementEvent<Element>) {
        const selection = document.getSelection();
        if (!selection || selection.isCollapsed || !selection.containsNode(currentTarget, true)) onPress();
      },
    }
  );
}
