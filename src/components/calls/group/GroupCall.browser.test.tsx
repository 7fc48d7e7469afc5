/*
 * Tests the window of a running voice chat: what leaving it asks and sends, and what screen
 * readers hear when people join. Before each test, the state gets a connected, active call in a
 * group that the user has created, and the window is rendered open. The tests then click in the
 * page or add participants to the state.
 */
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import { patchGroupCall, patchGroupCallParticipant } from '../../../global/reducers';
import '../../../actions';
import '../../../actions/signedIn';
import '../../../actions/calls/running';
import GroupCall from './GroupCall';

const CALL_ID = 'v';

beforeEach(async () => {
  // Buttons and messages are found by their English texts, which must be ready before rendering.
  await setUpTexts(false);
  answerCalls();
  const chat = makeChat({ id: '-5', type: 'chatTypeBasicGroup', isCreator: true });
  const byTabId = { [readCurrentTabId()]: makeTab({ isMasterTab: true }) };
  const users = ['1', '2', '3'].map((id) => makeUser({ id }));
  const global = makeGlobal({ currentUserId: '1', users, chats: [chat], byTabId });
  const call = { id: CALL_ID, accessHash: '9', chatId: chat.id, connectionState: 'connected' } as const;
  const { groupCalls } = patchGroupCall(global, CALL_ID, call, 0, 2);
  setGlobal({ ...global, groupCalls: { ...groupCalls, activeGroupCallId: CALL_ID } });
  renderInPage(<GroupCall isOpen />);
});

test('after "End for everyone" was cancelled, the next "Leave" only leaves the voice chat', async () => {
  const leaveButton = page.getByRole('button', { name: 'Leave', exact: true });
  const findQuestion = () => document.querySelector('.confirm');
  await leaveButton.click();
  // Chosen and then cancelled, so a choice that outlives the question would show in the next one.
  await page.getByText('End the voice chat for everyone').click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  // The old question must be gone, or the poll after the next click could find it instead of the
  // new one.
  await expect.poll(findQuestion).toBeNull();
  await leaveButton.click();
  await expect.poll(findQuestion).not.toBeNull();
  // The window and the question both have a button with this name, and the last one belongs to the
  // question.
  await leaveButton.last().click();
  await expect.poll(() => getCalls('leaveGroupCall')).toHaveLength(1);
  expect(getCalls('discardGroupCall')).toHaveLength(0);
});

test('screen readers announce people who join later, but not those who were there before', async () => {
  // The minute sets the time of joining and also gives each participant a different source.
  const add = (id: string, minute: number, isSelf?: boolean) => {
    const date = new Date(2026, 0, 1, 12, minute);
    const participant = { id, isUser: true, isSelf, date, source: minute };
    setGlobal(patchGroupCallParticipant(getGlobal(), CALL_ID, id, participant));
  };
  // The user joins at 12:01, User 2 at 12:00 and User 3 at 12:02. User 2 reaches the state after
  // the user, so the date has to decide, not the order of arrival.
  add('1', 1, true);
  add('2', 0);
  add('3', 2);
  await expect.poll(() => document.querySelector('[role="log"]')!.textContent).toBe('User 3 joined the voice chat');
});
