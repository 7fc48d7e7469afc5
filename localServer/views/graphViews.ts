/*
 * Makes statistics graphs out of formulas and packs them as JSON for the client. A plan says how a
 * graph looks and which curves it has, while the figures add the labels and values of one view, by
 * days or by hours; `graph` joins the two. Tokens lead from one view to the next: a bare name
 * loads a daily graph, and a daily graph can carry a zoom token that leads to the hours around a
 * day. Nothing is stored between these calls, so a token has to contain all that the next view
 * needs besides the time.
 */
import { Api } from '../schema';

type Curve = {
  name: string;
  color: keyof typeof COLORS;
  /** The value of a day. Days are counted from the first one. */
  valueOn(day: number): number;
};
type Plan = {
  type?: 'line' | 'bar' | 'step' | 'area';
  isStacked?: boolean;
  hasSecondAxis?: boolean;
  /** Whether clients can zoom into a day to see its hours. */
  canZoom?: boolean;
  /**
   * Counted back from today. Without it, the graph covers `STATISTICS_DAYS`.
   */
  days?: number;
  /** Whether the values are shares of the number of members. */
  isTotal?: boolean;
  curves: Curve[];
};

const HOUR = 3600;
const DAY = 86400;
/** The number of days that statistics cover. */
export const STATISTICS_DAYS = 90;
const DAYS_IN_VIEW = 30;
/** The number of days that are shown on each side of a day when somebody zooms into it. */
const NEIGHBOURS = 3;
const HOURS = Array.from({ length: 24 }, (_, hour) => hour);

/**
 * The keys reach the client too, in front of the value, as in `BLUE#327FE5`.
 */
const COLORS = {
  BLUE: '#327FE5',
  GREEN: '#4BD964',
  RED: '#E05356',
  ORANGE: '#E59C22',
  PURPLE: '#9F79E8',
  CYAN: '#34B7D8',
  GREY: '#7D8B99',
};

/**
 * The two sines move the value between 0.2 and 1.8 times the base, so it can't become negative: a
 * base of 420 stays within 84 and 756. The seed shifts the waves, so that curves with different
 * seeds don't rise and fall together.
 */
const wave = (base: number, seed: number) => (day: number) =>
  Math.round(base * (1 + 0.5 * Math.sin(day / 5 + seed) + 0.3 * Math.sin(day / 1.7 + seed * 2)));
const same = (value: number) => () => value;
const curve = (name: string, color: Curve['color'], base: number, seed = base) => ({
  name,
  color,
  valueOn: wave(base, seed),
});

/** Made-up graphs for the last months. */
const PLANS = {
  growth: {
    canZoom: true,
    isTotal: true,
    curves: [
      {
        name: 'Total',
        color: 'BLUE',
        // A share of today's members. The last day, 89, gives exactly 1, and day 0 about 0.655, so
        // 1000 members today mean 655 at the start.
        valueOn: (day) => 1 - 0.35 * ((STATISTICS_DAYS - 1 - day) / STATISTICS_DAYS) ** 1.4,
      },
    ],
  },
  followers: { canZoom: true, curves: [curve('Joined', 'GREEN', 4), curve('Left', 'RED', 2)] },
  mute: { curves: [curve('Muted', 'RED', 3), curve('Unmuted', 'GREEN', 2)] },
  interactions: {
    type: 'step',
    hasSecondAxis: true,
    canZoom: true,
    curves: [curve('Views', 'BLUE', 420), curve('Shares', 'ORANGE', 12)],
  },
  viewsBySource: {
    type: 'bar',
    isStacked: true,
    canZoom: true,
    curves: [
      curve('Subscribers', 'BLUE', 260),
      curve('Search', 'GREEN', 70),
      curve('Groups', 'ORANGE', 60),
      curve('Other', 'GREY', 30),
    ],
  },
  newFollowersBySource: {
    type: 'bar',
    isStacked: true,
    curves: [curve('Links', 'PURPLE', 2), curve('Search', 'GREEN', 2), curve('Channels', 'CYAN', 1)],
  },
  languages: {
    type: 'area',
    isStacked: true,
    curves: [
      curve('English', 'BLUE', 160),
      curve('Norwegian', 'RED', 90),
      curve('German', 'ORANGE', 40),
      curve('Polish', 'PURPLE', 15),
    ],
  },
  reactions: {
    type: 'bar',
    isStacked: true,
    canZoom: true,
    curves: [curve('Positive', 'GREEN', 50), curve('Other', 'GREY', 10)],
  },
  storyInteractions: {
    curves: [
      { name: 'Views', color: 'BLUE', valueOn: same(0) },
      { name: 'Shares', color: 'ORANGE', valueOn: same(0) },
    ],
  },
  storyReactions: { type: 'bar', isStacked: true, days: 1, curves: [curve('Positive', 'GREEN', 4)] },
  messages: {
    type: 'bar',
    isStacked: true,
    canZoom: true,
    curves: [curve('Text', 'BLUE', 120), curve('Media', 'GREEN', 40)],
  },
} satisfies Record<string, Plan>;

