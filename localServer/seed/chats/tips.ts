/*
 * Creates the tips channel under the service account and plans one post a day, the last of them
 * dated yesterday. The first is as many days old as there are tips, so the list has to stay
 * shorter than the channel's age of 20 days.
 */
import { SERVICE_USER_ID } from '../../world/peers';
import { post } from '../../world/posting';
import { News } from '../../world/sequence';
import { TIPS } from '../phrases';
import { DAY, makeGroup, planCreation, type Setting } from '../setting';

/** The channel that the main menu opens for help. It has no subscribers yet. */
export function planTips({ server, timeline, now }: Setting): void {
  const { world } = server;
  const plan = { title: 'Parlevox Tips', creatorId: SERVICE_USER_ID, isChannel: true, isBroadcast: true };
  const channel = makeGroup(server, plan, [], 'service');
  channel.usernames = [{ name: 'ParlevoxTips', isActive: true, isEditable: false }];
  planCreation(server, timeline, channel, now - 20 * DAY);
  for (const [i, text] of TIPS.entries()) {
    // With five tips, for example, the dates run from 5 days ago to 1 day ago.
    const date = now - (TIPS.length - i) * DAY;
    const item = { to: channel.key, from: channel.key, senderId: SERVICE_USER_ID, date, text };
    timeline.at(date, () => post(world, new News(world), item));
  }
}
