/*
 * Checks when a toast closes, what its button triggers and when its links can be clicked. Timeouts
 * are faked, so closing is measured to the millisecond: the time on screen plus 250 ms until
 * `onDismiss`. The mocks are shared by the tests, and `onDismiss` is cleared after each.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../test/page';
import Vexel, { render, type VexelNode } from '../../framework';
import { addActionHandler } from '../../global';
import Notification from './Notification';

const container = document.body.appendChild(document.createElement('div'));

const onDismiss = vi.fn();
const saveSession = vi.fn();
// Replaces the effect of the action with a mock, so the test can count how often the toast
// dispatches it.
addActionHandler('saveSession', () => saveSession());

beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));

afterEach(() => {
  vi.useRealTimers();
  render(undefined, container);
  onDismiss.mockClear();
});

async function show(duration?: number, message: VexelNode = 'Session saved') {
  render(
    <Notification
      message={message}
      duration={duration}
      action={{ action: 'saveSession', payload: {} }}
      actionText="Again"
      onDismiss={onDismiss}
    />,
    container,
  );
  await pageUpdated();
  return document.querySelector<HTMLElement>('.Notification')!;
}

test('the button of a toast acts once, even if it is pressed again while the toast closes', async () => {
  const toast = await show();
  const button = toast.querySelector('button')!;
  button.click();
  vi.advanceTimersByTime(100);
  button.click();
  expect(saveSession).toHaveBeenCalledOnce();

  // 100 ms have passed since the first click, so this reaches 249 ms, one short of the dismissal.
  // The long advance after it shows that the second click started no second one.
  vi.advanceTimersByTime(149);
  expect(onDismiss).not.toHaveBeenCalled();
  vi.advanceTimersByTime(10_000);
  expect(onDismiss).toHaveBeenCalledOnce();
});

test('a toast stays while the pointer is over it, even if it appeared under the pointer', async () => {
  const toast = await show(3000);
  // Only a move is sent, without a `mouseenter`, as when a toast appears under the pointer. It
  // stops the timer, so 10 seconds change nothing.
  toast.dispatchEvent(new MouseEvent('mousemove', { bubbles: true }));
  vi.advanceTimersByTime(10_000);
  toast.dispatchEvent(new MouseEvent('mouseleave'));
  // Leaving starts the full 3000 ms again. With the 250 ms for closing, dismissal is due at 3250
  // ms.
  vi.advanceTimersByTime(3249);
  expect(onDismiss).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(onDismiss).toHaveBeenCalledOnce();
});

test('a click that was meant for something else follows no link in a toast', async () => {
  const toast = await show(3000, <a href="#stranger">Look</a>);
  const link = toast.querySelector('a')!;
  // Asks the browser which element a pointer would hit just inside the link's corner, so the
  // result depends on the styles as well as the markup.
  const isInReach = () => {
    const { x, y } = link.getBoundingClientRect();
    return document.elementFromPoint(x + 5, y + 5) === link;
  };
  expect(isInReach()).toBe(false);
  vi.advanceTimersByTime(1000);
  await pageUpdated();
  expect(isInReach()).toBe(true);
});
