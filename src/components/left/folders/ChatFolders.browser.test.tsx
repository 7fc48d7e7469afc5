/*
 * Renders the folder tabs and their chat lists in a real page, changes the global state or sends
 * key presses, and polls the DOM until it has caught up. The component is mounted before a test
 * sets its folders, so each test also covers the change from the initial state. The tests cover
 * the order of tabs, the reuse of list slots, the fallback after a deletion, locked tabs and the
 * pausing of hidden lists.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal, makeMessage, makeTab } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import '../../../actions/chats/folders/folderTabs';
import { DEFAULT_GLOBAL_STATE, PERFORMANCE_PRESET_MIN } from '../../../global/initialState';
import { replaceChatListIds, updateChatEntry } from '../../../global/reducers';
import { selectTabRecord } from '../../../global/selectors';
import type { AppChatFolder } from '../../../shared/types';
import ChatFolders from './ChatFolders';

beforeAll(() => setUpTexts(false));

const makeFolder = (id: number): AppChatFolder => ({
  id,
  title: `Folder ${id}`,
  includedChatIds: [],
  excludedChatIds: [],
});

// Animations are off, because a running slide would delay the next change.
const settings = { ...DEFAULT_GLOBAL_STATE.settings, performance: PERFORMANCE_PRESET_MIN };

let container: HTMLElement;

/**
 * The second argument is a position among the tabs and not a folder id: show([3, 2, 0], 1) opens
 * folder 2. Id 0 stands for all chats and has no folder record, so it is left out of byId.
 */
function show(orderedIds: number[], activeChatFolder = 0) {
  const byId = Object.fromEntries(orderedIds.filter(Boolean).map((id) => [id, makeFolder(id)]));
  const tab = makeTab({ activeChatFolder });
  setGlobal(makeGlobal({ settings, chatFolders: { byId, orderedIds, invites: {} }, byTabId: { [tab.id]: tab } }));
}

/**
 * Turns each tab into a string such as 'Folder 2 active', so one comparison covers titles, order
 * and state.
 */
const getTabs = () =>
  Array.from(container.querySelectorAll('[role="tab"]'), (tab) =>
    [tab.textContent, tab.ariaSelected === 'true' && 'active', tab.querySelector('.blocked') && 'blocked']
      .filter(Boolean)
      .join(' '),
  );
const getActiveTab = () => selectTabRecord(getGlobal()).activeChatFolder;
/**
 * The event goes straight to the document, where the component listens, so no element needs the
 * focus.
 */
const press = (code: string) =>
  document.dispatchEvent(new KeyboardEvent('keydown', { code, ctrlKey: true, shiftKey: true, bubbles: true }));

beforeEach(async () => {
  setGlobal(makeGlobal({ settings }));
  container = renderInPage(<ChatFolders isActive onLeftColumnContentChange={() => {}} />);
  await pageUpdated();
});

test('the tabs have the order of the folders, and a digit key opens each of them', async () => {
  show([2, 0, 3]);
  await expect.poll(getTabs).toEqual(['Folder 2 active', 'All Chats', 'Folder 3']);
  press('Digit3');
  await expect.poll(getTabs).toEqual(['Folder 2', 'All Chats', 'Folder 3 active']);
  // Digit4 means position 3, but the last of the three tabs has position 2. The key is ignored and
  // the active tab stays at 2.
  press('Digit4');
  expect(getActiveTab()).toBe(2);
});

