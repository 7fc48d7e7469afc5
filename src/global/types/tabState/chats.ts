import type { ChatCreationProgress } from '../../../shared/enums';
import type { AppChatlistPreview } from '../../../shared/types';

export type ChatDialogName = 'delete' | 'folders' | 'mute' | 'report';

/** What is to be asked about a chat, or about a topic of it. */
export interface ChatDialogRequest {
  dialog: ChatDialogName;
  chatId: string;
  topicId?: number;
}

/** Beside a forum, a topic of it is made or edited. */
export interface TopicPanel {
  chatId: string;
  /** Before that no chat was open. */
  hasOpenedChat?: boolean;
  isLoading?: boolean;
}

/** The chat list, its folders and forums. */
export interface ChatsTabState {
  isLeftColumnShown: boolean;
  /** The place of the selected folder's tab; 0 shows all chats. */
  activeChatFolder: number;
  forumPanelChatId?: string;
  createTopicPanel?: TopicPanel;
  editTopicPanel?: TopicPanel & { topicId: number };
  chatDialog?: ChatDialogRequest;
  newContact?: { userId?: string; isByPhoneNumber?: boolean };
  chatCreation?: { progress: ChatCreationProgress; error?: string };
  /** The folder whose deletion has to be confirmed. */
  deleteFolderDialogModal?: number;
  chatlistModal?: {
    invite?: AppChatlistPreview;
    removal?: { folderId: number; suggestedPeerIds: string[] };
  };
}
