/*
 * Checks in a real browser how `OutsidePage` handles messages and focus, and which addresses
 * `toOutsideAddress` accepts. The tests with a page mount it through `showPage` into one shared
 * container, then move the focus with real keys, clicks or a message to the page. The mocks for
 * events and removal are shared as well, so they are cleared after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeGlobal } from '../../../../test/makers';
import { pageUpdated } from '../../../../test/page';
import { toOutsideAddress } from '../../../app/links/toOutsideAddress';
import Vexel, { isWindowUnfocused, render } from '../../../framework';
import { setGlobal } from '../../../global';
import { trapFocus } from '../../ui/focus/dialogFocus';
import OutsidePage from './OutsidePage';
import '../../../actions/ui/toastsAndDialogs';

/**
 * Attached to the document, because a frame only loads and elements only take the focus there.
 */
const container = document.body.appendChild(document.createElement('div'));
const onEvent = vi.fn();
const onRemove = vi.fn();

// Unmounting also runs the cleanup of `OutsidePage`, so its window listeners don't react to the
// next test.
afterEach(() => {
  render(undefined, container);
  onEvent.mockClear();
  onRemove.mockClear();
});

/** A page that takes the focus when it receives a message. */
const PAGE = 'data:text/html,<input><script>onmessage = () => document.querySelector("input").focus()</script>';

/**
 * Resolves with the frame after its page has loaded. Before that, the script in the page may not
 * listen yet, and a posted message would be lost.
 */
async function showPage() {
  const onLoad = vi.fn();
  setGlobal(makeGlobal());
  // The component doesn't check `url` itself, so a `data:` page works here, though
  // `toOutsideAddress` refuses such addresses.
  render(
    <div role="dialog">
      <button type="button">Close</button>
      <OutsidePage
        url={PAGE}
        title="Shop"
        sandbox="allow-scripts allow-same-origin"
        allow=""
        onEvent={onEvent}
        onLoad={onLoad}
        onRemove={onRemove}
      />
    </div>,
    container,
  );
  await expect.poll(() => onLoad.mock.calls.length).toBe(1);
  await pageUpdated();
  return container.querySelector('iframe')!;
}

test('only messages from the page in the frame are handled, and only in the expected format', async () => {
  const frame = await showPage();
  // Building the event by hand lets a test choose any `source`, including none.
  const say = (data: unknown, source: MessageEventSource | null) =>
    window.dispatchEvent(new MessageEvent('message', { data, source }));

  // The text is valid, so the first two calls can only be refused for their sender. Null matters
  // because a detached frame has a null `contentWindow` too.
  const text = '{"eventType":"web_app_close"}';
  say(text, window);
  say(text, null);
  // Here the sender is right but the data isn't: an object instead of text, JSON null, broken
  // JSON, and a type that isn't a string.
  for (const data of [{ eventType: 'web_app_close' }, 'null', '{', '{"eventType":1}']) say(data, frame.contentWindow);
  expect(onEvent).not.toHaveBeenCalled();
  say(text, frame.contentWindow);
  expect(onEvent).toHaveBeenCalledExactlyOnceWith({ eventType: 'web_app_close' });
});

test('the window stays active while the page in the frame has the focus, and after it was removed', async () => {
  const frame = await showPage();
  container.querySelector('button')!.focus();
  const release = trapFocus(container);
  // The listener has to exist before the key is pressed, or the blur could pass unnoticed.
  const isBlurred = new Promise((resolve) => window.addEventListener('blur', resolve, { once: true }));
  await userEvent.keyboard('{Tab}');
  await isBlurred;
  release();
  expect(document.activeElement).toBe(frame);
  expect(isWindowUnfocused()).toBe(false);

  render(undefined, container);
  await expect.poll(() => document.hasFocus()).toBe(true);
  expect(isWindowUnfocused()).toBe(false);
});

// The last two columns tell whether the element lies in a layer above the page, and whether the
// page is removed. In the second case the button has the focus, but the field next to it is enough
// for a removal. With only a button, the page stays and just loses the focus.
test.each([
  ['a field beside it', '<input>', false, true],
  ['a field in a dialog above it', '<button>Next</button><input>', true, true],
  ['a question above it', '<button>No</button>', true, false],
])('a page that takes the focus from %s does not keep it', async (_, content, isAbove, isRemoved) => {
  const frame = await showPage();
  const other = document.body.appendChild(document.createElement('div'));
  other.innerHTML = content;
  const release = isAbove ? trapFocus(other) : undefined;
  const control = other.firstElementChild as HTMLElement;
  await userEvent.click(control);
  const isBlurred = new Promise((resolve) => window.addEventListener('blur', resolve, { once: true }));
  frame.contentWindow!.postMessage('', '*');
  await isBlurred;
  // Polled, because above a mere question the focus is only given back after `CLOSING_MS`.
  await expect.poll(() => document.activeElement).toBe(control);
  expect(document.hasFocus()).toBe(true);
  expect(onRemove).toHaveBeenCalledTimes(isRemoved ? 1 : 0);
  expect(frame.isConnected).toBe(!isRemoved);
  release?.();
  other.remove();
});

test('a page keeps the focus that it takes when its question has been answered', async () => {
  const frame = await showPage();
  const question = document.body.appendChild(document.createElement('button'));
  const release = trapFocus(question);
  question.focus();
  // Faked before the page takes the focus, so that the delayed return of the focus is held until
  // the question has been released.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const isBlurred = new Promise((resolve) => window.addEventListener('blur', resolve, { once: true }));
  frame.contentWindow!.postMessage('', '*');
  await isBlurred;
  release();
  // Well beyond the 100 ms of `CLOSING_MS`. By then the frame isn't covered any more, so
  // `returnFocus` leaves the focus where it is.
  vi.advanceTimersByTime(1000);
  vi.useRealTimers();
  expect(document.activeElement).toBe(frame);
  question.remove();
});

test('a page that the user clicks after writing elsewhere stays, even if the pointer rests on it', async () => {
  const frame = await showPage();
  const field = document.body.appendChild(document.createElement('input'));
  // In the second round the pointer already rests on the frame from the first, which is the case
  // where a key makes the frame ignore the pointer.
  for (const text of ['a', 'b']) {
    field.focus();
    await userEvent.keyboard(text);
    // The first press only tells that the pointer is there.
    await expect
      .poll(async () => {
        await userEvent.click(frame, { force: true });
        return document.activeElement;
      })
      .toBe(frame);
  }
  await pageUpdated();
  expect(frame.isConnected).toBe(true);
  field.remove();
});

// Only http and https addresses of another origin pass. The `blob:` case is refused although its
// inner address is https, and relative, empty or absent addresses are refused as well.
test.each([
  ['https://pay.example.org/form?id=1', true],
  ['http://127.0.0.1:1/', true],
  [`${window.location.origin}/download/invoice.html`, false],
  ['javascript:alert(1)', false],
  ['data:text/html,hello', false],
  ['blob:https://pay.example.org/1', false],
  ['/pay', false],
  ['', false],
  [undefined, false],
])('%s may be shown in a frame: %s', (url, isAllowed) => {
  expect(Boolean(toOutsideAddress(url))).toBe(isAllowed);
});
