import { GROUP_CALLS_SUPPORTED } from '../../framework';
import { SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import type { AppChat, AppGroupCall, AppPhoneCall } from '../../shared/types';
import { getHasAdminRight } from '../helpers/chatRights';
import { isChatBasicGroup, isChatPublic } from '../helpers/chats';
import { isDeletedUser, isUserBot } from '../helpers/users';
import type { GlobalState } from '../types';
import { selectChat, selectChatFullInfo } from './chats';
import { selectTabRecord } from './tabs';
import { selectUser } from './users';

export function selectGroupCall(global: GlobalState, callId: string): AppGroupCall | undefined {
  return global.groupCalls.byId[callId];
}

export function selectChatGroupCall(global: GlobalState, chatId: string) {
  const callId = selectChatFullInfo(global, chatId)?.groupCallId;
  return callId === undefined ? undefined : selectGroupCall(global, callId);
}

/** Returns the voice chat in which the user takes part, in any tab. */
export function selectActiveGroupCall(global: GlobalState) {
  const { activeGroupCallId } = global.groupCalls;
  return activeGroupCallId === undefined ? undefined : selectGroupCall(global, activeGroupCallId);
}

export function selectIsGroupCallAdmin(global: GlobalState) {
  const chat = selectActiveGroupCallChat(global);
  return Boolean(chat && canManageGroupCalls(chat));
}

function canManageGroupCalls(chat: AppChat) {
  return Boolean(isChatBasicGroup(chat) && chat.isCreator) || getHasAdminRight(chat, 'manageCall');
}

export function selectCanCall(global: GlobalState, chatId: string) {
  const user = selectUser(global, chatId);
  if (!GROUP_CALLS_SUPPORTED || !user || chatId === SERVICE_NOTIFICATIONS_USER_ID) return false;
  return !user.isSelf && !isUserBot(user) && !isDeletedUser(user);
}

/** Tells whether the user can join or start a voice chat in this group. */
export function selectVoiceChatDoor(global: GlobalState, chatId: string): 'join' | 'start' | undefined {
  const chat = selectChat(global, chatId);
  if (!GROUP_CALLS_SUPPORTED || !chat) return undefined;
  if (chat.isCallActive) return 'join';
  return canManageGroupCalls(chat) ? 'start' : undefined;
}

export function selectCanInviteToGroupCall(global: GlobalState) {
  const chat = selectActiveGroupCallChat(global);
  return Boolean(chat && (isChatPublic(chat) || selectChatFullInfo(global, chat.id)?.inviteLink));
}

export function selectActiveGroupCallChat(global: GlobalState) {
  const chatId = selectActiveGroupCall(global)?.chatId;
  return chatId === undefined ? undefined : selectChat(global, chatId);
}

/** Returns the other person in the phone call. */
export function selectPhoneCallPeer(global: GlobalState) {
  const { phoneCall } = global;
  const peerId = phoneCall && getPhoneCallPeerId(phoneCall, global.currentUserId);
  return peerId === undefined ? undefined : selectUser(global, peerId);
}

function getPhoneCallPeerId({ adminId, participantId }: AppPhoneCall, currentUserId?: string) {
  if (!adminId || !participantId) return undefined;
  return adminId === currentUserId ? participantId : adminId;
}

/** Tells whether the user is in a call in any tab of this device, or is calling somebody. */
export function selectIsInCall({ phoneCall, groupCalls, currentUserId }: GlobalState) {
  const isTalking = phoneCall && !isPhoneCallRinging(phoneCall, currentUserId);
  return Boolean(isTalking || groupCalls.activeGroupCallId);
}

/** Tells whether a call of this tab is only shown as a bar at the top of the window. */
export function selectIsCallMinimized(global: GlobalState) {
  const { phoneCall, groupCalls } = global;
  const { isMasterTab, isPhoneCallMinimized, isCallPanelVisible } = selectTabRecord(global);
  const isMinimized = phoneCall ? isPhoneCallMinimized : groupCalls.activeGroupCallId && isCallPanelVisible;
  return Boolean(isMasterTab && isMinimized);
}

/** Tells whether somebody is calling and the user hasn't answered yet, in any tab or on any device. */
export function isPhoneCallRinging({ state, adminId }: AppPhoneCall, currentUserId: string | undefined) {
  return state === 'requested' && adminId !== currentUserId;
}
