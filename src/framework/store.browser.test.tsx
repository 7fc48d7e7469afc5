/*
 * Exercises a store together with the real renderer: the order of actions, the loading of late
 * handlers, and when containers map the global and render again. Each test makes its own store,
 * changes the global through actions or `setGlobal`, and waits for `pageUpdated` before it looks
 * at the page, because listeners normally run at the end of a tick. The error handler and the
 * heavy animation belong to the whole module rather than to a store, so tests that need them set
 * them themselves.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { pageUpdated, renderInPage } from '../../test/page';
import Vexel, { createStore, memo, render, setErrorHandler, startHeavyAnimation } from './index';

type State = { count: number; chatId: string; titles: Record<string, string> };
/**
 * A payload type of `undefined` lets the action be called without arguments.
 */
type Payloads = { add: { amount: number }; double: undefined; finish: undefined };

/**
 * All stores start from this same object, so handlers and tests must copy it and never change it
 * in place.
 */
const INITIAL: State = { count: 0, chatId: 'a', titles: { a: 'A', b: 'B' } };

function makeStore() {
  return createStore<State, Payloads>(INITIAL);
}

test('actions run one after the other, each handler on the global that the last one left', async () => {
  const { addActionHandler, getActions, getGlobal } = makeStore();
  const log: string[] = [];
  addActionHandler('add', (global, actions, { amount }) => {
    log.push(`add1 ${global.count}`);
    actions.double();
    return { ...global, count: global.count + amount };
  });
  addActionHandler('add', (global) => {
    log.push(`add2 ${global.count}`);
    return { ...global, count: global.count + 1 };
  });
  addActionHandler('double', (global) => {
    log.push(`double ${global.count}`);
    return { ...global, count: global.count * 2 };
  });
  addActionHandler('finish', async () => {
    await Promise.resolve();
    getActions().double();
    log.push('after the wait');
  });

  // `double` is called by the first handler but waits for the second: 0 + 2 = 2, then 2 + 1 = 3,
  // then 3 * 2 = 6.
  getActions().add({ amount: 2 });
  expect(log.splice(0)).toEqual(['add1 0', 'add2 2', 'double 3']);
  expect(getGlobal().count).toBe(6);
  // The async handler returns a promise, which is not taken for a new global. Its action is over
  // by the time the wait ends, so the queue is empty and `double` runs at once, before the next
  // line of the handler.
  getActions().finish();
  await pageUpdated();
  expect(log).toEqual(['double 6', 'after the wait']);
});

test('an action that throws runs none of the actions it has called, and its caller gets the error', () => {
  const { addActionHandler, getActions, getGlobal } = makeStore();
  addActionHandler('double', (global) => ({ ...global, count: 1 }));
  addActionHandler('finish', (_, actions) => {
    actions.double();
    throw new Error('handler');
  });
  // The throw empties the queue, and with it the waiting `double`. Were that entry left behind,
  // the next action would join the queue and never start.
  expect(() => getActions().finish()).toThrow('handler');
  expect(getGlobal().count).toBe(0);
  getActions().double();
  expect(getGlobal().count).toBe(1);
});

test('late actions run in the order of their calls once all their handlers are there, and then at once', async () => {
  const { addActionHandler, addLateActions, getActions } = makeStore();
  const log: string[] = [];
  const loadHandlers = vi.fn(async () => {
    await Promise.resolve();
    // From here on `add` has a handler, but calls are still waiting, so the `add` with amount 3
    // lines up behind them instead of overtaking them.
    addActionHandler('add', (_, actions, { amount }) => {
      log.push(`add ${amount}`);
      if (amount === 1) actions.finish();
    });
    // Other code may run between two modules that load together.
    getActions().add({ amount: 3 });
    await Promise.resolve();
    addActionHandler('double', () => {
      log.push('double');
      throw new Error('handler');
    });
  });
  addActionHandler('finish', () => void log.push('finish'));
  addLateActions(['add', 'double'], loadHandlers);
  const report = vi.fn();
  setErrorHandler(report);

  // This first call starts the loading; the later ones only join the waiting list.
  getActions().double();
  getActions().add({ amount: 1 });
  getActions().add({ amount: 2 });
  // The error of `double` is reported and does not stop the calls behind it. `finish`, called by
  // `add 1`, belongs to that call's own queue and so comes before `add 2`.
  await vi.waitFor(() => expect(log).toEqual(['double', 'add 1', 'finish', 'add 2', 'add 3']));
  expect(report).toHaveBeenCalledOnce();
  getActions().add({ amount: 4 });
  expect(log.at(-1)).toBe('add 4');
  expect(loadHandlers).toHaveBeenCalledOnce();
});

