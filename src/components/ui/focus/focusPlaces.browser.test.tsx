/*
 * Removes or moves a focused control and compares the id of the element that has the focus
 * afterwards. Each case is rendered next to a `play` button, and its control is reached and
 * pressed by keyboard. The second rendering goes into the same container, so the page changes
 * around the focus.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { pageUpdated, renderInPage } from '../../../../test/page';
import Vexel, { type VexelNode } from '../../../framework';
import './focusPlaces';

const Control = ({ id }: { id: string }) => (
  <button type="button" id={id}>
    {id}
  </button>
);

afterEach(() => (document.activeElement as HTMLElement).blur());

/**
 * `isAlike` recognises a neighbouring row by its first class. Without `b`, the next row `c` is
 * taken. Nothing follows `c`, so there it is `b`, the row before.
 */
const rows = (...ids: string[]) => (
  <div vexelFastList>
    {ids.map((id, index) => (
      <p key={id} vexelOrderKey={index} className="row">
        <Control id={id} />
      </p>
    ))}
  </div>
);

const CASES: Record<string, [before: VexelNode, pressed: string, after: VexelNode, focused: string]> = {
  'the message around it': [
    <div role="article" id="message">
      <Control id="vote" />
    </div>,
    'vote',
    <div role="article" id="message">
      Voted
    </div>,
    'message',
  ],
  'the next row': [rows('a', 'b', 'c'), 'b', rows('a', 'c'), 'c'],
  'the last row that is left': [rows('a', 'b', 'c'), 'c', rows('a', 'b'), 'b'],
  'the same row at its new place': [rows('a', 'b', 'c'), 'a', rows('b', 'c', 'a'), 'a'],
  'the control that has opened the closed bar': [
    <div role="toolbar">
      <Control id="close" />
    </div>,
    'close',
    undefined,
    'play',
  ],
};

test.each(Object.entries(CASES))('when a focused control is removed, the focus moves to %s', async (_where, change) => {
  const [before, pressed, after, focused] = change;
  const show = (node: VexelNode, container?: HTMLElement) =>
    renderInPage(
      <div>
        <Control id="play" />
        {node}
      </div>,
      container,
    );
  const container = show(before);
  // Tab reaches `play` first, which makes it the earlier place for the last case. `handleLoss`
  // also does nothing unless the last input was a key.
  while (document.activeElement?.id !== pressed) await userEvent.keyboard('{Tab}');
  await userEvent.keyboard('{Enter}');
  show(after, container);
  // The focus moves only after two measure tasks and a mutate task, so it is polled.
  await expect.poll(() => document.activeElement?.id).toBe(focused);
  await pageUpdated();
  expect(document.activeElement?.id).toBe(focused);
});
