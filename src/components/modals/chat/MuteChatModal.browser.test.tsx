/*
 * Chooses one hour by mouse or by keyboard, confirms at once and checks the time that reaches the
 * mute action.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeChat, makeGlobal } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import Vexel from '../../../framework';
import { addActionHandler, setGlobal } from '../../../global';
import { serverNowSeconds } from '../../../shared/serverTime';
import MuteChatModal from './MuteChatModal';

test.each([
  [
    'the mouse',
    async () => {
      // This click isn't awaited, so confirming follows it directly.
      find('input[value="3600"]')!.click();
      await userEvent.click(find('.confirm-dialog-button')!);
    },
  ],
  // The last duration is chosen at first.
  ['the keyboard', () => userEvent.keyboard('{ArrowDown}{Enter}')],
])('a duration that is chosen with %s immediately before saving is used', async (_, choose) => {
  setGlobal(makeGlobal({ chats: [makeChat({ id: '7' })] }));
  const muted = vi.fn();
  addActionHandler('updateChatMutedState', (_global, _actions, { muteUntil }) => muted(muteUntil));

  renderInPage(<MuteChatModal isOpen chatId="7" onClose={() => {}} />);
  // The keys go to the focused element, so the test waits for the checked radio button. From the
  // last option, the down arrow wraps round to the first, one hour.
  await expect.poll(() => document.activeElement).toBe(find('input:checked'));
  await choose();
  // Before the action runs, the difference is NaN and the poll goes on. Muting forever would give
  // a far larger number.
  await expect.poll(() => muted.mock.lastCall?.[0] - serverNowSeconds()).toBeLessThanOrEqual(3600);
});

function find(selector: string) {
  return document.querySelector<HTMLElement>(`.Modal ${selector}`);
}
