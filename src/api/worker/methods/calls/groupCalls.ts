/*
 * Manages voice chats: creating, joining, editing, leaving and ending them, along with screen
 * sharing and invitations. Every function names the call by id and access hash, so a call from
 * createGroupCall or getGroupCall can be passed to the rest. Creating and joining find the call
 * among the updates of the answer. Participants take another way: they are queued as an update,
 * and the caller gets only the peers of the answer.
 */
import type { AppGroupCall } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppGroupCall, toAppGroupCallParticipant } from '../../builders/calls';
import { toDataJson, toInputGroupCall } from '../../builders/input/inputObjects';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { invokeBeaconRequest, invokeRequest } from '../../client';
import { randomInt } from '../../randomIds';
import { queueUpdate } from '../../updates/queue';
import { takePeers } from '../answeredPeers';

type CallReference = Pick<AppGroupCall, 'id' | 'accessHash'>;

/**
 * The page size. For the next page, the caller passes the nextOffset of the update back as the
 * offset.
 */
const PARTICIPANTS_PAGE = 100;
/** The page cancels these requests when the user leaves before having joined. */
const ABORT_GROUP = 'call';

export async function getGroupCall({ call }: { call: CallReference }) {
  // The limit of 0 asks for no participants, because fetchGroupCallParticipants loads them in
  // pages.
  const answer = await invokeRequest(new Api.phone.GetGroupCall({ call: toInputGroupCall(call), limit: 0 }));
  return answer && { ...takePeers(answer), groupCall: toAppGroupCall(answer.call) };
}

export async function createGroupCall({ peer }: { peer: PeerReference }) {
  const request = new Api.phone.CreateGroupCall({
    peer: toInputPeer(peer),
    randomId: randomInt(),
  });
  // Without an answer the list is empty and first is undefined, so the method returns undefined
  // and doesn't throw.
  const [first] = updatesOf(await invokeRequest(request));
  return first instanceof Api.UpdateGroupCall ? toAppGroupCall(first.call) : undefined;
}

/** Joins with the microphone and the camera off. `params` is passed on as the page's call engine has made it. */
export async function joinGroupCall({
  call,
  inviteHash,
  params,
}: {
  call: CallReference;
  inviteHash?: string;
  params: unknown;
}) {
  // The ssrc inside params identifies this connection. The caller has to remember it, because
  // leaveGroupCall needs the same number as its source.
  const answer = await invokeRequest(
    new Api.phone.JoinGroupCall({
      call: toInputGroupCall(call),
      joinAs: new Api.InputPeerSelf(),
      muted: true,
      videoStopped: true,
      params: toDataJson(params),
      inviteHash,
    }),
    { shouldRetryOnTimeout: true, abortControllerGroup: ABORT_GROUP },
  );
  const joined = updatesOf(answer).find((update) => update instanceof Api.UpdateGroupCall);
  return joined && toAppGroupCall(joined.call);
}

/**
 * Some kinds of answer hold no list of updates. They give an empty list, as a missing answer does,
 * so callers needn't tell them apart.
 */
function updatesOf(answer: Api.TypeUpdates | undefined) {
  return answer && 'updates' in answer ? answer.updates : [];
}

/**
 * `source` tells the server which connection has ended. The user may already have joined again in another window, whose
 * request can arrive first.
 */
export async function leaveGroupCall({
  call,
  source = 0,
  isPageUnload,
}: {
  call: CallReference;
  source?: number;
  isPageUnload?: boolean;
}) {
  // For example, a user who joined with source 7 and then again with 8 stays in the call when the
  // request for 7 arrives, and leaves it with the one for 8.
  const request = new Api.phone.LeaveGroupCall({ call: toInputGroupCall(call), source });
  // A closing page can't wait for an answer, so the request goes out as a beacon. The other branch
  // doesn't wait either, so the method resolves before the server has confirmed anything.
  if (isPageUnload) invokeBeaconRequest(request);
  else void invokeRequest(request, { shouldIgnoreErrors: true });
}