test('only one list is visible after folders have changed their order', async () => {
  // Lists that were opened before stay in the DOM, so their number says nothing. The width tells
  // which of them take up space.
  const countShownLists = () =>
    Array.from(container.querySelectorAll('.chat-list')).filter((list) => list.getBoundingClientRect().width > 0)
      .length;

  show([2, 0, 3]);
  await expect.poll(getTabs).toHaveLength(3);
  // Going back to Digit2 checks a list that has already been rendered once, besides the two first
  // visits.
  for (const code of ['Digit2', 'Digit3', 'Digit2']) {
    press(code);
    await expect.poll(() => getTabs()[Number(code.at(-1)) - 1]).toContain('active');
    await expect.poll(countShownLists).toBe(1);
  }
  // The active position is 1 before and after this call, but the folder there changes from all
  // chats to folder 2. The list must follow the id, even though the position is the same.
  show([3, 2, 0], 1);
  await expect.poll(getTabs).toEqual(['Folder 3', 'Folder 2 active', 'All Chats']);
  press('Digit3');
  await expect.poll(getTabs).toEqual(['Folder 3', 'Folder 2', 'All Chats active']);
  await expect.poll(countShownLists).toBe(1);
});

test('without folders there are no tabs, and if the open folder is deleted, all chats are shown', async () => {
  show([0, 2], 1);
  await expect.poll(getTabs).toEqual(['All', 'Folder 2 active']);
  const global = getGlobal();
  // Only one tab remains, so the stored position 1 is out of range and has to return to 0.
  setGlobal({ ...global, chatFolders: { byId: {}, orderedIds: [0], invites: {} } });
  await expect.poll(getTabs).toEqual([]);
  await expect.poll(getActiveTab).toBe(0);
});

test('folders beyond the limit have a locked tab', async () => {
  // Folder 11 has position 10, the first one past a limit of 10. Folder 10 has position 9 and
  // stays open.
  show([0, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11]);
  await expect.poll(getTabs).toHaveLength(11);
  expect(getTabs().filter((tab) => tab.endsWith('blocked'))).toEqual(['Folder 11 blocked']);
});

test('a hidden list does not update until its tab is chosen', async () => {
  const ids = ['-1', '-2', '-3'];
  // Each chat has an older message than the one before it, so the initial order is -1, -2, -3.
  const chats = ids.map((id, i) => {
    const lastMessage = makeMessage({ chatId: id, date: 1_700_000_000 - i, content: { text: { text: `Text ${id}` } } });
    return makeChat({ id, isListed: true, lastMessage });
  });
  const chatFolders = { byId: { 2: { ...makeFolder(2), includedChatIds: ids } }, orderedIds: [0, 2], invites: {} };
  setGlobal(replaceChatListIds(makeGlobal({ settings, chats, chatFolders }), 'active', ids));

  const readTexts = (list: Element) =>
    Array.from(list.querySelectorAll('.row .ChatSubtitle'), (row) => row.textContent);
  const findLists = () => Array.from(container.querySelectorAll('.chat-list'));
  await expect.poll(getTabs).toHaveLength(2);
  // Both lists have to be rendered with their rows before one can be observed as hidden. Ending
  // with Digit1 leaves the list of all chats on top.
  for (const code of ['Digit2', 'Digit1']) {
    press(code);
    await expect.poll(() => readTexts(findLists()[Number(code.at(-1)) - 1])).toHaveLength(3);
  }

  const [shown, hidden] = findLists();
  const onHiddenChange = vi.fn();
  new MutationObserver(onHiddenChange).observe(hidden, { subtree: true, childList: true, attributes: true });
  // This date is later than the others, so chat -3 moves to the top and both the order and a text
  // change.
  const lastMessage = makeMessage({ id: 2, chatId: '-3', date: 1_700_000_001, content: { text: { text: 'News' } } });
  setGlobal(updateChatEntry(getGlobal(), '-3', { lastMessage }));
  await expect.poll(() => readTexts(shown)).toEqual(['News', 'Text -1', 'Text -2']);
  // The wait for the shown list comes first. Without it, this check would pass simply because
  // nothing had been rendered yet.
  expect(onHiddenChange).not.toHaveBeenCalled();

  press('Digit2');
  await expect.poll(() => readTexts(hidden)).toEqual(['News', 'Text -1', 'Text -2']);
});
