/*
 * Keeps the choice of visible datasets in the buttons themselves, in `ariaPressed`, and reports it
 * as a whole after each change by the user. A click goes through `toggle` and a long press through
 * `showAlone`; both leave at least one dataset on. `redraw` replaces the buttons for other
 * datasets and `setFilter` sets them from outside, and neither of them reports anything.
 */
import { colorElement } from '../drawing/skins';
import type { ChartDataset } from '../model/chartData';
import type { DatasetFilter } from '../model/chartState';
import { addElement, toggleState } from './elements';
import './toggles.scss';

const LONG_PRESS_MS = 500;
const FADE_MS = 500;

export type Toggles = ReturnType<typeof addToggles>;

/** A button for each dataset that shows or hides it; a long press shows it alone. */
export function addToggles(parent: HTMLElement, datasets: ChartDataset[], onChange: (filter: DatasetFilter) => void) {
  const element = addElement(parent, 'div', 'toggles');
  let buttons: HTMLButtonElement[] = [];

  const isChecked = (button: HTMLButtonElement) => button.ariaPressed === 'true';

  function check(button: HTMLButtonElement, value: boolean) {
    button.ariaPressed = String(value);
    toggleState(button, 'checked', value);
  }

  function report() {
    onChange(Object.fromEntries(buttons.map((button) => [button.value, isChecked(button)])));
  }

  function isOnlyChecked(button: HTMLButtonElement) {
    // True when this button is on and all others are off.
    return buttons.every((other) => isChecked(other) === (other === button));
  }

  function toggle(button: HTMLButtonElement) {
    // Switching off the last dataset would leave an empty chart, so the button shakes instead and
    // nothing is reported.
    if (isOnlyChecked(button)) {
      toggleState(button, 'shake', true);
      return;
    }
    check(button, !isChecked(button));
    report();
  }

  function showAlone(button: HTMLButtonElement) {
    const isAlone = isOnlyChecked(button);
    // Of A, B and C, a long press on A leaves only A on. If A is already alone, the same press
    // does the reverse: B and C go on and A goes off.
    for (const other of buttons) check(other, (other === button) !== isAlone);
    report();
  }

  function addButton(group: HTMLElement, { key, name, color }: ChartDataset) {
    const button = addElement(group, 'button', 'toggle');
    addElement(button, 'span', 'toggle-mark').ariaHidden = 'true';
    addElement(button, 'span', 'toggle-text', name);
    button.type = 'button';
    button.value = key;
    colorElement(button, color);
    check(button, true);

    let longPress: ReturnType<typeof setTimeout> | undefined;
    let wasLongPress = false;
    const release = () => clearTimeout(longPress);
    button.addEventListener('pointerdown', () => {
      // A long press that ended outside the button brings no click, so its flag has to be cleared
      // before the next press.
      wasLongPress = false;
      release();
      longPress = setTimeout(() => {
        wasLongPress = true;
        showAlone(button);
      }, LONG_PRESS_MS);
    });
    // Letting go, leaving the button or a scroll that takes over the touch ends the wait for a
    // long press.
    for (const type of ['pointerup', 'pointerleave', 'pointercancel']) button.addEventListener(type, release);
    // On touch screens, holding a finger down would otherwise open the browser's menu.
    button.addEventListener('contextmenu', (event) => event.preventDefault());
    // With the class gone, the next attempt can start the animation again.
    button.addEventListener('animationend', () => toggleState(button, 'shake', false));
    button.addEventListener('click', () => {
      // The end of a long press also fires a click, which has to be ignored.
      if (wasLongPress) wasLongPress = false;
      else toggle(button);
    });
    return button;
  }

  function redraw(newDatasets: ChartDataset[]) {
    for (const old of element.children) {
      toggleState(old, 'transparent', true);
      // Buttons that are fading out must not take clicks or focus any more.
      (old as HTMLElement).inert = true;
      setTimeout(() => old.remove(), FADE_MS);
    }
    // Emptied before the check below, so that `setFilter` does not touch removed buttons. A single
    // dataset gets none, as it could not be switched off.
    buttons = [];
    if (newDatasets.length < 2) return;

    const group = addElement(element, 'div', 'toggle-group');
    buttons = newDatasets.map((dataset) => addButton(group, dataset));
  }

  redraw(datasets);
  return {
    redraw,
    /** Sets the buttons without calling the listener. */
    setFilter(filter: DatasetFilter) {
      for (const button of buttons) check(button, filter[button.value]);
    },
  };
}
