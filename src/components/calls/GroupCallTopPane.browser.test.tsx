/*
 * Checks when the bar of a voice chat lets the user join: once a reconnect has loaded the call,
 * and after a delay if the bar appears late. The tests change the global state and the prepared
 * answers, then look for the join button and whether it is inert.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../test/makers';
import { pageUpdated, renderInPage } from '../../../test/page';
import Vexel from '../../framework';
import { getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { patchGroupCall, updateChatFullInfoEntry } from '../../global/reducers';
import '../../actions/calls';
import GroupCallTopPane from './GroupCallTopPane';

/**
 * Without isLoaded and participants, this call keeps the bar closed and makes it subscribe for the
 * data.
 */
const CALL = { id: 'v', accessHash: '9', chatId: '-5', connectionState: 'disconnected', version: 1 } as const;

test('after a lost connection, a voice chat can be joined, and its bar closes if it has ended meanwhile', async () => {
  const byTabId = { [readCurrentTabId()]: makeTab({ isMasterTab: true }) };
  const global = makeGlobal({
    currentUserId: '1',
    chats: [makeChat({ id: '-5' })],
    byTabId,
    connectionState: 'connectionStateReady',
  });
  setGlobal(patchGroupCall(updateChatFullInfoEntry(global, '-5', { groupCallId: 'v' }), 'v', CALL));
  answerCalls();
  const page = renderInPage(<GroupCallTopPane chatId="-5" />);
  await expect.poll(() => getCalls('getGroupCall')).toHaveLength(1);

  const groupCall = { ...CALL, isLoaded: true, participants: {}, participantsCount: 2 };
  const reconnect = async () => {
    setGlobal({ ...getGlobal(), connectionState: 'connectionStateConnecting' });
    // Without this update, both changes could end up in one render, and the bar wouldn't subscribe
    // again.
    await pageUpdated();
    setGlobal({ ...getGlobal(), connectionState: 'connectionStateReady' });
  };
  expect(page.querySelector('.join')).toBeNull();
  answerCalls({ getGroupCall: () => ({ users: [], chats: [], groupCall }) });
  await reconnect();
  await expect.poll(() => page.querySelector('.join')).not.toBeNull();

  // The full info of the chat now names no call, as after a voice chat that has ended.
  const unknown = { groupCall: undefined, membersCount: undefined, isForumAsMessages: undefined };
  answerCalls({ fetchFullChat: () => ({ users: [], userStatusesById: {}, fullInfo: {}, ...unknown }) });
  await reconnect();
  await expect.poll(() => page.querySelector('.join')).toBeNull();
});

// The pane compares its age with LOADING_MS, which is 3000. At 0 ms the bar counts as known and
// takes clicks at once; at 5000 ms it counts as new and is inert at first.
test.each([
  ['is running when the chat opens', 0, true],
  ['starts while the chat is open', 5000, false],
])(
  'a click joins a voice chat that %s (%i ms later) as soon as it appears: %s',
  async (_case, openMs, isInReachAtOnce) => {
    // The pane measures its age with performance.now(), so that clock must move together with the
    // timeouts.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
    onTestFinished(() => void vi.useRealTimers());
    answerCalls();
    setGlobal(updateChatFullInfoEntry(makeGlobal({ chats: [makeChat({ id: '-5' })] }), '-5', { groupCallId: 'v' }));
    const page = renderInPage(<GroupCallTopPane chatId="-5" />);
    await pageUpdated();
    vi.advanceTimersByTime(openMs);

    setGlobal(patchGroupCall(getGlobal(), 'v', { ...CALL, isLoaded: true }, 0, 2));
    await pageUpdated();
    // An inert ancestor blocks the button too, so the whole chain above it is searched.
    const isInReach = () => !page.querySelector('.join')!.closest('[inert]');
    expect(isInReach()).toBe(isInReachAtOnce);
    vi.advanceTimersByTime(1000);
    await pageUpdated();
    expect(isInReach()).toBe(true);
  },
);
