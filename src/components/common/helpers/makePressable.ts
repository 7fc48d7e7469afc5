import { makePressKeyHandler } from '../../ui/helpers/pressKey';

/** Props that make any element a button, for the keyboard and screen readers as well. Nothing without a handler. */
export function makePressable(onPress?: (event: MouseEvent | KeyboardEvent) => void) {
  return onPress && { role: 'button', tabIndex: 0, onClick: onPress, onKeyDown: makePressKeyHandler(onPress) };
}
