/*
 * Checks that an open bot menu lets the first press in a dialog through instead of using it up to
 * close itself.
 */
import { expect, test, vi } from 'vitest';
import { pageUpdated, renderInPage } from '../../../../test/page';
import Vexel from '../../../framework';
import Button from '../../ui/Button';
import Modal from '../../ui/dialogs/Modal';
import BotMenu from './BotMenu';
import '../../../styles/index.scss';

test('the first press in a dialog that the keyboard of a bot has opened reaches the dialog', async () => {
  const press = vi.fn();
  renderInPage(
    <div>
      <BotMenu id="keys" className="BotKeyboard" icon="bot-command" isOpen onOpen={vi.fn()} onClose={vi.fn()} />
      <Modal isOpen ariaLabel="Page" onClose={vi.fn()}>
        <Button onClick={press}>Book</Button>
      </Modal>
    </div>,
  );
  await pageUpdated();

  // No click event follows, so the expectation holds only if the button already reacts to
  // mousedown.
  document.querySelector('.Modal .Button')!.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  expect(press).toHaveBeenCalledOnce();
});
