/*
 * Checks the order in which stacked dialogs appear and close, with the real actions and key events
 * in a browser page.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeGlobal } from '../../../test/makers';
import { renderInPage } from '../../../test/page';
import Vexel from '../../framework';
import { getActions, setGlobal } from '../../global';
import '../../actions/ui/toastsAndDialogs';
import Dialogs from './Dialogs';

/**
 * A dialog that is fading out no longer has the class `open`, so it is not counted. The first
 * child is the text of the message, without the buttons.
 */
const getShown = () =>
  Array.from(document.querySelectorAll('.Modal.open .modal-content'), (text) => text.firstChild!.textContent);

test('each press closes one dialog, even if another one opens while it fades out', async () => {
  setGlobal(makeGlobal());
  renderInPage(<Dialogs />);
  const { showDialog } = getActions();

  showDialog({ data: { message: 'First' } });
  showDialog({
    data: { phoneNumber: '12025550101', firstName: 'Ada', messageList: { chatId: '1', threadId: -1, type: 'thread' } },
  });
  await expect.poll(getShown).toEqual(['AreYouSureShareMyContactInfoBot']);

  // On a busy page, the second press arrives before the dialog starts to close.
  for (let i = 0; i < 2; i++) {
    // Both events are sent in one go, with no render between them. The second one must not remove
    // "First", which is still hidden below.
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  }
  // Added during the fade-out, this dialog is the last of the list, so it comes before "First".
  showDialog({ data: { message: 'Refused' } });
  for (const message of ['Refused', 'First']) {
    await expect.poll(getShown).toEqual([message]);
    await userEvent.keyboard('{Escape}');
  }
  await expect.poll(() => document.querySelector('.Modal')).toBeNull();
});