test('a container renders for its own values only, and its own props win', async () => {
  const { getGlobal, setGlobal, withGlobal } = makeStore();
  const renders: string[] = [];
  // The mapper also returns `mark`, which the second title gets as a prop of its own: that one
  // must show `?`, not `!`.
  const Title = memo(
    withGlobal((global, { id }: { id: string }) => ({ title: global.titles[id], mark: '!' }))(({ title, mark }) => {
      renders.push(title);
      return `${title}${mark}`;
    }),
  );
  const container = renderInPage(
    <p>
      <Title id="a" />
      <Title {...{ id: 'b', mark: '?' }} />
    </p>,
  );
  await pageUpdated();
  renders.length = 0;

  // The three changes fall into one tick and lead to one pass, which sees only `3`. `titles` is a
  // new object each time, but the mapped title of `a` stays equal, so that container does not
  // render.
  for (const title of ['1', '2', '3']) setGlobal({ ...getGlobal(), titles: { a: 'A', b: title } });
  // Setting the global that was just read is no change and is ignored.
  setGlobal(getGlobal());
  await pageUpdated();
  expect(container.textContent).toBe('A!3?');
  expect(renders).toEqual(['3']);
});

test('a container drops a prop that its mapper no longer returns', async () => {
  const { getGlobal, setGlobal, withGlobal } = makeStore();
  // Both results have a single key, and the new one holds `undefined`. A comparison of the number
  // of keys and of the new values alone would find no difference and leave the `!` in place.
  const Mark = withGlobal(({ count }: State): { mark?: string; title?: string } => {
    return count ? { title: undefined } : { mark: '!' };
  })(({ mark }) => mark);
  const container = renderInPage(<Mark />);
  setGlobal({ ...getGlobal(), count: 1 });
  await pageUpdated();
  expect(container.textContent).toBe('');
});

test('containers wait for the end of a heavy animation, unless a change is forced', async () => {
  const { getGlobal, setGlobal, withGlobal } = makeStore();
  const Count = withGlobal(({ count }: State) => ({ count }))(({ count }) => count);
  const container = renderInPage(<Count />);
  await pageUpdated();
  // The first pass of a store never waits for an animation. This change uses it up, so that the
  // passes below can be held back.
  setGlobal({ ...getGlobal(), count: 1 });
  await pageUpdated();

  const endAnimation = startHeavyAnimation(5000);
  setGlobal({ ...getGlobal(), count: 2 });
  setGlobal({ ...getGlobal(), count: 3 });
  await pageUpdated();
  expect(container.textContent).toBe('1');
  endAnimation();
  // A pass that was held back tries again from a measure task and then waits for the end of a
  // tick, hence two waits.
  await pageUpdated();
  await pageUpdated();
  expect(container.textContent).toBe('3');

  const endNext = startHeavyAnimation(5000);
  setGlobal({ ...getGlobal(), count: 4 }, { forceOnHeavyAnimation: true });
  await pageUpdated();
  // The forced pass has to come before this, while the animation still runs.
  endNext();
  expect(container.textContent).toBe('4');
});

