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
    /**
     * Mutes or unmutes the user's microphone. With `participantId`, mutes another
     * person: for everybody if the user is an admin, otherwise only for the user.
     */
    toggleGroupCallMute: { participantId?: string; value?: boolean } | undefined;
    /** 10,000 means 100%. */
    setGroupCallParticipantVolume: { participantId: string; volume: number };
    toggleGroupCallVideo: { value?: boolean } | undefined;
    toggleGroupCallPresentation: { value?: boolean } | undefined;
    /** Raises or lowers the user's hand. */
    requestToSpeak: { value?: boolean } | undefined;
    loadMoreGroupCallParticipants: undefined;
    createGroupCallInviteLink: { tabId?: number } | undefined;
  }
}

type ParticipantSettings = Omit<Parameters<typeof editGroupCallParticipant>[0], 'call' | 'participant'>;

/**
 * Changes the settings of a participant on the server, which informs
 * all others. Returns whether the server has accepted the change.
 */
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
  // Shows a message if the browser has refused access to the microphone.
  if (!muted && !isHeard) void checkCallMediaPermissions();
  const isAgreed = await edit({ muted: !isHeard });
  // If the server refuses, the microphone is turned off again. Otherwise the user would believe they are heard.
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
  // An empty offset means that all pages have loaded. Requesting it would start with the first page again.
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
