import type { Session } from '../protocol/session';
import { Api } from '../schema';
import { messageView } from '../views/messageViews';
import { withPeers } from '../views/peerViews';
import { idOf, isChannel, isUser, userKey } from './peers';
import type { BoxKey, Change, EventRow, MessageRow } from './types';
import type { World } from './world';

const REMEMBERED_EVENTS = 2000;
const SLICE = 100;

/**
 * Over by the time somebody comes back. All else without a place in a sequence is kept for those who were away: it sets
 * a state, so that taking it twice does no harm.
 */
const PASSING_UPDATES = new Set<string>([
  'UpdateChannelUserTyping',
  'UpdateChatUserTyping',
  'UpdateGroupCall',
  'UpdateGroupCallConnection',
  'UpdateGroupCallParticipants',
  'UpdatePhoneCall',
  'UpdatePhoneCallSignalingData',
  'UpdateUserStatus',
  'UpdateUserTyping',
  'UpdateWebViewResultSent',
]);

/** Brings updates to the live sessions of a user. Most users have none, so nothing is made before it is wanted. */
export type Deliver = (userId: bigint, makeUpdates: () => Api.TypeUpdates, except?: Session) => void;

/**
 * Everything that one request or event changes for anybody. Nothing leaves before the end, so that
 * each client gets one container and the caller gets its share as the answer.
 */
export class News {
  /** The caller's share is in the answer. */
  isAnswered = false;
  private byUser = new Map<bigint, (Api.TypeUpdate | EventRow)[]>();

  constructor(private world: World) {}

  /** A change without a place in a sequence. */
  tell(userId: bigint, ...updates: Api.TypeUpdate[]): void {
    for (const update of updates) {
      if (!PASSING_UPDATES.has(update.className)) this.world.remember(userId, update);
      this.add(userId, update);
    }
  }

  tellAll(userIds: Iterable<bigint>, update: Api.TypeUpdate): void {
    for (const userId of userIds) this.tell(userId, update);
  }

  /** A new or edited message, for everybody in whose boxes it lies. */
  message(message: MessageRow, kind: 'new' | 'edit' = 'new'): void {
    for (const box of message.ids.keys()) this.change(box, { kind, uid: message.uid });
  }

  /** Takes the next place in the box's sequence; `makeUpdate` gets that place. */
  sequenced(box: BoxKey, ptsCount: number, makeUpdate: (pts: number) => Api.TypeUpdate): void {
    this.change(box, { kind: 'other', update: makeUpdate(this.world.box(box).pts + ptsCount) }, ptsCount);
  }

  /** What a request that answers with updates gives its caller. */
  answer(userId: bigint, ...more: Api.TypeUpdate[]): Api.Updates {
    this.isAnswered = true;
    return container(this.world, userId, [...more, ...this.updatesOf(userId)]);
  }

  /** What would leave a gap in the sequences of a caller whose answer tells of no change. */
  findMissing(userId: bigint): Api.Updates | undefined {
    const events = this.byUser.get(userId)?.filter((one) => 'change' in one) ?? [];
    const updates = events.flatMap((event) => eventUpdates(this.world, userId, event));
    return updates.length ? container(this.world, userId, updates) : undefined;
  }

  deliver(send: Deliver, caller?: Session): void {
    for (const userId of this.byUser.keys()) send(userId, () => this.answer(userId), caller);
    this.byUser.clear();
  }

  private add(userId: bigint, news: Api.TypeUpdate | EventRow): void {
    const known = this.byUser.get(userId);
    if (known) known.push(news);
    else this.byUser.set(userId, [news]);
  }

  private updatesOf(userId: bigint): Api.TypeUpdate[] {
    const news = this.byUser.get(userId) ?? [];
    return news.flatMap((one) => ('change' in one ? eventUpdates(this.world, userId, one) : one));
  }

  private change(box: BoxKey, change: Change, ptsCount = 1): void {
    const row = this.world.box(box);
    row.pts += ptsCount;
    this.world.boxes.changed(box);
    const event: EventRow = { box, pts: row.pts, ptsCount, date: this.world.now(), change };
    this.world.events.set(`${box}/${row.pts}`, event);
    for (let passed = 0; passed < ptsCount; passed++) {
      this.world.events.delete(`${box}/${row.pts - passed - REMEMBERED_EVENTS}`);
    }
    const readers = isUser(box) ? [idOf(box)] : this.world.audience(box, 0n);
    for (const userId of readers) this.add(userId, event);
  }
}

