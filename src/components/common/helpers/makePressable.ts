import type { ElementEvent } from '../../../framework';
import type { NoneToVoid } from '../../../shared/schedulers';
import { makePressKeyHandler } from '../../ui/helpers/pressKey';

/**
 * Returns the props that make an element a button, also for the keyboard and screen readers. Undefined without a
 * handler.
 */
export function makePressable(onPress?: (event: MouseEvent | KeyboardEvent) => void) {
  return onPress && { role: 'button', tabIndex: 0, onClick: onPress, onKeyDown: makePressKeyHandler(onPress) };
}

/** Like `makePressable`, but for elements with text: selecting a part of the text doesn't count as a press. */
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
