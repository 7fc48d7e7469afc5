/*
 * Renders the dialog in a real browser page against a prepared global state, then checks the order
 * of the readers and the effect of a click. The signed-in actions are imported for their side
 * effects, so that the click runs through them.
 */
import { beforeAll, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { answerCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import '../../../actions/signedIn';
import { selectCurrentMessageList, selectTabRecord } from '../../../global/selectors';
import SeenByModal from './SeenByModal';

beforeAll(async () => {
  await setUpTexts(false);
  answerCalls();
});

test('the readers of a message are listed from last to first, and a click opens the chat with a reader', async () => {
  const tab = makeTab({ seenByModal: { chatId: '-5', messageId: 1 } });
  // The dates follow neither the ascending nor the descending order of the ids: 3000, 2000 and
  // 1000 belong to users 3, 4 and 2. A list left in id order would therefore fail.
  const message = makeMessage({ id: 1, chatId: '-5', seenByDates: { 2: 1000, 3: 3000, 4: 2000 } });
  setGlobal(
    makeGlobal({
      users: ['2', '3', '4'].map((id) => makeUser({ id })),
      chats: ['-5', '4'].map((id) => makeChat({ id })),
      messages: makeHistory('-5', [message]),
      byTabId: { [tab.id]: tab },
    }),
  );
  renderInPage(<SeenByModal isOpen />);
  await expect.element(page.getByRole('dialog', { name: 'Seen by 3 users' })).toBeInTheDocument();
  const names = Array.from(document.querySelectorAll('.ListItem h3'), (name) => name.textContent);
  expect(names).toEqual(['User 3', 'User 4', 'User 2']);

  await page.getByText('User 4').click();
  // The chat opens after a short timer, so the check has to poll. The dialog state is cleared
  // before that and can be read at once.
  await expect.poll(() => selectCurrentMessageList(getGlobal())?.chatId).toBe('4');
  expect(selectTabRecord(getGlobal()).seenByModal).toBeUndefined();
});
