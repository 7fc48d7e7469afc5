/*
 * Checks, in a browser page, which event handlers run, in what order, and what they see. The tests
 * render small trees, send scripted events or real input to them, and compare what the handlers
 * recorded or what the fields show with an exact result. Handlers reach their element in two ways,
 * through the shared listener on the document or through a listener on the element itself, and
 * several tests mix the two. The tests about state wait for the page to update before they look at
 * it, because a handler's change is not drawn at once.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { pageUpdated, renderInPage } from '../../../test/page';
import Vexel, { memo, render, useState } from '../index';

test('handlers on the way to the body see their own element, until one stops the event', () => {
  const calls: string[] = [];
  let isStopping = false;
  const Box = () => (
    <div className="outer" onClick={(event) => calls.push(event.currentTarget.className)}>
      <p
        className="inner"
        onClick={(event) => {
          // The wrapped event replaces `currentTarget` with the handler's own element, while
          // `target` stays the button that was clicked. One click therefore adds 'inner' and then
          // 'target' here.
          calls.push(event.currentTarget.className, (event.target as Element).className);
          if (isStopping) event.stopPropagation();
          event.preventDefault();
        }}
      >
        <button type="button" className="target" />
      </p>
    </div>
  );
  const container = renderInPage(<Box />);
  const click = () => {
    const event = new MouseEvent('click', { bubbles: true, cancelable: true });
    container.querySelector('button')!.dispatchEvent(event);
    return event;
  };
  let nativeCount = 0;
  // With `once`, the listener goes away after the first click, so the count covers that click
  // only.
  window.addEventListener('click', () => nativeCount++, { once: true });

  // `preventDefault` is called on the wrapper but acts on the native event, so the code that
  // dispatched it sees the result.
  expect(click().defaultPrevented).toBe(true);
  expect(calls).toEqual(['inner', 'target', 'outer']);
  isStopping = true;
  click();
  // The second click adds 'inner' and 'target' before the handler stops it, and the walk ends
  // before it gets to the outer element.
  expect(calls).toEqual(['inner', 'target', 'outer', 'inner', 'target']);
  expect(nativeCount).toBe(1);
});

test('each row calls its latest handler, however its nodes came about', () => {
  const calls: string[] = [];
  const Row = memo(({ id, version }: { id: number; version: number }) => (
    <li className={version ? 'new' : 'old'}>
      <span>static</span>
      <b>
        <a onClick={version === 2 ? undefined : () => calls.push(`${id}:${version}`)}>{id}</a>
      </b>
    </li>
  ));
  const List = ({ version }: { version: number }) => (
    <ul vexelFastList>
      {[1, 2, 3, 4, 5, 6].map((id) => (
        <Row key={id} id={id} version={version} />
      ))}
    </ul>
  );
  const container = renderInPage(<List version={0} />);
  // The links are looked up once, before the later renders. Their clicks can only be recorded if
  // the renders keep these nodes in the page, since a click on a removed node doesn't get to the
  // document.
  const links = Array.from(container.querySelectorAll('a'));
  links[5].click();
  for (const version of [1, 2, 3]) {
    render(<List version={version} />, container);
    links[4].click();
    links[5].click();
  }
  // Version 2 has no handler, so its two clicks leave no entry. A handler left over from version 1
  // would show up here as a second '5:1' and '6:1'.
  expect(calls).toEqual(['6:0', '5:1', '6:1', '5:3', '6:3']);
  expect(Array.from(container.querySelectorAll('a'))).toEqual(links);
});

test('a click on a video calls its handler once, also in cloned rows', () => {
  const calls: number[] = [];
  const Row = ({ id }: { id: number }) => (
    <li onClick={() => calls.push(0)}>
      <video onClick={() => calls.push(id)} />
    </li>
  );
  const container = renderInPage(
    <ul>
      {[1, 2, 3, 4].map((id) => (
        <Row key={id} id={id} />
      ))}
    </ul>,
  );
  for (const video of container.querySelectorAll('video')) video.click();
  // The video has its own listener, which runs before the event gets to the document, so its id
  // precedes the 0 of the row. The walk from the document must then skip the video, or its id
  // would appear twice.
  expect(calls).toEqual([1, 0, 2, 0, 3, 0, 4, 0]);
});

test('keys of an input method reach no handler', () => {
  const onKeyDown = vi.fn();
  const container = renderInPage(<input onKeyDown={onKeyDown} />);
  const press = (init: KeyboardEventInit) =>
    container.querySelector('input')!.dispatchEvent(new KeyboardEvent('keydown', { ...init, bubbles: true }));
  press({ key: 'Enter', isComposing: true });
  // This key lacks the `isComposing` flag, so it has to be recognized by its `keyCode` alone.
  press({ key: 'Enter', keyCode: 229 });
  expect(onKeyDown).not.toHaveBeenCalled();
  press({ key: 'Enter' });
  expect(onKeyDown).toHaveBeenCalledTimes(1);
});

test('a field calls both `onInput` and `onChange` for each letter, a select calls `onChange`', async () => {
  const calls: string[] = [];
  const container = renderInPage(
    <div>
      <input
        onChange={(event) => calls.push(`change ${event.currentTarget.value}`)}
        onInput={(event) => calls.push(`input ${event.currentTarget.value}`)}
        onFocus={() => calls.push('focus')}
        onBlur={() => calls.push('blur')}
      />
      <select value="b" onChange={(event) => calls.push(`select ${event.currentTarget.value}`)}>
        <option value="a">a</option>
        <option value="b">b</option>
      </select>
    </div>,
  );
  const select = container.querySelector('select')!;
  expect(select.value).toBe('b');
  await userEvent.type(container.querySelector('input')!, 'x');
  container.querySelector('input')!.blur();
  await userEvent.selectOptions(select, 'a');
  // On the input, both props stand for the native `input` event, and `onInput` goes first although
  // `onChange` is written first. The select listens to `change` instead, so one choice gives one
  // entry even if an `input` event comes with it.
  expect(calls).toEqual(['focus', 'input x', 'change x', 'blur', 'select a']);
});

test('a select shows its value as soon as it has an option for it', () => {
  const Countries = ({ codes }: { codes: string[] }) => (
    <select value="nl">
      {codes.map((code) => (
        <option value={code}>{code}</option>
      ))}
    </select>
  );
  const container = renderInPage(<Countries codes={[]} />);
  // The `value` prop is 'nl' in both renders, so comparing props alone would show no reason to set
  // it again. The new options make it necessary, as the browser by itself would pick the first
  // one, 'be'.
  render(<Countries codes={['be', 'nl']} />, container);
  expect(container.querySelector('select')!.value).toBe('nl');
});

test('handlers of events that never reach the document are called as well', () => {
  const calls: string[] = [];
  const note = (event: Event) => calls.push(event.type);
  const container = renderInPage(
    <div
      onScroll={note}
      onMouseEnter={note}
      onClickCapture={(event) => calls.push(`capture ${event.type}`)}
      onClick={note}
    >
      <img alt="" onError={note} />
    </div>,
  );
  const box = container.firstElementChild as HTMLElement;
  box.dispatchEvent(new Event('scroll'));
  box.dispatchEvent(new MouseEvent('mouseenter'));
  box.firstElementChild!.dispatchEvent(new Event('error'));
  box.click();
  // The capture handler has a listener on the element itself, so it precedes `onClick`, which
  // waits until the click has bubbled to the document.
  expect(calls).toEqual(['scroll', 'mouseenter', 'error', 'capture click', 'click']);
});

test('a controlled field shows only what its owner accepts and keeps the caret', async () => {
  function DigitField() {
    const [value, setValue] = useState('12');
    return (
      <input
        vexelExperimentControlled
        value={value}
        onChange={(event) => setValue(event.currentTarget.value.replace(/\D/g, ''))}
      />
    );
  }
  const container = renderInPage(<DigitField />);
  const input = container.querySelector('input')!;
  input.focus();
  input.setSelectionRange(1, 1);
  // This makes the text '1x2', which the handler turns back into '12'. The state keeps its value,
  // yet the field must still be corrected.
  await userEvent.keyboard('x');
  await pageUpdated();
  expect(input.value).toBe('12');
  input.setSelectionRange(1, 1);
  await userEvent.keyboard('7');
  await pageUpdated();
  // The 7 lands between 1 and 2, which leaves the caret at 2. Had it jumped to the end, it would
  // be at 3.
  expect([input.value, input.selectionStart]).toEqual(['172', 2]);

  // With fast typing, the second letter comes before the first one is rendered.
  for (const text of ['1372', '13472']) {
    input.value = text;
    input.dispatchEvent(new Event('input', { bubbles: true }));
  }
  await pageUpdated();
  expect(input.value).toBe('13472');
});

test('a controlled checkbox reports each press and shows only what its owner accepts', async () => {
  const seen: boolean[] = [];
  const container = renderInPage(
    <input
      type="checkbox"
      vexelExperimentControlled
      checked={false}
      onChange={(event) => seen.push(event.currentTarget.checked)}
    />,
  );
  const box = container.querySelector('input')!;
  // On a busy page, several clicks come before the next frame.
  for (let i = 0; i < 3; i++) box.click();
  await pageUpdated();
  // The box starts unchecked and toggles freely between the clicks. It is set back to its
  // `checked` prop only afterwards.
  expect(seen).toEqual([true, false, true]);
  expect(box.checked).toBe(false);
});

test('a second press or text before the next frame sees what the first one has changed', async () => {
  function Adder() {
    // The handlers below build on the `names` of their own render. If the second press ran a
    // handler from before the first, 'b' would replace 'a' instead of following it.
    const [names, setNames] = useState<string[]>([]);
    return (
      <div>
        {['a', 'b'].map((name) => (
          <button type="button" onClick={() => setNames([...names, name])}>
            {name}
          </button>
        ))}
        <input onChange={({ currentTarget }) => setNames([...names, currentTarget.value])} />
        <output>{names.join()}</output>
      </div>
    );
  }
  const container = renderInPage(<Adder />);
  const [first, second] = container.querySelectorAll('button');
  await pageUpdated();

  const heldFrames: FrameRequestCallback[] = [];
  // The real function is kept before the spy takes its place, since the mock passes other timers
  // on to it.
  const { setTimeout } = window;
  const frames = vi.spyOn(window, 'requestAnimationFrame').mockImplementation((run) => heldFrames.push(run));
  const timers = vi
    .spyOn(window, 'setTimeout')
    .mockImplementation(((run: () => void, ms?: number) => (ms === 35 ? 0 : setTimeout(run, ms))) as typeof setTimeout);
  await userEvent.click(first);
  // No held frame has run yet, so the first press is not visible in the page.
  expect(container.querySelector('output')!.textContent).toBe('');
  await userEvent.click(second);
  await userEvent.keyboard('{Enter} ');
  // This text comes without a key, such as that of a dictation.
  for (const text of ['c', 'd']) await userEvent.fill(container.querySelector('input')!, text);
  // The real functions return before the held callbacks run, so that any further frames or timers
  // they request are not held as well.
  frames.mockRestore();
  timers.mockRestore();
  for (const run of heldFrames) run(performance.now());
  // The click on the second button leaves the focus there, so Enter and the space each press it
  // again, which makes three times 'b'. `fill` replaces the text, hence 'd' and not 'cd'.
  await expect.poll(() => container.querySelector('output')!.textContent).toBe('a,b,b,b,c,d');
});
