/*
 * Turns the server's statistics of channels, groups, messages and stories into figures and chart
 * records for the app. Charts arrive as JSON text inside a graph object; toGraphRecord parses it,
 * and toLaterGraph adds the case of a chart that has to be requested by its token. Figures go
 * through toComparedFigure or toPartFigure, which share the same rounding. Public forwards are
 * handled separately, by matching each message with a channel from the same answer.
 */
import { dropFalsy, selectKeys } from '../../../shared/collections';
import type {
  AppChannelStatistics,
  AppComparedFigure,
  AppGroupStatistics,
  AppPartFigure,
  AppPostInteractionCounters,
  AppPostStatistics,
  AppPublicForward,
  GraphRecord,
  GraphType,
} from '../../../shared/types';
import { Api } from '../../kordex';
import { messagePeerIdOf, peerIdOfPeer } from '../peerIds';
import { toAppChat } from './chats';

/** A chart in the server's form. Each column begins with its name, and the first column holds the x values. */
type ServerChart = {
  columns: [name: string, ...values: number[]][];
  /**
   * This and the next two records are keyed by the column names.
   */
  types: Record<string, GraphType>;
  names: Record<string, string>;
  /**
   * A value may look like 'GREEN#4BD964' or be a bare name such as 'red'.
   */
  colors: Record<string, string>;
  /**
   * The zoom is given in x values, not in indexes, so toOverviewRange has to look up the labels.
   */
  subchart: { show: boolean; defaultZoom: [start: number, end: number] };
  y_scaled?: boolean;
  stacked?: boolean;
  xTickFormatter: string;
  xTooltipFormatter: string;
};

/**
 * The first four charts are undefined unless they came with the answer. The next seven may instead
 * be a token, so whoever reads them must tell a string from a record. Languages are shown as
 * shares of a whole, hence the percentage flag.
 */
export function toAppChannelStatistics(stats: Api.stats.BroadcastStats): AppChannelStatistics {
  return {
    growthGraph: toGraphRecord(stats.growthGraph),
    followersGraph: toGraphRecord(stats.followersGraph),
    muteGraph: toGraphRecord(stats.muteGraph),
    topHoursGraph: toGraphRecord(stats.topHoursGraph),

    languagesGraph: toLaterGraph(stats.languagesGraph, true),
    viewsBySourceGraph: toLaterGraph(stats.viewsBySourceGraph),
    newFollowersBySourceGraph: toLaterGraph(stats.newFollowersBySourceGraph),
    interactionsGraph: toLaterGraph(stats.interactionsGraph),
    reactionsByEmotionGraph: toLaterGraph(stats.reactionsByEmotionGraph),
    storyInteractionsGraph: toLaterGraph(stats.storyInteractionsGraph),
    storyReactionsByEmotionGraph: toLaterGraph(stats.storyReactionsByEmotionGraph),

    followers: toComparedFigure(stats.followers),
    viewsPerPost: toComparedFigure(stats.viewsPerPost),
    sharesPerPost: toComparedFigure(stats.sharesPerPost),
    reactionsPerPost: toComparedFigure(stats.reactionsPerPost),
    viewsPerStory: toComparedFigure(stats.viewsPerStory),
    sharesPerStory: toComparedFigure(stats.sharesPerStory),
    reactionsPerStory: toComparedFigure(stats.reactionsPerStory),
    enabledNotifications: toPartFigure(stats.enabledNotifications),
    recentPosts: stats.recentPosts.map(toAppPostCounters),
  };
}

/**
 * As with channels, only the charts in the second group can be a token for a later request. The
 * period is copied field by field to get a plain object.
 */
export function toAppGroupStatistics(stats: Api.stats.MegagroupStats): AppGroupStatistics {
  const { minDate, maxDate } = stats.period;
  return {
    growthGraph: toGraphRecord(stats.growthGraph),
    membersGraph: toGraphRecord(stats.membersGraph),
    topHoursGraph: toGraphRecord(stats.topHoursGraph),

    languagesGraph: toLaterGraph(stats.languagesGraph, true),
    messagesGraph: toLaterGraph(stats.messagesGraph),
    actionsGraph: toLaterGraph(stats.actionsGraph),

    period: { minDate, maxDate },
    members: toComparedFigure(stats.members),
    viewers: toComparedFigure(stats.viewers),
    messages: toComparedFigure(stats.messages),
    posters: toComparedFigure(stats.posters),
  };
}

/**
 * Messages and stories share the two charts used here, so one builder serves both.
 */
export function toAppPostStatistics(stats: Api.stats.MessageStats | Api.stats.StoryStats): AppPostStatistics {
  return {
    viewsGraph: toGraphRecord(stats.viewsGraph),
    reactionsGraph: toGraphRecord(stats.reactionsByEmotionGraph),
  };
}

/** The server computes some charts only on demand. Then this is the token for requesting the chart. */
function toLaterGraph(graph: Api.TypeStatsGraph, isPercentage = false): GraphRecord | string | undefined {
  // A failed chart isn't async either, so it goes on to toGraphRecord and becomes undefined.
  return graph instanceof Api.StatsGraphAsync ? graph.token : toGraphRecord(graph, isPercentage);
}

