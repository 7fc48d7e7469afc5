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

const CALL = { id: 'v', accessHash: '9', chatId: '-5', connectionState: 'disconnected', version: 1 } as const;

test('a voice chat can be joined even if the worker restarts before it has answered the first request', async () => {
  const byTabId = { [readCurrentTabId()]: makeTab({ isMasterTab: true }) };
  const global = makeGlobal({ currentUserId: '1', chats: [makeChat({ id: '-5' })], byTabId, isSynced: true });
  setGlobal(patchGroupCall(updateChatFullInfoEntry(global, '-5', { groupCallId: 'v' }), 'v', CALL));
  answerCalls();
  const page = renderInPage(<GroupCallTopPane chatId="-5" />);
  await expect.poll(() => getCalls('getGroupCall')).toHaveLength(1);

  const groupCall = { ...CALL, isLoaded: true, participants: {}, participantsCount: 2 };
  answerCalls({ getGroupCall: () => ({ users: [], chats: [], groupCall }) });
  setGlobal({ ...getGlobal(), isSynced: false });
  await pageUpdated();
  expect(page.querySelector('.join')).toBeNull();
  setGlobal({ ...getGlobal(), isSynced: true });
  await expect.poll(() => page.querySelector('.join')).not.toBeNull();
});

test.each([
  ['is running when the chat opens', 0, true],
  ['starts while the chat is open', 5000, false],
])(
  'a click joins a voice chat that %s (%i ms later) as soon as it appears: %s',
  async (_case, openMs, isInReachAtOnce) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
    onTestFinished(() => void vi.useRealTimers());
    answerCalls();
    setGlobal(updateChatFullInfoEntry(makeGlobal({ chats: [makeChat({ id: '-5' })] }), '-5', { groupCallId: 'v' }));
    const page = renderInPage(<GroupCallTopPane chatId="-5" />);
    await pageUpdated();
    vi.advanceTimersByTime(openMs);

    setGlobal(patchGroupCall(getGlobal(), 'v', { ...CALL, isLoaded: true }, 0, 2));
    await pageUpdated();
    const isInReach = () => !page.querySelector('.join')!.closest('[inert]');
    expect(isInReach()).toBe(isInReachAtOnce);
    vi.advanceTimersByTime(1000);
    await pageUpdated();
    expect(isInReach()).toBe(true);
  },
);