function container(world: World, userId: bigint, updates: Api.TypeUpdate[]): Api.Updates {
  // Zero stands outside the sequence of containers: every client takes it at once, and what must
  // not be missed has its own place in the sequence of its box.
  return new Api.Updates({ updates, ...withPeers(world, userId, updates), date: world.now(), seq: 0 });
}

function eventUpdates(world: World, userId: bigint, { box, pts, ptsCount, change }: EventRow): Api.TypeUpdate[] {
  if (change.kind === 'other') return [change.update];
  const row = world.messages.get(change.uid);
  if (!row?.ids.has(box)) return [];
  const fields = { message: messageView(world, userId, row), pts, ptsCount };
  if (change.kind === 'new')
    return [isChannel(box) ? new Api.UpdateNewChannelMessage(fields) : new Api.UpdateNewMessage(fields)];
  return [isChannel(box) ? new Api.UpdateEditChannelMessage(fields) : new Api.UpdateEditMessage(fields)];
}

export function stateOf(world: World, userId: bigint): Api.updates.State {
  return new Api.updates.State({ pts: world.box(userKey(userId)).pts, qts: 0, date: world.now(), seq: 1 });
}

export function difference(world: World, userId: bigint, pts: number, since: number): Api.updates.TypeDifference {
  const box = userKey(userId);
  const current = world.box(box).pts;
  const lasting = [...world.rememberedSince(userId, since), ...channelsChangedSince(world, userId, since)];
  if (pts >= current && !lasting.length) return new Api.updates.DifferenceEmpty({ date: world.now(), seq: 1 });
  const missed = eventsSince(world, box, pts);
  if (!missed) return new Api.updates.DifferenceTooLong({ pts: current });

  const events = missed.slice(0, SLICE);
  const isLast = missed.length === events.length;
  const contents = differenceContents(world, userId, events, isLast ? lasting : []);
  if (isLast) return new Api.updates.Difference({ ...contents, state: stateOf(world, userId) });
  // The next request must reach back as far as this one: what has no place in the sequence comes with the last slice.
  const intermediateState = new Api.updates.State({ pts: events.at(-1)!.pts, qts: 0, date: since, seq: 1 });
  return new Api.updates.DifferenceSlice({ ...contents, intermediateState });
}

/** Each channel has a sequence of its own, where the client has to look itself. */
function channelsChangedSince(world: World, userId: bigint, since: number): Api.TypeUpdate[] {
  return world.dialogsOf(userId).flatMap(({ peer }) => {
    if (!isChannel(peer) || !world.groups.get(peer)?.members.has(userId)) return [];
    const { pts } = world.box(peer);
    const lastEvent = world.events.get(`${peer}/${pts}`);
    return lastEvent && lastEvent.date >= since ? [new Api.UpdateChannelTooLong({ channelId: idOf(peer), pts })] : [];
  });
}

export function channelDifference(
  world: World,
  userId: bigint,
  box: BoxKey,
  pts: number,
  tooLong: () => Api.updates.ChannelDifferenceTooLong,
): Api.updates.TypeChannelDifference {
  const current = world.box(box).pts;
  if (pts >= current) return new Api.updates.ChannelDifferenceEmpty({ final: true, pts: current });
  const missed = eventsSince(world, box, pts);
  if (!missed) return tooLong();

  const events = missed.slice(0, SLICE);
  return new Api.updates.ChannelDifference({
    final: events.length === missed.length,
    pts: events.at(-1)!.pts,
    ...differenceContents(world, userId, events),
  });
}

function differenceContents(world: World, userId: bigint, events: EventRow[], more: Api.TypeUpdate[] = []) {
  const newMessages: Api.TypeMessage[] = [];
  const otherUpdates: Api.TypeUpdate[] = [];
  for (const event of events) {
    for (const update of eventUpdates(world, userId, event)) {
      if (event.change.kind === 'new' && 'message' in update) newMessages.push(update.message as Api.TypeMessage);
      else otherUpdates.push(update);
    }
  }
  otherUpdates.push(...more);
  return { newMessages, otherUpdates, ...withPeers(world, userId, [newMessages, otherUpdates]) };
}

/** Nothing when the sequence goes back further than the server remembers. */
function eventsSince(world: World, box: BoxKey, pts: number): EventRow[] | undefined {
  const events: EventRow[] = [];
  let position = world.box(box).pts;
  while (position > pts) {
    const event = world.events.get(`${box}/${position}`);
    if (!event) return undefined;
    events.push(event);
    position -= event.ptsCount;
  }
  return events.reverse();
}
