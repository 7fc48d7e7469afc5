import { callApi } from '../../../app/callApi';
import { getGlobal, setGlobal } from '../../../global';
import { replaceChatFolder } from '../../../global/reducers';
import { selectChatFolder } from '../../../global/selectors';
import type { AppChatFolder } from '../../../shared/types';
import { tellIfRefused } from '../showRefusal';

const latestRequests = new Map<number, Promise<unknown>>();

/**
 * The server takes a folder only as a whole. So each change waits for the one before and starts from what that has left,
 * else the second of two quick ones would take back the first. True once the server has it.
 */
export function changeChatFolder(folderId: number, change: (folder: AppChatFolder) => AppChatFolder): Promise<boolean> {
  return queueFolderRequest(folderId, async () => {
    const folder = selectChatFolder(getGlobal(), folderId);
    return folder ? storeChatFolder(change(folder)) : false;
  });
}

export async function queueFolderRequest<Answer>(folderId: number, request: () => Promise<Answer>): Promise<Answer> {
  const earlier = latestRequests.get(folderId);
  const answer = earlier ? earlier.then(request, request) : request();
  latestRequests.set(folderId, answer);
  try {
    return await answer;
  } finally {
    if (latestRequests.get(folderId) === answer) latestRequests.delete(folderId);
  }
}

/** Shows the folder as soon as the server has accepted it. */
export async function storeChatFolder({ excludedChatIds, ...fields }: AppChatFolder): Promise<boolean> {
  const folder = { ...fields, excludedChatIds: excludedChatIds.filter((id) => !fields.includedChatIds.includes(id)) };
  const isStored = await tellIfRefused(callApi('editChatFolder', { id: folder.id, folderUpdate: folder }));
  if (isStored) setGlobal(replaceChatFolder(getGlobal(), folder.id, folder));
  return Boolean(isStored);
}
