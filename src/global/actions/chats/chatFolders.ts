/*
 * Loads the chat folders into the global state and remembers which folder a tab shows.
 */
import { callApi } from '../../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../..';
import { writeTabState } from '../../reducers';
import { selectCurrentLimit } from '../../selectors';

export interface ChatFolderActions {
  loadChatFolders: undefined;
  /** Names a folder by the place of its tab. */
  setActiveChatFolder: { activeChatFolder: number; tabId?: number };
}

addActionHandler('loadChatFolders', async () => {
  const folders = await callApi('fetchChatFolders');
  if (!folders) return;

  // Read after the wait, because the state passed to a handler is outdated by then.
  const global = getGlobal();
  setGlobal({ ...global, chatFolders: { ...global.chatFolders, ...folders } });
});

// With a limit of 10, the places 0 to 9 are accepted, and 10 changes nothing.
addActionHandler('setActiveChatFolder', (global, _actions, { activeChatFolder, tabId }) =>
  activeChatFolder < selectCurrentLimit(global, 'dialogFilters')
    ? writeTabState(global, { activeChatFolder }, tabId)
    : undefined,
);
