import type { ChatCreationProgress } from '../../../shared/enums';
import type { AppChatlistPreview } from '../../../shared/types';

/** The chat list, its folders and forums. */
export interface ChatsTabState {
  isLeftColumnShown: boolean;
  /** The place of the selected folder's tab; 0 shows all chats. */
  activeChatFolder: number;
  forumPanelChatId?: string;
  createTopicPanel?: { chatId: string; isLoading?: boolean };
  editTopicPanel?: { chatId: string; topicId: number; isLoading?: boolean };
  newContact?: { userId?: string; isByPhoneNumber?: boolean };
  chatCreation?: { progress: ChatCreationProgress; error?: string };
  /** The folder whose deletion has to be confirmed. */
  deleteFolderDialogModal?: number;
  chatlistModal?: {
    invite?: AppChatlistPreview;
    removal?: { folderId: number; suggestedPeerIds: string[] };
  };
}
