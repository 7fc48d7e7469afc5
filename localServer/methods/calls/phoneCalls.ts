import type { Messenger } from '../../messenger';
import type { AuthKey } from '../../protocol/authKey';
import { DH_GENERATOR, DH_LENGTH, DH_PRIME } from '../../protocol/group';
import { writeBigEndian } from '../../protocol/numbers';
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { userKey } from '../../world/peers';
import { isNews, readUpTo, serviceMessage, tellUnread, unreadCount } from '../../world/posting';
import { isAllowed } from '../../world/privacy';
import type { News } from '../../world/sequence';
import { badRequest, forbidden } from '../failure';
import { userOf } from '../inputs';
import type { Call, On } from '../registry';

const RINGING_MS = 60_000;
/** How long it rings at somebody whose account answers by itself, before they turn out to be busy. */
const BUSY_MS = 1500;

/** A call between two people. The server passes on their keys and connection data, but can't hear or see the call. */
export type PhoneCallRow = {
  id: bigint;
  accessHash: bigint;
  date: number;
  adminId: bigint;
  /** The device that has made the call. */
  adminKey: AuthKey;
  participantId: bigint;
  /** The device that has answered the call. */
  participantKey?: AuthKey;
  isVideo: boolean;
  protocol: Api.PhoneCallProtocol;
  gAHash: Uint8Array;
  gB?: Uint8Array;
  /** What the person who answered was told about the start. */
  started?: Api.PhoneCall;
  receiveDate?: number;
  isP2pAllowed: boolean;
  connections: Api.TypePhoneConnection[];
};

export function addPhoneCallMethods(on: On): void {
  on(Api.messages.GetDhConfig, (_request, call) => {
    const random = call.server.options.surroundings.randomBytes(DH_LENGTH);
    return new Api.messages.DhConfig({ g: DH_GENERATOR, p: writeBigEndian(DH_PRIME, DH_LENGTH), random });
  });

  on(Api.phone.RequestCall, ({ userId: input, gAHash, protocol, video }, call) => {
    const { world, news, userId, server } = call;
    const callee = userOf(call, input);
    if (!isAllowed(world, callee.id, 'PhoneCall', userId)) throw forbidden('USER_PRIVACY_RESTRICTED');
    // A device makes one call at a time. If it makes another, it has lost the former, for example by a crash.
    for (const lost of server.phoneCalls.values()) {
      if (lost.adminKey === call.caller.key) hangUp(call, lost, new Api.PhoneCallDiscardReasonDisconnect());
    }
    const row: PhoneCallRow = {
      id: world.randomLong(),
      accessHash: world.randomLong(),
      date: world.now(),
      adminId: userId,
      adminKey: call.caller.key,
      participantId: callee.id,
      isVideo: Boolean(video),
      protocol,
      gAHash,
      isP2pAllowed: isAllowed(world, callee.id, 'PhoneP2P', userId) && isAllowed(world, userId, 'PhoneP2P', callee.id),
      connections: [],
    };
    server.phoneCalls.set(row.id, row);
    const ring = (ringNews: News) => ringNews.tell(callee.id, new Api.UpdatePhoneCall({ phoneCall: requested(row) }));
    if (row.isP2pAllowed) ring(news);
    else void ringWithRelay(call, row, ring);

    const [wait, reason] = callee.isChatty
      ? [BUSY_MS, new Api.PhoneCallDiscardReasonBusy()]
      : [RINGING_MS, new Api.PhoneCallDiscardReasonMissed()];
    server.options.surroundings.setTimer(() => {
      if (!server.phoneCalls.has(row.id) || row.gB) return;
      server.act((late) => end(server, late, row, reason, 0));
    }, wait);
    return answer(call, new Api.PhoneCallWaiting(shared(row)));
  });

  on(Api.phone.ReceivedCall, ({ peer }, call) => {
    const row = callOf(call, peer);
    row.receiveDate = call.world.now();
    call.news.tell(
      row.adminId,
      new Api.UpdatePhoneCall({
        phoneCall: new Api.PhoneCallWaiting({ ...shared(row), receiveDate: row.receiveDate }),
      }),
    );
    // Another device may have answered already.
    return !row.gB;
  });

  on(Api.phone.AcceptCall, ({ peer, gB }, call) => {
    const row = callOf(call, peer);
    if (row.gB || row.participantId !== call.userId) throw badRequest('CALL_ALREADY_ACCEPTED');
    row.gB = gB;
    row.participantKey = call.caller.key;
    call.news.tell(row.participantId, new Api.UpdatePhoneCall({ phoneCall: taken(row) }));
    call.news.tell(row.adminId, new Api.UpdatePhoneCall({ phoneCall: accepted(row, gB) }));
    return answer(call, new Api.PhoneCallWaiting({ ...shared(row), receiveDate: row.receiveDate }));
  });

  on(Api.phone.ConfirmCall, ({ peer, gA, keyFingerprint }, call) => {
    const row = callOf(call, peer);
    if (!row.gB || row.adminId !== call.userId) throw badRequest('CALL_PEER_INVALID');
    const { isP2pAllowed: p2pAllowed, connections } = row;
    const startDate = call.world.now();
    const started = { ...shared(row), p2pAllowed, keyFingerprint, connections, startDate };
    row.started = new Api.PhoneCall({ ...started, gAOrB: gA });
    call.news.tell(row.participantId, new Api.UpdatePhoneCall({ phoneCall: row.started }));
    return answer(call, new Api.PhoneCall({ ...started, gAOrB: row.gB }));
  });

  on(Api.phone.SendSignalingData, ({ peer, data }, call) => {
    const row = callOf(call, peer);
    const other = row.adminId === call.userId ? row.participantId : row.adminId;
    call.news.tell(other, new Api.UpdatePhoneCallSignalingData({ phoneCallId: row.id, data }));
    return true;
  });

  on(Api.phone.DiscardCall, ({ peer, reason }, call) => {
    hangUp(call, callOf(call, peer), reason);
    return call.news.answer(call.userId);
  });

  on(Api.phone.SetCallRating, (_request, call) => call.news.answer(call.userId));
}

