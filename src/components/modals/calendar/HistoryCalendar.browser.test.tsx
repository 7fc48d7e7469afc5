/*
 * Opens the calendar in a real page, picks another day and checks what follows from the submit
 * button. The API call is answered with a fixed message id, so the focused message shows that the
 * answer was used.
 */
import '../../../styles/index.scss';
import { beforeAll, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import '../../../actions/signedIn';
import './room';
import { selectTabRecord } from '../../../global/selectors';
import HistoryCalendar from './HistoryCalendar';

beforeAll(() => setUpTexts(false));

test('choosing a day opens its first message', async () => {
  answerCalls({ findFirstMessageIdAfterDate: async () => 7 });
  // Months count from zero, so 4 is May. The calendar starts at May 20, which puts May 11 in the
  // visible month.
  const tab = makeTab({
    messageLists: [{ chatId: '2', threadId: -1, type: 'thread' }],
    historyCalendarSelectedAt: new Date(2020, 4, 20).getTime(),
  });
  setGlobal(makeGlobal({ chats: [makeChat({ id: '2' })], byTabId: { [tab.id]: tab } }));
  const focused = vi.fn();
  addActionHandler('focusMessage', (_global, _actions, payload) => focused(payload));
  renderInPage(<HistoryCalendar isOpen />);

  await page.getByRole('radio', { name: 'Monday, May 11' }).click();
  await page.getByRole('button', { name: 'Jump to Date' }).click();
  await expect.poll(() => focused.mock.lastCall).toMatchObject([{ chatId: '2', messageId: 7 }]);
  // Local midnight of the chosen day is expected, in seconds rather than milliseconds.
  expect(getCalls('findFirstMessageIdAfterDate')[0][0].timestamp).toBe(new Date(2020, 4, 11).getTime() / 1000);
  // Submitting must also clear the field of the tab.
  expect(selectTabRecord(getGlobal()).historyCalendarSelectedAt).toBeUndefined();
});
