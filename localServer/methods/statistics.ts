import { Api } from '../schema';
import { dailyGraph, graphByToken, laterGraph, STATISTICS_DAYS, topHoursGraph } from '../views/graphViews';
import { messageView } from '../views/messageViews';
import { withPeers } from '../views/peerViews';
import { isAdmin } from '../views/rights';
import { storyView } from '../views/storyViews';
import { toPeer } from '../world/peers';
import { reachOf, reachOfPost } from '../world/reach';
import type { GroupRow, MessageRow, PeerKey, StoryRow } from '../world/types';
import { badRequest, RequestFailure } from './failure';
import { channelOf, messageOf, peerOf } from './inputs';
import type { Call, On } from './registry';

/** The data centre that answers requests for statistics. Clients learn it from the full record of a chat. */
export const STATISTICS_DC = 4;
const DAY = 86400;
const LATEST_POSTS = 10;

/** Statistics of channels, groups and posts. Their graphs are made up; figures that the server knows are real. */
export function addStatisticsMethods(addHandler: On): void {
  const on: On = (kind, handler) =>
    addHandler(kind, (request, call) => {
      if (call.caller.dc.id !== STATISTICS_DC) throw new RequestFailure(303, `STATS_MIGRATE_${STATISTICS_DC}`);
      return handler(request, call);
    });

  on(Api.stats.GetBroadcastStats, ({ channel }, call) => {
    const group = measuredGroup(call, channel);
    const now = call.world.now();
    const posts = latestPosts(call, group).map(({ ids, views = 0, forwards = 0, reactions }) => {
      const msgId = ids.get(group.key);
      return new Api.PostInteractionCountersMessage({ msgId, views, forwards, reactions: reactions.length });
    });
    const stories = storiesOf(call, group.key).map((story) => {
      const { forwards, reposts } = reachOf(call.world, story);
      const reactions = [...story.views.values()].filter(({ reaction }) => reaction).length;
      const shares = forwards.length + reposts.length;
      return new Api.PostInteractionCountersStory({
        storyId: story.id,
        views: story.views.size,
        forwards: shares,
        reactions,
      });
    });

    return new Api.stats.BroadcastStats({
      period: period(call),
      followers: compared(group.members.size),
      viewsPerPost: compared(average(posts, 'views')),
      sharesPerPost: compared(average(posts, 'forwards')),
      reactionsPerPost: compared(average(posts, 'reactions')),
      viewsPerStory: compared(average(stories, 'views')),
      sharesPerStory: compared(average(stories, 'forwards')),
      reactionsPerStory: compared(average(stories, 'reactions')),
      enabledNotifications: new Api.StatsPercentValue({
        part: Math.ceil(group.members.size * 0.6),
        total: group.members.size,
      }),
      growthGraph: dailyGraph('growth', now, group.members.size),
      followersGraph: dailyGraph('followers', now),
      muteGraph: dailyGraph('mute', now),
      topHoursGraph: topHoursGraph(),
      interactionsGraph: laterGraph('interactions'),
      viewsBySourceGraph: laterGraph('viewsBySource'),
      newFollowersBySourceGraph: laterGraph('newFollowersBySource'),
      languagesGraph: laterGraph('languages'),
      reactionsByEmotionGraph: laterGraph('reactions'),
      storyInteractionsGraph: laterGraph('storyInteractions'),
      storyReactionsByEmotionGraph: laterGraph('storyReactions'),
      recentPosts: [...stories, ...posts],
    });
  });

  on(Api.stats.GetMegagroupStats, ({ channel }, call) => {
    const group = measuredGroup(call, channel);
    const now = call.world.now();
    return new Api.stats.MegagroupStats({
      period: period(call),
      members: compared(group.members.size),
      messages: compared(call.world.histories.idsOf(group.key, group.key).length),
      viewers: compared(group.members.size * 0.8),
      posters: compared(group.members.size * 0.5),
      growthGraph: dailyGraph('growth', now, group.members.size),
      membersGraph: dailyGraph('followers', now),
      topHoursGraph: topHoursGraph(),
      languagesGraph: laterGraph('languages'),
      messagesGraph: laterGraph('messages'),
      // The server can't make this graph. Clients learn that when they load it.
      actionsGraph: new Api.StatsGraphAsync({ token: 'actions' }),
      users: [],
    });
  });

  on(Api.stats.GetMessageStats, ({ channel, msgId }, call) => {
    messageOf(call, measuredGroup(call, channel).key, msgId);
    return new Api.stats.MessageStats(postGraphs(call));
  });

  on(Api.stats.GetStoryStats, (_request, call) => new Api.stats.StoryStats(postGraphs(call)));

  on(Api.stats.LoadAsyncGraph, ({ token, x }, { world }) => {
    if (token === 'actions') return new Api.StatsGraphError({ error: 'Not enough data to display.' });
    const graph = graphByToken(token, world.now(), x === undefined ? undefined : Number(x));
    if (!graph) throw badRequest('GRAPH_INVALID_RELOAD');
    return graph;
  });

  on(Api.stats.GetMessagePublicForwards, ({ channel, msgId, offset, limit }, call) => {
    const { key } = measuredGroup(call, channel);
    messageOf(call, key, msgId);
    return forwardsPage(call, reachOfPost(call.world, key, msgId), offset, limit);
  });

  on(Api.stats.GetStoryPublicForwards, ({ peer, id, offset, limit }, call) => {
    const story = call.world.stories.get(`${peerOf(call, peer)}/${id}`);
    if (!story) throw badRequest('STORY_ID_INVALID');
    return forwardsPage(call, reachOf(call.world, story), offset, limit);
  });
}

