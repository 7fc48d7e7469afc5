import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { pageUpdated } from '../../../../test/page';
import { toOutsideAddress } from '../../../app/links/toOutsideAddress';
import Vexel, { isWindowUnfocused, render } from '../../../framework';
import { trapFocus } from '../../ui/dialogs/trapFocus';
import OutsidePage from './OutsidePage';

const container = document.body.appendChild(document.createElement('div'));
const onEvent = vi.fn();

afterEach(() => {
  render(undefined, container);
  onEvent.mockClear();
});

async function showPage() {
  const onLoad = vi.fn();
  render(
    <div>
      <button type="button">Close</button>
      <OutsidePage
        url="data:text/html,A shop"
        title="Shop"
        sandbox="allow-scripts allow-same-origin"
        allow=""
        onEvent={onEvent}
        onLoad={onLoad}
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
  const say = (data: unknown, source: MessageEventSource | null) =>
    window.dispatchEvent(new MessageEvent('message', { data, source }));

  const text = '{"eventType":"web_app_close"}';
  say(text, window);
  say(text, null);
  for (const data of [{ eventType: 'web_app_close' }, 'null', '{', '{"eventType":1}']) say(data, frame.contentWindow);
  expect(onEvent).not.toHaveBeenCalled();
  say(text, frame.contentWindow);
  expect(onEvent).toHaveBeenCalledExactlyOnceWith({ eventType: 'web_app_close' });
});

test('the window stays active while the page in the frame has the focus, and after it was removed', async () => {
  const frame = await showPage();
  container.querySelector('button')!.focus();
  const release = trapFocus(container);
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
