import type { ProfileEditProgress, SettingsScreens } from '../../../shared/enums';
import type { AppChatFolder } from '../../../shared/types';

/** A step for the folder editor, asked for from outside the settings. */
export type FoldersAction = { type: 'editFolder'; payload: AppChatFolder } | { type: 'setFolderId'; payload: number };

export interface SettingsTabState {
  nextSettingsScreen?: SettingsScreens;
  nextFoldersAction?: FoldersAction;
  shareFolderScreen?: { folderId: number; isFromSettings?: boolean; url?: string; isLoading?: boolean };
  profileEdit?: {
    progress: ProfileEditProgress;
    checkedUsername?: string;
    isUsernameAvailable?: boolean;
    error?: string;
  };
}
