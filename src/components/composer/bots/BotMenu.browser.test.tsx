import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { pageUpdated } from '../../../../test/page';
import Vexel, { render } from '../../../framework';
import Button from '../../ui/Button';
import Modal from '../../ui/dialogs/Modal';
import BotMenu from './BotMenu';

const container = document.body.appendChild(document.createElement('div'));

afterEach(async () => {
  render(undefined, container);
  await pageUpdated();
});

test('a dialog that one of the keys has opened takes the first press in it', async () => {
  const press = vi.fn();
  render(
    <div>
      <BotMenu id="keys" className="BotKeyboard" icon="bot-command" isOpen onOpen={vi.fn()} onClose={vi.fn()} />
      <Modal isOpen ariaLabel="Page" onClose={vi.fn()}>
        <Button onClick={press}>Book</Button>
      </Modal>
    </div>,
    container,
  );
  await pageUpdated();

  await userEvent.click(Array.from(document.querySelectorAll('button')).find((one) => one.textContent === 'Book')!);
  expect(press).toHaveBeenCalledOnce();
});
