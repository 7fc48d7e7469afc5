import type { ProfileEditProgress, SettingsScreens } from '../../../shared/enums';
import type { AppChatFolder } from '../../../shared/types';

type IncludeField = 'includedChatIds' | 'contacts' | 'nonContacts' | 'groups' | 'channels' | 'bots';
type ExcludeField = 'excludedChatIds' | 'excludeMuted' | 'excludeArchived' | 'excludeRead';

export type IncludeFilters = Partial<Pick<AppChatFolder, IncludeField>>;
export type ExcludeFilters = Partial<Pick<AppChatFolder, ExcludeField>>;

export type EditedFolder = Omit<AppChatFolder, 'id' | 'description'>;

/** The folder that is being created or edited. */
export interface FoldersState {
  /** Changes with each folder that is opened, so that late answers for another one are ignored. */
  editId: number;
  mode: 'create' | 'edit';
  folderId?: number;
  folder: EditedFolder;
  /** The folder as it was opened or last saved here. The difference to `folder` is still to be saved. */
  storedFolder?: EditedFolder;
  /** The selection in the open chat picker, before it is confirmed. */
  includeFilters?: IncludeFilters;
  excludeFilters?: ExcludeFilters;
  /** The search text of the picker. */
  chatFilter: string;
  isTouched?: boolean;
  isLoading?: boolean;
  /** A text or a language key. */
  error?: string;
}

export type FoldersAction =
  | { type: 'reset' | 'editIncludeFilters' | 'editExcludeFilters' | 'saveFilters' }
  | { type: 'editFolder'; payload: AppChatFolder }
  | { type: 'noteStored'; payload: Required<Pick<FoldersState, 'folderId' | 'storedFolder'>> }
  | { type: 'setTitle' | 'setChatFilter'; payload: string }
  | { type: 'setIncludeFilters'; payload: IncludeFilters }
  | { type: 'setExcludeFilters'; payload: ExcludeFilters }
  | { type: 'setIsTouched' | 'setIsLoading'; payload: boolean }
  | { type: 'setError'; payload: string | undefined };

export interface SettingsTabState {
  nextSettingsScreen?: SettingsScreens;
  /** Missing until a folder is created or edited for the first time. */
  foldersState?: FoldersState;
  shareFolderScreen?: { folderId: number; isFromSettings?: boolean; url?: string; isLoading?: boolean };
  profileEdit?: {
    progress: ProfileEditProgress;
    checkedUsername?: string;
    isUsernameAvailable?: boolean;
    error?: string;
  };
}
