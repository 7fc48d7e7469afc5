/*
 * Connects the folder editor of a tab to the stored folders and the server. The editor's content
 * lives in the tab's `foldersState` and changes through `foldersDispatch`, which hands the action
 * to `foldersReducer`. Saving takes a snapshot of that state, sends it with `saveFolder` or
 * `addFolder`, and compares it with the current state once the answer is there, since the user can
 * go on editing meanwhile. Suggested folders go through `addFolder` as well, so both ways share
 * the limit check and the choice of an id.
 */
import { callApi } from '../../../app/callApi';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../../global';
import { isFolderEmpty } from '../../../global/helpers';
import { updateChatFolders, writeTabState } from '../../../global/reducers';
import { selectChatFolder, selectCurrentLimit, selectTabRecord } from '../../../global/selectors';
import type { FoldersAction, FoldersState } from '../../../global/types';
import { ARCHIVED_FOLDER_ID } from '../../../shared/constants';
import { applyEdits } from '../../../shared/edits';
import { SettingsScreens } from '../../../shared/enums';
import type { AppChatFolder } from '../../../shared/types';
import { changeAtOnce } from '../../takeAnswer';
import { changeChatFolder, storeChatFolder } from './changeChatFolder';
import { foldersReducer, toEditedFolder } from './foldersReducer';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Applies an action to the state of the folder editor. */
    foldersDispatch: FoldersAction & { tabId?: number };
    openEditChatFolder: { folderId: number; isOnlyInvites?: boolean; tabId?: number };
    /**
     * Saves the folder in the editor. Then calls `onSaved`, unless
     * the user has changed the folder again or has left it.
     */
    saveEditedFolder: { onSaved?: (folderId: number) => void; tabId?: number } | undefined;
    /** Adds a folder that the server suggests. */
    addChatFolder: { folder: AppChatFolder; tabId?: number };
    sortChatFolders: { folderIds: number[] };
    loadRecommendedChatFolders: undefined;
  }
}

/**
 * New folders that are still being saved. The keys are their ids, the values those of the suggestions they come from.
 */
const foldersOnTheirWay = new Map<number, number | undefined>();

addActionHandler('foldersDispatch', (global, _actions, { tabId, ...action }) =>
  writeTabState(global, { foldersState: foldersReducer(selectTabRecord(global, tabId)?.foldersState, action) }, tabId),
);

// Fills the editor before asking for the screen, so that the screen finds the folder in
// `foldersState`. An unknown folder opens nothing.
addActionHandler('openEditChatFolder', (global, actions, { folderId, isOnlyInvites, tabId }) => {
  const folder = selectChatFolder(global, folderId);
  if (!folder) return;
  actions.foldersDispatch({ type: 'editFolder', payload: folder, tabId });
  const { FoldersEditFolderInvites, FoldersEditFolderFromChatList } = SettingsScreens;
  actions.requestNextSettingsScreen({
    screen: isOnlyInvites ? FoldersEditFolderInvites : FoldersEditFolderFromChatList,
    tabId,
  });
});

addActionHandler('saveEditedFolder', async (global, { foldersDispatch }, payload) => {
  const { onSaved, tabId } = payload ?? {};
  const edited = selectTabRecord(global, tabId)?.foldersState;
  // A save that is still running blocks the next one. For a new folder, a second request would add
  // it twice.
  if (!edited || edited.isLoading) return;

  const error = findError(edited.folder);
  if (error) {
    foldersDispatch({ type: 'setError', payload: error, tabId });
    return;
  }
  foldersDispatch({ type: 'setIsLoading', payload: true, tabId });
  // The id decides between the two ways: a state without `folderId` is a folder that has never
  // been stored.
  const folderId = await (edited.folderId ? saveFolder(edited.folderId, edited) : addFolder(edited.folder, tabId));

  // `global` dates from before the request, so the state is read again. `editId` grows whenever a
  // folder is opened or the editor is reset; a different number means that this answer belongs to
  // an earlier session and must not touch the present one.
  const current = selectTabRecord(getGlobal(), tabId)?.foldersState;
  if (current?.editId !== edited.editId) return;

  // Setting the error to undefined also ends the loading state, so this has to run for a refused
  // folder too.
  foldersDispatch({ type: 'setError', payload: undefined, tabId });
  if (!folderId) return;
  // Makes the sent content the base of the next save and gives a new folder its id. Without it,
  // renaming 'Old' to 'New' and back to 'Old' would look like no change, and the second save would
  // leave 'New' in place.
  foldersDispatch({ type: 'noteStored', payload: { folderId, storedFolder: edited.folder }, tabId });
  // If the user has changed the folder in the meantime, these changes still have to be saved.
  if (current.folder !== edited.folder) return;
  foldersDispatch({ type: 'setIsTouched', payload: false, tabId });
  onSaved?.(folderId);
});

