import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import { addFoundPeers, patchGroupCall, updateChatFullInfoEntry } from '../../global/reducers';
import { selectChat, selectChatGroupCall, selectGroupCall } from '../../global/selectors';
import type { AppChat, AppGroupCall } from '../../shared/types';
import { loadFullChatInfo } from '../chats/fullChat';
import { resolveChatByUsername } from '../chats/opening/lookups';
import { beginWaiting } from '../ui/beginWaiting';

/** A voice chat can be identified by its own id or by that of its group. */
export type GroupCallReference = { chatId?: string; id?: string; accessHash?: string; inviteHash?: string };

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    requestMasterAndRequestCall: { userId: string; isVideo?: boolean; tabId?: number };
    requestMasterAndAcceptCall: { tabId?: number } | undefined;
    requestMasterAndJoinGroupCall: GroupCallReference & { tabId?: number };
    /** Starts a voice chat in the group and joins it. */
    createGroupCall: { chatId: string; tabId?: number };
    joinVoiceChatByLink: { username: string; inviteHash?: string; tabId?: number };
    /** Also loads the call, so that the bar above the chat can show the participants. */
    subscribeToGroupCallUpdates: { id: string; subscribed: boolean };
  }
}

addActionHandler('requestMasterAndRequestCall', (_global, actions, payload) => {
  actions.requestMasterAndCallAction({ action: 'requestCall', payload, tabId: payload.tabId });
});

addActionHandler('requestMasterAndAcceptCall', (_global, actions, payload) => {
  actions.requestMasterAndCallAction({ action: 'acceptCall', payload, tabId: payload?.tabId });
});

addActionHandler('requestMasterAndJoinGroupCall', (_global, actions, payload) => {
  actions.requestMasterAndCallAction({ action: 'joinGroupCall', payload, tabId: payload.tabId });
});

addActionHandler('createGroupCall', async (global, actions, { chatId, tabId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;

  const running = selectChatGroupCall(global, chatId) ?? (await callApi('createGroupCall', { peer: chat }));
  // Another member may have started a voice chat whose update has not arrived yet.
  const call = running ?? (await loadChatGroupCall(chat));
  if (!call) return;

  if (!running?.chatId) {
    const stored = patchGroupCall(getGlobal(), call.id, { ...call, chatId });
    setGlobal(updateChatFullInfoEntry(stored, chatId, { groupCallId: call.id }));
  }
  actions.requestMasterAndJoinGroupCall({ id: call.id, accessHash: call.accessHash, tabId });
});

addActionHandler('joinVoiceChatByLink', async (_global, actions, { username, inviteHash, tabId }) => {
  const isWanted = beginWaiting(tabId);
  const chat = await resolveChatByUsername(username);
  if (!chat) {
    actions.showNotification({ message: translate('NoUsernameFound'), tabId });
    return;
  }

  const call = await loadChatGroupCall(chat);
  if (!call) {
    actions.showNotification({ message: translate('This voice chat is not active'), tabId });
    return;
  }
  if (!(await isWanted())) return;
  actions.requestMasterAndJoinGroupCall({ id: call.id, accessHash: call.accessHash, inviteHash, tabId });
});

/** Loads the details of the group, which contain its voice chat if there is one. */
export async function loadChatGroupCall(chat: AppChat) {
  await loadFullChatInfo(chat);
  return selectChatGroupCall(getGlobal(), chat.id);
}

addActionHandler('subscribeToGroupCallUpdates', async (global, _actions, { id, subscribed }) => {
  const call = selectGroupCall(global, id);
  if (!call) return;

  if (subscribed) {
    const chat = call.chatId && selectChat(global, call.chatId);
    if (await loadGroupCallRecord(call)) await loadGroupCallParticipants(call);
    // If the voice chat has ended unnoticed, the details of its group no longer contain it.
    else if (chat) await loadFullChatInfo(chat);
  }
  void callApi('toggleGroupCallStartSubscription', { subscribed, call });
});

type CallReference = Pick<AppGroupCall, 'id' | 'accessHash'>;

export async function loadGroupCallRecord(call: CallReference) {
  const answer = await callApi('getGroupCall', { call });
  if (!answer) return undefined;

  const { connectionState, participants: _, ...loaded } = answer.groupCall;
  // If the call had loaded before, its count already includes the updates that arrived during the request.
  const isLoaded = selectGroupCall(getGlobal(), call.id)?.isLoaded;
  if (connectionState === 'discarded') {
    getActions().apiUpdate({ '@type': 'updateGroupCall', call: answer.groupCall });
    return undefined;
  }
  const withPeers = addFoundPeers(getGlobal(), answer);
  const stored = selectGroupCall(withPeers, call.id) ?? { connectionState, chatId: answer.chats[0]?.id };
  const count = isLoaded ? undefined : loaded.participantsCount;
  setGlobal(patchGroupCall(withPeers, call.id, { ...stored, ...loaded }, 0, count));
  return selectGroupCall(getGlobal(), call.id);
}

/** The participants arrive as an update, not in the answer. */
export async function loadGroupCallParticipants(call: CallReference, offset?: string) {
  const answer = await callApi('fetchGroupCallParticipants', { call, offset });
  if (!answer) return;
  setGlobal(addFoundPeers(getGlobal(), answer));
}
