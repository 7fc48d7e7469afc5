import type { ClientParams } from '../../calls/description';
import type { Speaker } from '../../calls/speaker';
import { VoiceRoom } from '../../calls/voiceRoom';
import type { Messenger } from '../../messenger';
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { hasAdminRight } from '../../views/rights';
import { idOf, toPeer, userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import type { News } from '../../world/sequence';
import type { GroupRow } from '../../world/types';
import { groupChanged } from '../chats/groups';
import { groupCallInput } from '../chats/groupViews';
import { badRequest, forbidden } from '../failure';
import { groupOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';

type SourceGroups = ClientParams['ssrc-groups'];

type ParticipantRow = {
  userId: bigint;
  date: number;
  source: number;
  isMuted: boolean;
  /** An admin has taken the word. */
  isSilenced?: boolean;
  /** What the camera would send by. */
  cameraGroups: SourceGroups;
  hasCamera?: boolean;
  isCameraPaused?: boolean;
  screenGroups?: SourceGroups;
  isScreenPaused?: boolean;
  handRaisedAt?: number;
  /** Who doesn't want to hear this one, and how loud the others want it. */
  mutedBy: Set<bigint>;
  volumes: Map<bigint, number>;
};

export type GroupCallRow = {
  id: bigint;
  accessHash: bigint;
  group: GroupRow;
  date: number;
  version: number;
  title?: string;
  participants: Map<bigint, ParticipantRow>;
  room: VoiceRoom;
};

export function addGroupCallMethods(on: On): void {
  on(Api.phone.CreateGroupCall, ({ peer }, call) => {
    const { news, userId } = call;
    const group = groupOf(call, peer);
    if (!hasAdminRight(group, userId, 'manageCall')) throw forbidden('CHAT_ADMIN_REQUIRED');
    if (group.callId !== undefined) throw badRequest('GROUPCALL_ALREADY_STARTED');
    const row = openGroupCall(call.server, group);
    news.tellAll(group.members.keys(), new Api.UpdateGroupCall({ call: callView(row) }));
    groupChanged(call, group);
    serviceMessage(call, group.key, new Api.MessageActionGroupCall({ call: groupCallInput(row) }));
    return news.answer(userId);
  });

  on(Api.phone.JoinGroupCall, ({ call: input, muted, params }, call) => {
    const { news, userId, server } = call;
    const row = callOf(call, input);
    const client = JSON.parse(params.data) as Partial<ClientParams>;
    row.participants.delete(userId);
    addParticipant(server, row, { userId, source: (client.ssrc ?? 0) | 0, cameraGroups: client['ssrc-groups'] ?? [] });
    row.participants.get(userId)!.isMuted = Boolean(muted);
    peopleChanged(call, row);
    const answer = new Api.UpdateGroupCall({ call: callView(row) });
    news.tell(userId, answer);
    tellParticipant(news, row, userId);
    connect(call, row, client, false);
    return news.answer(userId);
  });

  on(Api.phone.LeaveGroupCall, ({ call: input }, call) => {
    const row = callOf(call, input);
    removeParticipant(call, row, call.userId);
    return call.news.answer(call.userId);
  });

  on(Api.phone.DiscardGroupCall, ({ call: input }, call) => {
    const { world, news, userId, server } = call;
    const row = callOf(call, input);
    if (!hasAdminRight(row.group, userId, 'manageCall')) throw forbidden('CHAT_ADMIN_REQUIRED');
    const duration = world.now() - row.date;
    server.groupCalls.delete(row.id);
    row.room.end();
    row.group.callId = undefined;
    row.group.hasCallers = undefined;
    news.tellAll(
      audienceOf(row),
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

  on(Api.phone.GetGroupParticipants, ({ call: input, offset, limit }, call) => {
    const row = callOf(call, input);
    const all = [...row.participants.values()];
    const start = Number(offset) || 0;
    const end = start + (limit || all.length);
    const participants = all.slice(start, end).map((one) => participantView(call.userId, one));
    return new Api.phone.GroupParticipants({
      participants,
      nextOffset: end < all.length ? String(end) : '',
      ...withPeers(call.world, call.userId, participants),
    });
  });

  on(Api.phone.EditGroupCallParticipant, ({ call: input, participant, ...changes }, call) => {
    const row = callOf(call, input);
    const id = idOf(peerOf(call, participant));
    const member = row.participants.get(id);
    if (!member) throw badRequest('PARTICIPANT_JOIN_MISSING');
    if (id === call.userId) editSelf(call, member, changes);
    else editOther(call, row, member, changes);
    tellParticipant(call.news, row, id);
    return call.news.answer(call.userId);
  });

  on(Api.phone.EditGroupCallTitle, ({ call: input, title }, call) => {
    const row = callOf(call, input);
    row.title = title;
    row.version++;
    call.news.tellAll(audienceOf(row), new Api.UpdateGroupCall({ call: callView(row) }));
    return call.news.answer(call.userId);
  });

  on(Api.phone.ExportGroupCallInvite, ({ call: input }, call) => {
    const { group } = callOf(call, input);
    const name = publicNameOf(group);
    if (!name) throw badRequest('PUBLIC_CHANNEL_MISSING');
    return new Api.phone.ExportedGroupCallInvite({ link: `https://vx.example/${name}?voicechat` });
  });

  on(Api.phone.ToggleGroupCallStartSubscription, (_request, call) => call.news.answer(call.userId));

  on(Api.phone.JoinGroupCallPresentation, ({ call: input, params }, call) => {
    const row = callOf(call, input);
    const client = JSON.parse(params.data) as Partial<ClientParams>;
    const member = row.participants.get(call.userId);
    if (!member) throw badRequest('PARTICIPANT_JOIN_MISSING');
    member.screenGroups = client['ssrc-groups'];
    member.isScreenPaused = undefined;
    tellParticipant(call.news, row, call.userId);
    connect(call, row, client, true);
    return call.news.answer(call.userId);
  });

  on(Api.phone.LeaveGroupCallPresentation, ({ call: input }, call) => {
    const row = callOf(call, input);
    const member = row.participants.get(call.userId);
    if (member) member.screenGroups = undefined;
    row.room.leave(wayOf(call.userId, true));
    tellParticipant(call.news, row, call.userId);
    return call.news.answer(call.userId);
  });
}

export function openGroupCall(server: Messenger, group: GroupRow, speakers: readonly Speaker[] = []): GroupCallRow {
  const { world, options } = server;
  const row: GroupCallRow = {
    id: world.randomLong(),
    accessHash: world.randomLong(),
    group,
    date: world.now(),
    version: 1,
    participants: new Map(),
    room: new VoiceRoom(options.surroundings, speakers, (name) => {
      const [userId, screen] = name.split('/');
      server.act((news) => {
        const member = row.participants.get(BigInt(userId));
        if (screen && member) member.screenGroups = undefined;
        if (screen) tellParticipant(news, row, BigInt(userId));
        else removeParticipant({ world, news }, row, BigInt(userId));
      });
      if (screen) row.room.leave(name);
    }),
  };
  server.groupCalls.set(row.id, row);
  group.callId = row.id;
  return row;
}

export function addParticipant(
  { world }: Messenger,
  row: GroupCallRow,
  fields: Pick<ParticipantRow, 'userId' | 'source'> & Partial<ParticipantRow>,
): void {
  row.participants.set(fields.userId, {
    date: world.now(),
    isMuted: false,
    cameraGroups: [],
    mutedBy: new Set(),
    volumes: new Map(),
    ...fields,
  });
  row.group.hasCallers = true;
}

/** The first one there falls silent, or speaks again. */
export function muteFirstParticipant(server: Messenger, { callId }: GroupRow, isMuted: boolean): void {
  const row = server.groupCalls.get(callId!)!;
  const [first] = row.participants.values();
  first.isMuted = isMuted;
  server.act((news) => tellParticipant(news, row, first.userId));
}

/** Who is sent away from a group hears no more of what is said there. */
export function dropFromGroupCall(call: Call, { callId }: GroupRow, userId: bigint): void {
  const row = callId === undefined ? undefined : call.server.groupCalls.get(callId);
  if (row?.participants.has(userId)) removeParticipant(call, row, userId);
}

function removeParticipant(call: Pick<Call, 'world' | 'news'>, row: GroupCallRow, userId: bigint): void {
  for (const isScreen of [true, false]) row.room.leave(wayOf(userId, isScreen));
  tellParticipant(call.news, row, userId, true);
  row.participants.delete(userId);
  peopleChanged(call, row);
}

/** The chat lists show whether somebody is there. */
function peopleChanged(call: Pick<Call, 'world' | 'news'>, { group, participants }: GroupCallRow): void {
  if (Boolean(group.hasCallers) === participants.size > 0) return;
  group.hasCallers = participants.size > 0;
  groupChanged(call as Call, group);
}

/** A client learns later how to reach this end: the answer to its request doesn't wait for it. */
function connect(call: Call, row: GroupCallRow, client: Partial<ClientParams>, isScreen: boolean): void {
  const { server, userId } = call;
  if (!client.ufrag || !client.fingerprints?.length || !client['ssrc-groups']?.length) return;
  row.room
    .join(wayOf(userId, isScreen), client as ClientParams)
    .then((data) => {
      const params = new Api.DataJSON({ data });
      server.act((news) => news.tell(userId, new Api.UpdateGroupCallConnection({ presentation: isScreen, params })));
    })
    .catch((error) => server.options.log(`Nobody can be heard in voice chats here: ${String(error)}`));
}

function wayOf(userId: bigint, isScreen: boolean): string {
  return isScreen ? `${userId}/screen` : `${userId}`;
}

type Changes = Omit<Partial<Api.phone.EditGroupCallParticipant>, 'call' | 'participant'>;

function editSelf(call: Call, member: ParticipantRow, changes: Changes): void {
  const { muted, volume, raiseHand, videoStopped, videoPaused, presentationPaused } = changes;
  if (muted === false && member.isSilenced) throw forbidden('GROUPCALL_FORBIDDEN');
  if (muted !== undefined) member.isMuted = muted;
  if (volume !== undefined) member.volumes.set(call.userId, volume);
  if (videoStopped !== undefined) member.hasCamera = !videoStopped;
  if (videoPaused !== undefined) member.isCameraPaused = videoPaused;
  if (presentationPaused !== undefined) member.isScreenPaused = presentationPaused;
  if (raiseHand !== undefined) member.handRaisedAt = raiseHand ? call.world.now() : undefined;
}

/** An admin takes the word from somebody and gives it back. Everybody else changes only what they hear themselves. */
function editOther({ userId }: Call, { group }: GroupCallRow, member: ParticipantRow, changes: Changes): void {
  const { muted, volume } = changes;
  if (volume !== undefined) member.volumes.set(userId, volume);
  if (muted === undefined) return;
  if (!hasAdminRight(group, userId, 'manageCall')) {
    if (muted) member.mutedBy.add(userId);
    else member.mutedBy.delete(userId);
    return;
  }
  member.isSilenced = muted;
  member.isMuted ||= muted;
  member.handRaisedAt = undefined;
}

function publicNameOf(group: GroupRow): string | undefined {
  return group.usernames.find(({ isActive }) => isActive)?.name;
}

/** A public group lets guests listen. */
function callOf({ server, userId }: Call, { id, accessHash }: Api.TypeInputGroupCall): GroupCallRow {
  const row = server.groupCalls.get(id);
  const mayCome = row && (row.group.members.has(userId) || publicNameOf(row.group));
  if (row?.accessHash !== accessHash || !mayCome) throw badRequest('GROUPCALL_INVALID');
  return row;
}

function audienceOf({ group, participants }: GroupCallRow): Set<bigint> {
  return new Set([...group.members.keys(), ...participants.keys()]);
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

function participantView(viewerId: bigint, row: ParticipantRow, hasLeft = false): Api.GroupCallParticipant {
  const { source, hasCamera, cameraGroups, isCameraPaused, screenGroups, isScreenPaused } = row;
  return new Api.GroupCallParticipant({
    muted: row.isMuted,
    left: hasLeft,
    canSelfUnmute: !row.isSilenced,
    versioned: true,
    self: row.userId === viewerId,
    mutedByYou: row.mutedBy.has(viewerId),
    videoJoined: hasCamera,
    video: hasCamera ? videoView(`camera${source}`, cameraGroups, isCameraPaused) : undefined,
    presentation: screenGroups && videoView(`screen${screenGroups[0]?.sources[0]}`, screenGroups, isScreenPaused),
    peer: toPeer(userKey(row.userId)),
    date: row.date,
    source,
    volume: row.volumes.get(viewerId),
    raiseHandRating: row.handRaisedAt === undefined ? undefined : BigInt(row.handRaisedAt),
  });
}

function videoView(endpoint: string, groups: SourceGroups, paused?: boolean): Api.GroupCallParticipantVideo {
  const sourceGroups = groups.map((group) => new Api.GroupCallParticipantVideoSourceGroup(group));
  return new Api.GroupCallParticipantVideo({ endpoint, sourceGroups, paused });
}

function tellParticipant(news: News, row: GroupCallRow, userId: bigint, hasLeft = false): void {
  const participant = row.participants.get(userId);
  if (!participant) return;
  row.version++;
  for (const readerId of audienceOf(row)) {
    const participants = [participantView(readerId, participant, hasLeft)];
    news.tell(readerId, new Api.UpdateGroupCallParticipants({ call: groupCallInput(row), participants }));
  }
}
