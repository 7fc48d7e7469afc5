/*
 * Checks that restoreViewports gives a new tab the last visible messages of a chat only if all of
 * them are stored, and what it leaves in the shared thread.
 */
import { expect, test } from 'vitest';
import { makeGlobal, makeHistory, makeMessage } from '../../../test/makers';
import type { ThreadState } from '../../global/types';
import { restoreViewports } from './restoreViewports';

const MAIN = -1;
/**
 * Message 6 is not among them, so the second case loses both its lists.
 */
const messages = [1, 2, 3, 4, 5].map((id) => makeMessage({ id, chatId: '2' }));

test.each<[string, ThreadState, ThreadState, number[] | undefined]>([
  [
    "where another tab was last, and doesn't change that tab",
    { lastViewportIds: [1, 2], listedIds: [1, 2, 3, 4, 5] },
    { lastViewportIds: [1, 2], listedIds: [1, 2, 3, 4, 5] },
    [1, 2],
  ],
  [
    'without the old position if some messages are missing',
    { lastViewportIds: [5, 6], listedIds: [5, 6] },
    {},
    undefined,
  ],
])('a new tab opens a chat %s', (_, thread, expected, viewportIds) => {
  const { threads, tabThreads } = restoreViewports(
    makeGlobal({ messages: makeHistory('2', messages, { [MAIN]: thread }) }),
  );
  // toEqual ignores undefined properties, so cleared lists match an empty object.
  expect(threads.messages.byChatId['2'].threadsById[MAIN]).toEqual(expected);
  expect(tabThreads['2']?.[MAIN].viewportIds).toEqual(viewportIds);
});
