import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { idOf, toPeer, userKey } from '../../world/peers';
import type { StoryRow } from '../../world/types';
import { pageOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';
import { storyOf, storyView } from './lists';

/** The user's own stories, and who has seen them. */
export function addOwnStoryMethods(on: On): void {
  on(Api.stories.GetStoryViewsList, ({ peer: input, id, q, justContacts, reactionsFirst, offset, limit }, call) => {
    const { world, userId } = call;
    const { contacts } = world.account(userId);
    const rows = [...storyOf(call, peerOf(call, input), id).views].filter(([viewerId]) => {
      const user = world.user(viewerId);
      const name = `${user?.firstName} ${user?.lastName}`.toLowerCase();
      return (!justContacts || contacts.has(viewerId)) && (!q || name.includes(q.toLowerCase()));
    });
    if (reactionsFirst) rows.sort((a, b) => Number(Boolean(b[1].reaction)) - Number(Boolean(a[1].reaction)));
    const { page, nextOffset } = pageOf(rows, offset, limit);
    const views = page.map(([viewerId, { date, reaction }]) => new Api.StoryView({ userId: viewerId, date, reaction }));
    return new Api.stories.StoryViewsList({
      count: rows.length,
      reactionsCount: rows.filter(([, { reaction }]) => reaction).length,
      views,
      ...withPeers(world, userId, views),
      nextOffset,
    });
  });

  on(Api.stories.DeleteStories, ({ id }, call) => changeOwn(call, id, (story) => ({ ...story, isDeleted: true })));

  on(Api.stories.TogglePinned, ({ id, pinned }, call) =>
    changeOwn(call, id, (story) => ({ ...story, isPinned: pinned })),
  );

  on(Api.stories.EditStory, ({ id, privacyRules }, call) => {
    const story = storyOf(call, userKey(call.userId), id);
    if (privacyRules) {
      const names = privacyRules.map((rule) => rule.className);
      const isForAll = names.includes('InputPrivacyValueAllowAll');
      const isForContacts = names.includes('InputPrivacyValueAllowContacts');
      const others = isForContacts ? new Api.PrivacyValueAllowContacts() : new Api.PrivacyValueAllowCloseFriends();
      story.privacy = [isForAll ? new Api.PrivacyValueAllowAll() : others];
    }
    storyChanged(call, story);
    return call.news.answer(call.userId);
  });
}

function storyChanged(call: Call, story: StoryRow): void {
  const { world, news } = call;
  world.stories.changed(`${story.peer}/${story.id}`);
  const readers = [...world.users.values()].filter(({ id }) => world.account(id).contacts.has(idOf(story.peer)));
  for (const id of [idOf(story.peer), ...readers.map((user) => user.id)]) {
    news.tell(id, new Api.UpdateStory({ peer: toPeer(story.peer), story: storyView(id, story, true) }));
  }
}

function changeOwn(call: Call, ids: number[], change: (story: StoryRow) => StoryRow): number[] {
  const own = userKey(call.userId);
  return ids.filter((id) => {
    const story = call.world.stories.get(`${own}/${id}`);
    if (!story) return false;
    storyChanged(call, call.world.stories.set(`${own}/${id}`, change(story)));
    return true;
  });
}
