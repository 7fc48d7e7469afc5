/*
 * Checks that `diffGlobals` finds the smallest change between two states, and that
 * `applyGlobalDiff` turns the old state into the new one with it. The later tests cover object
 * identity and removal marks.
 */
import { expect, test } from 'vitest';
import { applyGlobalDiff, diffGlobals, NO_CHANGE } from './globalDiff';

const REMOVED = { __delete: true };
/**
 * Its prototype isn't `Object.prototype`, so it is replaced as a whole and not compared field by
 * field.
 */
const file = new Blob(['text']);

test.each<[what: string, before: object, after: object, diff: unknown]>([
  ['nothing', { a: 1, list: [{ b: 2 }] }, { a: 1, list: [{ b: 2 }] }, NO_CHANGE],
  ['a field deep within', { a: { b: { c: 1, d: 2 } } }, { a: { b: { c: 3, d: 2 } } }, { a: { b: { c: 3 } } }],
  ['a new and a removed field', { a: 1 }, { b: { c: 1 } }, { a: REMOVED, b: { c: 1 } }],
  ['a cleared field', { a: 1, b: 1 }, { a: undefined, b: null }, { a: undefined, b: null }],
  ['a list', { a: [1, 2] }, { a: [1, 3] }, { a: [1, 3] }],
  ['a record that becomes a list', { a: { b: 1 } }, { a: [1] }, { a: [1] }],
  ['a list that becomes a record', { a: [1] }, { a: { b: 1 } }, { a: { b: 1 } }],
  ['a file', { a: { b: 1 } }, { a: file }, { a: file }],
])('the diff contains %s', (_what, before, after, diff) => {
  // The strict comparison tells a field set to `undefined` from a missing one, which the row with
  // cleared fields needs.
  expect(diffGlobals(before, after)).toStrictEqual(diff);
  // `NO_CHANGE` must not be applied, because a diff that isn't a plain record replaces the whole
  // state.
  if (diff !== NO_CHANGE) expect(applyGlobalDiff(before, diff)).toStrictEqual(after);
});

test('unchanged records stay the same objects, and so does the whole state without a change', () => {
  const before = { chats: { 1: { title: 'A' }, 2: { title: 'B' } }, users: {} };
  const after = applyGlobalDiff(before, { chats: { 2: { title: 'C' } } });
  expect(after.chats[1]).toBe(before.chats[1]);
  expect(after.users).toBe(before.users);
  // Chat 2 already has this title and chat 3 doesn't exist, so nothing is copied.
  expect(applyGlobalDiff(before, { chats: { 2: { title: 'B' }, 3: REMOVED } })).toBe(before);
});

test("marks of removed fields don't get into the state if their record is missing", () => {
  expect(applyGlobalDiff({}, { tabs: { 5: { isOpen: true, draft: REMOVED } } })).toEqual({
    tabs: { 5: { isOpen: true } },
  });
});