function measuredGroup(call: Call, input: Api.TypeInputChannel): GroupRow {
  const group = channelOf(call, input);
  if (!isAdmin(group, call.userId)) throw badRequest('CHAT_ADMIN_REQUIRED');
  return group;
}

function forwardsPage(
  { world, userId }: Call,
  { forwards, reposts }: { forwards: MessageRow[]; reposts: StoryRow[] },
  offset: string,
  limit: number,
): Api.stats.PublicForwards {
  const all = [...forwards, ...reposts].sort((a, b) => b.date - a.date);
  const start = Number(offset);
  const page = all
    .slice(start, start + limit)
    .map((row) =>
      'uid' in row
        ? new Api.PublicForwardMessage({ message: messageView(world, userId, row) })
        : new Api.PublicForwardStory({ peer: toPeer(row.peer), story: storyView(world, userId, row, true) }),
    );
  const end = start + page.length;
  return new Api.stats.PublicForwards({
    count: all.length,
    forwards: page,
    nextOffset: end < all.length ? String(end) : undefined,
    ...withPeers(world, userId, page),
  });
}

function postGraphs({ world }: Call) {
  return {
    viewsGraph: dailyGraph('interactions', world.now()),
    reactionsByEmotionGraph: dailyGraph('reactions', world.now()),
  };
}

function latestPosts({ world }: Call, { key }: GroupRow): MessageRow[] {
  const posts = world.messagesAt(key, world.histories.idsOf(key, key));
  return posts
    .filter(({ action }) => !action)
    .slice(-LATEST_POSTS)
    .reverse();
}

function storiesOf({ world }: Call, key: PeerKey): StoryRow[] {
  return [...world.stories.values()].filter(({ peer, isDeleted }) => peer === key && !isDeleted);
}

function average<Field extends 'views' | 'forwards' | 'reactions'>(posts: Record<Field, number>[], field: Field) {
  return posts.reduce((sum, post) => sum + post[field], 0) / (posts.length || 1);
}

function period({ world }: Call): Api.StatsDateRangeDays {
  return new Api.StatsDateRangeDays({ minDate: world.now() - (STATISTICS_DAYS - 1) * DAY, maxDate: world.now() });
}

function compared(current: number): Api.StatsAbsValueAndPrev {
  const previous = current * 0.9;
  return new Api.StatsAbsValueAndPrev({
    current,
    previous: Number.isInteger(current) ? Math.round(previous) : previous,
  });
}
