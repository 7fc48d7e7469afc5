/*
 * Each test mounts a hook with `renderHook`, drives it through `rerender`, signals or DOM events,
 * and waits with `pageUpdated` or `vi.waitFor` before it reads `result`, the latest return value,
 * or `renders`, the list of them. Checks right after a `rerender` look at the first answer of the
 * hook, and checks after the wait look at what its effects made of it. The touch pointer is mocked
 * for all tests here, while fake timers are switched on inside single tests. Each test unmounts
 * its hooks, and some then check that nothing is still listening.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../test/page';
import { range } from '../../../test/range';
import { renderHook } from '../../../test/renderHook';
import { makeCallbackSet } from '../../shared/callbackSet';
import { LoadMoreDirection } from '../../shared/enums';
import {
  configureFramework,
  makeBundleModuleHook,
  makeSignal,
  startHeavyAnimation,
  useContextMenuTrigger,
  useGetterState,
  useImmediateEffect,
  useIntersectionPool,
  useKeyboardShortcuts,
  useLingeringValue,
  useListSliceLoader,
  useMenuPlacement,
  useOpenClassNames,
  useOpenCloseTransition,
  useTranslateFunction,
} from '../index';

// `useContextMenuTrigger` adds its touch listeners only with a coarse pointer, so the long tap
// test needs this flag. The rest of the module stays real.
vi.mock(import('../page/environment'), async (importOriginal) => ({
  ...(await importOriginal()),
  HAS_COARSE_POINTER: true,
}));

// Tests that fake the timers don't restore them. Doing it here also covers a test that fails
// halfway.
afterEach(() => {
  vi.useRealTimers();
});

test('content fades in one render after it appears and stays until it has faded out', async () => {
  const onCloseEnd = vi.fn();
  const hook = renderHook(
    (isOpen: boolean) => useOpenCloseTransition(isOpen, onCloseEnd, false, 'fast', false, 100),
    false,
  );
  await pageUpdated();
  expect(hook.result.shouldRender).toBe(false);
  expect(onCloseEnd).not.toHaveBeenCalled();

  hook.rerender(true);
  // The first render after opening still carries `not-open`, which gives the CSS transition a
  // state to start from. The next render switches to `open`.
  expect(hook.result.transitionClassNames).toBe('opacity-transition fast not-open shown');
  await pageUpdated();
  expect(hook.result.transitionClassNames).toBe('opacity-transition fast open shown');

  hook.rerender(false);
  expect(hook.result.transitionClassNames).toBe('opacity-transition fast not-open shown closing');
  // The content must stay rendered until the close callback has run. Only after that may
  // `shouldRender` become false.
  await vi.waitFor(() => expect(onCloseEnd).toHaveBeenCalledOnce());
  await pageUpdated();
  expect(hook.result).toMatchObject({ shouldRender: false, isClosing: false });
  hook.unmount();
});

test('a picture that is there at the mount does not fade in, a later one does', async () => {
  const present = renderHook(useOpenClassNames, 'url');
  // The very first render counts here. Reading `result` would also accept a picture that began as
  // `not-open` and was opened by a later render.
  expect(present.renders[0]).toBe('opacity-transition slow open shown');
  present.unmount();

  const late = renderHook((url?: string) => useOpenClassNames(url), undefined);
  late.rerender('url');
  expect(late.result).toBe('opacity-transition slow not-open shown');
  await pageUpdated();
  expect(late.result).toBe('opacity-transition slow open shown');
  late.unmount();
});

test('a list window grows along the known ids and asks for more behind them', async () => {
  const loadMore = vi.fn();
  const hook = renderHook((listIds: number[]) => useListSliceLoader(loadMore, listIds), range(0, 99));
  const getMore = async (direction: LoadMoreDirection) => {
    // The loader is read from `result` at each call, since a render may have replaced it.
    hook.result[1]!({ direction });
    await pageUpdated();
    return hook.result[0];
  };

  // The window starts with 30 ids and grows by 30 to at most 60. After that it slides by 30: from
  // 0–59 to 30–89, then to 60–119, of which only 60–99 exist so far.
  expect(hook.result[0]).toEqual(range(0, 29));
  expect(await getMore(LoadMoreDirection.Backwards)).toEqual(range(0, 59));

  // A change of the list must not remove the entries that the user has scrolled to.
  hook.rerender([99, ...range(0, 98)]);
  // The window keeps its 60 places when an entry jumps to the front: 99 comes in at the start and
  // 59 drops out at the end.
  expect(hook.result[0]).toEqual([99, ...range(0, 58)]);
  hook.rerender(range(0, 99));
  expect(hook.result[0]).toEqual(range(0, 59));

  expect(await getMore(LoadMoreDirection.Backwards)).toEqual(range(30, 89));
  expect(loadMore).not.toHaveBeenCalled();
  expect(await getMore(LoadMoreDirection.Backwards)).toEqual(range(60, 99));
  // Only the last step ran past the known ids. It asks for entries behind 89, the last id of the
  // window before that step.
  expect(loadMore).toHaveBeenCalledExactlyOnceWith({ offsetId: 89 });

  hook.rerender(range(0, 149));
  // The window had only 40 of its 60 ids, 60 to 99. The longer list fills it up to 119 without
  // moving its start.
  expect(hook.result[0]).toEqual(range(60, 119));
  expect(await getMore(LoadMoreDirection.Forwards)).toEqual(range(30, 89));

  // After a visit to the end of the list and a step back, new entries don't move the window.
  for (let i = 0; i < 3; i++) await getMore(LoadMoreDirection.Backwards);
  expect(await getMore(LoadMoreDirection.Forwards)).toEqual(range(60, 119));
  hook.rerender(range(0, 159));
  expect(hook.result[0]).toEqual(range(60, 119));
  // Removing the middle entry doesn't move the window to the start of the list either.
  hook.rerender(range(0, 159).filter((id) => id !== 90));
  // Id 90 stands at index 30 of the 60 ids from 60 to 119. The window must find its place again
  // although this entry is gone.
  expect(hook.result[0]![0]).toBe(60);
  hook.unmount();
});

test('entries of an intersection pool wait for a heavy animation to end', async () => {
  const root = document.body.appendChild(document.createElement('div'));
  // The spacer of 300 px keeps the paragraph below the visible 100 px until the root is scrolled.
  root.style.cssText = 'height: 100px; overflow: auto';
  root.innerHTML = '<div style="height: 300px"></div><p style="height: 50px"></p>';
  const target = root.querySelector('p')!;

  const log: string[] = [];
  const hook = renderHook(
    () => useIntersectionPool({ rootRef: { current: root } }, (entries) => log.push(`root ${entries.length}`)),
    undefined,
  );
  await pageUpdated();
  // The callback given to `observe` gets the entry of its own target, and the one given to the
  // hook gets the whole batch afterwards. `splice(0)` empties the log, so that the next check sees
  // new lines only.
  const stopObserving = hook.result.observe(target, ({ isIntersecting }) => log.push(`target ${isIntersecting}`));
  await vi.waitFor(() => expect(log.splice(0)).toEqual(['target false', 'root 1']));

  const endAnimation = startHeavyAnimation(60_000);
  root.scrollTop = 300;
  await pageUpdated();
  // The paragraph is in view by now, but its entry is held back until `endAnimation` runs.
  expect(log).toEqual([]);
  endAnimation();
  await vi.waitFor(() => expect(log.splice(0)).toEqual(['target true', 'root 1']));

  stopObserving();
  root.scrollTop = 0;
  await pageUpdated();
  expect(log).toEqual([]);
  hook.unmount();
  root.remove();
});

test('a long tap opens a menu and its end does nothing else; a moving finger opens none', async () => {
  const row = document.body.appendChild(document.createElement('div'));
  const onTouchEnd = vi.fn();
  document.body.addEventListener('touchend', onTouchEnd);
  const hook = renderHook(() => useContextMenuTrigger({ current: row }), undefined);
  await pageUpdated();
  // Only these two timer functions are faked, and only after the mount has settled. Animation
  // frames and promises stay real, so `pageUpdated` can still be awaited between the steps.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });

  const slider = row.appendChild(document.createElement('div'));
  // This slider keeps `touchmove` from bubbling to the row. The long tap is still cancelled,
  // because the hook listens in the capture phase, which reaches the row first.
  slider.addEventListener('touchmove', (event) => event.stopPropagation());

  function touch(type: string, target = row) {
    const point = new Touch({ identifier: 0, target, clientX: 20, clientY: 30 });
    target.dispatchEvent(new TouchEvent(type, { touches: [point], bubbles: true, cancelable: true }));
  }

  // The default of 450 ms lies beyond the 400 ms that a long tap takes.
  async function hold(ms = 450) {
    vi.advanceTimersByTime(ms);
    await pageUpdated();
  }

  for (const target of [slider, row]) {
    onTouchEnd.mockClear();
    touch('touchstart', target);
    touch('touchmove', target);
    await hold();
    touch('touchend', target);
    expect(hook.result.isContextMenuOpen).toBe(false);
    // The end of the touch reaches the body, so a touch that opened no menu isn't swallowed.
    expect(onTouchEnd).toHaveBeenCalledOnce();
  }

  touch('touchstart');
  // A touch of 300 ms is still a tap.
  await hold(300);
  expect(hook.result.isContextMenuOpen).toBe(false);
  // Together with the 300 ms before, the finger has now rested for 450 ms, and the timer of 400 ms
  // has fired.
  await hold(150);
  touch('touchend');
  expect(hook.result).toMatchObject({ isContextMenuOpen: true, contextMenuPosition: { x: 20, y: 30 } });
  // The count is still 1 from the last round of the loop: the touch end that belongs to the menu
  // was stopped at the document and never reached the body.
  expect(onTouchEnd).toHaveBeenCalledOnce();

  // Only one touch end is swallowed. The next one gets through.
  touch('touchend');
  expect(onTouchEnd).toHaveBeenCalledTimes(2);

  // Both calls are needed for a fresh start. Without the first, the hook refuses to open again,
  // and without the second it treats the old menu as still fading out.
  hook.result.handleContextMenuClose();
  hook.result.handleContextMenuHide();
  await pageUpdated();
  touch('touchstart');
  await hold();
  // The long tap has opened a menu, but its touch is cancelled and never ends. The following
  // `touchstart` must drop the waiting swallower, so that the next touch end arrives as the third.
  touch('touchcancel');
  touch('touchstart');
  touch('touchend');
  expect(onTouchEnd).toHaveBeenCalledTimes(3);
  document.body.removeEventListener('touchend', onTouchEnd);
  hook.unmount();
  row.remove();
});

test('a menu that still fades out makes room for the next', async () => {
  const hook = renderHook(() => useContextMenuTrigger({ current: undefined }), undefined);
  async function press(clientX: number) {
    // The handler is attached for one event only, so each press uses the handler of the latest
    // render.
    document.body.addEventListener('contextmenu', hook.result.handleContextMenu, { once: true });
    document.body.dispatchEvent(new MouseEvent('contextmenu', { clientX }));
    await pageUpdated();
  }
  await press(1);
  await press(2);
  // The second press is ignored while the menu is open. The `y` of 0 is the default of `clientY`.
  expect(hook.result.contextMenuPosition).toEqual({ x: 1, y: 0 });

  // The menu is closed but not hidden, so its position is still set, as during a fade-out.
  hook.result.handleContextMenuClose();
  await pageUpdated();
  const renderCount = hook.renders.length;
  await press(3);
  const getPlaces = () => hook.renders.slice(renderCount).map(({ contextMenuPosition }) => contextMenuPosition?.x);
  // The old position has to vanish in a render of its own before the new one appears. Going
  // straight from 1 to 3 would let the new menu take over the old one's state.
  await vi.waitFor(() => expect(getPlaces()).toEqual([undefined, 3]));
  expect(hook.result.isContextMenuOpen).toBe(true);
  hook.unmount();
});

test('a menu that grows after it has opened stays in sight', async () => {
  const menu = document.createElement('div');
  menu.style.height = '50px';
  document.body.append(menu);
  // The anchor is 60 px above the lower edge of the window: a menu of 50 px fits below it, one of
  // 100 px doesn't.
  const anchor = { x: 0, y: window.innerHeight - 60 };
  const getRoot = () => document.documentElement;
  const hook = renderHook(() => useMenuPlacement(anchor, getRoot, getRoot, () => menu), undefined);
  await vi.waitFor(() => expect(hook.result.positionY).toBe('top'));

  menu.style.height = '100px';
  await vi.waitFor(() => expect(hook.result.positionY).toBe('bottom'));
  menu.remove();
  hook.unmount();
});

test('a getter state follows its signals and renders only when the value differs', async () => {
  const [getCount, setCount] = makeSignal(1);
  const hook = renderHook(() => useGetterState(() => getCount() > 2, [getCount]), undefined);
  // The signal changes, but `2 > 2` is as false as `1 > 2`, so no render may follow. Only 3 turns
  // the value true.
  setCount(2);
  await pageUpdated();
  expect(hook.renders).toEqual([false]);
  setCount(3);
  await pageUpdated();
  expect(hook.renders).toEqual([false, true]);

  hook.unmount();
  setCount(0);
  await pageUpdated();
  expect(hook.renders).toHaveLength(2);
});

test('an immediate effect cleans up before it runs again and at the unmount', () => {
  const log: string[] = [];
  const hook = renderHook((value: number) => {
    useImmediateEffect(
      ([previous]) => {
        log.push(`${previous} to ${value}`);
        return () => log.push(`end ${value}`);
      },
      [value],
    );
    // The effect runs inside the render, so its line comes before this one in the log.
    log.push('render');
  }, 1);
  // An equal value logs just `render`: neither the effect nor its cleanup runs.
  hook.rerender(1);
  hook.rerender(2);
  hook.unmount();
  expect(log).toEqual(['undefined to 1', 'render', 'render', 'end 1', '1 to 2', 'render', 'end 2']);
});

test('a value lingers for a while after it has gone', async () => {
  const hook = renderHook((value?: string) => useLingeringValue(value, 60), 'draft' as string | undefined);
  hook.rerender(undefined);
  // The value is still there in the render that takes it away, and goes only after the delay of 60
  // ms.
  expect(hook.result).toBe('draft');
  await vi.waitFor(() => expect(hook.result).toBe(undefined));
  hook.unmount();
});

// `Mod` accepts Meta or Ctrl, and an extra modifier spoils a match. A letter such as `л` or `Ł` is
// matched by its physical key, but a plain Latin one counts as what it writes: `j` on the C key is
// no `Mod+C`.
test.each([
  ['Mod+K', { key: 'k', metaKey: true }, true],
  ['Mod+K', { key: 'k', ctrlKey: true }, true],
  ['Ctrl+K', { key: 'k', ctrlKey: true, metaKey: true }, false],
  ['Alt+Shift+K', { key: 'л', code: 'KeyK', altKey: true, shiftKey: true }, true],
  ['Alt+Shift+L', { key: 'Ł', code: 'KeyL', altKey: true, shiftKey: true }, true],
  ['Mod+C', { key: 'j', code: 'KeyC', ctrlKey: true }, false],
  ['K', { key: 'k', shiftKey: true }, false],
] as const)('the shortcut %s answers %o: %s', async (combination, init, isExpected) => {
  const handler = vi.fn();
  const hook = renderHook(() => useKeyboardShortcuts({ [combination]: handler }), undefined);
  await pageUpdated();
  document.body.dispatchEvent(new KeyboardEvent('keydown', { ...init, bubbles: true }));
  expect(handler).toHaveBeenCalledTimes(isExpected ? 1 : 0);
  hook.unmount();
});

// In a text field, signs such as `Ł` and `∂` belong to the text, so the shortcut gives way,
// although `Ł` triggers it elsewhere. `Д` and `L` still count as the shortcut.
test.each([
  ['Ł', false],
  ['∂', false],
  ['Д', true],
  ['L', true],
])('Alt+Shift+L in a text field, where it writes %s, is a shortcut: %s', async (key, isExpected) => {
  const handler = vi.fn();
  const hook = renderHook(() => useKeyboardShortcuts({ 'Alt+Shift+L': handler }), undefined);
  await pageUpdated();
  const field = document.body.appendChild(document.createElement('div'));
  field.contentEditable = 'true';
  const press = { key, code: 'KeyL', altKey: true, shiftKey: true, bubbles: true };
  field.dispatchEvent(new KeyboardEvent('keydown', press));
  expect(handler).toHaveBeenCalledTimes(isExpected ? 1 : 0);
  field.remove();
  hook.unmount();
});

test('code that could not be loaded is tried again as long as a component waits for it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  let screen: string | undefined;
  const ensureBundleLoaded = vi.fn(async () => {
    // The current call is already counted, so the first two calls fail and the third one succeeds.
    if (ensureBundleLoaded.mock.calls.length < 3) throw new Error('No line');
    screen = 'the chats';
  });
  const useBundleModule = makeBundleModuleHook<Record<string, { Main: string }>>({
    getModuleFromBundle: () => screen,
    ensureBundleLoaded,
    // This listener is never called. The hook has to notice the loaded code through the promise of
    // `ensureBundleLoaded`.
    addLoadListener: () => () => {},
  });

  const waiting = renderHook(() => useBundleModule('main', 'Main'), undefined);
  const leaving = renderHook(() => useBundleModule('main', 'Main'), undefined);
  await pageUpdated();
  leaving.unmount();
  // The async variant lets promises settle between timers, so that a failed attempt can schedule
  // the next one within the same 10 seconds.
  await vi.advanceTimersByTimeAsync(10_000);
  await pageUpdated();
  expect(waiting.result).toBe('the chats');
  expect(ensureBundleLoaded).toHaveBeenCalledTimes(3);
  waiting.unmount();
});

test('a new language reaches a component that was only just drawn', async () => {
  const changes = makeCallbackSet();
  let translate = () => 'Search';
  configureFramework({ getTranslateFunction: () => translate, addLangChangeListener: changes.addCallback });
  const hook = renderHook(useTranslateFunction, undefined);
  translate = () => 'Szukaj';
  // The change comes before the first `pageUpdated`, when effects that run after the draw may not
  // have subscribed yet. The hook must not miss it.
  changes.runCallbacks();
  await pageUpdated();
  expect(hook.result('Search')).toBe('Szukaj');
  hook.unmount();
  expect(changes.hasCallbacks()).toBe(false);
});