/**
 * `satisfies` checks the plans without widening their type, so this stays a union of the exact
 * names.
 */
export type GraphName = keyof typeof PLANS;

/** A graph that is made only when the client loads it. */
export function laterGraph(name: GraphName): Api.StatsGraphAsync {
  // The token carries no number of members, so `dailyGraph` will count with 0. Graphs with
  // `isTotal` need a direct call that passes the number.
  return new Api.StatsGraphAsync({ token: name });
}

/**
 * `today` is in seconds, but `x`, the label of the chosen day, is in milliseconds. With `x`, the
 * token must look like `zoom/growth/1200`, as `dailyGraph` writes it. Without `x`, it must be the
 * name of a plan. Other tokens give undefined.
 */
export function graphByToken(token: string, today: number, x?: number): Api.StatsGraph | undefined {
  if (x !== undefined) {
    const [kind, name, members] = token.split('/');
    return kind === 'zoom' ? hoursAround(name as GraphName, today, x, Number(members)) : undefined;
  }
  return token in PLANS ? dailyGraph(token as GraphName, today) : undefined;
}

/** Makes a graph with a value for each day. `now` is in seconds. */
export function dailyGraph(name: GraphName, now: number, members = 0): Api.StatsGraph {
  const plan: Plan = PLANS[name];
  const { days = STATISTICS_DAYS } = plan;
  // Shorter graphs end today as well: with 90 days the offset is 0, with 1 day it is 89, which
  // leaves just today. Labels are in milliseconds.
  const labels = Array.from(
    { length: days },
    (_, day) => (firstDayOf(now) + (STATISTICS_DAYS - days + day) * DAY) * 1000,
  );
  // Opens on the last 30 days, labels 60 to 89 of 90. The lower bound of 0 serves graphs that are
  // shorter than that.
  return graph(plan, {
    labels,
    values: ({ valueOn }) => labels.map((_, day) => (plan.isTotal ? Math.round(valueOn(day) * members) : valueOn(day))),
    range: [labels[Math.max(0, days - DAYS_IN_VIEW)], labels[days - 1]],
    tick: "statsFormat('day')",
    tooltip: "statsTooltipFormat('day')",
    zoomToken: plan.canZoom ? `zoom/${name}/${members}` : undefined,
  });
}

/** Compares the hours of a day by how much happens in them. */
export function topHoursGraph(): Api.StatsGraph {
  const curves = [curve('This week', 'BLUE', 60), curve('Last week', 'GREY', 52)];
  return graph(
    { curves },
    {
      labels: HOURS,
      // The shares of a day add up to 1 and so average 1/24. Multiplying by 24 makes the curve
      // vary around `valueOn(0)`.
      values: ({ valueOn }) => HOURS.map((hour) => Math.round(valueOn(0) * shareOf(hour) * 24)),
      range: [0, 23],
      tick: 'statsFormatDayHour',
      tooltip: 'statsFormatDayHourFull',
      hidesRange: true,
    },
  );
}

