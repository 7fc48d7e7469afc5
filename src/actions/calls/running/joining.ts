import { silenceMessages } from '../../../app/audio';
import { callApi } from '../../../app/callApi';
import { translate } from '../../../app/localization';
import { GROUP_CALLS_SUPPORTED, handleError } from '../../../framework';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../../global';
import { patchGroupCall, patchGroupCallParticipant, writeTabState } from '../../../global/reducers';
import { selectActiveGroupCall, selectChat, selectChatGroupCall, selectGroupCall } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import {
  isGroupCallStarted,
  isGroupCallStreamEnabled,
  leaveGroupCallConnection,
  startGroupCallConnection,
} from '../../../lib/calls/group';
import {
  createJoinAudio,
  getJoinAudioContext,
  getJoinAudioElement,
  releaseJoinAudio,
} from '../../../lib/calls/joinAudio';
import { initializeCallSounds } from '../../../lib/calls/sounds';
import { makeLatestRequests } from '../../../shared/requests';
import type { AppGroupCall } from '../../../shared/types';
import { type GroupCallReference, loadChatGroupCall, loadGroupCallParticipants, loadGroupCallRecord } from '../entries';
import { ownCalls } from '../ownCalls';
import { checkCallMediaPermissions } from '../permissions';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens the window of the voice chat. `connectToActiveGroupCall` then connects to it. */
    joinGroupCall: GroupCallReference & { tabId?: number };
    connectToActiveGroupCall: { tabId?: number } | undefined;
  }
}

const OVER_TEXT = 'This voice chat is not active';

const CONNECT_MS = 60_000;

const attempts = makeLatestRequests();

addActionHandler('joinGroupCall', async (global, actions, { tabId, ...reference }) => {
  if (!GROUP_CALLS_SUPPORTED) {
    actions.showNotification({ message: translate("Sorry, your browser doesn't support group calls"), tabId });
    return;
  }

  const known = findGroupCall(global, reference);
  const { activeGroupCallId } = global.groupCalls;
  if (global.phoneCall || (activeGroupCallId && activeGroupCallId === (known?.id ?? reference.id))) {
    actions.toggleGroupCallPanel({ force: false, tabId });
    return;
  }
  if (activeGroupCallId) {
    actions.leaveGroupCall({ rejoin: reference, tabId });
    return;
  }

  silenceMessages();
  createJoinAudio();
  initializeCallSounds();
  void checkCallMediaPermissions(true);
  const call = known ?? (await loadUnknownCall(reference));
  const current = getGlobal();
  // The user may have joined another call by a second click.
  const isBusy = Boolean(current.phoneCall || current.groupCalls.activeGroupCallId);
  if (!call || isBusy) {
    if (!isBusy) releaseJoinAudio();
    if (!call) actions.showNotification({ message: translate(OVER_TEXT), tabId });
    return;
  }

  ownCalls.groupCallId = call.id;
  const counted = patchGroupCall(current, call.id, { inviteHash: reference.inviteHash }, 1);
  // If the user is already listed as a participant, that entry belongs to another device. This one replaces it.
  const { groupCalls, ...rest } = patchGroupCallParticipant(
    counted,
    call.id,
    current.currentUserId!,
    { isLeft: true },
    true,
  );
  const joined = { ...rest, groupCalls: { ...groupCalls, activeGroupCallId: call.id } };
  setGlobal(writeTabState(joined, { isCallPanelVisible: false }, tabId));
});

function findGroupCall(global: GlobalState, { id, chatId }: GroupCallReference) {
  if (id) return selectGroupCall(global, id);
  return chatId ? selectChatGroupCall(global, chatId) : undefined;
}

async function loadUnknownCall({ id, accessHash, chatId }: GroupCallReference): Promise<AppGroupCall | undefined> {
  if (id && accessHash) return loadGroupCallRecord({ id, accessHash });
  const chat = chatId ? selectChat(getGlobal(), chatId) : undefined;
  return chat && loadChatGroupCall(chat);
}

addActionHandler('connectToActiveGroupCall', async (global, actions, payload) => {
  const { tabId } = payload ?? {};
  const call = selectActiveGroupCall(global);
  // The window can also be opened while the user has already joined.
  if (!call || !global.currentUserId || !getJoinAudioElement() || isGroupCallStarted()) return;

  if (call.connectionState === 'discarded') {
    actions.showNotification({ message: translate(OVER_TEXT), tabId });
    actions.leaveGroupCall({ shouldRemove: true, tabId });
    return;
  }

  await connect(call, 'Failed to join voice chat', tabId);
});

/** Joins again after the connection was lost. The window stays open meanwhile, and says that it is connecting. */
export async function rejoinGroupCall(call: AppGroupCall) {
  const wasHeard = isGroupCallStreamEnabled('audio');
  leaveGroupCallConnection();
  setGlobal(patchGroupCall(getGlobal(), call.id, { connectionState: 'connecting' }));
  const isJoined = await connect(call, 'VoipGroupConnectionLost');
  if (isJoined && wasHeard) getActions().toggleGroupCallMute({ value: false });
}

/** Connects to the active voice chat, and returns whether the server agrees. If it fails, leaves it with a message. */
async function connect(call: AppGroupCall, failureText: string, tabId?: number) {
  const isLatest = attempts.begin();
  const isWanted = () =>
    isLatest() &&
    getGlobal().groupCalls.activeGroupCallId === call.id &&
    // The voice chat may have moved to another window, which connects by itself.
    ownCalls.groupCallId === call.id;
  const giveUp = () => {
    getActions().showNotification({ message: translate(failureText), tabId });
    getActions().leaveGroupCall({ tabId });
  };
  // The server may not answer. The connection data arrives even later, as an update.
  setTimeout(() => {
    const { connectionState } = selectActiveGroupCall(getGlobal()) ?? {};
    if (isWanted() && connectionState !== 'connected' && connectionState !== 'reconnecting') giveUp();
  }, CONNECT_MS);

  // Without a network, the new connection would have no address. So this waits for any answer first.
  await loadGroupCallRecord(call);
  if (!isWanted()) return false;
  const joined = await join(call);
  if (!isWanted()) return false;
  if (!joined) {
    giveUp();
    return false;
  }
  void loadDetails(call, tabId);
  return true;
}

async function loadDetails(call: AppGroupCall, tabId?: number) {
  await loadGroupCallParticipants(call);
  if (call.chatId) getActions().loadFullChat({ chatId: call.chatId, tabId });
}

async function join(call: AppGroupCall) {
  const { apiUpdate } = getActions();
  try {
    const params = await startGroupCallConnection(
      getGlobal().currentUserId!,
      getJoinAudioContext()!,
      getJoinAudioElement()!,
      apiUpdate,
    );
    return await callApi('joinGroupCall', { call, params, inviteHash: call.inviteHash });
  } catch (error) {
    handleError(error);
    return undefined;
  }
}
