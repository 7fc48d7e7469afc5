/*
 * Checks when effects, clean-ups and state changes take hold, in a real page. The components write
 * to arrays, and the tests compare these with the expected order. What is expected straight after
 * `render` has to happen synchronously; what belongs to a scheduled pass is expected after
 * `pageUpdated`.
 */
import { expect, test, vi } from 'vitest';
import { pageUpdated, renderInPage } from '../../../test/page';
import Vexel, {
  makeSignal,
  queueMutateTask,
  render,
  type Signal,
  setErrorHandler,
  useDeferredEffect,
  useImmediateEffect,
  useMemo,
  useMutatePhaseEffect,
  useState,
} from '../index';

test('clean-ups come before effects, and mutate-phase effects before the user sees the page', async () => {
  const log: string[] = [];
  const note = (name: string) => () => {
    log.push(name);
    return () => log.push(`${name} cleanup`);
  };
  function Child({ name, version }: { name: string; version: number }) {
    useDeferredEffect(note(`${name} deferred`), [version]);
    useMutatePhaseEffect(note(`${name} mutate`), [version]);
    useDeferredEffect(note(`${name} once`), []);
    return name;
  }
  const Pair = ({ version }: { version: number }) => (
    <div>
      <Child name="a" version={version} />
      <Child name="b" version={version} />
    </div>
  );

  const container = renderInPage(<Pair version={1} />);
  // `splice(0)` empties the log while reading it, so each check sees only what came since the last
  // one.
  expect(log.splice(0)).toEqual(['a mutate', 'b mutate']);
  await pageUpdated();
  expect(log.splice(0)).toEqual(['a deferred', 'a once', 'b deferred', 'b once']);

  render(<Pair version={2} />, container);
  // Both clean-ups come before the first effect, also across components. The `once` effects are
  // missing here because an empty dependency list never counts as changed.
  expect(log.splice(0)).toEqual(['a mutate cleanup', 'b mutate cleanup', 'a mutate', 'b mutate']);
  await pageUpdated();
  expect(log.splice(0)).toEqual(['a deferred cleanup', 'b deferred cleanup', 'a deferred', 'b deferred']);

  render(undefined, container);
  expect(log).toEqual(
    ['a', 'b'].flatMap((name) => ['deferred', 'mutate', 'once'].map((kind) => `${name} ${kind} cleanup`)),
  );
});

// Version 1 throws in its effect and so leaves no clean-up. Version 2 leaves one that throws when
// version 3 replaces it. That makes one report of each kind, while the second effect runs all
// three times.
test('an effect that throws is reported once and stops no other', async () => {
  const onError = vi.fn();
  setErrorHandler(onError);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const log: string[] = [];
  function Box({ version }: { version: number }) {
    useMutatePhaseEffect(() => {
      if (version === 1) throw new Error('effect');
      return () => {
        throw new Error('cleanup');
      };
    }, [version]);
    useMutatePhaseEffect(() => {
      log.push(`second ${version}`);
    }, [version]);
    return undefined;
  }
  const container = renderInPage(<Box version={1} />);
  render(<Box version={2} />, container);
  render(<Box version={3} />, container);
  expect(log).toEqual(['second 1', 'second 2', 'second 3']);
  expect(onError.mock.calls.map(([error]) => error.message)).toEqual(['effect', 'cleanup']);
});

test('an update pass closes after a node that cannot be changed', async () => {
  const onError = vi.fn();
  setErrorHandler(onError);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const effects: number[] = [];
  let setTag: (tag: string) => void;
  let setCount: (count: number) => void;
  function Broken() {
    const [tag, setOwnTag] = useState('b');
    setTag = setOwnTag;
    return Vexel.createElement(tag);
  }
  function Counter() {
    const [count, setOwnCount] = useState(0);
    setCount = setOwnCount;
    useMutatePhaseEffect(() => {
      effects.push(count);
    }, [count]);
    return count;
  }
  renderInPage(
    <p>
      <Broken />
      <Counter />
    </p>,
  );
  // The spaces make this an invalid tag name, so the DOM refuses to create the node. `Counter` is
  // changed in the same pass and must still be updated.
  setTag!('not a tag');
  setCount!(1);
  await pageUpdated();
  // A pass left open would keep later mutate-phase effects from running, so the 2 shows that the
  // failed pass was closed.
  setCount!(2);
  await pageUpdated();
  expect(effects).toEqual([0, 1, 2]);
  expect(onError).toHaveBeenCalledOnce();
});

