/*
 * Checks with fake timers when the tab reports the user as online or offline, and when the status
 * of other people expires. Calls to the server are replaced by a module that records them.
 */
import { expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeGlobal, makeTab } from '../../../../test/makers';
import { getGlobal, setGlobal } from '../../../global';
import { writeTabState } from '../../../global/reducers';
import { selectUserStatus } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import '../../users/updates';
import './onlineStatus';

vi.mock('../../../app/callApi', () => import('../../../../test/actions'));
// With a single known tab, one blurred tab means that no tab has the focus.
vi.mock('../../../app/tabs', () => ({ getKnownTabTokens: () => ['1'] }));

vi.useFakeTimers();

function show(global: Partial<GlobalState> = {}) {
  const tab = makeTab({ isMasterTab: true });
  setGlobal({ ...makeGlobal({ connectionState: 'connectionStateReady' }), byTabId: { [tab.id]: tab }, ...global });
}

test('somebody who reads for longer stays online, until they look away', async () => {
  answerCalls();
  show();
  await vi.advanceTimersByTimeAsync(200_000);
  // Reports are renewed every 60 seconds, so 200 seconds contain three, at about 60, 120 and 180.
  expect(getCalls('updateIsOnline')).toEqual([[true], [true], [true]]);

  setGlobal(writeTabState(getGlobal(), { isBlurred: true }));
  await vi.advanceTimersByTimeAsync(200_000);
  // Losing the focus is reported once after the short settling time. The renewals then stop, or
  // there would be more entries.
  expect(getCalls('updateIsOnline').slice(3)).toEqual([[false]]);
});

test('other people are shown as offline soon after their status has expired', async () => {
  // The expiry is in seconds, unlike `Date.now()`. The status must still hold after 50 seconds and
  // have changed after 80.
  const expires = Math.floor(Date.now() / 1000) + 60;
  show({ users: { byId: {}, fullInfoById: {}, statusesById: { 2: { type: 'userStatusOnline', expires } } } });
  const readStatus = () => selectUserStatus(getGlobal(), '2');
  await vi.advanceTimersByTimeAsync(50_000);
  expect(readStatus()?.type).toBe('userStatusOnline');
  await vi.advanceTimersByTimeAsync(30_000);
  expect(readStatus()).toEqual({ type: 'userStatusOffline', wasOnline: expires });
});
