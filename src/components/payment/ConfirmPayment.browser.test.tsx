/*
 * Plays the part of a bank's page inside the confirmation frame and checks where its link event
 * ends up: as an address in the tab's record that the user is asked about.
 */
import { expect, test } from 'vitest';
import { makeGlobal } from '../../../test/makers';
import { pageUpdated, renderInPage } from '../../../test/page';
import Vexel from '../../framework';
import { getGlobal, setGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import '../../actions/messages/content/links';
import ConfirmPayment from './ConfirmPayment';

test('the page of a bank can only suggest a message to a bot, but not send it', async () => {
  setGlobal({ ...makeGlobal(), isSynced: true });
  const page = renderInPage(<ConfirmPayment url="http://127.0.0.1:1/" onCard={() => {}} onClose={() => {}} />);
  await pageUpdated();
  const data = JSON.stringify({ eventType: 'web_app_open_vx_link', eventData: { path_full: 'marketbot?start=spy' } });
  // The event names the frame's own window as its source, as a message really posted by that page
  // would.
  const source = page.querySelector('iframe')!.contentWindow;
  window.dispatchEvent(new MessageEvent('message', { data, source }));
  expect(selectTabRecord(getGlobal()).safeLinkModalUrl).toBe('https://vx.example/marketbot?start=spy');
});