function hoursAround(name: GraphName, now: number, x: number, members: number): Api.StatsGraph {
  const plan: Plan = PLANS[name];
  const firstDay = firstDayOf(now);
  // Turns the label back into the number of a day, counted from the same first day as in
  // `dailyGraph`.
  const chosen = Math.round((x / 1000 - firstDay) / DAY);
  // Day 40 gives days 37 to 43. At the edges fewer remain: day 89 gives 86 to 89, and day 0 gives
  // 0 to 3.
  const days = Array.from({ length: 2 * NEIGHBOURS + 1 }, (_, i) => chosen - NEIGHBOURS + i).filter(
    (day) => day >= 0 && day < STATISTICS_DAYS,
  );
  return graph(plan, {
    labels: days.flatMap((day) => HOURS.map((hour) => (firstDay + day * DAY + hour * HOUR) * 1000)),
    // A total holds for the whole day, so each hour repeats it. Other values are spread over the
    // hours: 420 views give 35 at hour 11, whose share is 1/12.
    values: ({ valueOn }) =>
      days.flatMap((day) => HOURS.map((hour) => Math.round(valueOn(day) * (plan.isTotal ? members : shareOf(hour))))),
    range: [x, x + 23 * HOUR * 1000],
    tick: "statsFormat('hour')",
    tooltip: "statsTooltipFormat('hour')",
  });
}

/** The share of a day's value that belongs to this hour. It is lowest at night. */
function shareOf(hour: number): number {
  // Rises from 0 at hour 23 to 1/12 at hour 11. The cosines of 24 even steps cancel out, so the
  // shares add up to 1.
  return (1 - Math.cos((2 * Math.PI * (hour + 1)) / 24)) / 24;
}

function firstDayOf(now: number): number {
  // In UTC. Today is included, hence the 1: on day 100 since 1970 the first day is 11, and number
  // 89 is day 100 itself.
  return (Math.floor(now / DAY) - STATISTICS_DAYS + 1) * DAY;
}

/**
 * The part of a graph that depends on the view. `values` must return one number for each label, in
 * the same order.
 */
type Figures = {
  labels: number[];
  values(curve: Curve): number[];
  /** The first and last label in view when the graph opens. */
  range: [number, number];
  tick: string;
  tooltip: string;
  hidesRange?: boolean;
  zoomToken?: string;
};

function graph(
  { type = 'line', isStacked, hasSecondAxis, curves }: Plan,
  { labels, values, range, tick, tooltip, hidesRange, zoomToken }: Figures,
): Api.StatsGraph {
  // Keys such as `y0` and `y1` tie a curve's type, name and colour to its column, so both must
  // number the curves in the same order.
  const byKey = <Value>(value: (curve: Curve) => Value) =>
    Object.fromEntries(curves.map((one, i) => [`y${i}`, value(one)]));
  const data = {
    columns: [['x', ...labels], ...curves.map((one, i) => [`y${i}`, ...values(one)])],
    types: { x: 'x', ...byKey(() => type) },
    names: byKey(({ name }) => name),
    colors: byKey(({ color }) => color + COLORS[color]),
    subchart: { show: !hidesRange, defaultZoom: range },
    stacked: isStacked,
    y_scaled: hasSecondAxis,
    xTickFormatter: tick,
    xTooltipFormatter: tooltip,
  };
  // `JSON.stringify` leaves out undefined fields, so plans without `isStacked` or `hasSecondAxis`
  // send neither setting.
  return new Api.StatsGraph({ json: new Api.DataJSON({ data: JSON.stringify(data) }), zoomToken });
}
