/*
 * Checks the conversion of statistics: charts with their first visible range, compared and partial
 * figures, and public forwards. makeGraph builds a chart in the server's JSON form, and each test
 * varies only what it is about. Charts that are delayed or have failed get special attention,
 * since they arrive together with figures that must still be usable.
 */
import { expect, test } from 'vitest';
import { makeProtocolChannel } from '../../../../test/protocolObjects';
import { Api } from '../../kordex';
import { toAppChannelStatistics, toAppPublicForwards, toGraphRecord, toPartFigure } from './statistics';

type Zoom = [start: number, end: number];

/**
 * Each column starts with its name, as in the server's form. The curve y0 holds twice the labels
 * and y1 the labels themselves, so mixed-up columns would show in the values. Entries in fields
 * replace whole top-level parts of the chart.
 */
function makeGraph(fields: object = {}, labels = [10, 20, 30, 40, 50], defaultZoom: Zoom = [20, 40]) {
  const chart = {
    columns: [
      ['x', ...labels],
      ['y0', ...labels.map((label) => label * 2)],
      ['y1', ...labels],
    ],
    types: { x: 'x', y0: 'line', y1: 'line' },
    names: { y0: 'Joined', y1: 'Left' },
    colors: { y0: 'GREEN#4BD964', y1: 'red' },
    subchart: { show: true, defaultZoom },
    xTickFormatter: "statsFormat('day')",
    xTooltipFormatter: "statsTooltipFormat('day')",
    ...fields,
  };
  return new Api.StatsGraph({ json: new Api.DataJSON({ data: JSON.stringify(chart) }), zoomToken: 'zoom' });
}

test('a chart becomes one record with its curves', () => {
  // The zoom from 20 to 40 covers the labels at indexes 1 and 3. With 4 as the last index, the
  // minimap runs from 1/4 to 3/4. The first colour loses its name, while the second has no '#' and
  // stays as it is.
  expect(toGraphRecord(makeGraph())).toEqual({
    type: 'line',
    zoomToken: 'zoom',
    labelFormatter: "statsFormat('day')",
    tooltipFormatter: "statsTooltipFormat('day')",
    labels: [10, 20, 30, 40, 50],
    hideCaption: false,
    hasSecondYAxis: false,
    isStacked: false,
    isPercentage: false,
    datasets: [
      { name: 'Joined', color: '#4BD964', values: [20, 40, 60, 80, 100] },
      { name: 'Left', color: 'red', values: [10, 20, 30, 40, 50] },
    ],
    minimapRange: { begin: 0.25, end: 0.75 },
    labelFromIndex: 1,
    labelToIndex: 3,
  });
  expect(toGraphRecord(makeGraph(), true)).toMatchObject({ type: 'area', isPercentage: true });
  // Curves with separate scales can't be stacked in a meaningful way, so the second axis overrides
  // the stacked flag.
  const scaled = makeGraph({ y_scaled: true, stacked: true });
  expect(toGraphRecord(scaled)).toMatchObject({ hasSecondYAxis: true, isStacked: false });
});

// In the first case the zoom reaches beyond the labels on both sides and is cut to the whole
// range. In the second, the last index is 0, so dividing by it would give NaN.
test.each([
  [[10, 20, 30, 40, 50], [5, 60], { begin: 0, end: 1 }, 4],
  [[10], [10, 10], { begin: 0, end: 1 }, 0],
] as [number[], Zoom, object, number][])('of %j the range %j is shown at first', (labels, zoom, range, last) => {
  const record = toGraphRecord(makeGraph({}, labels, zoom));
  expect(record).toMatchObject({ minimapRange: range, labelFromIndex: 0, labelToIndex: last });
});

