import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { hasAdminRight } from '../../views/rights';
import { idOf, toPeer, userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import type { GroupRow } from '../../world/types';
import { groupChanged } from '../chats/groups';
import { groupCallInput } from '../chats/groupViews';
import { badRequest, forbidden } from '../failure';
import { groupOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';

type Participant = {
  userId: bigint;
  date: number;
  source: number;
  isMuted: boolean;
  hasVideo: boolean;
  volume?: number;
  handRaisedAt?: number;
};

/** The roll of a voice chat. There is no mixer behind it: who is there can be seen, but not heard. */
export type GroupCallRow = {
  id: bigint;
  accessHash: bigint;
  group: GroupRow;
  date: number;
  version: number;
  title?: string;
  participants: Map<bigint, Participant>;
};

export function addGroupCallMethods(on: On): void {
  on(Api.phone.CreateGroupCall, ({ peer }, call) => {
    const { world, news, userId } = call;
    const group = groupOf(call, peer);
    if (!hasAdminRight(group, userId, 'manageCall')) throw forbidden('CHAT_ADMIN_REQUIRED');
    if (group.callId !== undefined) throw badRequest('GROUPCALL_ALREADY_STARTED');
    const row: GroupCallRow = {
      id: world.randomLong(),
      accessHash: world.randomLong(),
      group,
      date: world.now(),
      version: 1,
      participants: new Map(),
    };
    call.server.groupCalls.set(row.id, row);
    group.callId = row.id;
    news.tellAll(group.members.keys(), new Api.UpdateGroupCall({ call: callView(row) }));
    groupChanged(call, group);
    serviceMessage(call, group.key, new Api.MessageActionGroupCall({ call: groupCallInput(row) }));
    return news.answer(userId);
  });

  on(Api.phone.JoinGroupCall, ({ call: input, muted, videoStopped, params }, call) => {
    const { world, news, userId } = call;
    const row = callOf(call, input);
    const { ssrc = 0 } = JSON.parse(params.data) as { ssrc?: number };
    row.participants.set(userId, {
      userId,
      date: world.now(),
      source: ssrc | 0,
      isMuted: Boolean(muted),
      hasVideo: !videoStopped,
    });
    tellParticipant(call, row, userId);
    const connection = new Api.UpdateGroupCallConnection({ params: new Api.DataJSON({ data: CONNECTION }) });
    return news.answer(userId, new Api.UpdateGroupCall({ call: callView(row) }), connection);
  });

  on(Api.phone.LeaveGroupCall, ({ call: input }, call) => {
    const row = callOf(call, input);
    tellParticipant(call, row, call.userId, true);
    row.participants.delete(call.userId);
    return call.news.answer(call.userId);
  });

  on(Api.phone.DiscardGroupCall, ({ call: input }, call) => {
    const { world, news, userId, server } = call;
    const row = callOf(call, input);
    if (!hasAdminRight(row.group, userId, 'manageCall')) throw forbidden('CHAT_ADMIN_REQUIRED');
    const duration = world.now() - row.date;
    server.groupCalls.delete(row.id);
    row.group.callId = undefined;
    news.tellAll(
      row.group.members.keys(),
      new Api.UpdateGroupCall({
        call: new Api.GroupCallDiscarded({ id: row.id, accessHash: row.accessHash, duration }),
      }),
    );
    groupChanged(call, row.group);
    serviceMessage(call, row.group.key, new Api.MessageActionGroupCall({ call: groupCallInput(row), duration }));
    return news.answer(userId);
  });

  on(Api.phone.GetGroupCall, ({ call: input }, call) => {
    const row = callOf(call, input);
    return new Api.phone.GroupCall({ call: callView(row), ...withPeers(call.world, call.userId, [], [row.group.key]) });
  });

  on(Api.phone.GetGroupParticipants, ({ call: input }, call) => {
    const row = callOf(call, input);
    const participants = [...row.participants.values()].map((one) => participantView(call.userId, one));
    return new Api.phone.GroupParticipants({
      participants,
      nextOffset: '',
      ...withPeers(call.world, call.userId, participants),
    });
  });

  on(
    Api.phone.EditGroupCallParticipant,
    ({ call: input, participant, muted, volume, raiseHand, videoStopped }, call) => {
      const row = callOf(call, input);
      const id = idOf(peerOf(call, participant));
      const member = row.participants.get(id);
      if (!member) throw badRequest('PARTICIPANT_JOIN_MISSING');
      if (id !== call.userId && !hasAdminRight(row.group, call.userId, 'manageCall'))
        throw forbidden('CHAT_ADMIN_REQUIRED');
      if (muted !== undefined) member.isMuted = muted;
      if (volume !== undefined) member.volume = volume;
      if (videoStopped !== undefined) member.hasVideo = !videoStopped;
      if (raiseHand !== undefined) member.handRaisedAt = raiseHand ? call.world.now() : undefined;
      tellParticipant(call, row, id);
      return call.news.answer(call.userId);
    },
  );

  on(Api.phone.EditGroupCallTitle, ({ call: input, title }, call) => {
    const row = callOf(call, input);
    row.title = title;
    row.version++;
    call.news.tellAll(row.group.members.keys(), new Api.UpdateGroupCall({ call: callView(row) }));
    return call.news.answer(call.userId);
  });

  on(Api.phone.ExportGroupCallInvite, ({ call: input }, call) => {
    const { group } = callOf(call, input);
    const name = group.usernames.find(({ isActive }) => isActive)?.name;
    if (!name) throw badRequest('PUBLIC_CHANNEL_MISSING');
    return new Api.phone.ExportedGroupCallInvite({ link: `https://vx.example/${name}?voicechat` });
  });

  on(Api.phone.ToggleGroupCallStartSubscription, (_request, call) => call.news.answer(call.userId));

  on(Api.phone.JoinGroupCallPresentation, ({ call: input }, call) => {
    callOf(call, input);
    const params = new Api.DataJSON({ data: CONNECTION });
    return call.news.answer(call.userId, new Api.UpdateGroupCallConnection({ presentation: true, params }));
  });

  on(Api.phone.LeaveGroupCallPresentation, (_request, call) => call.news.answer(call.userId));
}

/** Well-formed, so that a client goes through all its steps; but nobody listens there. */
const CONNECTION = JSON.stringify({
  transport: {
    ufrag: 'none',
    pwd: 'nobody-listens-at-this-place',
    fingerprints: [{ hash: 'sha-256', setup: 'passive', fingerprint: Array(32).fill('00').join(':') }],
    candidates: [],
  },
  audio: { 'payload-types': [], 'rtp-hdrexts': [] },
  video: { 'payload-types': [], 'rtp-hdrexts': [] },
});

function callOf({ server, userId }: Call, { id, accessHash }: Api.TypeInputGroupCall): GroupCallRow {
  const row = server.groupCalls.get(id);
  if (row?.accessHash !== accessHash || !row.group.members.has(userId)) throw badRequest('GROUPCALL_INVALID');
  return row;
}

function callView({ id, accessHash, participants, title, version }: GroupCallRow): Api.GroupCall {
  return new Api.GroupCall({
    canChangeJoinMuted: true,
    canStartVideo: true,
    id,
    accessHash,
    participantsCount: participants.size,
    title,
    version,
  });
}

function participantView(viewerId: bigint, row: Participant, hasLeft = false): Api.GroupCallParticipant {
  return new Api.GroupCallParticipant({
    muted: row.isMuted,
    left: hasLeft,
    canSelfUnmute: true,
    versioned: true,
    self: row.userId === viewerId,
    videoJoined: row.hasVideo,
    peer: toPeer(userKey(row.userId)),
    date: row.date,
    source: row.source,
    volume: row.volume,
    raiseHandRating: row.handRaisedAt === undefined ? undefined : BigInt(row.handRaisedAt),
  });
}

function tellParticipant({ news }: Call, row: GroupCallRow, userId: bigint, hasLeft = false): void {
  const participant = row.participants.get(userId);
  if (!participant) return;
  row.version++;
  for (const readerId of row.group.members.keys()) {
    const participants = [participantView(readerId, participant, hasLeft)];
    news.tell(readerId, new Api.UpdateGroupCallParticipants({ call: groupCallInput(row), participants }));
  }
}