test('a signal runs an effect again without a render, until the component goes', async () => {
  const [getValue, setValue] = makeSignal(1);
  const seen: number[] = [];
  let renders = 0;
  function Watcher({ signal }: { signal: Signal<number> }) {
    renders++;
    useDeferredEffect(() => {
      seen.push(signal());
    }, [signal]);
    return undefined;
  }
  const container = renderInPage(<Watcher signal={getValue} />);
  await pageUpdated();
  // Both calls come before the next pass, and a scheduled effect is held only once, so 2 is seen a
  // single time.
  setValue(2);
  setValue(2);
  await pageUpdated();
  render(undefined, container);
  setValue(3);
  await pageUpdated();
  expect(seen).toEqual([1, 2]);
  expect(renders).toBe(1);
});

test('a state setter gets the pending value and causes no render when it returns the same', async () => {
  const values: number[] = [];
  let setCount: (next: number | ((count: number) => number)) => void;
  function Counter() {
    const [count, setOwnCount] = useState(0);
    setCount = setOwnCount;
    values.push(count);
    return useMemo(() => count * 2, [count]);
  }
  const container = renderInPage(<Counter />);
  // This call and the next leave the pending value at 0, so neither schedules a render.
  setCount!(0);
  setCount!((count) => count);
  await pageUpdated();
  // The second function gets the pending 1, not the 0 on the page. The pending value becomes 2,
  // and one render shows the doubled value 4.
  setCount!((count) => count + 1);
  setCount!((count) => count + 1);
  expect(container.textContent).toBe('0');
  await pageUpdated();
  expect(values).toEqual([0, 2]);
  expect(container.textContent).toBe('4');
});

// The pass is still open while the effect of `Outer` runs, and its set of effects has already been
// taken. The effect of `Inner` therefore lands in a new set, for which another pass is requested.
test('a component that an effect renders gets its own effects in the next pass', async () => {
  const log: string[] = [];
  function Inner() {
    useMutatePhaseEffect(() => {
      log.push('inner');
    }, []);
    return 'inner';
  }
  const portal = document.createElement('div');
  function Outer() {
    useMutatePhaseEffect(() => {
      render(<Inner />, portal);
      log.push('outer');
    }, []);
    return undefined;
  }
  await new Promise<void>((resolve) => {
    queueMutateTask(() => {
      renderInPage(<Outer />);
      resolve();
    });
  });
  await pageUpdated();
  expect(portal.textContent).toBe('inner');
  expect(log).toEqual(['outer', 'inner']);
  render(undefined, portal);
});

test('a new state is shown also when another task renders the component earlier in the frame', async () => {
  let setCount: (count: number) => void;
  function Counter() {
    const [count, setOwnCount] = useState(0);
    setCount = setOwnCount;
    return count;
  }
  const container = renderInPage(<Counter />);
  // This task is queued before the one of the update pass, so it renders `Counter` while its
  // committed value is still 0. That render must not count as the one of the pass, or the page
  // would stay at 0.
  queueMutateTask(() => render(<Counter />, container));
  setCount!(1);
  await pageUpdated();
  expect(container.textContent).toBe('1');
});

test('immediate effects are cleaned up even when the component leaves before its first effect', async () => {
  const log: string[] = [];
  function Short() {
    useImmediateEffect(() => {
      log.push('begun');
      return () => log.push('ended');
    }, []);
    return undefined;
  }
  const portal = document.createElement('div');
  function Outer() {
    // `Short` comes and goes inside one effect, while the pass is open. An effect that waited for
    // a later pass would find the component gone, yet whatever has begun must also end.
    useMutatePhaseEffect(() => {
      render(<Short />, portal);
      render(undefined, portal);
    }, []);
    return undefined;
  }
  renderInPage(<Outer />);
  await pageUpdated();
  expect(log).toEqual(['begun', 'ended']);
});