/**
 * Starts the relay before it rings, since the call can be answered at once. People who may connect directly need no
 * relay.
 */
async function ringWithRelay({ server }: Call, row: PhoneCallRow, ring: (news: News) => void): Promise<void> {
  row.connections = await server.callRelay.start().then(
    (relay) => [relay],
    (error) => {
      server.options.log(`Calls through a relay don't work here: ${String(error)}`);
      return [];
    },
  );
  if (server.phoneCalls.has(row.id)) server.act(ring);
}

/** What a device may have missed about calls that are still on. */
export function runningCalls(call: Call): Api.UpdatePhoneCall[] {
  const states = [...call.server.phoneCalls.values()].map((row) => missedState(row, call));
  return states.flatMap((phoneCall) => (phoneCall ? new Api.UpdatePhoneCall({ phoneCall }) : []));
}

function missedState(row: PhoneCallRow, { server, userId, caller }: Call): Api.TypePhoneCall | undefined {
  if (caller.key === row.adminKey) return row.gB && !row.started ? accepted(row, row.gB) : undefined;
  if (userId !== row.participantId) return undefined;
  if (!row.gB) return server.devices.takesCalls(caller) ? requested(row) : undefined;
  return caller.key === row.participantKey ? row.started : taken(row);
}

const requested = (row: PhoneCallRow) => new Api.PhoneCallRequested({ ...shared(row), gAHash: row.gAHash });

const accepted = (row: PhoneCallRow, gB: Uint8Array) => new Api.PhoneCallAccepted({ ...shared(row), gB });

/** Stops the ringing on the other devices of the person who has answered. */
const taken = ({ id }: PhoneCallRow) =>
  new Api.PhoneCallDiscarded({ id, reason: new Api.PhoneCallDiscardReasonHangup() });

function shared({ id, accessHash, date, adminId, participantId, protocol, isVideo }: PhoneCallRow) {
  return { id, accessHash, date, adminId, participantId, protocol, video: isVideo };
}

function callOf({ server, userId }: Call, { id, accessHash }: Api.TypeInputPhoneCall): PhoneCallRow {
  const row = server.phoneCalls.get(id);
  const isParty = row?.adminId === userId || row?.participantId === userId;
  if (row?.accessHash !== accessHash || !isParty) throw badRequest('CALL_PEER_INVALID');
  return row;
}

function answer(call: Call, phoneCall: Api.TypePhoneCall): Api.phone.PhoneCall {
  return new Api.phone.PhoneCall({ phoneCall, users: withPeers(call.world, call.userId, phoneCall).users });
}

function hangUp(call: Call, row: PhoneCallRow, reason: Api.TypePhoneCallDiscardReason): void {
  const duration = row.started ? call.world.now() - row.started.startDate : 0;
  // If the caller hangs up before somebody answers, it is a missed call.
  const isMissed = call.userId === row.adminId && !row.gB;
  end(call.server, call.news, row, isMissed ? new Api.PhoneCallDiscardReasonMissed() : reason, duration);
}

/** Stops the ringing of calls that nobody can hang up any more, since their callers have disappeared. */
export function endAbandonedCalls(server: Messenger, news: News, isAbandoned: (row: PhoneCallRow) => boolean): void {
  for (const row of server.phoneCalls.values()) {
    if (!row.gB && isAbandoned(row)) end(server, news, row, new Api.PhoneCallDiscardReasonMissed(), 0);
  }
}

function end(
  server: Messenger,
  news: News,
  row: PhoneCallRow,
  reason: Api.TypePhoneCallDiscardReason,
  duration: number,
): void {
  const { world } = server;
  const { id, adminId, participantId, isVideo, started, isP2pAllowed } = row;
  server.phoneCalls.delete(id);
  const outcome = { reason, duration: duration || undefined, video: isVideo };
  // Users are only asked to rate calls that went through the server's relay.
  const needRating = Boolean(started && !isP2pAllowed);
  const ended = new Api.UpdatePhoneCall({ phoneCall: new Api.PhoneCallDiscarded({ id, needRating, ...outcome }) });
  for (const userId of [adminId, participantId]) {
    news.tell(userId, ended);
    // Whoever has no connection at this moment would otherwise hear it ring on.
    world.remember(userId, ended);
  }
  const message = serviceMessage(
    { world, news, userId: adminId },
    userKey(participantId),
    new Api.MessageActionPhoneCall(outcome),
  );
  if (isNews(message, participantId)) return;

  // Clients count every new message as unread until the server corrects them.
  const peer = userKey(adminId);
  if (unreadCount(world, participantId, peer)) {
    tellUnread(world, news, participantId, peer, world.openDialog(participantId, peer).readInbox);
  } else {
    readUpTo(world, news, participantId, peer, message.ids.get(userKey(participantId))!);
  }
}
