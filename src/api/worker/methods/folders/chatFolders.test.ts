/*
 * Checks that saving a folder does not lose chats whose access data is not in the local store. A
 * mock client serves the folder list and accepts the update, and the test inspects the filter that
 * was sent last.
 */
import { expect, test, vi } from 'vitest';
import { Api, type ParlevoxClient } from '../../../kordex';
import { toAppChatFolder } from '../../builders/chats';
import { setClient } from '../../client';
import { connectOrigin } from '../../origin';
import { editChatFolder, fetchChatFolders } from './chatFolders';

test('renaming a folder keeps the chats that no list has brought yet, whichever window loaded the folder', async () => {
  const invoke = vi.fn();
  setClient({ invoke } as unknown as ParlevoxClient);
  connectOrigin({ postMessage: () => undefined });
  const channel = new Api.InputPeerChannel({ channelId: 1234567890n, accessHash: 9n });
  const user = new Api.InputPeerUser({ userId: 42n, accessHash: 7n });
  const filter = new Api.DialogFilter({
    id: 2,
    title: 'Work',
    pinnedPeers: [channel],
    includePeers: [],
    excludePeers: [user],
  });
  invoke.mockImplementation(async (request) =>
    request instanceof Api.messages.GetDialogFilters ? [filter, new Api.DialogFilterDefault()] : true,
  );

  const folder = toAppChatFolder(filter);
  // None of these chats is in the store, so the edit loads the server's filters and takes the
  // peers from there. The added id is in neither place and is dropped, which leaves `includePeers`
  // empty.
  await editChatFolder({ id: 2, folderUpdate: { ...folder, title: 'Office', includedChatIds: ['-1009999999999'] } });
  expect(invoke.mock.lastCall![0].filter).toMatchObject({
    title: 'Office',
    pinnedPeers: [channel],
    includePeers: [],
    excludePeers: [user],
  });
  // The default filter has no id of its own and appears as 0.
  expect((await fetchChatFolders())?.orderedIds).toEqual([2, 0]);
});
