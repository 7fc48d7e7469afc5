/*
 * Clicks the checkboxes of a group in a real page and checks the lists that onChange gets, with a
 * parent that stores nothing and with one that passes a new selection.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../../test/page';
import Vexel, { render } from '../../../framework';
import CheckboxGroup from './CheckboxGroup';

const container = document.body.appendChild(document.createElement('div'));
const onChange = vi.fn();
const OPTIONS = ['a', 'b', 'c'].map((value) => ({ value, label: value }));

afterEach(() => {
  // Removing the group drops its remembered selection, so the next test starts with a fresh one.
  render(undefined, container);
  onChange.mockClear();
});

async function show(selected?: string[]) {
  render(<CheckboxGroup options={OPTIONS} selected={selected} onChange={onChange} />, container);
  await pageUpdated();
}

function tick(value: string) {
  container.querySelector<HTMLElement>(`[value="${value}"]`)!.click();
  // The click calls onChange synchronously, so the last call already holds the new list.
  return onChange.mock.lastCall![0];
}

test('reports the ticked options even if the parent does not store them', async () => {
  await show();
  expect(tick('b')).toEqual(['b']);
  expect(tick('a')).toEqual(['b', 'a']);
  expect(tick('b')).toEqual(['a']);
});

test('continues from the selection that the parent passes later', async () => {
  await show(['a']);
  expect(tick('b')).toEqual(['a', 'b']);
  // This differs from the ['a'] passed before, so it replaces the ticked 'a' and 'b'.
  await show(['c']);
  expect(tick('a')).toEqual(['c', 'a']);
});
