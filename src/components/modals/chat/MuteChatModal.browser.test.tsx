import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeChat, makeGlobal } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import Vexel from '../../../framework';
import { addActionHandler, setGlobal } from '../../../global';
import { serverNowSeconds } from '../../../shared/serverTime';
import MuteChatModal from './MuteChatModal';

test('a duration that is chosen immediately before saving is used', async () => {
  setGlobal(makeGlobal({ chats: [makeChat({ id: '7' })] }));
  const muted = vi.fn();
  addActionHandler('updateChatMutedState', (_global, _actions, { muteUntil }) => muted(muteUntil));

  renderInPage(<MuteChatModal isOpen chatId="7" onClose={() => {}} />);
  const find = (selector: string) => document.querySelector<HTMLElement>(`.Modal ${selector}`);
  await expect.poll(() => find('input[value="3600"]')).toBeTruthy();
  find('input[value="3600"]')!.click();
  await userEvent.click(find('.confirm-dialog-button')!);
  await expect.poll(() => muted.mock.lastCall?.[0] - serverNowSeconds()).toBeLessThanOrEqual(3600);
});
