/*
 * Carries a phone call from the other person's answer to a running connection, in the tab that
 * owns the call. An `accepted` update makes the caller derive the key and confirm it, and an
 * `active` update makes either side start the connection. Signalling data is decoded and passed to
 * the engine, whose own state updates are written back to the call record. The asynchronous parts
 * run through `takeSteps`, so a failure in them hangs up.
 */
import { callApi } from '../../../app/callApi';
import { translate } from '../../../app/localization';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { getUserFirstOrLastName } from '../../../global/helpers';
import { addUsers } from '../../../global/reducers';
import { selectPhoneCallPeer } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { callKeyEmojiOffsets, callKeyEmojiTable } from '../../../lib/calls/phone/keyEmojis';
import { handleSignalingMessage, startPhoneCallConnection } from '../../../lib/calls/phone/phoneCallEngine';
import type { SignalingMessage } from '../../../lib/calls/phone/signalling';
import { indexByKey } from '../../../shared/collections';
import type { AppPhoneCall, AppUpdateOf } from '../../../shared/types';
import { addUpdateHandler } from '../../addUpdateHandler';
import { CONNECT_MS, endUnlessConnected } from '../leaving';
import { getPhoneCallKey, isSamePhoneCall, ownCalls } from '../ownCalls';
import { takeSteps } from './phoneCalls';

/**
 * One match is enough: a peer that offers `4.0.1` and an unknown version is accepted. A call
 * without a protocol counts as incompatible.
 */
const KNOWN_LIBRARIES = ['4.0.0', '4.0.1'];

/** The keys of the calls that have already been confirmed and started, because the server sends some updates twice. */
let confirmedKey: string | undefined;
let startedKey: string | undefined;

addUpdateHandler((global, actions, update) => {
  const call = selectOwnCall(global);
  if (!call) return undefined;

  switch (update['@type']) {
    case 'updatePhoneCall':
      if (update.call.id === call.id) followCall(global, call, update.call.state);
      return undefined;
    case 'updatePhoneCallConnectionState': {
      const { connectionState } = update;
      if (connectionState === 'failed' || connectionState === 'closed') {
        actions.hangUp({ isLost: true });
        return undefined;
      }
      const isConnected = connectionState === 'connected';
      // Remains true through several unconnected states in a row once the call has been connected,
      // but is false during the first attempt. So connected, then two other states, gives false,
      // true, true.
      const isReconnecting = !isConnected && (call.isConnected || call.isReconnecting);
      return { ...global, phoneCall: { ...call, isConnected, isReconnecting } };
    }
    case 'updatePhoneCallMediaState': {
      const { '@type': _, ...mediaState } = update;
      return { ...global, phoneCall: { ...call, ...mediaState } };
    }
    case 'updatePhoneCallSignalingData':
      if (update.callId === call.id) void readSignal(call, update);
      return undefined;
    default:
      return undefined;
  }
});

/** Returns the phone call if its connection runs in this tab. Updates of calls reach all tabs and devices. */
function selectOwnCall({ phoneCall }: GlobalState) {
  const isOwn = phoneCall && getPhoneCallKey(phoneCall) === ownCalls.phoneCallKey;
  return isOwn && !phoneCall.isHangingUp ? phoneCall : undefined;
}

/**
 * Only `state` comes from the update. The protocol, `gB` and the connections are read from the
 * record, so the update must have been merged into it before this runs.
 */
function followCall(global: GlobalState, call: AppPhoneCall, state: AppPhoneCall['state']) {
  if (state !== 'accepted' && state !== 'active') return;

  const key = getPhoneCallKey(call);
  const isOutgoing = call.adminId === global.currentUserId;
  if (!call.protocol?.libraryVersions.some((version) => KNOWN_LIBRARIES.includes(version))) {
    getActions().hangUp();
    const name = getUserFirstOrLastName(selectPhoneCallPeer(global)) ?? '';
    getActions().showNotification({ message: translate('VoipPeerIncompatible', name) });
  } else if (state === 'accepted' && isOutgoing && call.accessHash && call.gB && confirmedKey !== key) {
    // Set before the asynchronous work begins, so that a repeated update arriving meanwhile does
    // not confirm the call again.
    confirmedKey = key;
    void takeSteps(call, () => confirmCall(call, call.gB!));
    endUnlessConnected(call, CONNECT_MS);
  } else if (state === 'active' && call.connections && startedKey !== key) {
    startedKey = key;
    void takeSteps(call, (isWanted) => startTalking(call, isOutgoing, isWanted));
  }
}

async function confirmCall(call: AppPhoneCall, gB: number[]) {
  // The caller can compute the key only now, as `gB` comes with the other person's acceptance. The
  // server then gets `gA` and the fingerprint, and a missing answer returns false, which ends the
  // call.
  const { gA, keyFingerprint } = await agreeOnKey(call, gB);
  const answer = await callApi('confirmCall', { call, gA, keyFingerprint });
  if (answer) setGlobal(addUsers(getGlobal(), indexByKey(answer.users, 'id')));
  return Boolean(answer);
}

async function startTalking(call: AppPhoneCall, isOutgoing: boolean, isWanted: () => boolean) {
  // The caller has already agreed on the key in `confirmCall`. The person called receives the
  // value needed for it only with the active call, so their key is made here, before the
  // connection starts.
  if (!isOutgoing) {
    void callApi('receivedCall', { call });
    await agreeOnKey(call, call.gAOrB ?? []);
  }
  const { sendSignalingData, apiUpdate } = getActions();
  // The user may have hung up while the key was computed. That is no failure, so the result is
  // still true.
  if (isWanted()) {
    startPhoneCallConnection(call.connections!, sendSignalingData, isOutgoing, Boolean(call.isP2pAllowed), apiUpdate);
  }
  return true;
}

async function agreeOnKey(call: AppPhoneCall, peerValue: number[]) {
  const key = await callApi('confirmPhoneCall', [peerValue, callKeyEmojiTable, callKeyEmojiOffsets]);
  // `takeSteps` catches this, reports it and hangs up.
  if (!key) throw new Error('The call has no key');
  const global = getGlobal();
  // Another call may have replaced this one during the request, and must not show these emojis.
  if (isSamePhoneCall(call, global.phoneCall)) {
    setGlobal({ ...global, phoneCall: { ...global.phoneCall, emojis: key.emojis } });
  }
  return key;
}

async function readSignal(call: AppPhoneCall, { data }: AppUpdateOf<'updatePhoneCallSignalingData'>) {
  await takeSteps(call, async (isWanted) => {
    const message = (await callApi('decodePhoneCallData', [data])) as SignalingMessage | undefined;
    if (message && isWanted()) handleSignalingMessage(message);
    // A message that decodes to nothing is skipped without ending the call. An exception, however,
    // does end it.
    return true;
  });
}
