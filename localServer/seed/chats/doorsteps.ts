/*
 * Fills the statistics of two channels with shares and boosts. The groups and boosts are made at
 * once, while the shares wait for the timeline. The story of the news and the groups titled Winter
 * Sketchbook and Town Meeting are looked up right away, so they must exist before this is called.
 */
import { createGroup } from '../../methods/chats/creation';
import { Api } from '../../schema';
import { toPeer } from '../../world/peers';
import { place } from '../../world/posting';
import { addStory } from '../../world/stories';
import type { GroupRow } from '../../world/types';
import { DAY, MINUTE, type Setting } from '../setting';

const DOORSTEPS = 56;
/** Each eighth group reposts the story of the news. The others send it in a message. */
const STORY_EVERY = 8;
/**
 * Counted from the end of the member list of Town Meeting. Ben boosts in addition to them.
 */
const BOOSTERS = 43;

/**
 * Public groups that forward the latest posts and the story of the news, and people who boost Ada's channel. They fill
 * the lists of the statistics.
 */
export function planDoorsteps(setting: Setting, news: GroupRow): void {
  const { server, people, media, timeline, now } = setting;
  const { world } = server;
  const story = [...world.stories.values()].find(({ peer }) => peer === news.key)!;
  const groups = Array.from({ length: DOORSTEPS }, (_, i) => {
    // Creators repeat when there are fewer neighbours than groups.
    const { id } = people.neighbours[i % people.neighbours.length];
    const group = createGroup(world, {
      title: `Doorstep ${i + 1}`,
      creatorId: id,
      isChannel: true,
      date: now - 9 * DAY,
    });
    group.usernames = [{ name: `doorstep_${i + 1}`, isActive: true, isEditable: true }];
    return group;
  });
  const from = toPeer(news.key);

  timeline.at(now - 2 * 60 * MINUTE, (date) => {
    // Read inside the callback, so these are the last two posts in the history at the moment when
    // the timeline gets here, not at planning time.
    const posts = world.messagesAt(news.key, world.histories.idsOf(news.key, news.key)).slice(-2);
    for (const [i, { key, creatorId }] of groups.entries()) {
      // Spreads the shares out: group 10 shares ten minutes before the planned time and has 30
      // views.
      const share = { to: key, senderId: creatorId, date: date - i * MINUTE, views: i * 3 };
      for (const post of posts) {
        const channelPost = post.ids.get(news.key);
        const forward = new Api.MessageFwdHeader({ fromId: from, channelPost, date: post.date });
        place(world, { ...share, text: post.text, entities: post.entities, media: post.media, forward });
      }
      // The remainder is 0 for i = 0, 8, 16 and so on up to 48, so seven groups skip this branch
      // and repost the story, while 49 send it in a message.
      if (i % STORY_EVERY) {
        place(world, { ...share, media: new Api.MessageMediaStory({ peer: from, id: story.id }) });
        continue;
      }
      const forward = new Api.StoryFwdHeader({ from, storyId: story.id });
      addStory(world, key, { date: share.date, media: media.upright[i % 5], forward });
    }
    // Gives both posts a count of 73, which is 17 more than the groups made here.
    for (const post of posts) post.forwards = DOORSTEPS + 17;
  });

  const sketchbook = [...world.groups.values()].find(({ title }) => title === 'Winter Sketchbook')!;
  const townsfolk = [...[...world.groups.values()].find(({ title }) => title === 'Town Meeting')!.members.keys()];
  const boost = (userId: bigint, slot: number) =>
    world.boosts.set(`${userId}/${slot}`, { peer: sketchbook.key, date: now - slot * DAY });
  // The key joins user and slot, so one user can hold several boosts. Ben ends up with slots 1, 2
  // and 3, dated one, two and three days ago.
  for (const userId of [people.ben.id, ...townsfolk.slice(-BOOSTERS)]) boost(userId, 1);
  for (const slot of [2, 3]) boost(people.ben.id, slot);
}
