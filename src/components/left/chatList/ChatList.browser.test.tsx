/*
 * Runs the real chat list and archive row in a browser with generated chats, and checks which rows
 * are rendered, where the focus and the scroll position go, and which elements change. Ids, titles
 * and dates derive from an index, which is also the position in the list until a message arrives.
 * The tests write to the global state, the folder manager turns that into an order, and the list
 * follows. Each step therefore waits for its result before the next one begins.
 */
import '../../../styles/index.scss';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal, makeMessage } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { getOrderedChatIds, initFolderManager } from '../../../global/folderManager';
import { replaceChatListIds, updateChatEntry } from '../../../global/reducers';
import { ALL_FOLDER_ID, ARCHIVED_FOLDER_ID, CHAT_HEIGHT_PX } from '../../../shared/constants';
import type { AppChat } from '../../../shared/types';
import ArchiveRow from './ArchiveRow';
import ChatList from './ChatList';

const CHATS_COUNT = 10_000;
const START = 1_700_000_000;

beforeAll(async () => {
  // The texts are awaited first, and the folder manager has to run before any test, because the
  // helpers wait for the order it produces.
  await setUpTexts(false);
  initFolderManager();
});
beforeEach(() => getActions().reset());

/**
 * Index 0 becomes "-1" and index 5 becomes "-6". The added 1 keeps the first id from being "-0".
 */
const toId = (index: number) => `-${index + 1}`;
const getRow = (list: HTMLElement, id: string) => list.querySelector<HTMLElement>(`[data-row-id="${id}"]`);
const getNames = (list: HTMLElement) => Array.from(list.querySelectorAll('.row h3'), (name) => name.textContent);

function makeListedChat(index: number): AppChat {
  const id = toId(index);
  // The higher the index, the older the message, so chat 0 comes first. Any date above START is
  // newer than all of these and moves its chat to the top.
  const lastMessage = makeMessage({ id: 1, chatId: id, date: START - index });
  return makeChat({ id, title: `Chat ${index}`, isListed: true, lastMessage });
}

/**
 * The height of the box is fixed because it determines how many rows are visible, and thus how
 * many need to be rendered.
 */
async function showList(chats: AppChat[]) {
  const ids = chats.map(({ id }) => id);
  setGlobal(replaceChatListIds(makeGlobal({ chats, currentUserId: '1' }), 'active', ids));
  const container = renderInPage(
    <div style="width: 320px; height: 600px">
      <ChatList
        folderType="all"
        isActive
        archiveSettings={{ isMinimized: false, isHidden: false }}
        onLeftColumnContentChange={() => {}}
      />
    </div>,
  );
  // The rows appear after the order has been worked out, so the list isn't handed to the test
  // before then.
  await vi.waitFor(() => expect(container.querySelector('.rows')).toBeTruthy());
  return container.querySelector<HTMLElement>('.chat-list')!;
}

/**
 * Requires a date newer than that of every other chat, because it waits until this chat is first
 * in the order. It then waits for the page, so that callers can check the rows right away.
 */
async function receiveMessage(index: number, date: number) {
  const lastMessage = makeMessage({ id: 2, chatId: toId(index), date, content: { text: { text: 'Hello' } } });
  setGlobal(updateChatEntry(getGlobal(), toId(index), { lastMessage }));
  await vi.waitFor(() => expect(getOrderedChatIds(ALL_FOLDER_ID)![0]).toBe(toId(index)));
  await pageUpdated();
}

test('a long list only renders the chats near the visible part, wherever the user scrolls to', async () => {
  const list = await showList(Array.from({ length: CHATS_COUNT }, (_, index) => makeListedChat(index)));
  expect(list.scrollHeight).toBeGreaterThan(CHATS_COUNT * CHAT_HEIGHT_PX);

  // The jumps cover neighbouring rows, the middle, the last nine chats from 9991 on, and the way
  // back to the top, where rows that were removed have to be rendered again.
  for (const index of [0, 17, 5000, CHATS_COUNT - 9, 300, 0]) {
    list.scrollTop = index * CHAT_HEIGHT_PX;
    await vi.waitFor(() => {
      const { top, bottom, left } = list.getBoundingClientRect();
      // Checks one row's height inside the top and bottom edges. If rendering lagged behind the
      // scrolling, these points would hit an empty area instead of a chat.
      for (const y of [top + CHAT_HEIGHT_PX, bottom - CHAT_HEIGHT_PX]) {
        expect(document.elementFromPoint(left + 100, y)?.closest('.Chat')).toBeTruthy();
      }
      expect(getNames(list)).toContain(`Chat ${index}`);
    });
    // Leaves room for some rows beyond the visible part, yet is far below the 10,000 chats in the
    // list.
    expect(list.querySelectorAll('.row').length).toBeLessThanOrEqual(60);
  }
});

