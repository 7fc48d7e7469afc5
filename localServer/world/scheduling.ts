import { Api } from '../schema';
import { messageView } from '../views/messageViews';
import { isOpenToGuests } from '../views/rights';
import { toPeer, userKey } from './peers';
import { post } from './posting';
import type { News } from './sequence';
import type { MessageRow, PeerKey, ScheduledRow } from './types';
import type { World } from './world';

/** A date that means "as soon as the other person is online". */
const WHEN_ONLINE = 2 ** 31 - 2;

export function scheduledOf(world: World, userId: bigint, peer: PeerKey): ScheduledRow[] {
  return [...world.scheduled.values()]
    .filter((row) => row.userId === userId && row.message.to === peer)
    .sort((a, b) => a.sendAt - b.sendAt);
}

/** Messages that are sent when this user comes online. */
export function awaitedBy(world: World, userId: bigint): ScheduledRow[] {
  const chat = userKey(userId);
  return [...world.scheduled.values()].filter(({ sendAt, message }) => sendAt === WHEN_ONLINE && message.to === chat);
}

export function dropScheduled(world: World, news: News, rows: readonly ScheduledRow[]): void {
  for (const { id, userId, message } of rows) {
    world.scheduled.delete(`${userId}/${id}`);
    news.tell(userId, new Api.UpdateDeleteScheduledMessages({ peer: toPeer(message.to), messages: [id] }));
  }
}

/** Deletes the scheduled message and sends it as a real one, unless its author has left the group. */
export function sendScheduled(world: World, news: News, row: ScheduledRow): MessageRow | undefined {
  const { userId, message } = row;
  dropScheduled(world, news, [row]);
  const group = world.group(message.to);
  const isGuest = group && !group.members.has(userId);
  if (isGuest && !isOpenToGuests(group)) return undefined;

  const sent = post(world, news, { ...message, date: world.now(), fromScheduled: true });
  if (isGuest) {
    // Guests aren't told what is written in the group, but this message is their own.
    const { pts } = world.box(group.key);
    news.tell(userId, new Api.UpdateNewChannelMessage({ message: messageView(world, userId, sent), pts, ptsCount: 1 }));
  }
  return sent;
}
