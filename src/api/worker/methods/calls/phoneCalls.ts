import type { AppDhConfig, AppPhoneCall } from '../../../../shared/types';
import { Api, isKnownGroup } from '../../../kordex';
import { makeCallProtocol, toAppPhoneCall } from '../../builders/calls';
import { toInputPhoneCall } from '../../builders/input/inputObjects';
import { type PeerReference, toInputUser } from '../../builders/input/inputPeers';
import { invokeBeaconRequest, invokeRequest } from '../../client';
import { randomInt } from '../../randomIds';
import { queueUpdate } from '../../updates/queue';
import { takeUsers } from '../answeredPeers';
import { currentCall } from './phoneCallState';

type CallReference = Pick<AppPhoneCall, 'id' | 'accessHash'>;

/** Loads the numbers that both sides of a call need for their key exchange. */
export async function getDhConfig(): Promise<AppDhConfig | undefined> {
  const answer = await invokeRequest(new Api.messages.GetDhConfig({ version: 0, randomLength: 0 }));
  if (!(answer instanceof Api.messages.DhConfig)) return undefined;
  // With a group that the server has chosen, it could compute the key and listen.
  if (!isKnownGroup(answer)) throw new Error('The server offers an unsafe group for calls');
  return { g: answer.g, p: Array.from(answer.p), random: Array.from(answer.random) };
}

export async function requestCall({
  user,
  gAHash,
  isVideo,
}: {
  user: PeerReference;
  gAHash: number[];
  isVideo?: boolean;
}) {
  const request = new Api.phone.RequestCall({
    randomId: randomInt(),
    userId: toInputUser(user),
    gAHash: Uint8Array.from(gAHash),
    video: isVideo,
    protocol: makeCallProtocol(),
  });
  return takeCall(await invokeRequest(request));
}

export async function acceptCall({ call, gB }: { call: CallReference & Pick<AppPhoneCall, 'gAHash'>; gB: number[] }) {
  if (currentCall.state && call.gAHash) currentCall.state.gAHash = Uint8Array.from(call.gAHash);
  const request = new Api.phone.AcceptCall({
    peer: toInputCall(call),
    gB: Uint8Array.from(gB),
    protocol: makeCallProtocol(),
  });
  // The other person may have hung up a moment ago. The window of the call says so.
  return takeCall(await invokeRequest(request, { shouldIgnoreErrors: true }));
}

export async function confirmCall({
  call,
  gA,
  keyFingerprint,
}: {
  call: CallReference;
  gA: number[];
  keyFingerprint: string;
}) {
  const request = new Api.phone.ConfirmCall({
    peer: toInputCall(call),
    gA: Uint8Array.from(gA),
    keyFingerprint: BigInt(keyFingerprint),
    protocol: makeCallProtocol(),
  });
  // The other person may have hung up a moment ago.
  return takeCall(await invokeRequest(request, { shouldIgnoreErrors: true }));
}

/** Passes the new state of the call to the page as an update, like those that the server pushes. */
function takeCall(answer: Api.phone.PhoneCall | undefined) {
  if (!answer) return undefined;
  const users = takeUsers(answer.users);
  const call = toAppPhoneCall(answer.phoneCall);
  queueUpdate({ '@type': 'updatePhoneCall', call });
  return { users, call };
}

/** Tells the caller that it rings here. Resolves to nothing if the call has ended. */
export function receivedCall({ call }: { call: CallReference }) {
  return invokeRequest(new Api.phone.ReceivedCall({ peer: toInputCall(call) }), { shouldIgnoreErrors: true });
}

export async function discardCall({
  call,
  isBusy,
  isLost,
  isPageUnload,
}: {
  call: CallReference;
  isBusy?: boolean;
  isLost?: boolean;
  isPageUnload?: boolean;
}) {
  const request = new Api.phone.DiscardCall({
    peer: toInputCall(call),
    reason: makeDiscardReason(isBusy, isLost),
    duration: 0,
    connectionId: 0n,
  });
  if (isPageUnload) invokeBeaconRequest(request);
  else void invokeRequest(request, { shouldIgnoreErrors: true });
}

function makeDiscardReason(isBusy?: boolean, isLost?: boolean) {
  if (isBusy) return new Api.PhoneCallDiscardReasonBusy();
  return isLost ? new Api.PhoneCallDiscardReasonDisconnect() : new Api.PhoneCallDiscardReasonHangup();
}

export function setCallRating({ call, rating, comment }: { call: CallReference; rating: number; comment: string }) {
  const request = new Api.phone.SetCallRating({ peer: toInputCall(call), rating, comment });
  return invokeRequest(request, { shouldReturnTrue: true });
}

/** Sends encrypted bytes to the other side of the call. */
export function sendSignalingData({ data, call }: { data: number[]; call: CallReference }) {
  const request = new Api.phone.SendSignalingData({ peer: toInputCall(call), data: Uint8Array.from(data) });
  // The last bytes often leave after the call has ended, and the server refuses them.
  return invokeRequest(request, { shouldIgnoreErrors: true });
}

/** An ended call has no access hash any more. With 0, the server answers that the call doesn't exist. */
function toInputCall({ id, accessHash = '0' }: CallReference) {
  return toInputPhoneCall({ id, accessHash });
}
