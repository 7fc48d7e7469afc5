/*
 * Provides what the seeding functions share: units of time, the bundle of objects that they pass
 * around, and two helpers for groups. One helper creates a group with its picture and members at
 * once, the other only schedules the message about its creation. A group is therefore made first
 * and then handed to the second helper along with the timeline.
 */
import { storePhoto } from '../files/media';
import type { Messenger } from '../messenger';
import { createGroup } from '../methods/chats/creation';
import { Api } from '../schema';
import { userKey } from '../world/peers';
import { place } from '../world/posting';
import type { GroupRow, UserRow } from '../world/types';
import type { Attachments } from './attachments';
import type { Emblem } from './drawing/emblems';
import type { People } from './people';
import { emblem } from './pictures';
import type { SmallTalk } from './smallTalk';
import type { Timeline } from './timeline';

/**
 * Units are in seconds, as are the dates of the world.
 */
export const MINUTE = 60;
export const HOUR = 3600;
export const DAY = 86400;
const GROUP_AGE = 100 * DAY;

/** What all functions need that add people and chats. */
export type Setting = {
  server: Messenger;
  people: People;
  media: Attachments;
  smallTalk: SmallTalk;
  timeline: Timeline;
  now: number;
};

export function makeGroup(
  server: Messenger,
  plan: Parameters<typeof createGroup>[1],
  members: UserRow[],
  picture: Emblem,
): GroupRow {
  // Clients sort chats by date, so the group must be older than its messages.
  const group = createGroup(server.world, { ...plan, date: server.world.now() - GROUP_AGE });
  const { variants, stripped } = emblem(picture);
  group.photoIds = [storePhoto(server, variants, { stripped }).id];
  for (const { id } of members) {
    // Rows that `createGroup` has already made are kept, so listing the creator among the members
    // does no harm.
    if (!group.members.has(id)) group.members.set(id, { userId: id, date: group.date, inviterId: plan.creatorId });
  }
  return group;
}

export function planCreation({ world }: Messenger, timeline: Timeline, group: GroupRow, date: number): void {
  // In a broadcast channel the message appears in the name of the channel, elsewhere in that of
  // its creator.
  const from = group.isBroadcast ? group.key : userKey(group.creatorId);
  const action = new Api.MessageActionChannelCreate({ title: group.title });
  // The message is placed when the timeline runs this function, not during this call.
  timeline.at(date, () => place(world, { to: group.key, from, senderId: group.creatorId, date, action }));
}
