/*
 * Loads the folders and switches between their tabs, where the limit for folders also bounds the
 * index that can be opened.
 */
import { callApi } from '../../../app/callApi';
import { addActionHandler } from '../../../global';
import { updateChatFolders, writeTabState } from '../../../global/reducers';
import { selectCurrentLimit } from '../../../global/selectors';
import { takeAnswer } from '../../takeAnswer';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    loadChatFolders: undefined;
    /** `activeChatFolder` is the index of the folder's tab. */
    setActiveChatFolder: { activeChatFolder: number; tabId?: number };
  }
}

// `updateChatFolders` is passed on as the function that puts the answer into the global state.
addActionHandler('loadChatFolders', () => void takeAnswer(callApi('fetchChatFolders'), updateChatFolders));

addActionHandler('setActiveChatFolder', (global, actions, { activeChatFolder, tabId }) => {
  // Indexes start at 0, so a limit of 10 allows 0 to 9. Index 10 opens the limit dialog, and the
  // active tab isn't changed.
  if (activeChatFolder < selectCurrentLimit(global, 'dialogFilters')) {
    return writeTabState(global, { activeChatFolder }, tabId);
  }
  actions.openLimitReachedModal({ limit: 'dialogFilters', tabId });
  return undefined;
});
