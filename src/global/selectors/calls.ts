import type { AppGroupCall, AppGroupCallParticipant, AppPhoneCall } from '../../shared/types';
import { getHasAdminRight } from '../helpers/chatRights';
import { isChatBasicGroup, isChatPublic } from '../helpers/chats';
import type { GlobalState } from '../types';
import { selectChat, selectChatFullInfo } from './chats';
import { selectUser } from './users';

export function selectGroupCall(global: GlobalState, callId: string): AppGroupCall | undefined {
  return global.groupCalls.byId[callId];
}

export function selectChatGroupCall(global: GlobalState, chatId: string) {
  const callId = selectChatFullInfo(global, chatId)?.groupCallId;
  return callId === undefined ? undefined : selectGroupCall(global, callId);
}

export function selectGroupCallParticipant(
  global: GlobalState,
  callId: string,
  participantId: string,
): AppGroupCallParticipant | undefined {
  return selectGroupCall(global, callId)?.participants[participantId];
}

/** The voice chat that the user takes part in, in whichever tab. */
export function selectActiveGroupCall(global: GlobalState) {
  const { activeGroupCallId } = global.groupCalls;
  return activeGroupCallId === undefined ? undefined : selectGroupCall(global, activeGroupCallId);
}

export function selectIsGroupCallAdmin(global: GlobalState) {
  const chat = selectActiveGroupCallChat(global);
  if (!chat) return false;
  return Boolean(isChatBasicGroup(chat) && chat.isCreator) || getHasAdminRight(chat, 'manageCall');
}

export function selectCanInviteToGroupCall(global: GlobalState) {
  const chat = selectActiveGroupCallChat(global);
  return Boolean(chat && (isChatPublic(chat) || selectChatFullInfo(global, chat.id)?.inviteLink));
}

export function selectActiveGroupCallChat(global: GlobalState) {
  const chatId = selectActiveGroupCall(global)?.chatId;
  return chatId === undefined ? undefined : selectChat(global, chatId);
}

/** The other side of the phone call. */
export function selectPhoneCallPeer(global: GlobalState) {
  const { phoneCall } = global;
  const peerId = phoneCall && getPhoneCallPeerId(phoneCall, global.currentUserId);
  return peerId === undefined ? undefined : selectUser(global, peerId);
}

export function getPhoneCallPeerId({ adminId, participantId }: AppPhoneCall, currentUserId?: string) {
  if (!adminId || !participantId) return undefined;
  return adminId === currentUserId ? participantId : adminId;
}

/** Somebody calls the user, who has not answered. Any tab and any device still can. */
export function isPhoneCallRinging({ state, adminId }: AppPhoneCall, currentUserId: string | undefined) {
  return state === 'requested' && adminId !== currentUserId;
}
