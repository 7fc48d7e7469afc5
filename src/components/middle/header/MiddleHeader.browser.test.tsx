/*
 * Tests parts of the middle header in a real browser page, against the real global state and
 * actions. Each test fills the state with a chat that has the id 7, renders a component, and then
 * checks the elements on the page, the resulting state or the recorded action calls. The state has
 * to be set before rendering, since the components read it through `withGlobal`.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import Vexel, { isTabletLayoutNow } from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import '../../../actions';
import '../../../actions/signedIn';
import { updateUserFullInfoEntry } from '../../../global/reducers';
import { selectTabRecord } from '../../../global/selectors';
import { ALL_FOLDER_ID, ARCHIVED_FOLDER_ID } from '../../../shared/constants';
import MiddleColumn from '../column/MiddleColumn';
import ChatReportPanel from './ChatReportPanel';
import PinnedMessageButton from './PinnedMessageButton';
import '../../../styles/index.scss';
import '../../main/Main.scss';
import '../../main/bundles';

test('in a tablet layout, the back button first shows the chat list, and then closes the chat', async () => {
  await page.viewport(900, 700);
  await vi.waitFor(() => expect(isTabletLayoutNow()).toBe(true));
  // A single open list and a hidden chat list lead `handleBackClick` into its tablet branch. With
  // a second list, the press would go back to the previous one instead.
  const messageLists = [{ chatId: '7', threadId: -1, type: 'thread' as const }];
  const tab = makeTab({ messageLists, isLeftColumnShown: false });
  setGlobal(makeGlobal({ users: [makeUser({ id: '7' })], chats: [makeChat({ id: '7' })], byTabId: { [tab.id]: tab } }));
  const column = renderInPage(
    <div style="display: flex; height: 400px">
      <MiddleColumn leftColumnRef={{ current: undefined }} isMobile={false} />
    </div>,
  );
  // The code of `OpenChat` is loaded after that of the column.
  await vi.waitFor(() => expect(column.querySelector('.back-button button')).not.toBeNull());

  // The button is looked up anew for each press, because the icon changes from an arrow to a cross
  // and the element may be replaced.
  const press = () => userEvent.click(column.querySelector('.back-button button')!, { delay: 50 });
  const look = () => {
    const { isLeftColumnShown, messageLists: openLists } = selectTabRecord(getGlobal());
    return { isLeftColumnShown, openCount: openLists.length };
  };
  await press();
  await vi.waitFor(() => expect(look()).toEqual({ isLeftColumnShown: true, openCount: 1 }));
  // The button ignores presses until the chat list has slid in.
  await vi.waitFor(async () => {
    // Ignored presses do not extend the waiting time in the header, so repeating them gets through
    // in the end. The check of the count stops the presses once the chat is closed, when the
    // button may be gone.
    if (look().openCount) await press();
    expect(look()).toEqual({ isLeftColumnShown: true, openCount: 0 });
  });
});

test('after a stranger is blocked, the panel no longer offers to block them', async () => {
  const settings = { isAutoArchived: false, canAddContact: true, canBlockContact: true, canReportSpam: true };
  setGlobal(makeGlobal({ users: [makeUser({ id: '7' })], chats: [makeChat({ id: '7', settings })] }));
  const header = renderInPage(<ChatReportPanel chatId="7" />);
  await vi.waitFor(() => expect(header.querySelector('.report-action')).toBeTruthy());

  // The block is written straight into the state, so the test covers how the panel reacts to it
  // and not the action for blocking.
  setGlobal(updateUserFullInfoEntry(getGlobal(), '7', { isBlocked: true }));
  await vi.waitFor(() => expect(header.querySelector('.report-action')).toBeNull());
});

// Each row holds the end of the title, the folder of the chat and the expected number of archive
// calls. Both chats are marked as archived automatically, so the folder alone makes the
// difference: one call from the archive, none from the main folder.
test.each([
  ['leaves the archive', ARCHIVED_FOLDER_ID, 1],
  ['that the user has taken out of the archive stays there', ALL_FOLDER_ID, 0],
])('an archived chat with a new contact %s', async (_title, folderId, changes) => {
  const settings = { isAutoArchived: true, canAddContact: true, canBlockContact: true, canReportSpam: true };
  setGlobal(makeGlobal({ users: [makeUser({ id: '7' })], chats: [makeChat({ id: '7', settings, folderId })] }));
  answerCalls();
  const header = renderInPage(<ChatReportPanel chatId="7" />);
  await expect.poll(() => header.querySelector('.add-action')).toBeTruthy();
  await userEvent.click(header.querySelector('.add-action')!);
  expect(getCalls('toggleChatArchived')).toHaveLength(changes);
});

test('the header shows the button of a pinned message only if the message has a single one', async () => {
  const button = { type: 'callback', text: 'Count me in', data: 'yes' } as const;
  // Inline buttons are rows of buttons. The first message has one row with one button, the second
  // has two such rows, so just one button may appear for both messages together.
  const messages = [
    makeMessage({ id: 1, chatId: '7', inlineButtons: [[button]] }),
    makeMessage({ id: 2, chatId: '7', inlineButtons: [[button], [button]] }),
  ];
  const tab = makeTab({ messageLists: [{ chatId: '7', threadId: -1, type: 'thread' }] });
  const chats = [makeChat({ id: '7' })];
  setGlobal(makeGlobal({ chats, messages: makeHistory('7', messages), byTabId: { [tab.id]: tab } }));
  const header = renderInPage(
    <div>
      {messages.map(({ id }) => (
        <PinnedMessageButton chatId="7" messageId={id} />
      ))}
    </div>,
  );
  await pageUpdated();
  expect(header.querySelectorAll('button')).toHaveLength(1);
  await userEvent.click(header.querySelector('button')!);
  // The outer array holds the calls and the inner one the arguments of a call, so this also proves
  // that the button was answered once.
  await vi.waitFor(() => expect(getCalls('answerCallbackButton')).toMatchObject([[{ messageId: 1, data: 'yes' }]]));
});
