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
 * Updates that are outdated when somebody comes back online, so they are not stored. All others without a place in a
 * sequence are stored for those who are offline. They set a state, so a client can apply them twice.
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

/**
 * Sends updates to all connected devices of a user. Most users have none, so the updates are only made when they are
 * needed.
 */
export type Deliver = (userId: bigint, makeUpdates: () => Api.TypeUpdates, except?: Session) => void;

/**
 * Collects all changes that a request or event causes. They are sent together at the end: the user who made the request
 * gets them with the answer, and every other client in one container.
 */
export class News {
  /** Whether the answer contains the changes for the user who made the request. */
  isAnswered = false;
  private byUser = new Map<bigint, (Api.TypeUpdate | EventRow)[]>();

  constructor(private world: World) {}

  /** Adds a change that has no place in a sequence. */
  tell(userId: bigint, ...updates: Api.TypeUpdate[]): void {
    for (const update of updates) {
      if (!PASSING_UPDATES.has(update.className)) this.world.remember(userId, update);
      this.add(userId, update);
    }
  }

  tellAll(userIds: Iterable<bigint>, ...updates: Api.TypeUpdate[]): void {
    for (const userId of userIds) this.tell(userId, ...updates);
  }

  /** Adds a new or edited message for everybody who has it in their box. */
  message(message: MessageRow, kind: 'new' | 'edit' = 'new'): void {
    for (const box of message.ids.keys()) this.change(box, { kind, uid: message.uid });
  }

  /** Adds a change that takes the next place in the box's sequence, which `makeUpdate` receives. */
  sequenced(box: BoxKey, ptsCount: number, makeUpdate: (pts: number) => Api.TypeUpdate): void {
    this.change(box, { kind: 'other', update: makeUpdate(this.world.box(box).pts + ptsCount) }, ptsCount);
  }

  /** The answer for requests that are answered with updates. */
  answer(userId: bigint, ...more: Api.TypeUpdate[]): Api.Updates {
    this.isAnswered = true;
    return container(this.world, userId, [...more, ...this.updatesOf(userId)]);
  }

  /**
   * When an answer contains no updates, the caller still has to get those with a place in a sequence, or would find a
   * gap there.
   */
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
  // With 0, containers have no order of their own, and clients apply them at once. Updates that must not be missed have
  // a place in the sequence of their box.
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

export function difference(
  world: World,
  userId: bigint,
  pts: number,
  since: number,
  calls: Api.UpdatePhoneCall[],
): Api.updates.TypeDifference {
  const box = userKey(userId);
  const current = world.box(box).pts;
  const lasting = [...world.rememberedSince(userId, since), ...channelsChangedSince(world, userId, since), ...calls];
  if (pts >= current && !lasting.length) return new Api.updates.DifferenceEmpty({ date: world.now(), seq: 1 });
  const missed = eventsSince(world, box, pts);
  if (!missed) return new Api.updates.DifferenceTooLong({ pts: current });

  const events = missed.slice(0, SLICE);
  const isLast = missed.length === events.length;
  const contents = differenceContents(world, userId, events, isLast ? lasting : []);
  if (isLast) return new Api.updates.Difference({ ...contents, state: stateOf(world, userId) });
  // The client's next request needs the same date again, since changes without a place in the sequence only come with
  // the last slice.
  const intermediateState = new Api.updates.State({ pts: events.at(-1)!.pts, qts: 0, date: since, seq: 1 });
  return new Api.updates.DifferenceSlice({ ...contents, intermediateState });
}

/** Each channel has its own sequence. These updates tell the client in which channels it has missed something. */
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

/** Returns nothing if the server no longer remembers all events since then. */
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
