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

/** What both sides of a call need to agree on a key. */
export async function getDhConfig(): Promise<AppDhConfig | undefined> {
  const answer = await invokeRequest(new Api.messages.GetDhConfig({ version: 0, randomLength: 0 }));
  if (!(answer instanceof Api.messages.DhConfig)) return undefined;
  // In a group of its own choice the server could work out the key, and listen.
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
  return takeCall(await invokeRequest(request));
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
  return takeCall(await invokeRequest(request));
}

/** The new state of the call takes the way on which the server tells the later ones. */
function takeCall(answer: Api.phone.PhoneCall | undefined) {
  if (!answer) return undefined;
  const users = takeUsers(answer.users);
  const call = toAppPhoneCall(answer.phoneCall);
  queueUpdate({ '@type': 'updatePhoneCall', call });
  return { users, call };
}

export function receivedCall({ call }: { call: CallReference }) {
  return invokeRequest(new Api.phone.ReceivedCall({ peer: toInputCall(call) }));
}

export async function discardCall({
  call,
  isBusy,
  isPageUnload,
}: {
  call: CallReference;
  isBusy?: boolean;
  isPageUnload?: boolean;
}) {
  const request = new Api.phone.DiscardCall({
    peer: toInputCall(call),
    reason: isBusy ? new Api.PhoneCallDiscardReasonBusy() : new Api.PhoneCallDiscardReasonHangup(),
    duration: 0,
    connectionId: 0n,
  });
  if (isPageUnload) invokeBeaconRequest(request);
  else void invokeRequest(request);
}

export function setCallRating({ call, rating, comment }: { call: CallReference; rating: number; comment: string }) {
  const request = new Api.phone.SetCallRating({ peer: toInputCall(call), rating, comment });
  return invokeRequest(request, { shouldReturnTrue: true });
}

/** Passes encrypted bytes on to the other side. */
export function sendSignalingData({ data, call }: { data: number[]; call: CallReference }) {
  const request = new Api.phone.SendSignalingData({ peer: toInputCall(call), data: Uint8Array.from(data) });
  // The last ones of a call often come after its end.
  return invokeRequest(request, { shouldIgnoreErrors: true });
}

/** A discarded call has lost its access hash; the server then says that there is no such call. */
function toInputCall({ id, accessHash = '0' }: CallReference) {
  return toInputPhoneCall({ id, accessHash });
}
