/*
 * Fills one chat with 5001 messages on fake timers and checks which of them are left after the
 * listener in `forgetting` has run. A minute passes three times: while a history request is open,
 * while messages of the chat are selected, and with neither of the two. Only the third may remove
 * anything. The listener reacts to changes of the global state, so a `setGlobal` call comes before
 * each of these minutes.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab } from '../../../test/makers';
import { range } from '../../../test/range';
import { getGlobal, setGlobal } from '../../global';
import { clearSelectedMessages } from '../../global/reducers';
import { selectChatMessages, selectListedIds } from '../../global/selectors';
import './forgetting';
import { HistoryRequest } from './historyRequests';

const MAIN = -1;
const CHAT_ID = '-1001';

const readStoredIds = () => Object.keys(selectChatMessages(getGlobal(), CHAT_ID)!).map(Number);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('old messages are removed, unless they are near the visible ones or something refers to them', async () => {
  const ids = [...range(1, 5000), 4000.000001];
  const viewportIds = range(2001, 2050);
  const tab = makeTab({
    isMasterTab: true,
    messageLists: [{ chatId: CHAT_ID, threadId: MAIN, type: 'thread' }],
    tabThreads: { [CHAT_ID]: { [MAIN]: { viewportIds } } },
    selectedMessages: { chatId: CHAT_ID, messageIds: [50] },
    focusedMessage: { chatId: CHAT_ID, messageId: 10 },
    localMediaSearch: { byChatThreadKey: { any: { resultsByType: { media: { foundIds: [20] } } } } },
    globalSearch: { resultsByType: { text: { foundIds: [`${CHAT_ID}_30`] } } },
  });
  const messages = makeHistory(
    CHAT_ID,
    ids.map((id) => makeMessage({ id, chatId: CHAT_ID })),
    { [MAIN]: { listedIds: range(1, 5000), pinnedIds: [40] } },
  );
  setGlobal({ ...makeGlobal({ chats: [makeChat({ id: CHAT_ID })], messages }), byTabId: { [tab.id]: tab } });
  // While this request is running, its answer could contain older texts of edited messages.
  const request = new HistoryRequest();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(readStoredIds()).toHaveLength(ids.length);
  request.close();
  // The user may select all messages from this one to those in view.
  setGlobal({ ...getGlobal() });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(readStoredIds()).toHaveLength(ids.length);
  setGlobal(clearSelectedMessages(getGlobal()));
  await vi.advanceTimersByTimeAsync(60_000);

  const storedIds = readStoredIds();
  expect(storedIds.length).toBeLessThan(1000);
  // 10 is focused, 20 and 30 are search results, 40 is pinned, and 4000.000001 is a local id. 30
  // is found through the digits at the end of the text `-1001_30`.
  expect(storedIds).toEqual(expect.arrayContaining([10, 20, 30, 40, 4000.000001, ...viewportIds, 5000]));
  const listedIds = selectListedIds(getGlobal(), CHAT_ID, MAIN)!;
  // The ids around 2001 to 2050 are cut off from the newest ones, so they must leave this list,
  // which may have no gap.
  expect(listedIds).toEqual(range(listedIds[0], 5000));
});
