/*
 * Checks which actions useStartUpLoads calls as a tab becomes the master and then synced. Each
 * action is replaced by a mock that only records its name, so nothing is really loaded, and the
 * names add up over the three renders.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../../test/page';
import { renderHook } from '../../../../test/renderHook';
import { getActions } from '../../../global';
import '../../../actions';
import '../../../actions/signedIn';
import { useStartUpLoads } from './useStartUpLoads';

const loads = vi.fn<(name: string) => void>();

beforeEach(() => {
  loads.mockClear();
  const actions = getActions() as unknown as Record<string, () => void>;
  for (const name of Object.keys(actions)) vi.spyOn(actions, name).mockImplementation(() => loads(name));
});

/**
 * Without the manual time format, the hook would call ensureTimeFormat in any tab, and the first
 * expectation of no calls would fail.
 */
const settings = { isConnected: true, isServiceChatReady: true, language: 'en', wasTimeFormatSetManually: true };
const getLoads = () => loads.mock.calls.map(([name]) => name);

test('the master tab loads the data of the account as soon as it is synced', async () => {
  const { rerender, unmount } = renderHook(useStartUpLoads, { ...settings, isMasterTab: false, isSynced: true });
  await pageUpdated();
  expect(getLoads()).toEqual([]);

  rerender({ ...settings, isMasterTab: true, isSynced: false });
  await pageUpdated();
  expect(getLoads()).toEqual(['loadCountryList']);

  rerender({ ...settings, isMasterTab: true, isSynced: true });
  await pageUpdated();
  expect(getLoads()).toEqual(expect.arrayContaining(['loadConfig', 'loadNotificationSettings', 'loadContactList']));
  // A set drops duplicates, so equal sizes mean that no action ran twice, including
  // loadCountryList from the previous step.
  expect(new Set(getLoads()).size).toBe(getLoads().length);
  unmount();
});
