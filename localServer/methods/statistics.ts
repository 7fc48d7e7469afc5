import { Api } from '../schema';
import { withPeers } from '../views/peerViews';
import type { GroupRow, MessageRow } from '../world/types';
import { badRequest } from './failure';
import { channelOf, messageOf } from './inputs';
import type { Call, On } from './registry';

const DAY = 86400;
const DAYS = 30;
type Plan = { type?: 'line' | 'bar' | 'step' | 'area'; isStacked?: boolean; columns: [name: string, color: string][] };

const COLORS: Record<string, string> = {
  BLUE: '#327FE5',
  GREEN: '#4BD964',
  RED: '#E05356',
  ORANGE: '#E59C22',
  PURPLE: '#9F79E8',
  GREY: '#7D8B99',
};

/** Curves of what would have happened, and true figures where the world knows them. */
export function addStatisticsMethods(on: On): void {
  on(Api.stats.GetBroadcastStats, ({ channel }, call) => {
    const group = channelOf(call, channel);
    const posts = latestPosts(call, group);
    const average = (value: (post: MessageRow) => number) =>
      posts.reduce((sum, one) => sum + value(one), 0) / (posts.length || 1);
    const { viewsGraph, reactionsByEmotionGraph } = postGraphs(call);
    return new Api.stats.BroadcastStats({
      period: period(call),
      followers: compared(group.members.size),
      viewsPerPost: compared(average(({ views = 0 }) => views)),
      sharesPerPost: compared(average(({ forwards = 0 }) => forwards)),
      reactionsPerPost: compared(average(({ reactions }) => reactions.length)),
      viewsPerStory: compared(0),
      sharesPerStory: compared(0),
      reactionsPerStory: compared(0),
      enabledNotifications: new Api.StatsPercentValue({
        part: Math.ceil(group.members.size * 0.6),
        total: group.members.size,
      }),
      growthGraph: graph(call, 1, { columns: [['Total followers', 'BLUE']] }),
      followersGraph: graph(call, 2, {
        columns: [
          ['Joined', 'GREEN'],
          ['Left', 'RED'],
        ],
      }),
      muteGraph: graph(call, 3, {
        columns: [
          ['Muted', 'RED'],
          ['Unmuted', 'GREEN'],
        ],
      }),
      topHoursGraph: graph(call, 4, {
        columns: [
          ['This week', 'BLUE'],
          ['Last week', 'GREY'],
        ],
      }),
      interactionsGraph: viewsGraph,
      viewsBySourceGraph: graph(call, 6, {
        type: 'bar',
        isStacked: true,
        columns: [
          ['Followers', 'BLUE'],
          ['Search', 'GREEN'],
        ],
      }),
      newFollowersBySourceGraph: graph(call, 7, {
        type: 'bar',
        isStacked: true,
        columns: [
          ['Links', 'PURPLE'],
          ['Search', 'GREEN'],
        ],
      }),
      // Worked out only for those who ask for it.
      languagesGraph: new Api.StatsGraphAsync({ token: 'languages' }),
      reactionsByEmotionGraph,
      storyInteractionsGraph: new Api.StatsGraphError({ error: 'Not enough data to display.' }),
      storyReactionsByEmotionGraph: new Api.StatsGraphError({ error: 'Not enough data to display.' }),
      recentPosts: posts.map(
        ({ ids, views = 0, forwards = 0, reactions }) =>
          new Api.PostInteractionCountersMessage({
            msgId: ids.get(group.key),
            views,
            forwards,
            reactions: reactions.length,
          }),
      ),
    });
  });

  on(Api.stats.GetMegagroupStats, ({ channel }, call) => {
    const group = channelOf(call, channel);
    return new Api.stats.MegagroupStats({
      period: period(call),
      members: compared(group.members.size),
      messages: compared(call.world.histories.idsOf(group.key, group.key).length),
      viewers: compared(group.members.size * 0.8),
      posters: compared(group.members.size * 0.5),
      growthGraph: graph(call, 1, { columns: [['Total members', 'BLUE']] }),
      membersGraph: graph(call, 2, {
        columns: [
          ['Joined', 'GREEN'],
          ['Left', 'RED'],
        ],
      }),
      topHoursGraph: graph(call, 4, { columns: [['This week', 'BLUE']] }),
      languagesGraph: languagesGraph(call),
      messagesGraph: graph(call, 5, {
        type: 'bar',
        isStacked: true,
        columns: [
          ['Text', 'BLUE'],
          ['Media', 'GREEN'],
        ],
      }),
      actionsGraph: graph(call, 6, {
        columns: [
          ['Deleted', 'RED'],
          ['Edited', 'ORANGE'],
        ],
      }),
      users: [],
    });
  });

  on(Api.stats.GetMessageStats, ({ channel, msgId }, call) => {
    messageOf(call, channelOf(call, channel).key, msgId);
    return new Api.stats.MessageStats(postGraphs(call));
  });

  on(Api.stats.GetStoryStats, (_request, call) => new Api.stats.StoryStats(postGraphs(call)));

  on(Api.stats.LoadAsyncGraph, ({ token, x }, call) => {
    if (token === 'languages') return languagesGraph(call);
    if (token.startsWith('zoom'))
      return graph(call, Number(token.slice(4)) + Number(x ?? 0n), { columns: [['By the hour', 'BLUE']] }, true);
    throw badRequest('GRAPH_INVALID_RELOAD');
  });

  on(Api.stats.GetMessagePublicForwards, ({ channel, msgId }, call) => {
    messageOf(call, channelOf(call, channel).key, msgId);
    return noForwards(call);
  });

  on(Api.stats.GetStoryPublicForwards, (_request, call) => noForwards(call));
}

