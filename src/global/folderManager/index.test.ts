/*
 * Runs the folder manager on the global state with fake timers, so that its throttled passes can
 * be stepped through. The first read of a list starts the manager, so the callbacks added after it
 * report later changes and not the initial list.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal } from '../../../test/makers';
import { ALL_FOLDER_ID } from '../../shared/constants';
import { getActions, getGlobal, setGlobal } from '..';
import { replaceChatListIds, updateChatEntry } from '../reducers';
import { addOrderedIdsCallback, addUnreadCountersCallback, getAllNotificationsCount, getOrderedChatIds } from '.';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('calls its callbacks once for several changes, until the user signs out', async () => {
  const chats = [makeChat({ id: '-1', creationDate: 2 }), makeChat({ id: '-2', creationDate: 1 })];
  setGlobal(replaceChatListIds(makeGlobal({ chats }), 'active', ['-1', '-2']));
  expect(getOrderedChatIds(ALL_FOLDER_ID)).toEqual(['-1', '-2']);

  const [handleIds, handleCounters] = [vi.fn(), vi.fn()];
  addOrderedIdsCallback(ALL_FOLDER_ID, handleIds);
  addUnreadCountersCallback(handleCounters);
  for (const creationDate of [3, 4, 5]) {
    setGlobal(updateChatEntry(getGlobal(), '-2', { creationDate, unreadMentionsCount: creationDate }));
    await vi.advanceTimersByTimeAsync(100);
  }
  // The first change runs a pass at once, and date 3 moves -2 above -1. Dates 4 and 5 fall within
  // the 500 ms throttle and leave the order as it is.
  expect(handleIds.mock.calls).toEqual([[['-2', '-1']]]);
  await vi.advanceTimersByTimeAsync(500);
  expect(handleIds).toHaveBeenCalledTimes(1);
  // Called with 3 mentions by the first pass and with 5 by the delayed one. The 4 in between is
  // skipped.
  expect(handleCounters).toHaveBeenCalledTimes(2);
  expect(getAllNotificationsCount()).toBe(5);

  getActions().reset();
  expect(getOrderedChatIds(ALL_FOLDER_ID)).toBeUndefined();
  setGlobal(updateChatEntry(getGlobal(), '-1', { creationDate: 6 }));
  await vi.advanceTimersByTimeAsync(1000);
  expect(getOrderedChatIds(ALL_FOLDER_ID)).toEqual(['-1', '-2']);
  expect(handleIds).toHaveBeenCalledTimes(1);
});
