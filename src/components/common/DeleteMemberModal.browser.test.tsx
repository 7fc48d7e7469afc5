/*
 * Runs the removal of a group member through the real dialog, global state and chat actions, with
 * only the API calls answered by the test helpers. The state has to be set before rendering,
 * because the dialog reads its chat and user from there.
 */
import '../../styles/index.scss';
import { expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../test/makers';
import { pageUpdated, renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel from '../../framework';
import { setGlobal } from '../../global';
import '../../actions/chats';
import DeleteMemberModal from './DeleteMemberModal';

test('the dialog names the member, who is removed after the confirmation', async () => {
  await setUpTexts(false);
  const chat = makeChat();
  const user = makeUser({ firstName: 'Ben' });
  // The dialog gets no chatId below, so it has to find the chat through this open message list.
  const tab = makeTab({ messageLists: [{ chatId: chat.id, threadId: -1, type: 'thread' }] });
  setGlobal({ ...makeGlobal({ chats: [chat], users: [user] }), byTabId: { [tab.id]: tab } });
  answerCalls();

  const onClose = vi.fn();
  renderInPage(<DeleteMemberModal isOpen userId={user.id} onClose={onClose} />);
  await pageUpdated();
  const dialog = document.querySelector('[role="dialog"]')!;
  expect(dialog.textContent).toContain('Do you want to remove Ben from this group?');

  dialog.querySelector<HTMLElement>('.Button.danger')!.click();
  expect(onClose).toHaveBeenCalledOnce();
  // The request is awaited because it isn't recorded at once after the click. The removal must be
  // recorded by then too, since the next line checks it without waiting.
  await vi.waitFor(() => expect(getCalls('fetchFullChat')).toEqual([[chat]]));
  expect(getCalls('deleteChatMember')).toEqual([[chat, user]]);
});