// The id and the description belong to the suggestion and aren't sent. The suggestion stays in the
// list until the folder is stored, so a refused one can be tried again.
addActionHandler('addChatFolder', async (_global, _actions, { folder: suggestion, tabId }) => {
  const { id: suggestionId, description: _description, ...folder } = suggestion;
  // `addFolder` fills the map before its first await, so a second click already finds the
  // suggestion here.
  if (Array.from(foldersOnTheirWay.values()).includes(suggestionId)) return;
  if (!(await addFolder(folder, tabId, suggestionId))) return;

  // Read after the wait: when two suggestions are added together, each removes only itself from
  // the latest list.
  const global = getGlobal();
  const recommended = global.chatFolders.recommended?.filter(({ id }) => id !== suggestionId);
  setGlobal(updateChatFolders(global, { recommended }));
});

addActionHandler('sortChatFolders', (_global, actions, { folderIds }) => {
  // The new order is set in the state along with the request; `loadChatFolders` brings back the
  // server's order if the request is refused.
  void changeAtOnce(
    (global) => updateChatFolders(global, { orderedIds: folderIds }),
    () => callApi('sortChatFolders', folderIds),
    actions.loadChatFolders,
  );
});

addActionHandler('loadRecommendedChatFolders', async () => {
  const recommended = await callApi('fetchRecommendedChatFolders');
  if (recommended) setGlobal(updateChatFolders(getGlobal(), { recommended }));
});

/**
 * The title is checked first, so a folder without title and chats reports the missing title.
 */
function findError(folder: FoldersState['folder']) {
  if (!folder.title) return 'Please provide a title for this folder.';
  return isFolderEmpty(folder) ? 'ChatList.Filter.Error.Empty' : undefined;
}

/** Returns the id when the server has accepted the folder. */
async function saveFolder(id: number, { storedFolder, folder }: FoldersState) {
  const isStored = await changeChatFolder(id, (current) => {
    const { pinnedChatIds, isChatList, hasMyInvites } = current;
    // Only the differences between `storedFolder` and `folder` are applied to the current folder.
    // If the editor was opened with chats [A], another device made them [B, C] and the user only
    // changed the title, the result keeps [B, C].
    const edited = applyEdits(toEditedFolder(current), storedFolder ?? folder, folder);
    return {
      ...edited,
      id,
      isChatList,
      hasMyInvites,
      // Pinned chats always belong to the folder, so removed ones have to be unpinned.
      pinnedChatIds: pinnedChatIds?.filter((chatId) => edited.includedChatIds.includes(chatId)),
    };
  });
  return isStored ? id : undefined;
}

/**
 * Returns the new id, or undefined when the limit is reached or the server doesn't accept the
 * folder. Folders still being saved count towards the limit: with a limit of 10, 7 stored and 2
 * waiting folders leave no room.
 */
async function addFolder(folder: FoldersState['folder'], tabId?: number, suggestionId?: number) {
  const { chatFolders } = getGlobal();
  const foldersCount = Object.keys(chatFolders.byId).length + foldersOnTheirWay.size;
  // The list of all chats counts as a folder.
  if (foldersCount + 1 >= selectCurrentLimit(getGlobal(), 'dialogFilters')) {
    getActions().openLimitReachedModal({ limit: 'dialogFilters', tabId });
    return undefined;
  }

  // Ids that are still waiting are included, because `orderedIds` doesn't have them yet. With the
  // order [0, 2, 3, 7] and 8 on its way, the next id is 9, provided `ARCHIVED_FOLDER_ID` isn't
  // higher.
  const id = Math.max(ARCHIVED_FOLDER_ID, ...(chatFolders.orderedIds ?? []), ...foldersOnTheirWay.keys()) + 1;
  foldersOnTheirWay.set(id, suggestionId);
  // The entry is removed on failure as well; otherwise it would go on taking up a place in the
  // limit and block its suggestion.
  const isStored = await storeChatFolder({ ...folder, id }).finally(() => foldersOnTheirWay.delete(id));
  return isStored ? id : undefined;
}
