/*
 * Follows a report from the choice of a reason to the API call and the toast. Each row of the
 * table holds a title, the props of the dialog, the expected API method, the extra fields of the
 * call and its answer, so a chat and messages go through the same steps.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, callApi } from '../../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import '../../../actions/messages';
import '../../../actions/ui/toastsAndDialogs';
import { ReportModal } from './room';

const chat = makeChat();

beforeAll(() => setUpTexts(false));

// The first row is answered with true. The second gets undefined, which counts as a failure, so
// its toast must begin with "An error".
test.each([
  ['a chat', { subject: 'peer', peerId: chat.id } as const, 'reportPeer', {}, true],
  ['messages', { messageIds: [1, 2] }, 'reportMessages', { messageIds: [1, 2] }, undefined],
])('%s is reported with a reason and a comment, and a toast shows whether that has worked', async (...row) => {
  const [, props, method, fields, answer] = row;
  // The open message list tells the action which chat is meant, because the row for messages
  // passes nothing but their ids.
  const tab = makeTab({ messageLists: [{ chatId: chat.id, threadId: -1, type: 'thread' }] });
  setGlobal({ ...makeGlobal({ chats: [chat] }), byTabId: { [tab.id]: tab } });
  answerCalls({ [method]: () => answer });
  const onClose = vi.fn();
  renderInPage(<ReportModal {...props} isOpen onClose={onClose} />);
  await pageUpdated();

  const dialog = document.querySelector<HTMLElement>('[role="dialog"]')!;
  // The reason differs from the preset "spam"; otherwise the test would pass even if the click had
  // no effect.
  dialog.querySelector<HTMLElement>('[value="violence"]')!.click();
  dialog.querySelector<HTMLElement>('.form-control')!.focus();
  // Enter sends the report through the modal's key handler, without a click on the button.
  await userEvent.keyboard('Look at it{Enter}');

  expect(callApi).toHaveBeenCalledWith(method, {
    peer: chat,
    reason: 'violence',
    description: 'Look at it',
    ...fields,
  });
  // Closing does not depend on the answer and can be checked at once, whereas the toast has to be
  // waited for.
  expect(onClose).toHaveBeenCalledOnce();
  await vi.waitFor(() => {
    const [{ message }] = selectTabRecord(getGlobal()).notifications;
    expect(message.startsWith('An error')).toBe(!answer);
  });
});
