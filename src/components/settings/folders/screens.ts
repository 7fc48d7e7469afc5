/*
 * Ties the settings screens for chat folders to their titles, components and parent screens. The
 * objects for the editor and the two chat pickers are spread into several entries, which then
 * differ only in their parent. A parent is a fixed screen, or a function of the global state where
 * the way back depends on how the screen was reached.
 */
import { selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenTable } from '../../common/screens/screenTable';
import FolderChatPicker from './FolderChatPicker';
import FolderEditor from './FolderEditor';
import FolderList from './FolderList';
import FolderMenu from './FolderMenu';
import FolderShare from './FolderShare';

const {
  Main,
  Folders,
  FoldersCreateFolder,
  FoldersEditFolder,
  FoldersEditFolderFromChatList,
  FoldersEditFolderInvites,
  FoldersIncludedChats,
  FoldersIncludedChatsFromChatList,
  FoldersExcludedChats,
  FoldersExcludedChatsFromChatList,
  FoldersShare,
} = SettingsScreens;

/**
 * Carries the menu into every entry that uses it. The entry for a new folder is written out
 * separately and so has the same editor without a menu.
 */
const editor = { title: 'FilterEdit', component: FolderEditor, tools: FolderMenu };
const includedChats = { title: 'FilterInclude', component: FolderChatPicker };
const excludedChats = { title: 'FilterExclude', component: FolderChatPicker };

/** Screens that were opened from the chat list have no parent in the settings. */
export const FOLDER_SCREENS = {
  [Folders]: { title: 'Filters', parent: Main, component: FolderList },
  [FoldersCreateFolder]: { title: 'FilterNew', parent: Folders, component: FolderEditor },
  [FoldersEditFolder]: { ...editor, parent: Folders },
  [FoldersEditFolderFromChatList]: editor,
  [FoldersEditFolderInvites]: editor,
  [FoldersIncludedChats]: { ...includedChats, parent: getEditorScreen },
  [FoldersIncludedChatsFromChatList]: { ...includedChats, parent: FoldersEditFolderFromChatList },
  [FoldersExcludedChats]: { ...excludedChats, parent: getEditorScreen },
  [FoldersExcludedChatsFromChatList]: { ...excludedChats, parent: FoldersEditFolderFromChatList },
  [FoldersShare]: {
    title: 'FolderLinkScreen.Title',
    // Without any share state, the optional chaining gives undefined, so the screen has no parent.
    parent: (global) => (selectTabRecord(global).shareFolderScreen?.isFromSettings ? FoldersEditFolder : undefined),
    component: FolderShare,
  },
} satisfies ScreenTable<SettingsScreens>;

/**
 * Any mode other than 'edit', and also a missing foldersState, leads to the screen for a new
 * folder.
 */
function getEditorScreen(global: GlobalState) {
  return selectTabRecord(global).foldersState?.mode === 'edit' ? FoldersEditFolder : FoldersCreateFolder;
}
