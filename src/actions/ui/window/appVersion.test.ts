/*
 * Serves three answers for the version file in turn and records whether an update is offered after
 * each.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { makeGlobal } from '../../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../../global';
import './appVersion';

afterEach(() => void vi.unstubAllGlobals());

test('an update is offered until the release is withdrawn', async () => {
  setGlobal(makeGlobal({}));
  // The second answer isn't a version, so the earlier offer stands; the third equals the running
  // version and ends it.
  const pages = ['99.0\n', '<!doctype html>', `${__APP_VERSION__}\n`];
  const offers: boolean[] = [];
  for (const page of pages) {
    vi.stubGlobal('fetch', async () => new Response(page));
    getActions().checkAppVersion();
    // The action's promise isn't available here, so a timer lets it finish.
    await new Promise((resolve) => setTimeout(resolve));
    offers.push(getGlobal().isAppUpdateAvailable);
  }
  expect(offers).toEqual([true, true, false]);
});
