/*
 * Checks that copying through a temporary text area disturbs neither the focus nor the selection,
 * and that the clipboard API steps in when `execCommand` reports a failure. The first test really
 * runs the copy command, while the second replaces both ways of copying with mocks.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { writeTextToClipboard } from './clipboard';

afterEach(() => {
  document.body.replaceChildren();
  vi.restoreAllMocks();
});

test('copying a text leaves the caret in its place', () => {
  const field = document.body.appendChild(document.createElement('input'));
  field.value = 'one two';
  field.focus();
  field.setSelectionRange(2, 5);
  writeTextToClipboard('text');
  expect(document.activeElement).toBe(field);
  expect([field.selectionStart, field.selectionEnd]).toEqual([2, 5]);

  // An input keeps selection offsets of its own, but the selection in an editable element is the
  // document's, which selecting the text area replaces. So this case depends on the saved range
  // being put back.
  const draft = document.body.appendChild(document.createElement('div'));
  draft.contentEditable = 'true';
  draft.textContent = 'Draft';
  draft.focus();
  document.getSelection()!.setBaseAndExtent(draft.firstChild!, 1, draft.firstChild!, 3);
  writeTextToClipboard('text');
  expect(document.activeElement).toBe(draft);
  expect(document.getSelection()!.toString()).toBe('ra');
});

test('a text that the browser refuses to copy in the usual way is copied by the clipboard API', () => {
  vi.spyOn(document, 'execCommand').mockReturnValue(false);
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  writeTextToClipboard('text');
  expect(writeText).toHaveBeenCalledExactlyOnceWith('text');
});
