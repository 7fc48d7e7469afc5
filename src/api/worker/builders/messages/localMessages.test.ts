/*
 * Checks that the fraction counts calls across chats, which needs these to be the module's first
 * two calls.
 */
import { expect, test } from 'vitest';
import { nextLocalMessageId } from './localMessages';

test('local ids of all chats share one count', () => {
  expect([nextLocalMessageId(100), nextLocalMessageId(7)]).toEqual([100.000001, 7.000002]);
});
