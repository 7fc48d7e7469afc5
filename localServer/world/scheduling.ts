import { Api } from '../schema';
import { toPeer } from './peers';
import { post } from './posting';
import type { News } from './sequence';
import type { PeerKey, ScheduledRow } from './types';
import type { World } from './world';

export function scheduledOf(world: World, userId: bigint, peer: PeerKey): ScheduledRow[] {
  return [...world.scheduled.values()]
    .filter((row) => row.userId === userId && row.message.to === peer)
    .sort((a, b) => a.sendAt - b.sendAt);
}

/** The waiting message goes away and a real one takes its place. */
export function sendScheduled(world: World, news: News, row: ScheduledRow): void {
  const { id, userId, message } = row;
  if (!world.scheduled.has(`${userId}/${id}`)) return;
  world.scheduled.delete(`${userId}/${id}`);
  news.tell(userId, new Api.UpdateDeleteScheduledMessages({ peer: toPeer(message.to), messages: [id] }));
  post(world, news, { ...message, date: world.now(), fromScheduled: true });
}
