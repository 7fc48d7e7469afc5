/*
 * Runs layers that use `useHistoryLayer` against the browser's real history and checks which of
 * them a step back closes. `show` renders a list of names, and the `onBack` of a layer records its
 * name in `backCalls` and renders the list without it. A layer closed by `show` itself records
 * nothing, which tells the two ways of closing apart. Steps in the history finish later, so the
 * tests wait for the address or for the `index` in the history state before they go on.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../test/page';
import { renderHook } from '../../../test/renderHook';
import Vexel, { render, useHistoryLayer, watchAddress } from '../index';

type LayerProps = { name: string; isActive?: boolean; shouldBeReplaced?: boolean; hash?: string };

const backCalls: string[] = [];
let container: HTMLElement;
let openNames: string[] = [];

/**
 * The names "dialog" and "chat" carry meaning: they set `isInFront` and `isBehind`. Layers with
 * other names have neither.
 */
const Layer = ({ name, isActive = true, ...options }: LayerProps) => {
  useHistoryLayer({
    isActive,
    isInFront: name === 'dialog',
    isBehind: name === 'chat',
    ...options,
    onBack: () => {
      backCalls.push(name);
      // `openNames` is read when the handler runs, so layers opened after this render are kept.
      show(openNames.filter((openName) => openName !== name));
    },
  });
  return undefined;
};

/** Opens exactly these layers. The mark "!" after a name lets the next layer take over its history entry. */
function show(names: string[]) {
  openNames = names;
  const layers = names.map((name) => (
    <Layer key={name} name={name} hash={name} shouldBeReplaced={name.endsWith('!')} />
  ));
  render(<div vexelFastList>{layers}</div>, container);
}

const currentHash = () => window.location.hash;
const untilHashIs = (hash: string) => vi.waitFor(() => expect(currentHash()).toBe(hash));

/** Waits until the browser has reached the given position, since each step in its history takes time. */
async function settleHistory(position = openNames.length) {
  // An entry without a state counts as 0, the position with no layer open. The default expects one
  // entry per open layer, so tests that leave an unused entry behind pass a higher number.
  await vi.waitFor(() => expect((window.history.state as { index: number } | null)?.index ?? 0).toBe(position));
}

beforeEach(() => {
  backCalls.length = 0;
  container = document.body.appendChild(document.createElement('div'));
});

// The mocks go first, so that the steps back use the real history. The wait keeps late steps from
// reaching the next test, which has to begin at position 0.
afterEach(async () => {
  vi.restoreAllMocks();
  show([]);
  await settleHistory();
  container.remove();
});

test('the back button closes the newest layer, and a step forwards is undone', async () => {
  show(['list']);
  await untilHashIs('#list');
  show(['list', 'chat']);
  await untilHashIs('#chat');

  window.history.back();
  await untilHashIs('#list');
  await settleHistory();
  expect(backCalls).toEqual(['chat']);

  // The listener is added before the step. Without this wait, `settleHistory` could pass at once,
  // because the position is already 1 before the browser has moved forwards.
  const forwardStep = new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }));
  window.history.forward();
  await forwardStep;
  await settleHistory();
  expect(currentHash()).toBe('#list');
  expect(backCalls).toEqual(['chat']);
});

test('layers closed by other means leave no steps behind', async () => {
  show(['list', 'chat', 'profile']);
  await untilHashIs('#profile');

  show(['list', 'profile']);
  // Two layers are open, but the position stays at 3 because the entry of "chat" is still there.
  // The next step back has to pass it and end at "list".
  await settleHistory(3);

  window.history.back();
  await untilHashIs('#list');
  expect(backCalls).toEqual(['profile']);

  window.history.back();
  await untilHashIs('');
  expect(backCalls).toEqual(['profile', 'list']);
});

test('a dialog takes the place of the menu that opened it', async () => {
  show(['chat', 'menu!']);
  await untilHashIs('#menu!');
  const lengthWithMenu = window.history.length;

  show(['chat']);
  // The closed menu keeps its entry, so the position is 2 with one layer open. The dialog then
  // takes over that entry; one pushed on top of it would make the history longer.
  await settleHistory(2);
  show(['chat', 'dialog']);
  await untilHashIs('#dialog');
  expect(window.history.length).toBe(lengthWithMenu);

  window.history.back();
  await untilHashIs('#chat');
  expect(backCalls).toEqual(['dialog']);
});

test('a chat that opens while a dialog is open comes after it on the way back', async () => {
  show(['dialog', 'step']);
  await untilHashIs('#step');
  // "chat" opens last but is marked as behind, so it goes below the two others. The way back is
  // then "step", "dialog", "chat".
  show(['dialog', 'step', 'chat']);
  await settleHistory();

  for (const hash of ['#dialog', '#chat', '']) {
    window.history.back();
    await untilHashIs(hash);
  }
  expect(backCalls).toEqual(['step', 'dialog', 'chat']);
});

