import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { setGlobal } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import { patchGroupCall } from '../../../global/reducers';
import '../../../actions';
import '../../../actions/signedIn';
import '../../../actions/calls/running';
import GroupCall from './GroupCall';

test('who thinks better of ending a voice chat for everyone only leaves it the next time', async () => {
  await setUpTexts(false);
  answerCalls();
  const chat = makeChat({ id: '-5', type: 'chatTypeBasicGroup', isCreator: true });
  const byTabId = { [readCurrentTabId()]: makeTab({ isMasterTab: true }) };
  const global = makeGlobal({ currentUserId: '1', chats: [chat], byTabId });
  const call = { id: 'v', accessHash: '9', chatId: chat.id, connectionState: 'connected' } as const;
  const { groupCalls } = patchGroupCall(global, call.id, call, 0, 2);
  setGlobal({ ...global, groupCalls: { ...groupCalls, activeGroupCallId: call.id } });
  renderInPage(<GroupCall isOpen />);

  const leaveButton = page.getByRole('button', { name: 'Leave', exact: true });
  const findQuestion = () => document.querySelector('.confirm');
  await leaveButton.click();
  await page.getByText('End the voice chat for everyone').click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect.poll(findQuestion).toBeNull();
  await leaveButton.click();
  await expect.poll(findQuestion).not.toBeNull();
  await leaveButton.last().click();
  await expect.poll(() => getCalls('leaveGroupCall')).toHaveLength(1);
  expect(getCalls('discardGroupCall')).toHaveLength(0);
});
