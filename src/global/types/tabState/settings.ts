import type { ProfileEditProgress, SettingsScreens } from '../../../shared/enums';
import type { AppChatFolder } from '../../../shared/types';

type IncludeField = 'includedChatIds' | 'contacts' | 'nonContacts' | 'groups' | 'channels' | 'bots';
type ExcludeField = 'excludedChatIds' | 'excludeMuted' | 'excludeArchived' | 'excludeRead';

/** The chats and the types of chats that a folder shows. */
export type IncludeFilters = Partial<Pick<AppChatFolder, IncludeField>>;
/** The chats and the types of chats that it leaves out. */
export type ExcludeFilters = Partial<Pick<AppChatFolder, ExcludeField>>;

/** The folder that is being made or changed. */
export interface FoldersState {
  /** Tells answers that come late whether the user is still at the same folder. */
  editId: number;
  mode: 'create' | 'edit';
  folderId?: number;
  folder: Omit<AppChatFolder, 'id' | 'description'>;
  /** What the open chat picker has made of the folder so far. */
  includeFilters?: IncludeFilters;
  excludeFilters?: ExcludeFilters;
  /** What is looked for in the picker. */
  chatFilter: string;
  isTouched?: boolean;
  isLoading?: boolean;
  /** A text, or the key of one. */
  error?: string;
}

export type FoldersAction =
  | { type: 'reset' | 'editIncludeFilters' | 'editExcludeFilters' | 'saveFilters' }
  | { type: 'editFolder'; payload: AppChatFolder }
  | { type: 'setFolderId'; payload: number }
  | { type: 'setTitle' | 'setChatFilter'; payload: string }
  | { type: 'setIncludeFilters'; payload: IncludeFilters }
  | { type: 'setExcludeFilters'; payload: ExcludeFilters }
  | { type: 'setIsTouched' | 'setIsLoading'; payload: boolean }
  | { type: 'setError'; payload: string | undefined };

export interface SettingsTabState {
  nextSettingsScreen?: SettingsScreens;
  /** Missing until a folder is first made or changed. */
  foldersState?: FoldersState;
  shareFolderScreen?: { folderId: number; isFromSettings?: boolean; url?: string; isLoading?: boolean };
  profileEdit?: {
    progress: ProfileEditProgress;
    checkedUsername?: string;
    isUsernameAvailable?: boolean;
    error?: string;
  };
}
