/*
 * Checks how `Button` and `FloatingActionButton` turn raw mouse and key events into handler calls.
 * The tests render into one shared container and dispatch DOM events themselves, so they choose
 * exactly which event of a press arrives. Timeouts are faked before each test, and afterwards the
 * container is emptied. The expectations for a press on mouse down hold in a browser without a
 * coarse pointer, because `Button` waits for the click otherwise.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../test/page';
import Vexel, { render } from '../../framework';
import Button, { type ButtonProps } from './Button';
import FloatingActionButton from './FloatingActionButton';
import { pressControl } from './helpers/pressFocusedControl';

const container = document.body.appendChild(document.createElement('div'));

// Pressed controls lose their pressed look after a short time, which the tests control.
beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));

afterEach(() => {
  vi.useRealTimers();
  render(undefined, container);
});

/**
 * Renders a button with a fresh mock and returns functions that fire events at it. `props` come
 * after `onClick` and could replace it.
 */
function renderButton(props: ButtonProps) {
  const onClick = vi.fn();
  render(
    <Button onClick={onClick} {...props}>
      Send
    </Button>,
    container,
  );
  const element = container.querySelector<HTMLElement>('.Button')!;

  function fire(event: Event) {
    // `dispatchEvent` returns false if a handler called `preventDefault`, so `wasAllowed` tells
    // whether the browser's own response remains. `calls` is the total since rendering, not the
    // count for this event.
    const wasAllowed = element.dispatchEvent(event);
    return { calls: onClick.mock.calls.length, wasAllowed };
  }

  return {
    element,
    press: (button = 0) => fire(new MouseEvent('mousedown', { button, bubbles: true, cancelable: true })),
    click: () => fire(new MouseEvent('click', { bubbles: true, cancelable: true })),
    pressKey: (key: string, repeat = false) =>
      fire(new KeyboardEvent('keydown', { key, repeat, bubbles: true, cancelable: true })),
  };
}

// The click after the press leaves the total at 1, because the press has already acted on mouse
// down. The class is still there at the end, as the faked timeout that removes it is not advanced.
test('a mouse fires a button as it goes down, and only its main button does', async () => {
  const { press, click, element } = renderButton({ ripple: true });
  expect(press(2)).toEqual({ calls: 0, wasAllowed: false });
  expect(press()).toEqual({ calls: 1, wasAllowed: false });
  expect(click().calls).toBe(1);
  await pageUpdated();
  expect(element.classList).toContain('clicked');
});

// The totals run 1, 1, 2, 2: the repeated Enter adds nothing, Space adds one, and the letter is
// ignored with its default left intact.
test('Enter and Space press a button once, however long they are held', () => {
  const { pressKey } = renderButton({});
  expect(pressKey('Enter')).toEqual({ calls: 1, wasAllowed: false });
  expect(pressKey('Enter', true).calls).toBe(1);
  expect(pressKey(' ').calls).toBe(2);
  expect(pressKey('a')).toEqual({ calls: 2, wasAllowed: true });
});

// The default of the key must stay allowed here, because the browser makes the click from it. A
// dispatched key event produces no click, so the test sends one itself.
test('a dangerous button only acts after the whole click, also when the click comes from a key', () => {
  const { press, pressKey, click } = renderButton({ color: 'danger' });
  press();
  expect(pressKey('Enter')).toEqual({ calls: 0, wasAllowed: true });
  expect(click().calls).toBe(1);
});

// One mock listens to both events on the outer element, so a leak of either would fail the test.
test('elements around a button receive neither its press nor the click that follows', () => {
  const onOuterPress = vi.fn();
  render(
    <div onMouseDown={onOuterPress} onClick={onOuterPress}>
      <Button shouldStopPropagation />
    </div>,
    container,
  );
  pressControl(container.querySelector('button')!);
  expect(onOuterPress).not.toHaveBeenCalled();
});

// Each call renders with a new mock, so each total starts from 0.
test('a disabled or loading button does nothing unless it allows disabled clicks', () => {
  expect(renderButton({ disabled: true }).press().calls).toBe(0);
  expect(renderButton({ isLoading: true }).pressKey('Enter').calls).toBe(0);
  expect(renderButton({ disabled: true, allowDisabledClick: true }).press().calls).toBe(1);
});

test('a double click on a floating button does not press the next one that appears in its place', () => {
  const [next, create] = [vi.fn(), vi.fn()];
  const show = (onClick: () => void) =>
    render(
      <FloatingActionButton isShown onClick={onClick}>
        Next
      </FloatingActionButton>,
      container,
    );
  // `detail` is the number of clicks in quick succession, so 2 is the second press of a double
  // click.
  const press = (detail: number) =>
    container.querySelector('button')!.dispatchEvent(new MouseEvent('mousedown', { detail, bubbles: true }));

  show(next);
  press(1);
  show(create);
  press(2);
  expect([next.mock.calls.length, create.mock.calls.length]).toEqual([1, 0]);
  press(1);
  expect(create).toHaveBeenCalledOnce();
});

// The two main presses leave a wave each, and the press with button 2 leaves none. While timers
// are faked, `vi.waitFor` advances them between its checks, so the waves get to end.
test('waves spread from the points where a control was pressed, and disappear together', async () => {
  const { element } = renderButton({ ripple: true });
  const ripples = element.querySelector('.ripple-container')!;
  const pressAt = (clientX: number, button = 0) =>
    ripples.dispatchEvent(new MouseEvent('mousedown', { clientX, button, bubbles: true }));

  pressAt(10);
  pressAt(20);
  pressAt(30, 2);
  await pageUpdated();
  expect(ripples.childElementCount).toBe(2);
  await vi.waitFor(() => expect(ripples.childElementCount).toBe(0));
});
