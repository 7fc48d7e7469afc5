import type { ManagementProgress, ManagementScreens, NewChatMembersProgress } from '../../../shared/enums';
import type { AppInviteImporter, AppInviteLink } from '../../../shared/types';

export interface ManagementState {
  isActive?: boolean;
  /** Of the basic group that has become this one while it was managed. */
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
