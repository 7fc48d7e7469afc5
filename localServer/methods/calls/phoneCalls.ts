import { DH_GENERATOR, DH_LENGTH, DH_PRIME } from '../../protocol/group';
import { writeBigEndian } from '../../protocol/numbers';
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import { isAllowed } from '../../world/privacy';
import type { News } from '../../world/sequence';
import { badRequest, forbidden } from '../failure';
import { userOf } from '../inputs';
import type { Call, On } from '../registry';

const RINGING_MS = 60_000;

/** A call between two people. The server carries its offers and keys and sees neither voice nor picture. */
export type PhoneCallRow = {
  id: bigint;
  accessHash: bigint;
  date: number;
  adminId: bigint;
  participantId: bigint;
  isVideo: boolean;
  protocol: Api.PhoneCallProtocol;
  gAHash: Uint8Array;
  gB?: Uint8Array;
  startDate?: number;
  receiveDate?: number;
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
    const row: PhoneCallRow = {
      id: world.randomLong(),
      accessHash: world.randomLong(),
      date: world.now(),
      adminId: userId,
      participantId: callee.id,
      isVideo: Boolean(video),
      protocol,
      gAHash,
    };
    server.phoneCalls.set(row.id, row);
    news.tell(
      callee.id,
      new Api.UpdatePhoneCall({ phoneCall: new Api.PhoneCallRequested({ ...shared(row), gAHash }) }),
    );
    server.options.surroundings.setTimer(() => {
      if (!server.phoneCalls.has(row.id) || row.gB) return;
      server.act((late) => end(call, late, row, new Api.PhoneCallDiscardReasonMissed(), 0));
    }, RINGING_MS);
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
    return true;
  });

  on(Api.phone.AcceptCall, ({ peer, gB }, call) => {
    const row = callOf(call, peer);
    if (row.gB || row.participantId !== call.userId) throw badRequest('CALL_ALREADY_ACCEPTED');
    row.gB = gB;
    call.news.tell(
      row.adminId,
      new Api.UpdatePhoneCall({ phoneCall: new Api.PhoneCallAccepted({ ...shared(row), gB }) }),
    );
    return answer(call, new Api.PhoneCallWaiting({ ...shared(row), receiveDate: row.receiveDate }));
  });

  on(Api.phone.ConfirmCall, ({ peer, gA, keyFingerprint }, call) => {
    const row = callOf(call, peer);
    if (!row.gB || row.adminId !== call.userId) throw badRequest('CALL_PEER_INVALID');
    row.startDate = call.world.now();
    const started = (gAOrB: Uint8Array) =>
      new Api.PhoneCall({
        ...shared(row),
        p2pAllowed: true,
        gAOrB,
        keyFingerprint,
        // Both ends are on this machine and find each other without help.
        connections: [],
        startDate: row.startDate,
      });
    call.news.tell(row.participantId, new Api.UpdatePhoneCall({ phoneCall: started(gA) }));
    return answer(call, started(row.gB));
  });

  on(Api.phone.SendSignalingData, ({ peer, data }, call) => {
    const row = callOf(call, peer);
    const other = row.adminId === call.userId ? row.participantId : row.adminId;
    call.news.tell(other, new Api.UpdatePhoneCallSignalingData({ phoneCallId: row.id, data }));
    return true;
  });

  on(Api.phone.DiscardCall, ({ peer, reason }, call) => {
    const row = callOf(call, peer);
    const duration = row.startDate ? call.world.now() - row.startDate : 0;
    end(call, call.news, row, reason, duration);
    return call.news.answer(call.userId);
  });

  on(Api.phone.SetCallRating, (_request, call) => call.news.answer(call.userId));
}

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

function end(
  { server, world }: Call,
  news: News,
  row: PhoneCallRow,
  reason: Api.TypePhoneCallDiscardReason,
  duration: number,
): void {
  const { id, adminId, participantId, isVideo } = row;
  server.phoneCalls.delete(id);
  const outcome = { reason, duration: duration || undefined, video: isVideo };
  news.tellAll(
    [adminId, participantId],
    new Api.UpdatePhoneCall({ phoneCall: new Api.PhoneCallDiscarded({ id, ...outcome }) }),
  );
  serviceMessage({ world, news, userId: adminId }, userKey(participantId), new Api.MessageActionPhoneCall(outcome));
}
