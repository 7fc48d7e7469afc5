/*
 * Keeps one phone call at a time and passes the steps of its key exchange on to the shared
 * currentCall.state. The order matters: createPhoneCallState first, then requestPhoneCall or
 * acceptPhoneCall to choose a secret, then confirmPhoneCall to compute the key, without which
 * encodePhoneCallData gives undefined.
 */
import type { AppDhConfig } from '../../../../shared/types';
import { currentCall, PhoneCallState } from './phoneCallState';

// Each method takes its arguments as one list.

export async function createPhoneCallState([isOutgoing]: [isOutgoing: boolean]) {
  // Ends the wait of packets that still hope for the old call's key.
  currentCall.state?.destroy();
  currentCall.state = new PhoneCallState(isOutgoing);
}

export async function destroyPhoneCallState() {
  currentCall.state?.destroy();
  currentCall.state = undefined;
}

export async function requestPhoneCall([config]: [config: AppDhConfig]) {
  return getState().requestCall(config);
}

export async function acceptPhoneCall([config]: [config: AppDhConfig]) {
  return getState().acceptCall(config);
}

export async function confirmPhoneCall([peerValue, emojiUnits, emojiOffsets]: [
  peerValue: number[],
  emojiUnits: readonly number[],
  emojiOffsets: readonly number[],
]) {
  return getState().confirmCall(peerValue, emojiUnits, emojiOffsets);
}

export async function encodePhoneCallData([text]: [text: string]) {
  return getState().encode(text);
}

/**
 * A packet that comes without a call gives undefined, whereas the methods that use getState
 * reject.
 */
export async function decodePhoneCallData([packet]: [packet: number[]]) {
  return currentCall.state?.decode(packet);
}

function getState() {
  if (!currentCall.state) throw new Error('There is no phone call');
  return currentCall.state;
}