test('the keys that scroll a page or to an end take the focus with them', async () => {
  const list = await showList(Array.from({ length: 200 }, (_, index) => makeListedChat(index)));
  // The rows below the visible part are added later.
  await vi.waitFor(() => expect(getRow(list, toId(20))).toBeTruthy());
  getRow(list, toId(3))!.querySelector<HTMLElement>('.ListItem-button')!.focus();
  const getFocusedId = () => document.activeElement?.closest<HTMLElement>('.row')?.dataset.rowId;

  // The focus starts on row 3. A page moves it by seven rows, to 10 and then 17, and PageUp takes
  // it back to 10. The last index is 199 because there are 200 chats.
  for (const [key, index] of [
    ['PageDown', 10],
    ['PageDown', 17],
    ['PageUp', 10],
    ['End', 199],
    ['Home', 0],
  ] as const) {
    // Sent to whatever has the focus now, so each key continues from where the previous one led.
    // The event has to bubble to reach a handler on the list.
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
    await vi.waitFor(() => expect(getFocusedId()).toBe(toId(index)));
  }
});

test('a message only updates the row of its chat, which keeps its element when it moves to the top', async () => {
  const list = await showList(Array.from({ length: 20 }, (_, index) => makeListedChat(index)));
  const changed = new Set<string>();
  new MutationObserver((records) => {
    for (const { target } of records) {
      // A change of text is reported on the text node, which has no closest method, so the search
      // starts from its parent.
      const row = (target instanceof Element ? target : target.parentElement)?.closest<HTMLElement>('.row');
      // A row that is only moved doesn't count, because its content stays.
      if (row && row !== target) changed.add(row.dataset.rowId!);
    }
  }).observe(list, { subtree: true, childList: true, characterData: true, attributes: true });

  // Kept from before the message, to prove afterwards that the same element was moved rather than
  // a new one created.
  const row = getRow(list, toId(5))!;
  await receiveMessage(5, START + 1);
  expect(getRow(list, toId(5))).toBe(row);
  expect(row.offsetTop).toBe(0);
  expect(row.textContent).toContain('Hello');
  expect(getNames(list).slice(0, 3)).toEqual(['Chat 5', 'Chat 0', 'Chat 1']);
  // Chat 0 and the others are pushed down by one place, but nothing inside their rows may change.
  expect(Array.from(changed)).toEqual([toId(5)]);
});

test('rows further down stay in their place on the screen while other chats move to the top', async () => {
  const list = await showList(Array.from({ length: 200 }, (_, index) => makeListedChat(index)));
  list.scrollTop = 50 * CHAT_HEIGHT_PX;
  await vi.waitFor(() => expect(getRow(list, toId(50))).toBeTruthy());
  const getTop = () => getRow(list, toId(52))!.getBoundingClientRect().top;
  const top = getTop();

  await receiveMessage(150, START + 1);
  // Chat 150 moves from below the visible part to the top, which pushes everything above the view
  // down by one row. The scroll position has to grow from 50 to 51 rows to make up for it. Row 52
  // then stays at the same height on the screen and has no animation running.
  await vi.waitFor(() => expect(list.scrollTop).toBe(51 * CHAT_HEIGHT_PX));
  expect(getTop()).toBe(top);
  expect(getRow(list, toId(52))!.getAnimations()).toEqual([]);
});

test('the archive row shows the new names of chats', async () => {
  // The chats carry the id of the archive folder and are also listed as archived below, so the
  // folder manager places them there.
  const chats = [makeListedChat(0), makeListedChat(1)].map((chat) => ({ ...chat, folderId: ARCHIVED_FOLDER_ID }));
  const ids = chats.map(({ id }) => id);
  setGlobal(replaceChatListIds(makeGlobal({ chats, currentUserId: '1' }), 'archived', ids));
  // The row takes its ids from this order, so the order has to be in place first.
  await vi.waitFor(() => expect(getOrderedChatIds(ARCHIVED_FOLDER_ID)).toEqual(ids));
  const row = renderInPage(
    <ArchiveRow settings={{ isMinimized: false, isHidden: false }} onClick={() => {}} onDragEnter={() => {}} />,
  );
  await vi.waitFor(() => expect(row.querySelector('.preview')!.textContent).toBe('Chat 0, Chat 1'));

  // Changes one chat while the order stays the same, so the new name can't come from a new list of
  // ids.
  setGlobal(updateChatEntry(getGlobal(), toId(1), { title: 'Renamed' }));
  await vi.waitFor(() => expect(row.querySelector('.preview')!.textContent).toBe('Chat 0, Renamed'));
});
