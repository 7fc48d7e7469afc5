/*
 * Tabs through a button, an editable text and a second button, removes the last one, and expects
 * the focus on the first.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { pageUpdated, renderInPage } from '../../../../test/page';
import Vexel, { HAS_COARSE_POINTER } from '../../../framework';
import './focusPlaces';

// Imports run before the other code of a module, so `matchMedia` has to be replaced in a hoisted
// block to affect the framework while it loads. The query `all` always matches.
vi.hoisted(() => {
  const { matchMedia } = window;
  window.matchMedia = (query) => matchMedia.call(window, query.replace('(pointer: coarse)', 'all'));
});

const show = (isOpen: boolean, container?: HTMLElement) =>
  renderInPage(
    <div>
      <button type="button">Menu</button>
      <p contentEditable>Draft</p>
      {isOpen && <button type="button">Close</button>}
    </div>,
    container,
  );

test('on a touch screen, a lost focus returns to a control, and not to text, which would open a keyboard', async () => {
  expect(HAS_COARSE_POINTER).toBe(true);
  const container = show(true);
  for (const text of ['Menu', 'Draft', 'Close']) {
    await userEvent.keyboard('{Tab}');
    expect(document.activeElement!.textContent).toBe(text);
  }
  show(false, container);
  // `giveFocus` refuses `Draft`, which is `:read-write`, so the search through the earlier places
  // goes on to `Menu`.
  await expect.poll(() => document.activeElement!.textContent).toBe('Menu');
  await pageUpdated();
  expect(document.activeElement!.textContent).toBe('Menu');
});