test('charts that are not there yet or have failed leave the other figures alone', () => {
  const later = new Api.StatsGraphAsync({ token: 'later' });
  const failed = new Api.StatsGraphError({ error: 'Not enough data' });
  // Both averages below change by 20 against a previous 100, one up and one down.
  const figure = (current: number, previous: number) => new Api.StatsAbsValueAndPrev({ current, previous });
  const stats = toAppChannelStatistics(
    new Api.stats.BroadcastStats({
      period: new Api.StatsDateRangeDays({ minDate: 1, maxDate: 2 }),
      followers: figure(120, 100),
      viewsPerPost: figure(80, 100),
      sharesPerPost: figure(5, 0),
      reactionsPerPost: figure(0, 0),
      viewsPerStory: figure(0, 0),
      sharesPerStory: figure(0, 0),
      reactionsPerStory: figure(0, 0),
      enabledNotifications: new Api.StatsPercentValue({ part: 1, total: 3 }),
      growthGraph: later,
      followersGraph: makeGraph(),
      muteGraph: failed,
      topHoursGraph: makeGraph(),
      languagesGraph: makeGraph(),
      interactionsGraph: later,
      viewsBySourceGraph: failed,
      newFollowersBySourceGraph: later,
      reactionsByEmotionGraph: later,
      storyInteractionsGraph: later,
      storyReactionsByEmotionGraph: later,
      recentPosts: [
        new Api.PostInteractionCountersMessage({ msgId: 4, views: 3, forwards: 2, reactions: 1 }),
        new Api.PostInteractionCountersStory({ storyId: 5, views: 3, forwards: 2, reactions: 1 }),
      ],
    }),
  );
  // The same delayed graph is undefined as growthGraph but gives its token as interactionsGraph,
  // because only some charts can be requested later. A failed chart is undefined in both groups.
  // The percentage has no sign; the direction is in change.
  expect(stats).toMatchObject({
    growthGraph: undefined,
    followersGraph: { type: 'line' },
    languagesGraph: { type: 'area', isPercentage: true },
    interactionsGraph: 'later',
    viewsBySourceGraph: undefined,
    followers: { current: 120, change: 20, percentage: '20.00' },
    viewsPerPost: { current: 80, change: -20, percentage: '20.00' },
    enabledNotifications: { part: 1, total: 3, percentage: '33.33' },
    recentPosts: [{ msgId: 4 }, { storyId: 5 }],
  });
  // With a previous value of 0 there is no percentage to give, so the field is left out rather
  // than infinite.
  expect(stats.sharesPerPost).toEqual({ current: 5, change: 5 });
  // A total of 0 must not lead to a division that gives NaN.
  expect(toPartFigure({ part: 0, total: 0 } as Api.StatsPercentValue).percentage).toBe('0.00');
});

test('public forwards name the channel or the story', () => {
  // Makes a forward of message 8 in the given channel, so that only the channel differs between
  // the two.
  const forwardIn = (channelId: bigint) => {
    const peerId = new Api.PeerChannel({ channelId });
    const message = new Api.Message({ id: 8, peerId, message: '', date: 1, views: 30 });
    return new Api.PublicForwardMessage({ message });
  };
  // A skipped story has no views, which is why both of its counts are expected to be 0.
  const story = new Api.PublicForwardStory({
    peer: new Api.PeerUser({ userId: 42n }),
    story: new Api.StoryItemSkipped({ id: 3, date: 1, expireDate: 2 }),
  });
  const chats = [makeProtocolChannel({ broadcast: true, username: 'weather' })];
  // Channel 5 isn't among the chats of the answer, so three forwards give only two results. The
  // count of 3 has no influence on that.
  const forwards = [forwardIn(1234567890n), forwardIn(5n), story];
  expect(toAppPublicForwards(new Api.stats.PublicForwards({ count: 3, forwards, chats, users: [] }))).toEqual([
    {
      messageId: 8,
      views: 30,
      title: 'Weather',
      chat: {
        id: '-1001234567890',
        type: 'chatTypeChannel',
        title: 'Weather',
        usernames: [{ username: 'weather', isActive: true, isEditable: true }],
      },
    },
    { peerId: '42', storyId: 3, viewsCount: 0, reactionsCount: 0 },
  ]);
});
