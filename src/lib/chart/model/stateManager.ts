/*
 * Computes the state of a chart and eases the drawn values from one state to the next. `update`
 * stores the new state at once, notes an animation for animated fields whose target has changed,
 * and asks for a frame. That frame lays the eased values over the state, hands the result to
 * `draw` and asks for another as long as animations remain. On a page with too few frames, the
 * animations are dropped and new states are drawn directly.
 */
import type { ChartData } from './chartData';
import {
  type ChartChange,
  type ChartSize,
  type ChartState,
  computeState,
  type OpacityField,
  showAll,
} from './chartState';

type AnimatedField =
  | OpacityField
  | 'begin'
  | 'end'
  | 'labelFromIndex'
  | 'labelToIndex'
  | 'xAxisScale'
  | 'yAxisScale'
  | 'yAxisScaleSecond'
  | 'yMinViewport'
  | 'yMaxViewport'
  | 'yMinMinimap'
  | 'yMaxMinimap'
  | 'yMinViewportSecond'
  | 'yMaxViewportSecond'
  | 'yMinMinimapSecond'
  | 'yMaxMinimapSecond';

/**
 * The state in the current frame. For each animated field, it also has the
 * start, the end and the progress of the animation.
 */
export type DrawnState = ChartState & { static: ChartState } & {
  [key in `${AnimatedField}${'From' | 'To' | 'Progress'}`]?: number;
};

type Motion = {
  duration: number;
  /** For fields that follow the pointer. A new animation begins at the end of the last one. */
  isFast?: boolean;
  round?: (value: number) => number;
};

interface Animation extends Motion {
  from: number;
  to: number;
  startedAt: number;
}

type Clock = {
  now: () => number;
  requestFrame: (callback: () => void) => void;
};

/**
 * Above 1, so that motions start fast and slow down: after half of the duration, the progress is 1
 * - 0.5 ** 1.675, about 0.69.
 */
const EASE_POWER = 1.675;
const FRAME_COUNT_MS = 200;
/**
 * Fewer than 4 frames in 200 ms, which is under 20 a second, count as too slow.
 */
const MIN_FRAMES = 4;
const REST_OF_SLOW_MS = 5000;

const Y_MOTION: Motion = { duration: 300 };
const MOTIONS: Partial<Record<AnimatedField, Motion>> = {
  begin: { duration: 200, isFast: true },
  end: { duration: 200, isFast: true },
  labelFromIndex: { duration: 200, isFast: true, round: Math.floor },
  labelToIndex: { duration: 200, isFast: true, round: Math.ceil },
  xAxisScale: { duration: 400 },
  yAxisScale: Y_MOTION,
  yAxisScaleSecond: Y_MOTION,
  yMinViewport: Y_MOTION,
  yMaxViewport: Y_MOTION,
  yMinMinimap: Y_MOTION,
  yMaxMinimap: Y_MOTION,
  yMinViewportSecond: Y_MOTION,
  yMaxViewportSecond: Y_MOTION,
  yMinMinimapSecond: Y_MOTION,
  yMaxMinimapSecond: Y_MOTION,
};
const MOVED_FIELDS = Object.keys(MOTIONS) as AnimatedField[];

const pageClock: Clock = {
  now: () => performance.now(),
  requestFrame: (callback) => requestAnimationFrame(callback),
};

export type StateManager = ReturnType<typeof makeStateManager>;

/** Holds the state of a chart and draws it once a frame while anything in it is animated. */
export function makeStateManager(
  initialData: ChartData,
  initialSize: ChartSize,
  draw: (state: DrawnState) => void,
  { now, requestFrame }: Clock = pageClock,
) {
  const animations = new Map<AnimatedField, Animation>();
  let data = initialData;
  let size = initialSize;
  let state = computeState(data, { range: { begin: 0, end: 1 }, filter: showAll(data) }, size);
  let isFrameRequested = false;
  let slowSince: number | undefined;
  let countedSince = 0;
  let frameCount = 0;

  function update(change: ChartChange = {}, isWithoutAnimation = false) {
    const previous = state;
    state = computeState(data, change, size, previous);

    if (isWithoutAnimation) {
      animations.clear();
    } else {
      // An ongoing count isn't reset by further updates. `startBatch` must come first, since it
      // may end the rest of a slow page and so allow this update to be animated.
      if (!animations.size) startBatch();
      if (slowSince === undefined) animateFrom(previous);
    }
    scheduleFrame();
  }

  function startBatch() {
    countedSince = now();
    frameCount = 0;
    if (slowSince !== undefined && now() - slowSince > REST_OF_SLOW_MS) slowSince = undefined;
  }

  function animateFrom(previous: ChartState) {
    const fields = MOVED_FIELDS.concat(data.datasets.map(({ key }) => `opacity#${key}` as const));
    for (const field of fields) {
      const motion = MOTIONS[field] ?? Y_MOTION;
      const running = animations.get(field);
      // A field that the previous state lacks starts at 0.
      const before = previous[field] ?? 0;
      // With an unchanged target, a running animation keeps its start time. Otherwise frequent
      // updates would restart it again and again.
      if (state[field] === (running?.to ?? before)) continue;

      // A slow motion goes on from where it is, without a jump: halfway in time from 0 to 100, the
      // new one starts at about 69.
      const from = running && !motion.isFast ? getValue(running, now()) : before;
      animations.set(field, { ...motion, from, to: state[field], startedAt: now() });
    }
  }

  function scheduleFrame() {
    if (isFrameRequested) return;
    isFrameRequested = true;
    requestFrame(() => {
      isFrameRequested = false;
      // Must come before `readState`: if it drops the animations, this frame already shows the
      // final state.
      if (animations.size) countFrame();
      draw(readState());
      if (animations.size) scheduleFrame();
    });
  }

  /** Counts the frames. If the page is too slow for animations, they are skipped. */
  function countFrame() {
    frameCount++;
    if (now() - countedSince < FRAME_COUNT_MS) return;

    if (frameCount < MIN_FRAMES) {
      slowSince = now();
      animations.clear();
    }
    countedSince = now();
    frameCount = 0;
  }

  function readState(): DrawnState {
    const drawn: DrawnState = { ...state, static: state };
    for (const [field, animation] of animations) {
      const progress = getProgress(animation, now());
      drawn[field] = getValue(animation, now());
      drawn[`${field}From`] = animation.from;
      drawn[`${field}To`] = animation.to;
      drawn[`${field}Progress`] = progress;
      // Deleted only after its values are written, so the last frame still gets a progress of 1.
      if (progress === 1) animations.delete(field);
    }
    return drawn;
  }

  return {
    update,
    // False while the page counts as slow. It doesn't tell whether anything is moving now.
    hasAnimations: () => slowSince === undefined,
    getState: () => state,
    // Takes effect with the next `update`, which computes the state from it.
    setData(newData: ChartData) {
      data = newData;
    },
    setWidth(width: number) {
      size = { ...size, width };
      update({}, true);
    },
  };
}

function getProgress({ startedAt, duration }: Animation, time: number) {
  const elapsed = Math.min(1, (time - startedAt) / duration);
  return 1 - (1 - elapsed) ** EASE_POWER;
}

function getValue(animation: Animation, time: number) {
  const value = animation.from + (animation.to - animation.from) * getProgress(animation, time);
  return animation.round ? animation.round(value) : value;
}