test('a key pressed during an animation finds what was typed before, and the next letter what that key has changed', async () => {
  const { getGlobal, setGlobal, withGlobal } = makeStore();
  const chosen: string[] = [];
  const setText = (a: string) => setGlobal({ ...getGlobal(), titles: { a } });
  const Field = withGlobal(({ titles }: State) => ({ text: titles.a }))(({ text }) => (
    <input
      value={text}
      onChange={({ currentTarget }) => setText(currentTarget.value)}
      onKeyDown={({ key }) => {
        // `text` comes from the last render. It is complete only if the press first runs the pass
        // that the animation holds back.
        if (key !== 'Enter') return;
        chosen.push(text);
        setText('');
      }}
    />
  ));
  // Empties the field, which would start with `A`, and uses up the first pass, which does not wait
  // for animations.
  setText('');
  const container = renderInPage(<Field />);
  await pageUpdated();
  container.querySelector('input')!.focus();

  const endAnimation = startHeavyAnimation(5000);
  await userEvent.keyboard('Clara{Enter}Gus{Enter}');
  endAnimation();
  // The `G` must also find the field emptied by the first Enter; otherwise the second text would
  // begin with `Clara`.
  expect(chosen).toEqual(['Clara', 'Gus']);
});

test('an outgoing screen stays on its last values', async () => {
  const { getGlobal, setGlobal, withGlobal } = makeStore();
  const Screen = withGlobal(
    ({ chatId, titles }: State) => ({ title: titles[chatId] }),
    ({ chatId }, _, stickTo) => stickTo(chatId),
  )(({ title }) => title);
  const container = renderInPage(<Screen />);
  // While `chatId` is still `a`, a new title gets through. Only the change to `b` is kept from the
  // container, which would otherwise show `B`.
  setGlobal({ ...getGlobal(), titles: { a: 'A2', b: 'B' } });
  await pageUpdated();
  setGlobal({ ...getGlobal(), chatId: 'b' });
  await pageUpdated();
  expect(container.textContent).toBe('A2');
});

test('a mapper that throws is reported and keeps its container as it was; the others go on', async () => {
  const onError = vi.fn();
  setErrorHandler(onError);
  const { getGlobal, setGlobal, withGlobal } = makeStore();
  const Broken = withGlobal(({ count }: State) => {
    if (count === 1) throw new Error('mapper');
    return { count };
  })(({ count }) => count);
  const Count = withGlobal(({ count }: State) => ({ count }))(({ count }) => count);
  const container = renderInPage(
    <p>
      <Broken />
      <Count />
    </p>,
  );
  setGlobal({ ...getGlobal(), count: 1 });
  await pageUpdated();
  // `Broken` keeps its 0 while `Count` moves on to 1.
  expect(container.textContent).toBe('01');
  expect(onError).toHaveBeenCalledOnce();
});

test('a container that has gone is not asked any more, even when it went before its first effects', async () => {
  const { getGlobal, setGlobal, withGlobal } = makeStore();
  const mapper = vi.fn(({ count }: State) => ({ count }));
  const Count = withGlobal(mapper)(({ count }) => count);
  const container = renderInPage(<Count />);
  // Removes the container in the same tick as its first render, without waiting for effects. The
  // one call of the mapper expected below is that of this render.
  render(undefined, container);
  setGlobal({ ...getGlobal(), count: 1 });
  await pageUpdated();
  expect(mapper).toHaveBeenCalledOnce();
});

test('a global that was read before a wait cannot undo later changes', async () => {
  const { getGlobal, setGlobal } = makeStore();
  const old = getGlobal();
  await pageUpdated();
  // The spread copies the symbol key that marks the tick in which `old` was read. That tick is
  // over, so the mark no longer matches.
  expect(() => setGlobal({ ...old, count: 1 })).toThrow('Attempt to set an outdated global');
  setGlobal({ ...old, count: 1 }, { forceOutdated: true });
  expect(getGlobal().count).toBe(1);
});