/** Ends the call for all participants. */
export function discardGroupCall({ call }: { call: CallReference }) {
  const request = new Api.phone.DiscardGroupCall({ call: toInputGroupCall(call) });
  return invokeRequest(request, { shouldReturnTrue: true });
}

export function editGroupCallTitle({ groupCall, title }: { groupCall: CallReference; title: string }) {
  const request = new Api.phone.EditGroupCallTitle({ call: toInputGroupCall(groupCall), title });
  return invokeRequest(request, { shouldReturnTrue: true });
}

/** Settings that are left out don't change. */
export function editGroupCallParticipant({
  call,
  participant,
  ...settings
}: {
  call: CallReference;
  participant: PeerReference;
  muted?: boolean;
  presentationPaused?: boolean;
  videoStopped?: boolean;
  videoPaused?: boolean;
  volume?: number;
  raiseHand?: boolean;
}) {
  // A setting of false is sent and differs from one left out: muted as false unmutes, while a
  // missing volume leaves the volume alone. The settings are spread first, so they can't replace
  // the call or the participant.
  const request = new Api.phone.EditGroupCallParticipant({
    ...settings,
    call: toInputGroupCall(call),
    participant: toInputPeer(participant),
  });
  return invokeRequest(request, { shouldReturnTrue: true });
}

export async function exportGroupCallInvite({ call, canSelfUnmute }: { call: CallReference; canSelfUnmute?: boolean }) {
  const answer = await invokeRequest(
    new Api.phone.ExportGroupCallInvite({ call: toInputGroupCall(call), canSelfUnmute }),
  );
  return answer?.link;
}

/** Loads a page of participants. They reach the page as an update, like those who join later. */
export async function fetchGroupCallParticipants({ call, offset = '' }: { call: CallReference; offset?: string }) {
  // The empty ids and sources select nobody in particular, so the server goes through the whole
  // list from the offset.
  const answer = await invokeRequest(
    new Api.phone.GetGroupParticipants({
      call: toInputGroupCall(call),
      ids: [],
      sources: [],
      offset,
      limit: PARTICIPANTS_PAGE,
    }),
  );
  if (!answer) return undefined;

  const peers = takePeers(answer);
  // The list is whole only if one page holds it all, which takes an empty offset and an empty
  // nextOffset. With 150 participants, a first page of 100 has a nextOffset and the second has an
  // offset, so neither is marked as whole.
  queueUpdate({
    '@type': 'updateGroupCallParticipants',
    groupCallId: call.id,
    participants: answer.participants.map(toAppGroupCallParticipant),
    nextOffset: answer.nextOffset,
    isWholeList: !offset && !answer.nextOffset,
  });
  return peers;
}

/**
 * The shared screen is joined with params of its own, apart from those given to joinGroupCall, and
 * can be left without leaving the call.
 */
export function joinGroupCallPresentation({ call, params }: { call: CallReference; params: unknown }) {
  const request = new Api.phone.JoinGroupCallPresentation({
    call: toInputGroupCall(call),
    params: toDataJson(params),
  });
  return invokeRequest(request, { shouldReturnTrue: true });
}

export function leaveGroupCallPresentation({ call }: { call: CallReference }) {
  const request = new Api.phone.LeaveGroupCallPresentation({ call: toInputGroupCall(call) });
  return invokeRequest(request, { shouldReturnTrue: true, shouldIgnoreErrors: true });
}

/** Turns the reminder about the start of a scheduled call on or off. */
export function toggleGroupCallStartSubscription({ call, subscribed }: { call: CallReference; subscribed: boolean }) {
  const request = new Api.phone.ToggleGroupCallStartSubscription({ call: toInputGroupCall(call), subscribed });
  return invokeRequest(request, { shouldReturnTrue: true, shouldIgnoreErrors: true });
}
