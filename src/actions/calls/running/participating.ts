import type { editGroupCallParticipant } from '../../../api/worker/methods/calls/groupCalls';
import { callApi } from '../../../app/callApi';
import { translate } from '../../../app/localization';
import { writeTextToClipboard } from '../../../framework';
import { addActionHandler, getGlobal } from '../../../global';
import { isChatPublic } from '../../../global/helpers';
import {
  selectActiveGroupCall,
  selectActiveGroupCallChat,
  selectChatFullInfo,
  selectUser,
} from '../../../global/selectors';
import {
  closePresentationConnection,
  isGroupCallStreamEnabled,
  setParticipantGain,
  startGroupCallPresentation,
  toggleGroupCallStream,
} from '../../../lib/calls/group';
import { GROUP_CALL_VOLUME_MULTIPLIER } from '../../../shared/constants';
import { loadGroupCallParticipants } from '../entries';
import { checkCallMediaPermissions } from '../permissions';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Of the user, or how the user hears somebody else. An admin takes the word from them or gives it back. */
    toggleGroupCallMute: { participantId?: string; value?: boolean } | undefined;
    /** 10,000 stands for 100 %. */
    setGroupCallParticipantVolume: { participantId: string; volume: number };
    toggleGroupCallVideo: { value?: boolean } | undefined;
    toggleGroupCallPresentation: { value?: boolean } | undefined;
    /** Raises the hand, or lowers it. */
    requestToSpeak: { value?: boolean } | undefined;
    loadMoreGroupCallParticipants: undefined;
    createGroupCallInviteLink: { tabId?: number } | undefined;
  }
}

type ParticipantSettings = Omit<Parameters<typeof editGroupCallParticipant>[0], 'call' | 'participant'>;

/** Tells the server, and by it everybody, of the user or of somebody else. Gives whether the server agrees. */
async function edit(settings: ParticipantSettings, participantId = getGlobal().currentUserId) {
  const global = getGlobal();
  const call = selectActiveGroupCall(global);
  const participant = participantId === undefined ? undefined : selectUser(global, participantId);
  if (!call || !participant) return false;
  return Boolean(await callApi('editGroupCallParticipant', { call, participant, ...settings }));
}

addActionHandler('toggleGroupCallMute', async ({ currentUserId }, _actions, payload) => {
  const { participantId = currentUserId, value } = payload ?? {};
  if (!participantId) return;

  const muted = value ?? isGroupCallStreamEnabled('audio', participantId);
  if (participantId !== currentUserId) {
    setParticipantGain(participantId, muted ? 0 : 1);
    void edit({ muted }, participantId);
    return;
  }
  await toggleGroupCallStream('audio', !muted);
  const isHeard = isGroupCallStreamEnabled('audio');
  // The browser may refuse the microphone, which the user has to know.
  if (!muted && !isHeard) void checkCallMediaPermissions();
  const isAgreed = await edit({ muted: !isHeard });
  // Nobody would hear it, and the user would think so.
  if (isHeard && !isAgreed) await toggleGroupCallStream('audio', false);
});

addActionHandler('setGroupCallParticipantVolume', (_global, _actions, { participantId, volume }) => {
  setParticipantGain(participantId, Math.floor(volume / GROUP_CALL_VOLUME_MULTIPLIER) / 100);
  void edit({ volume }, participantId);
});

addActionHandler('toggleGroupCallVideo', async (_global, _actions, payload) => {
  const wasSeen = isGroupCallStreamEnabled('video');
  await toggleGroupCallStream('video', payload?.value);
  const isSeen = isGroupCallStreamEnabled('video');
  if (!wasSeen && !isSeen && payload?.value !== false) void checkCallMediaPermissions(true);
  const isAgreed = await edit({ videoStopped: !isSeen });
  if (isSeen && !isAgreed) await toggleGroupCallStream('video', false);
});

addActionHandler('toggleGroupCallPresentation', async (global, _actions, payload) => {
  const call = selectActiveGroupCall(global);
  if (!call) return;

  if (payload?.value ?? !isGroupCallStreamEnabled('presentation')) {
    const params = await startGroupCallPresentation();
    if (!params) return;
    if (!(await callApi('joinGroupCallPresentation', { call, params }))) closePresentationConnection(true);
  } else {
    await toggleGroupCallStream('presentation', false);
    await callApi('leaveGroupCallPresentation', { call });
  }
  void edit({ presentationPaused: !isGroupCallStreamEnabled('presentation') });
});

addActionHandler('requestToSpeak', (_global, _actions, payload) => {
  void edit({ raiseHand: payload?.value ?? true });
});

addActionHandler('loadMoreGroupCallParticipants', (global) => {
  const call = selectActiveGroupCall(global);
  // The last page has an empty offset, which would begin the list anew.
  if (call && call.nextOffset !== '') void loadGroupCallParticipants(call, call.nextOffset);
});

addActionHandler('createGroupCallInviteLink', async (global, actions, payload) => {
  const call = selectActiveGroupCall(global);
  const chat = selectActiveGroupCallChat(global);
  if (!call || !chat) return;

  const link = isChatPublic(chat)
    ? await callApi('exportGroupCallInvite', { call, canSelfUnmute: false })
    : selectChatFullInfo(global, chat.id)?.inviteLink;
  if (!link) return;
  writeTextToClipboard(link);
  actions.showNotification({ message: translate('LinkCopied'), tabId: payload?.tabId });
});
