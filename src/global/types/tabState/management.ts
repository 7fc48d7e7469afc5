import type { ManagementProgress, ManagementScreens, NewChatMembersProgress } from '../../../shared/enums';
import type { AppInviteImporter, AppInviteLink } from '../../../shared/types';

export interface ManagementState {
  isActive?: boolean;
  /** The id of the basic group that was converted into this supergroup while its management screens were open. */
  formerChatId?: string;
  nextScreen?: ManagementScreens;
  checkedUsername?: string;
  isUsernameAvailable?: boolean;
  error?: string;
  invites?: AppInviteLink[];
  revokedInvites?: AppInviteLink[];
  editingInvite?: AppInviteLink;
  inviteInfo?: {
    invite: AppInviteLink;
    importers?: AppInviteImporter[];
    requesters?: AppInviteImporter[];
  };
}

export interface ManagementTabState {
  management: { progress?: ManagementProgress; byChatId: Record<string, ManagementState> };
  newChatMembersProgress: NewChatMembersProgress;
  inviteViaLinkModal?: { chatId: string; restrictedUserIds: string[] };
}