function noForwards({ world, userId }: Call): Api.stats.PublicForwards {
  return new Api.stats.PublicForwards({ count: 0, forwards: [], ...withPeers(world, userId, []) });
}

function postGraphs(call: Call) {
  return {
    viewsGraph: graph(call, 5, {
      type: 'step',
      columns: [
        ['Views', 'BLUE'],
        ['Shares', 'ORANGE'],
      ],
    }),
    reactionsByEmotionGraph: graph(call, 9, {
      type: 'bar',
      isStacked: true,
      columns: [
        ['Positive', 'GREEN'],
        ['Other', 'GREY'],
      ],
    }),
  };
}

function languagesGraph(call: Call): Api.StatsGraph {
  return graph(call, 8, {
    type: 'area',
    isStacked: true,
    columns: [
      ['English', 'BLUE'],
      ['German', 'ORANGE'],
    ],
  });
}

function latestPosts({ world }: Call, { key }: GroupRow): MessageRow[] {
  const posts = world.messagesAt(key, world.histories.idsOf(key, key));
  return posts
    .filter(({ action }) => !action)
    .slice(-10)
    .reverse();
}

function period({ world }: Call): Api.StatsDateRangeDays {
  return new Api.StatsDateRangeDays({ minDate: world.now() - DAYS * DAY, maxDate: world.now() });
}

function compared(current: number): Api.StatsAbsValueAndPrev {
  return new Api.StatsAbsValueAndPrev({ current, previous: current * 0.9 });
}

function graph(
  { world }: Call,
  seed: number,
  { type = 'line', isStacked, columns }: Plan,
  isHourly = false,
): Api.StatsGraph {
  const step = isHourly ? 3600 : DAY;
  const today = Math.floor(world.now() / step) * step;
  const count = isHourly ? 24 : DAYS;
  const days = Array.from({ length: count }, (_, i) => (today - (count - 1 - i) * step) * 1000);
  const keys = columns.map((_, i) => `y${i}`);
  const wave = (day: number, curve: number) =>
    Math.round(60 + 40 * Math.sin(day / 3 + seed) + 25 * Math.sin(day / 1.7 + curve * 2) + curve * 15);
  const data = {
    columns: [['x', ...days], ...keys.map((key, curve) => [key, ...days.map((_, day) => wave(day, curve))])],
    types: { x: 'x', ...Object.fromEntries(keys.map((key) => [key, type])) },
    names: Object.fromEntries(keys.map((key, i) => [key, columns[i][0]])),
    colors: Object.fromEntries(keys.map((key, i) => [key, `${columns[i][1]}${COLORS[columns[i][1]]}`])),
    subchart: { show: true, defaultZoom: [days[Math.floor(count / 2)], days.at(-1)] },
    stacked: isStacked,
    xTickFormatter: isHourly ? "statsFormat('hour')" : "statsFormat('day')",
    xTooltipFormatter: isHourly ? "statsFormat('hour')" : "statsFormat('day')",
  };
  return new Api.StatsGraph({
    json: new Api.DataJSON({ data: JSON.stringify(data) }),
    zoomToken: isHourly ? undefined : `zoom${seed}`,
  });
}
