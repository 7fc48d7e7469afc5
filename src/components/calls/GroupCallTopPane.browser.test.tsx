import { expect, test } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../test/makers';
import { pageUpdated, renderInPage } from '../../../test/page';
import Vexel from '../../framework';
import { getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { patchGroupCall, updateChatFullInfoEntry } from '../../global/reducers';
import '../../actions/calls';
import GroupCallTopPane from './GroupCallTopPane';

test('a voice chat can be joined even if the worker restarts before it has answered the first request', async () => {
  const call = { id: 'v', accessHash: '9', chatId: '-5', connectionState: 'disconnected', version: 1 } as const;
  const byTabId = { [readCurrentTabId()]: makeTab({ isMasterTab: true }) };
  const global = makeGlobal({ currentUserId: '1', chats: [makeChat({ id: '-5' })], byTabId, isSynced: true });
  setGlobal(patchGroupCall(updateChatFullInfoEntry(global, '-5', { groupCallId: 'v' }), 'v', call));
  answerCalls();
  const page = renderInPage(<GroupCallTopPane chatId="-5" />);
  await expect.poll(() => getCalls('getGroupCall')).toHaveLength(1);

  const groupCall = { ...call, isLoaded: true, participants: {}, participantsCount: 2 };
  answerCalls({ getGroupCall: () => ({ users: [], chats: [], groupCall }) });
  setGlobal({ ...getGlobal(), isSynced: false });
  await pageUpdated();
  expect(page.querySelector('.join')).toBeNull();
  setGlobal({ ...getGlobal(), isSynced: true });
  await expect.poll(() => page.querySelector('.join')).not.toBeNull();
});
