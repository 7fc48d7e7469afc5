/*
 * Checks which online states are reported when the hook mounts in a page without focus and the
 * focus comes later.
 */
import { afterEach, expect, test } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeGlobal, makeTab } from '../../../test/makers';
import { renderHook } from '../../../test/renderHook';
import { getActions, setGlobal } from '../../global';
import '../../actions/ui/window';
import { useWindowFocus } from './useWindowFocus';

// Undoes the blur of the test, so that later tests start with the focus.
afterEach(() => void window.dispatchEvent(new Event('focus')));

test('the account is only online while the page has the focus, even if it opens in the background', async () => {
  answerCalls();
  const tab = makeTab({ isMasterTab: true });
  setGlobal({ ...makeGlobal({ connectionState: 'connectionStateReady' }), byTabId: { [tab.id]: tab } });
  const told = () => getCalls('updateIsOnline').map(([isOnline]) => isOnline);

  window.dispatchEvent(new Event('blur'));
  const { unmount } = renderHook(useWindowFocus, undefined);
  await expect.poll(told).toEqual([false]);
  // Called without an argument while the page is blurred, this must report false again, hence the
  // second false below.
  getActions().updateIsOnline();
  window.dispatchEvent(new Event('focus'));
  await expect.poll(told).toEqual([false, false, true]);
  unmount();
});
