/*
 * Checks that Enter skips suggestions that no longer match the typed text, and that the key
 * reaches the input if none matches.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { pageUpdated } from '../../../../test/page';
import { renderHook } from '../../../../test/renderHook';
import { useKeyboardNavigation } from './useKeyboardNavigation';

const input = document.createElement('div');
input.contentEditable = 'true';
afterEach(() => input.remove());

test.each([
  ['c', 'Clara'],
  ['x', undefined],
])('after typing "%s" before the list is updated, Enter chooses %s', async (typed, expected) => {
  document.body.append(input);
  // The hook ignores keys whose target isn't editable, so the input needs the focus.
  input.focus();
  const chosen = vi.fn();
  // `chosen` returns undefined, so a match gives true and ends the search. With "c", Ben is
  // refused, Clara is taken and Carl isn't tried.
  const onSelect = (name: string) => name.toLowerCase().startsWith(typed) && !chosen(name);
  const items = ['Ben', 'Clara', 'Carl'];
  const { unmount } = renderHook(useKeyboardNavigation<string>, { isActive: true, items, onSelect, onClose: vi.fn() });
  await pageUpdated();

  const keyDown = vi.fn();
  input.addEventListener('keydown', keyDown, { once: true });
  await userEvent.keyboard('{Enter}');
  expect(chosen.mock.calls).toEqual(expected ? [[expected]] : []);
  // If the key doesn't choose an item, the input handles it.
  expect(keyDown).toHaveBeenCalledTimes(expected ? 0 : 1);
  unmount();
});
