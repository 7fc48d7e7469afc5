/*
 * Creates a handful of public channels with one post each, run by the neighbours.
 */
import { place } from '../../world/posting';
import { DAY, makeGroup, planCreation, type Setting } from '../setting';

const CHANNELS = [
  ['Ferry Times', 'ferry_times', 'The last boat leaves at ten past eleven.'],
  ['Tide Table', 'tide_table_daily', 'High water at 6:40 and 19:05.'],
  ['Market Square', 'market_square', 'Plums, at last.'],
  ['Old Maps', 'old_maps', 'The town in 1742, with a dragon in the bay.'],
  ['Night Sky', 'night_sky_tonight', 'Look north after midnight.'],
  ['Bread of the Week', 'bread_of_the_week', 'Rye with caraway.'],
] as const;

/** Channels whose only subscribers are `neighbours`. All others find them by search, or as similar channels. */
export function planUnknownChannels({ server, people, timeline, now }: Setting): void {
  for (const [i, [title, name, text]] of CHANNELS.entries()) {
    // Channel i belongs to neighbour i, so there must be at least as many neighbours as channels.
    const creator = people.neighbours[i];
    const plan = { title, creatorId: creator.id, isChannel: true, isBroadcast: true };
    // The slice starts with the creator and gets shorter, so each channel has one subscriber fewer
    // than the one before it.
    const channel = makeGroup(server, plan, people.neighbours.slice(i), 43 + i);
    channel.usernames = [{ name, isActive: true, isEditable: true }];
    planCreation(server, timeline, channel, now - 30 * DAY);
    const post = { to: channel.key, from: channel.key, senderId: creator.id, text };
    // The posts are 20, 19, 18 days old and so on down to 15, all of them later than the creation
    // 30 days ago.
    timeline.at(now - (20 - i) * DAY, (date) => place(server.world, { ...post, date }));
  }
}