test('back after a menu that nothing has replaced closes the layer below it', async () => {
  show(['list', 'chat', 'menu!']);
  await untilHashIs('#menu!');
  show(['list', 'chat']);
  await settleHistory(3);

  // A single press has to pass both the unused entry of the menu and that of "chat", from position
  // 3 to 1.
  window.history.back();
  await untilHashIs('#list');
  expect(backCalls).toEqual(['chat']);
});

test('the address forgets a layer that closes after its menu', async () => {
  show(['list', 'chat', 'menu!']);
  await untilHashIs('#menu!');
  show(['list', 'chat']);
  await settleHistory(3);

  show(['list']);
  await untilHashIs('#list');
  expect(backCalls).toEqual([]);
});

test('a layer that opens while another one closes keeps the history right', async () => {
  show(['first']);
  await untilHashIs('#first');
  // Nothing is awaited between these two calls, so "second" opens while the step back for "first"
  // may still be under way.
  show([]);
  show(['second']);
  await untilHashIs('#second');
  await settleHistory();

  window.history.back();
  await untilHashIs('');
  expect(backCalls).toEqual(['second']);
});

test('a step back that crosses with a layer that is opening closes only that', async () => {
  show(['list']);
  await untilHashIs('#list');
  // The mock starts a step back just before the entry is pushed. Since `back` only takes effect
  // later, the push happens while that step is pending. The real method is restored first and
  // receives the same arguments.
  const pushState = vi.spyOn(window.history, 'pushState').mockImplementationOnce((...entry) => {
    window.history.back();
    pushState.mockRestore();
    window.history.pushState(...entry);
  });
  show(['list', 'chat']);
  await vi.waitFor(() => expect(backCalls).toEqual(['chat']));
  await settleHistory();
  expect(currentHash()).toBe('#list');
});

test('a layer that closes together with the page takes no step back, unless the page stays open', async () => {
  show(['call']);
  await untilHashIs('#call');
  // With timeouts held back, the time after `beforeunload` lasts until `runAllTimers`. Only then
  // may the step back for the closed layer be made. The spy still calls the real `go`, so the
  // address can change.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const go = vi.spyOn(window.history, 'go');
  window.dispatchEvent(new Event('beforeunload'));
  show([]);
  await pageUpdated();
  expect(go).not.toHaveBeenCalled();

  vi.runAllTimers();
  vi.useRealTimers();
  await untilHashIs('');
  expect(backCalls).toEqual([]);
});

test('an address that the user enters opens its layer above the others, and the page restores its own address', async () => {
  const stopWatching = watchAddress((hash) => {
    if (hash === 'step') show([...openNames, hash]);
  });
  show(['list']);
  await untilHashIs('#list');
  // Assigning the hash makes the browser add an entry without a state. The watcher doesn't know
  // "nothing", so the address returns to that of "list"; "step" opens a layer, and the position
  // becomes 2.
  for (const [entered, shown] of [
    ['#nothing', '#list'],
    ['#step', '#step'],
  ]) {
    window.location.hash = entered;
    await untilHashIs(shown);
    await settleHistory();
  }
  stopWatching();

  window.history.back();
  await untilHashIs('#list');
  expect(backCalls).toEqual(['step']);
});

test('the back button calls the handler of the latest render', async () => {
  // This layer isn't in `openNames`, so the position is passed explicitly. Its handlers only
  // record the call and close nothing, which is why the hook is unmounted at the end.
  const hook = renderHook(useHistoryLayer, { isActive: true, onBack: () => backCalls.push('old') });
  await settleHistory(1);
  hook.rerender({ isActive: true, onBack: () => backCalls.push('new') });

  window.history.back();
  await vi.waitFor(() => expect(backCalls).toEqual(['new']));
  hook.unmount();
});

test.each<[string, fullLength?: number, above?: string]>([
  [''],
  [', also in a tab with a long history', 50],
  [', also when something was open above it', undefined, 'dialog'],
])('one step back is enough where a page in a frame has left steps of its own%s', async (_, fullLength, above) => {
  // With the length fixed at one value, it can't show how many steps the frame has added.
  if (fullLength) vi.spyOn(window.history, 'length', 'get').mockReturnValue(fullLength);
  show(['chat', 'page']);
  await untilHashIs('#page');
  const frame = document.body.appendChild(document.createElement('iframe'));
  const isLoaded = new Promise((resolve) => frame.addEventListener('load', resolve));
  frame.srcdoc = 'A shop';
  await isLoaded;
  // These steps join the history of the tab, but the page's own state doesn't change, so its
  // `index` stays at 2.
  for (const step of [1, 2, 3]) frame.contentWindow!.history.pushState(step, '');
  // Here another layer adds its entry after the steps of the frame and is closed again before the
  // frame goes.
  if (above) {
    show(['chat', 'page', above]);
    await settleHistory();
    show(['chat', 'page']);
    await settleHistory();
  }

  frame.remove();
  // Closing "page" has to get past the three steps of the frame as well. If any were left, the
  // single step back below wouldn't empty the address.
  show(['chat']);
  await settleHistory();
  expect(backCalls).toEqual([]);
  window.history.back();
  await untilHashIs('');
  expect(backCalls).toEqual(['chat']);
});
