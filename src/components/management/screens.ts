/*
 * Maps each management screen to its title, its component and the screen above it. The parents
 * form a tree with Initial as its root and at most three levels, for example GroupUserPermissions,
 * GroupPermissions, Initial. All components receive the same props for the chat and the selected
 * member, so a screen that edits one member depends on an earlier selection. A title is either a
 * language key or a component, which is used where the text depends on the chat or the invite
 * link.
 */
import { ManagementScreens } from '../../shared/enums';
import type { ScreenProps, ScreenTable } from '../common/screens/screenTable';
import ChatReactions from './chat/ChatReactions';
import ChatType from './chat/ChatType';
import Discussion from './chat/Discussion';
import FirstScreen from './FirstScreen';
import InviteLinkEditor from './invites/InviteLinkEditor';
import InviteLinkInfo from './invites/InviteLinkInfo';
import InviteLinks from './invites/InviteLinks';
import InviteLinkTools from './invites/InviteLinkTools';
import JoinRequests from './invites/JoinRequests';
import Members from './members/Members';
import RemovedUsers from './members/RemovedUsers';
import Administrators from './rights/Administrators';
import AdminRights from './rights/AdminRights';
import ExceptionPicker from './rights/ExceptionPicker';
import GroupPermissions from './rights/GroupPermissions';
import MemberPermissions from './rights/MemberPermissions';
import { ChatTypeTitle, InviteLinkEditorTitle, JoinRequestsTitle } from './titles';

/** Props of all screens that describe the chat and the member to edit. */
type ManagedChat = {
  /**
   * The only required value of the chat: the title components also use it to look up their text in
   * the global state.
   */
  chatId: string;
  /** The member that was selected in a list. Used by the screens for a single member. */
  selectedChatMemberId?: string;
  /**
   * Refers to the selected member and is passed along with the id in onChatMemberSelect, so the
   * two belong together.
   */
  isPromotedByCurrentUser?: boolean;
  /**
   * Lets a list report the chosen member. The flag can be omitted by lists that have no such
   * information.
   */
  onChatMemberSelect: (userId: string, isPromotedByCurrentUser?: boolean) => void;
};
/**
 * The title components import this type only as a type, so the mutual import between the two
 * modules doesn't exist at runtime.
 */
export type ManagementScreenProps = ScreenProps<ManagementScreens> & ManagedChat;

/**
 * These three are parents of other screens, so they get short names. GroupPermissions is a parent
 * too, but keeps its full name.
 */
const { Initial, ChatAdministrators, Invites } = ManagementScreens;

/**
 * Some components serve several screens: Members shows subscribers, group members and the choice
 * of a new administrator, and AdminRights handles both existing and new ones. RemovedUsers has two
 * entries because its parent differs: Initial for channels, GroupPermissions for groups.
 */
export const MANAGEMENT_SCREENS: ScreenTable<ManagementScreens, ManagedChat> = {
  [Initial]: { title: 'Edit', component: FirstScreen },
  [ManagementScreens.ChatPrivacyType]: { title: ChatTypeTitle, parent: Initial, component: ChatType },
  [ManagementScreens.Discussion]: { title: 'Discussion', parent: Initial, component: Discussion },
  [ManagementScreens.Reactions]: { title: 'Reactions', parent: Initial, component: ChatReactions },
  [ManagementScreens.ChannelSubscribers]: { title: 'ChannelSubscribers', parent: Initial, component: Members },
  [ManagementScreens.GroupMembers]: { title: 'GroupMembers', parent: Initial, component: Members },
  [ManagementScreens.ChannelRemovedUsers]: { title: 'ChannelBlockedUsers', parent: Initial, component: RemovedUsers },
  [ManagementScreens.GroupRemovedUsers]: {
    title: 'ChannelBlockedUsers',
    parent: ManagementScreens.GroupPermissions,
    component: RemovedUsers,
  },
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
  [ManagementScreens.GroupAddAdmins]: {
    title: 'Channel.Management.AddModerator',
    parent: ChatAdministrators,
    component: Members,
  },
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
