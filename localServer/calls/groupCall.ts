/*
 * Keeps the state of voice chats and tells clients about its changes. `openGroupCall` registers a
 * row with the server and stores its id in the group, by which the other functions find it.
 * Participants live in the row's map and their connections in its `VoiceRoom`; the names made by
 * `wayOf` link the two. A change is made to the row first and then sent with `tellParticipant`,
 * except that somebody who leaves is announced before being deleted.
 */
import type { Messenger } from '../messenger';
import { groupChanged } from '../methods/chats/groups';
import { groupCallInput } from '../methods/chats/groupViews';
import type { Call } from '../methods/registry';
import { Api } from '../schema';
import { toPeer, userKey } from '../world/peers';
import type { News } from '../world/sequence';
import type { GroupRow } from '../world/types';
import type { ClientParams } from './description';
import type { Speaker } from './speaker';
import { VoiceRoom } from './voiceRoom';

type SourceGroups = ClientParams['ssrc-groups'];

export type ParticipantRow = {
  userId: bigint;
  date: number;
  source: number;
  isMuted: boolean;
  /** An admin has muted this participant, who can't unmute themselves. */
  isSilenced?: boolean;
  /** The sources by which the camera sends once it is on. */
  cameraGroups: SourceGroups;
  hasCamera?: boolean;
  isCameraPaused?: boolean;
  /**
   * Undefined while no screen is shared. Its presence alone makes `participantView` add a
   * presentation.
   */
  screenGroups?: SourceGroups;
  isScreenPaused?: boolean;
  handRaisedAt?: number;
  /** The users who have muted this participant for themselves, and the volumes that users have chosen. */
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
      // The name `42/screen` gives the user id 42 and a screen, while plain `42` leaves `screen`
      // undefined.
      const [userId, screen] = name.split('/');
      server.act((news) => {
        const member = row.participants.get(BigInt(userId));
        // Cleared before the update is built, so that the view no longer shows the presentation.
        // The participant stays in the chat.
        if (screen && member) member.screenGroups = undefined;
        if (screen) tellParticipant(news, row, BigInt(userId));
        else removeParticipant({ world, news }, row, BigInt(userId));
      });
      // The room only reports silence and keeps the connection, so it has to be closed here. For a
      // user's main connection, `removeParticipant` has already done this.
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
  // The given fields come last and so replace the defaults. This neither tells anybody nor sets
  // `hasCallers`, which is left to the caller.
  row.participants.set(fields.userId, {
    date: world.now(),
    isMuted: false,
    cameraGroups: [],
    mutedBy: new Set(),
    volumes: new Map(),
    ...fields,
  });
}

/** Mutes or unmutes the first participant, as if they had done it themselves. */
export function muteFirstParticipant(server: Messenger, { callId }: GroupRow, isMuted: boolean): void {
  // The group must have an open call with at least one participant. The map keeps the order of
  // insertion, which decides who is first.
  const row = server.groupCalls.get(callId!)!;
  const [first] = row.participants.values();
  first.isMuted = isMuted;
  server.act((news) => tellParticipant(news, row, first.userId));
}

/** Somebody who was removed from a group must not hear its voice chat any longer. */
export function dropFromGroupCall(call: Call, { callId }: GroupRow, userId: bigint): void {
  const row = callId === undefined ? undefined : call.server.groupCalls.get(callId);
  if (row?.participants.has(userId)) removeParticipant(call, row, userId);
}

export function removeParticipant(call: Pick<Call, 'world' | 'news'>, row: GroupCallRow, userId: bigint): void {
  // Both names can be passed without a check, since the room ignores a name it doesn't know.
  for (const isScreen of [true, false]) row.room.leave(wayOf(userId, isScreen));
  // This must come before the deletion: `tellParticipant` looks the user up in the map and sends
  // nothing if they are gone. It also keeps the leaving user in the audience, even when they are
  // no longer a member of the group.
  tellParticipant(call.news, row, userId, true);
  row.participants.delete(userId);
  peopleChanged(call, row);
}

/** Tells the members when the first participant has come or the last one has left, since chat lists show this. */
export function peopleChanged(call: Pick<Call, 'world' | 'news'>, { group, participants }: GroupCallRow): void {
  // An unset `hasCallers` counts as false. Going from one participant to two changes nothing here,
  // but going from one to none does.
  if (Boolean(group.hasCallers) === participants.size > 0) return;
  group.hasCallers = participants.size > 0;
  groupChanged(call as Call, group);
}

/** The name under which the voice room knows a connection. A user has a second one for a shared screen. */
export function wayOf(userId: bigint, isScreen: boolean): string {
  return isScreen ? `${userId}/screen` : `${userId}`;
}

/**
 * Participants are added because somebody may be in the call without being a member any longer.
 * The set makes sure that nobody is told twice.
 */
export function audienceOf({ group, participants }: GroupCallRow): Set<bigint> {
  return new Set([...group.members.keys(), ...participants.keys()]);
}

export function callView({ id, accessHash, participants, title, version }: GroupCallRow): Api.GroupCall {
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

/**
 * The result depends on the viewer: `self`, `mutedByYou` and `volume` differ from one reader to
 * the next, so a view can't be shared among them.
 */
export function participantView(viewerId: bigint, row: ParticipantRow, hasLeft = false): Api.GroupCallParticipant {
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

export function tellParticipant(news: News, row: GroupCallRow, userId: bigint, hasLeft = false): void {
  const participant = row.participants.get(userId);
  if (!participant) return;
  // One change raises the version once, however many readers are told.
  row.version++;
  for (const readerId of audienceOf(row)) {
    const participants = [participantView(readerId, participant, hasLeft)];
    news.tell(readerId, new Api.UpdateGroupCallParticipants({ call: groupCallInput(row), participants }));
  }
}
