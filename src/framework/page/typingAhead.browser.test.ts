/*
 * Runs in a real browser and checks that keys typed into a focused draft are kept from it and
 * handed to the next field that takes the focus. Each test focuses the draft first, then starts
 * the holding, then types. The second test covers the ways to give up, after which the held
 * letters are gone.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { holdTypingForNextInput } from './typingAhead';

afterEach(() => document.body.replaceChildren());

function addDraft() {
  const draft = document.body.appendChild(document.createElement('div'));
  draft.contentEditable = 'true';
  draft.textContent = 'Draft';
  draft.focus();
  return draft;
}

test.each(['input', 'textarea'] as const)('letters typed before the field %s exists end up in it', async (name) => {
  const draft = addDraft();
  holdTypingForNextInput();
  // Enter is swallowed but not kept, and Backspace takes back the `s`, so only `new` is waiting.
  await userEvent.keyboard('new{Enter}s{Backspace}');
  // Some keyboards, such as those of phones, have keys for characters of two code units.
  draft.dispatchEvent(new KeyboardEvent('keydown', { key: '😀', bubbles: true }));

  const input = document.body.appendChild(document.createElement(name));
  const onInput = vi.fn();
  input.addEventListener('input', () => onInput(input.value));
  input.focus();
  // Focus delivers the text synchronously and in one `input` event, not one per letter.
  expect(onInput.mock.calls).toEqual([['new😀']]);
  await userEvent.keyboard('t');
  expect([input.value, draft.textContent]).toEqual(['new😀t', 'Draft']);
});

test.each([
  ['a press of the mouse', (draft: HTMLElement) => userEvent.click(draft)],
  ['Escape', () => userEvent.keyboard('{Escape}')],
])('after %s, keys go to the focused element again', async (_what, giveUp) => {
  const draft = addDraft();
  holdTypingForNextInput();
  await userEvent.keyboard('x');
  await giveUp(draft);
  await userEvent.keyboard('y');
  expect(draft.textContent).toContain('y');
  expect(draft.textContent).not.toContain('x');
});
