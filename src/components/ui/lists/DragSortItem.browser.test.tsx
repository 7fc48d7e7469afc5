/*
 * Drives a single row with synthetic pointer and key events and checks what it reports through
 * `onDrag` and `onDragEnd`. Both tests share one container and the same mocks, so the row is
 * removed and the calls are cleared after each. The first test waits for the page after every
 * event, while the second sends its keys without a pause.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../../test/page';
import Vexel, { render } from '../../../framework';
import DragSortItem from './DragSortItem';

const container = document.body.appendChild(document.createElement('div'));
const onDrag = vi.fn();
const onDragEnd = vi.fn();

afterEach(() => {
  render(undefined, container);
  vi.clearAllMocks();
});

async function show(isDisabled = false) {
  render(
    <DragSortItem id="work" isDisabled={isDisabled} onDrag={onDrag} onDragEnd={onDragEnd}>
      Work
    </DragSortItem>,
    container,
  );
  await pageUpdated();
}

const getKnob = () => container.querySelector<HTMLElement>('.draggable-knob');
const isDragging = () => container.firstElementChild!.classList.contains('dragging');

async function point(type: string, clientY: number) {
  // The row listens for moves and releases on `window`, and only the press starts at the handle.
  (type === 'pointerdown' ? getKnob()! : window).dispatchEvent(new PointerEvent(type, { clientY, bubbles: true }));
  await pageUpdated();
}

test('a row follows the pointer until it is released or disabled', async () => {
  await show();
  await point('pointerdown', 10);
  await point('pointermove', 50);
  // The distance counts from the press: 50 - 10 = 40.
  expect(onDrag).toHaveBeenCalledExactlyOnceWith({ x: 0, y: 40 }, 'work');
  expect(isDragging()).toBe(true);
  await point('pointerup', 50);
  expect(onDragEnd).toHaveBeenCalledOnce();
  expect(isDragging()).toBe(false);

  await point('pointerdown', 10);
  await show(true);
  await point('pointerup', 10);
  // Disabling the row ends the second drag without a drop, so the count is still the one from the
  // first release.
  expect(onDragEnd).toHaveBeenCalledOnce();
  expect(isDragging()).toBe(false);
  expect(getKnob()).toBeNull();
});

test('a key moves the row even if it is released before the row renders again', async () => {
  await show();
  const press = (type: string) => getKnob()!.dispatchEvent(new KeyboardEvent(type, { key: 'ArrowUp', bubbles: true }));
  const height = (container.firstElementChild as HTMLElement).offsetHeight;
  // Each press adds one row height to the move so far, which gives -height and then -2 * height.
  press('keydown');
  press('keydown');
  press('keyup');
  expect(onDragEnd).toHaveBeenCalledExactlyOnceWith({ x: 0, y: -2 * height }, 'work');

  await pageUpdated();
  expect(isDragging()).toBe(false);
});
