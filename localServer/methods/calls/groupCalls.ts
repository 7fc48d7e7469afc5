/*
 * Runs the voice chats of groups: opening and ending them, joining, leaving, sharing a screen, and
 * changing participants. `server.groupCalls` holds one row per call, and nearly all methods fetch
 * it through `callOf`, which also decides who may take part. A method changes the row first and
 * then tells the people concerned, since the updates are built from the row. Sound and pictures go
 * through `row.room`, which `connect` joins in the background, once for voice and camera and once
 * for a screen.
 */
import type { ClientParams } from '../../calls/description';
import {
  addParticipant,
  audienceOf,
  callView,
  type GroupCallRow,
  openGroupCall,
  type ParticipantRow,
  participantView,
  peopleChanged,
  removeParticipant,
  tellParticipant,
  wayOf,
} from '../../calls/groupCall';
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { currentBan, hasAdminRight } from '../../views/rights';
import { idOf } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import type { GroupRow } from '../../world/types';
import { groupChanged } from '../chats/groups';
import { groupCallInput } from '../chats/groupViews';
import { badRequest, forbidden } from '../failure';
import { groupOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';

export function addGroupCallMethods(on: On): void {
  on(Api.phone.CreateGroupCall, ({ peer }, call) => {
    const { news, userId } = call;
    const group = groupOf(call, peer);
    if (!hasAdminRight(group, userId, 'manageCall')) throw forbidden('CHAT_ADMIN_REQUIRED');
    // A group has one call at a time. Discarding clears `callId`, which makes room for the next.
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
    // Somebody who joins again starts with a fresh row, so nothing from the former one, such as a
    // raised hand or a shared screen, is carried over.
    row.participants.delete(userId);
    // `| 0` turns the unsigned number into a signed 32-bit one: 3000000000 becomes -1294967296.
    // Leaving compares against this stored form. A missing number counts as 0.
    addParticipant(server, row, { userId, source: (client.ssrc ?? 0) | 0, cameraGroups: client['ssrc-groups'] ?? [] });
    row.participants.get(userId)!.isMuted = Boolean(muted);
    peopleChanged(call, row);
    const answer = new Api.UpdateGroupCall({ call: callView(row) });
    news.tell(userId, answer);
    tellParticipant(news, row, userId);
    connect(call, row, client, false);
    return news.answer(userId);
  });

  on(Api.phone.LeaveGroupCall, ({ call: input, source }, call) => {
    const row = callOf(call, input);
    // The user may have joined again in the meantime.
    const isOver = !source || row.participants.get(call.userId)?.source === source;
    // If somebody joined with source 5 and again with 9, a late request to leave 5 changes
    // nothing. A request without a source always removes the user.
    if (isOver) removeParticipant(call, row, call.userId);
    return call.news.answer(call.userId);
  });

  on(Api.phone.DiscardGroupCall, ({ call: input }, call) => {
    const { world, news, userId, server } = call;
    const row = callOf(call, input);
    if (!hasAdminRight(row.group, userId, 'manageCall')) throw forbidden('CHAT_ADMIN_REQUIRED');
    const duration = world.now() - row.date;
    // From here on `callOf` rejects the call, while this method goes on with the row it holds. The
    // group's fields must be cleared before `groupChanged` below, so that the change is announced
    // without the call.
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
    // With five participants, offset 2 and limit 2 give the entries 2 and 3 and the next offset 4.
    // From there `end` is 6, beyond the length, so the last entry comes without a further offset.
    // An unreadable offset starts at 0, and a limit of 0 returns all that remain.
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
    // One request serves two purposes: people change their own state, or what applies to somebody
    // else. In both cases the participant's new state is sent out afterwards.
    if (id === call.userId) editSelf(call, member, changes);
    else editOther(call, row, member, changes);
    tellParticipant(call.news, row, id);
    return call.news.answer(call.userId);
  });

  on(Api.phone.EditGroupCallTitle, ({ call: input, title }, call) => {
    const row = callOf(call, input);
    if (!hasAdminRight(row.group, call.userId, 'manageCall')) throw forbidden('CHAT_ADMIN_REQUIRED');
    row.title = title;
    // The version must go up before `callView` builds the update.
    row.version++;
    call.news.tellAll(audienceOf(row), new Api.UpdateGroupCall({ call: callView(row) }));
    return call.news.answer(call.userId);
  });

  on(Api.phone.ExportGroupCallInvite, ({ call: input }, call) => {
    const { group } = callOf(call, input);
    // The link consists of the public name, so a group without an active username can't have one.
    const name = publicNameOf(group);
    if (!name) throw badRequest('PUBLIC_CHANNEL_MISSING');
    return new Api.phone.ExportedGroupCallInvite({ link: `https://vx.example/${name}?voicechat` });
  });

  // Nothing is stored for a subscription; the request is just acknowledged.
  on(Api.phone.ToggleGroupCallStartSubscription, (_request, call) => call.news.answer(call.userId));

  on(Api.phone.JoinGroupCallPresentation, ({ call: input, params }, call) => {
    const row = callOf(call, input);
    const client = JSON.parse(params.data) as Partial<ClientParams>;
    const member = row.participants.get(call.userId);
    // A screen belongs to a participant's row, so its owner must have joined the call first.
    if (!member) throw badRequest('PARTICIPANT_JOIN_MISSING');
    member.screenGroups = client['ssrc-groups'];
    // Clears a pause left over from an earlier presentation.
    member.isScreenPaused = undefined;
    tellParticipant(call.news, row, call.userId);
    connect(call, row, client, true);
    return call.news.answer(call.userId);
  });

  on(Api.phone.LeaveGroupCallPresentation, ({ call: input }, call) => {
    const row = callOf(call, input);
    const member = row.participants.get(call.userId);
    if (member) member.screenGroups = undefined;
    // Only the screen's connection ends. Voice and camera use another way into the room and go on.
    row.room.leave(wayOf(call.userId, true));
    tellParticipant(call.news, row, call.userId);
    return call.news.answer(call.userId);
  });
}

/** Connects a client to the voice room. The client gets the connection's data in a later update, not in the answer. */
function connect(call: Call, row: GroupCallRow, client: Partial<ClientParams>, isScreen: boolean): void {
  const { server, userId } = call;
  // Without complete connection data the user still appears as a participant, but no connection is
  // made and no error is raised. The cast below depends on this check.
  if (!client.ufrag || !client.fingerprints?.length || !client['ssrc-groups']?.length) return;
  // The request doesn't wait for the room. Its `news` may be finished by then, so the data is sent
  // through `server.act`. A failure is logged and leaves the participant in the list.
  row.room
    .join(wayOf(userId, isScreen), client as ClientParams)
    .then((data) => {
      const params = new Api.DataJSON({ data });
      server.act((news) => news.tell(userId, new Api.UpdateGroupCallConnection({ presentation: isScreen, params })));
    })
    .catch((error) => server.options.log(`Nobody can be heard in voice chats here: ${String(error)}`));
}

/**
 * All fields are optional, and `undefined` means that the request leaves this setting alone. That
 * is why the checks below compare with `undefined` and not for truth: `false` is a real change.
 */
type Changes = Omit<Partial<Api.phone.EditGroupCallParticipant>, 'call' | 'participant'>;

function editSelf(call: Call, member: ParticipantRow, changes: Changes): void {
  const { muted, volume, raiseHand, videoStopped, videoPaused, presentationPaused } = changes;
  // Whoever was muted by an admin can't unmute themselves. The check comes before all assignments,
  // so a refused request changes nothing.
  if (muted === false && member.isSilenced) throw forbidden('GROUPCALL_FORBIDDEN');
  if (muted !== undefined) member.isMuted = muted;
  if (volume !== undefined) member.volumes.set(call.userId, volume);
  if (videoStopped !== undefined) member.hasCamera = !videoStopped;
  if (videoPaused !== undefined) member.isCameraPaused = videoPaused;
  if (presentationPaused !== undefined) member.isScreenPaused = presentationPaused;
  // The time of raising is kept instead of a flag, and lowering the hand removes it.
  if (raiseHand !== undefined) member.handRaisedAt = raiseHand ? call.world.now() : undefined;
}

/** Admins mute and unmute participants for everybody. All others only change what they hear themselves. */
function editOther({ userId }: Call, { group }: GroupCallRow, member: ParticipantRow, changes: Changes): void {
  const { muted, volume } = changes;
  // Volumes are stored at the person who is heard, under the id of the one who listens.
  if (volume !== undefined) member.volumes.set(userId, volume);
  if (muted === undefined) return;
  // Without the admin right, muting just adds the listener to `mutedBy`; the participant's own
  // `isMuted` stays as it is.
  if (!hasAdminRight(group, userId, 'manageCall')) {
    if (muted) member.mutedBy.add(userId);
    else member.mutedBy.delete(userId);
    return;
  }
  // Muting by an admin sets both flags. Unmuting lifts the ban on speaking but leaves `isMuted`
  // on, so the participant has to switch the microphone on themselves. Either decision also lowers
  // a raised hand.
  member.isSilenced = muted;
  member.isMuted ||= muted;
  member.handRaisedAt = undefined;
}

function publicNameOf(group: GroupRow): string | undefined {
  // Inactive usernames don't make a group public; the first active one counts.
  return group.usernames.find(({ isActive }) => isActive)?.name;
}

/** Guests may listen in public groups, but not if they were removed from the group. */
function callOf({ server, world, userId }: Call, { id, accessHash }: Api.TypeInputGroupCall): GroupCallRow {
  const row = server.groupCalls.get(id);
  // A ban shuts somebody out only while it is current and covers `viewMessages`; lesser
  // restrictions still let them listen.
  const isShutOut = row && currentBan(row.group, userId, world.now())?.rights.viewMessages;
  const mayCome = row && !isShutOut && (row.group.members.has(userId) || publicNameOf(row.group));
  // An unknown id, a wrong access hash and a lack of access all give the same error. For an
  // unknown id the left side is `undefined`, which differs from the hash, so the row is certain to
  // exist below.
  if (row?.accessHash !== accessHash || !mayCome) throw badRequest('GROUPCALL_INVALID');
  return row;
}
