import { Api } from '../schema';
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

/** Deletes the scheduled message and sends it as a real one, unless its author has left the group. */
export function sendScheduled(world: World, news: News, row: ScheduledRow): MessageRow | undefined {
  const { id, userId, message } = row;
  world.scheduled.delete(`${userId}/${id}`);
  news.tell(userId, new Api.UpdateDeleteScheduledMessages({ peer: toPeer(message.to), messages: [id] }));
  if (world.group(message.to)?.members.has(userId) === false) return undefined;
  return post(world, news, { ...message, date: world.now(), fromScheduled: true });
}
