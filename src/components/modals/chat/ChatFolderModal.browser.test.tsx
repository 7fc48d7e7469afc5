/*
 * Ticks folders in the rendered dialog and saves at once, then checks the difference that is sent
 * to the action.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeChat, makeGlobal } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import Vexel from '../../../framework';
import { addActionHandler, setGlobal } from '../../../global';
import type { AppChatFolder } from '../../../shared/types';
import ChatFolderModal from './ChatFolderModal';

test('a folder that is ticked immediately before saving is included', async () => {
  const makeFolder = (id: number, pinnedChatIds?: string[]): AppChatFolder => ({
    id,
    title: `Folder ${id}`,
    includedChatIds: [],
    excludedChatIds: [],
    pinnedChatIds,
  });
  // Folder 2 holds the chat only as a pinned one, which must count as included. Folder 3 doesn't
  // hold it.
  const byId = { 2: makeFolder(2, ['7']), 3: makeFolder(3) };
  setGlobal(makeGlobal({ chats: [makeChat({ id: '7' })], chatFolders: { byId, orderedIds: [0, 2, 3], invites: {} } }));
  const edited = vi.fn();
  addActionHandler('editChatFolders', (_global, _actions, payload) => edited(payload));

  renderInPage(<ChatFolderModal isOpen chatId="7" onClose={() => {}} />);
  const find = (selector: string) => document.querySelector<HTMLElement>(`.Modal ${selector}`);
  await expect.poll(() => find('input[value="3"]')).toBeTruthy();
  // Both clicks come without a pause, so the second must build on the result of the first.
  find('input[value="2"]')!.click();
  find('input[value="3"]')!.click();
  await userEvent.click(find('.confirm-dialog-button')!);
  // Folder 2 was ticked at first and is now cleared, folder 3 the other way round, so each list
  // has one id.
  await expect.poll(() => edited.mock.lastCall).toEqual([{ chatId: '7', idsToRemove: [2], idsToAdd: [3] }]);
});
