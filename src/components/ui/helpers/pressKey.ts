import type { ElementEvent } from '../../../framework';

export function isPressKey({ key }: KeyboardEvent) {
  return key === 'Enter' || key === ' ';
}

/**
 * Lets Enter and Space press what is a button by its role only. A key that is held down presses once, and no list
 * around the element takes the same key as well.
 */
export function makePressKeyHandler(press: (event: KeyboardEvent) => void) {
  return (event: ElementEvent<Element, KeyboardEvent>) => {
    const isShortcut = event.ctrlKey || event.metaKey || event.altKey || event.shiftKey;
    if (!isPressKey(event) || isShortcut || event.target !== event.currentTarget) return;

    event.preventDefault();
    event.stopPropagation();
    if (!event.repeat) press(event);
  };
}
