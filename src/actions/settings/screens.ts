import { isMobileLayoutNow } from '../../framework';
import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectChatFolder, selectTabRecord } from '../../global/selectors';
import type { FoldersAction } from '../../global/types';
import { SettingsScreens } from '../../shared/enums';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens the settings at the screen. Without one, the request is taken back. */
    requestNextSettingsScreen: { screen?: SettingsScreens; foldersAction?: FoldersAction; tabId?: number };
    openEditChatFolder: { folderId: number; isOnlyInvites?: boolean; tabId?: number };
    openShareChatFolderModal: { folderId: number; url?: string; noRequestNextScreen?: boolean; tabId?: number };
    closeShareChatFolderModal: { tabId?: number } | undefined;
  }
}

addActionHandler('requestNextSettingsScreen', (global, actions, { screen, foldersAction, tabId }) => {
  const isCovered = !selectTabRecord(global, tabId)?.isLeftColumnShown;
  if (screen !== undefined && isCovered) {
    // On phones an open chat takes the whole window.
    if (isMobileLayoutNow()) actions.openChat({ id: undefined, shouldReplaceHistory: true, tabId });
    else actions.toggleLeftColumn({ tabId });
  }
  return writeTabState(global, { nextSettingsScreen: screen, nextFoldersAction: foldersAction }, tabId);
});

addActionHandler('openEditChatFolder', (global, actions, { folderId, isOnlyInvites, tabId }) => {
  const folder = selectChatFolder(global, folderId);
  if (!folder) return;

  actions.requestNextSettingsScreen({
    screen: isOnlyInvites ? SettingsScreens.FoldersEditFolderInvites : SettingsScreens.FoldersEditFolderFromChatList,
    foldersAction: { type: 'editFolder', payload: folder },
    tabId,
  });
});

addActionHandler('openShareChatFolderModal', (global, actions, { folderId, url, noRequestNextScreen, tabId }) => {
  if (selectChatFolder(global, folderId)?.isChatList && !noRequestNextScreen) {
    actions.openEditChatFolder({ folderId, isOnlyInvites: true, tabId });
    return undefined;
  }

  if (!noRequestNextScreen) actions.requestNextSettingsScreen({ screen: SettingsScreens.FoldersShare, tabId });
  const shareFolderScreen = { folderId, isFromSettings: Boolean(noRequestNextScreen), url };
  return writeTabState(global, { shareFolderScreen }, tabId);
});

addActionHandler('closeShareChatFolderModal', (global, actions, payload) => {
  const tabId = payload?.tabId;
  actions.requestNextSettingsScreen({ tabId });
  return writeTabState(global, { shareFolderScreen: undefined }, tabId);
});
