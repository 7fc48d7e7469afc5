import { callApi } from '../../../app/callApi';
import { getActions, getGlobal } from '../../../global';
import { replaceChatFolder } from '../../../global/reducers';
import { selectChatFolder } from '../../../global/selectors';
import type { AppChatFolder } from '../../../shared/types';
import { changeAtOnce } from '../../takeAnswer';

const latestRequests = new Map<number, Promise<unknown>>();

/**
 * The server only accepts whole folders. So changes run one after another, each based
 * on the result of the previous one. Otherwise, the second of two quick changes would
 * undo the first. Returns true when the server has accepted the change.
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

/** Resolves to true when the server has accepted the folder. */
export async function storeChatFolder({ excludedChatIds, ...fields }: AppChatFolder): Promise<boolean> {
  const folder = { ...fields, excludedChatIds: excludedChatIds.filter((id) => !fields.includedChatIds.includes(id)) };
  const isStored = await changeAtOnce(
    (global) => replaceChatFolder(global, folder.id, folder),
    () => callApi('editChatFolder', { id: folder.id, folderUpdate: folder }),
    getActions().loadChatFolders,
  );
  return Boolean(isStored);
}
