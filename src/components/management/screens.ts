import { ManagementScreens } from '../../shared/enums';
import type { ScreenProps, ScreenTable } from '../common/screens/screenTable';
import ContactEditor from './ContactEditor';
import InviteLinkEditor from './invites/InviteLinkEditor';
import InviteLinkInfo from './invites/InviteLinkInfo';
import InviteLinks from './invites/InviteLinks';
import InviteLinkTools from './invites/InviteLinkTools';
import JoinRequests from './invites/JoinRequests';
import { InviteLinkEditorTitle, JoinRequestsTitle } from './invites/titles';
import Administrators from './rights/Administrators';
import AdminRights from './rights/AdminRights';
import ExceptionPicker from './rights/ExceptionPicker';
import GroupPermissions from './rights/GroupPermissions';
import MemberPermissions from './rights/MemberPermissions';

/** Whom or what the screens change. */
type ManagedChat = {
  chatId: string;
  /** The member that was picked in a list, for the screens about a single one. */
  selectedChatMemberId?: string;
  isPromotedByCurrentUser?: boolean;
  onChatMemberSelect: (userId: string, isPromotedByCurrentUser?: boolean) => void;
};
export type ManagementScreenProps = ScreenProps<ManagementScreens> & ManagedChat;

const { Initial, ChatAdministrators, Invites } = ManagementScreens;

export const MANAGEMENT_SCREENS: ScreenTable<ManagementScreens, ManagedChat> = {
  [Initial]: { title: 'Edit', component: ContactEditor },
  [ManagementScreens.GroupPermissions]: { title: 'ChannelPermissions', parent: Initial, component: GroupPermissions },
  [ManagementScreens.GroupUserPermissionsCreate]: {
    title: 'ChannelAddException',
    parent: ManagementScreens.GroupPermissions,
    component: ExceptionPicker,
  },
  [ManagementScreens.GroupUserPermissions]: {
    title: 'UserRestrictions',
    parent: ManagementScreens.GroupPermissions,
    component: MemberPermissions,
  },
  [ChatAdministrators]: { title: 'ChannelAdministrators', parent: Initial, component: Administrators },
  [ManagementScreens.ChatAdminRights]: {
    title: 'EditAdminRights',
    parent: ChatAdministrators,
    component: AdminRights,
  },
  [ManagementScreens.ChatNewAdminRights]: { title: 'SetAsAdmin', parent: ChatAdministrators, component: AdminRights },
  [Invites]: { title: 'lng_group_invite_title', parent: Initial, component: InviteLinks },
  [ManagementScreens.EditInvite]: { title: InviteLinkEditorTitle, parent: Invites, component: InviteLinkEditor },
  [ManagementScreens.InviteInfo]: {
    title: 'InviteLink',
    parent: Invites,
    component: InviteLinkInfo,
    tools: InviteLinkTools,
  },
  [ManagementScreens.JoinRequests]: { title: JoinRequestsTitle, parent: Initial, component: JoinRequests },
};
