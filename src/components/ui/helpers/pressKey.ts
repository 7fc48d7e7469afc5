import type { ElementEvent } from '../../../framework';

export function isPressKey({ key }: KeyboardEvent) {
  return key === 'Enter' || key === ' ';
}

/**
 * Makes Enter and Space press an element that only has the role of a button. A
 * held key presses once, and lists around the element don't receive the key.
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
