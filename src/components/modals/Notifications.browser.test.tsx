/*
 * Checks that a new toast does not restart the timer of an older one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { makeGlobal } from '../../../test/makers';
import { pageUpdated, renderInPage } from '../../../test/page';
import Vexel from '../../framework';
import { getActions, getGlobal, setGlobal } from '../../global';
import '../../actions/ui/toastsAndDialogs';
import { selectTabRecord } from '../../global/selectors';
import Notifications from './Notifications';

afterEach(() => vi.useRealTimers());

test('a toast closes when its time is over, even if others appear after it', async () => {
  // The other timing functions stay real, so the page can still be updated between the steps.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  setGlobal(makeGlobal());
  renderInPage(<Notifications />);

  // In the end, "First" has been up for 4000 ms and "Second" for 2000 ms. The default duration
  // must lie between the two for this test to hold.
  for (const message of ['First', 'Second']) {
    getActions().showNotification({ message });
    await pageUpdated();
    vi.advanceTimersByTime(2000);
  }
  expect(selectTabRecord(getGlobal()).notifications).toMatchObject([{ message: 'Second' }]);
});
