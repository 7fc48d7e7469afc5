import type { ChatCreationProgress } from '../../../shared/enums';
import type { AppChatlistPreview } from '../../../shared/types';

export type ChatDialogName = 'delete' | 'folders' | 'mute' | 'report';

/** A dialog about a chat or one of its topics. */
export interface ChatDialogRequest {
  dialog: ChatDialogName;
  chatId: string;
  topicId?: number;
}

/** The panel next to a forum in which a topic is created or edited. */
export interface TopicPanel {
  chatId: string;
  /** The chat was only opened for this panel. */
  hasOpenedChat?: boolean;
  isLoading?: boolean;
}

/** The state of the chat list with its folders and forums. */
export interface ChatsTabState {
  isLeftColumnShown: boolean;
  /** The index of the selected folder's tab. 0 is the tab with all chats. */
  activeChatFolder: number;
  forumPanelChatId?: string;
  createTopicPanel?: TopicPanel;
  editTopicPanel?: TopicPanel & { topicId: number };
  chatDialog?: ChatDialogRequest;
  newContact?: { userId?: string; isByPhoneNumber?: boolean };
  chatCreation?: { progress: ChatCreationProgress; error?: string };
  /** The folder that the user is asked to delete. */
  deleteFolderDialogModal?: number;
  chatlistModal?: {
    invite?: AppChatlistPreview;
    removal?: { folderId: number; suggestedPeerIds: string[] };
  };
}
