/*
 * Replaces the two checks behind `isLineFree` with flags and moves a fake clock, to show that a
 * wait ends either when both flags are false or when the maximum wait is over.
 */
import { expect, test, vi } from 'vitest';
import { waitForFreeLine } from './freeLine';

const busyWith = vi.hoisted(() => ({ data: false, bundle: false }));
vi.mock('./callApi', () => ({ isWaitingForData: () => busyWith.data }));
vi.mock('./bundles', () => ({ isLoadingBundle: () => busyWith.bundle }));

test('what loads in advance waits for messages and screens, but not for the end of a long download', async () => {
  vi.useFakeTimers();
  busyWith.data = true;
  const onFree = vi.fn();
  void waitForFreeLine().then(onFree);
  await vi.advanceTimersByTimeAsync(1000);
  Object.assign(busyWith, { data: false, bundle: true });
  await vi.advanceTimersByTimeAsync(1000);
  expect(onFree).not.toHaveBeenCalled();
  busyWith.bundle = false;
  await vi.advanceTimersByTimeAsync(1000);
  expect(onFree).toHaveBeenCalledOnce();

  busyWith.data = true;
  // The data flag stays set, so only the limit of 10,000 ms can end this second wait.
  void waitForFreeLine().then(onFree);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(onFree).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});