export function toGraphRecord(graph: Api.TypeStatsGraph, isPercentage = false): GraphRecord | undefined {
  // Delayed and failed charts have no JSON to parse.
  if (!(graph instanceof Api.StatsGraph)) return undefined;

  const chart = JSON.parse(graph.json.data) as ServerChart;
  // Skips the name of the first column and keeps its values as labels; the remaining columns are
  // the curves. From ['x', 10, 20] and ['y0', 3, 4] come the labels 10 and 20 and one curve.
  const [[, ...labels], ...columns] = chart.columns;
  const hasSecondYAxis = Boolean(chart.y_scaled);
  // The type of y0 stands for the whole chart, and a percentage chart is drawn as an area whatever
  // the server says. Stacking is dropped when the curves have separate scales.
  return {
    type: isPercentage ? 'area' : chart.types.y0,
    zoomToken: graph.zoomToken,
    labelFormatter: chart.xTickFormatter,
    tooltipFormatter: chart.xTooltipFormatter,
    labels,
    hideCaption: !chart.subchart.show,
    hasSecondYAxis,
    isStacked: Boolean(chart.stacked) && !hasSecondYAxis,
    isPercentage,
    datasets: columns.map(([name, ...values]) => ({
      name: chart.names[name],
      color: toHexColor(chart.colors[name]),
      values,
    })),
    ...toOverviewRange(labels, chart.subchart.defaultZoom),
  };
}

/** Removes the name of the colour, which the server writes before its value. */
function toHexColor(color: string) {
  // Without a '#', indexOf gives -1. The maximum turns that into 0, so the whole text is kept
  // instead of just its last character.
  return color.slice(Math.max(0, color.indexOf('#')));
}

/**
 * Finds the labels that enclose the server's zoom and gives them both as indexes and as fractions
 * of the width. For labels 10 to 50 in steps of ten and a zoom from 20 to 40, the indexes are 1
 * and 3 and the fractions 0.25 and 0.75.
 */
function toOverviewRange(labels: readonly number[], [start, end]: [number, number]) {
  const last = labels.length - 1;
  // If every label lies before the start, findIndex gives -1, and the range begins at the first
  // label.
  const labelFromIndex = Math.max(
    0,
    labels.findIndex((label) => label >= start),
  );
  const endIndex = labels.findIndex((label) => label >= end);
  // An end beyond the last label is cut to the last one. Here -1 must not become 0, or the range
  // would shrink to its beginning.
  const labelToIndex = endIndex === -1 ? last : endIndex;
  // With a single label, the minimap shows the whole range.
  const minimapRange = last > 0 ? { begin: labelFromIndex / last, end: labelToIndex / last } : { begin: 0, end: 1 };
  return { minimapRange, labelFromIndex, labelToIndex };
}

function toComparedFigure({ current, previous }: Api.StatsAbsValueAndPrev): AppComparedFigure {
  const change = current - previous;
  // A previous value of 0 spreads nothing, so the percentage is missing. A fall from 100 to 80
  // gives a change of -20 and the percentage '20.00', without a sign.
  return { current, change, ...(previous && { percentage: toPercentage(Math.abs(change), previous) }) };
}

export function toPartFigure({ part, total }: Api.StatsPercentValue): AppPartFigure {
  return { part, total, percentage: toPercentage(part, total) };
}

function toPercentage(part: number, total: number) {
  // The result is text with two decimals: 1 of 3 gives '33.33'. A total of 0 gives '0.00' rather
  // than NaN.
  return (total ? (part / total) * 100 : 0).toFixed(2);
}

function toAppPostCounters(counters: Api.TypePostInteractionCounters): AppPostInteractionCounters {
  const counts = {
    viewsCount: counters.views,
    forwardsCount: counters.forwards,
    reactionsCount: counters.reactions,
  };
  // Only the name of the id differs, and it tells readers whether the post is a message or a
  // story.
  return counters instanceof Api.PostInteractionCountersMessage
    ? { msgId: counters.msgId, ...counts }
    : { storyId: counters.storyId, ...counts };
}

/** Leaves out forwards whose channel is missing in the answer, since they could not be shown. */
export function toAppPublicForwards({ forwards, chats }: Api.stats.PublicForwards): AppPublicForward[] {
  // The map is keyed by the app's chat ids, the form that messagePeerIdOf is matched against
  // below. Chats that can't be converted are dropped first.
  const channels = new Map(dropFalsy(chats.map((chat) => toAppChat(chat))).map((chat) => [chat.id, chat]));
  return dropFalsy(
    forwards.map((forward) => {
      // Story forwards name their peer directly and need no channel from the answer, so they are
      // never dropped for lack of one.
      if (forward instanceof Api.PublicForwardStory) return toAppStoryForward(forward);

      const { message } = forward;
      const channel = channels.get(messagePeerIdOf(message) ?? '');
      // Without a channel the entry is undefined and gets dropped. Some kinds of message have no
      // views field, hence the check before reading it.
      return (
        channel && {
          messageId: message.id,
          views: 'views' in message ? message.views : undefined,
          title: channel.title,
          chat: {
            ...selectKeys(channel, ['id', 'title', 'usernames', 'avatarHash']),
            type: 'chatTypeChannel' as const,
          },
        }
      );
    }),
  );
}

function toAppStoryForward({ peer, story }: Api.PublicForwardStory): AppPublicForward {
  // Not every kind of story item has views, for example a skipped one; its counts are then 0.
  const views = 'views' in story ? story.views : undefined;
  return {
    peerId: peerIdOfPeer(peer),
    storyId: story.id,
    viewsCount: views?.viewsCount ?? 0,
    reactionsCount: views?.reactionsCount ?? 0,
  };
}
