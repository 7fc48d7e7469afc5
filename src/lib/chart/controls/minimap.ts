/*
 * Keeps the visible range as two fractions of the data's width, from 0 to 1, and lets users change
 * it by dragging the window or its handles, or with keys. These inputs all pass through `move`,
 * which snaps the range, stores it and reports it to `onChange`. `setRange` stores a range from
 * outside without reporting it, so the two sides do not call each other in circles. `update`
 * redraws the small chart, but only when its labels or the values in `drawnInputs` have changed.
 */
import { clampValue } from '../../../shared/numbers';
import { addCanvas, clearCanvas, resizeCanvas } from '../drawing/canvas';
import { drawDatasets } from '../drawing/datasets';
import type { ChartData } from '../model/chartData';
import type { ChartRange } from '../model/chartState';
import { preparePoints } from '../model/points';
import { getSpan, makeProjection } from '../model/projection';
import type { DrawnState } from '../model/stateManager';
import { addElement, followDrags, KEY_STEPS, toggleState } from './elements';
import './minimap.scss';

const HEIGHT = 40;
const Y_PADDING = 1;
const LINE_WIDTH = 1;
const TOLERANCE = 0.5;
const HANDLE_WIDTH = 8;
/** With fewer datasets, every frame of their animation is drawn. */
const MANY_DATASETS = 4;
const EVERYTHING: ChartRange = { begin: 0, end: 1 };

export type Minimap = ReturnType<typeof addMinimap>;

/** Draws the whole chart in small, with a window over the part that the plot shows. */
export function addMinimap(
  parent: HTMLElement,
  { beginLabel, endLabel, width: initialWidth }: { beginLabel: string; endLabel: string; width: number },
  onChange: (range: ChartRange) => void,
) {
  const element = addElement(parent, 'div', 'minimap');
  const context = addCanvas(element, initialWidth, HEIGHT);
  const ruler = addElement(element, 'div', 'minimap-ruler');
  const before = addElement(ruler, 'div', 'minimap-mask');
  const slider = addElement(ruler, 'div', 'minimap-slider');
  const after = addElement(ruler, 'div', 'minimap-mask');
  const beginHandle = addElement(slider, 'div', 'minimap-slider-handle');
  const inner = addElement(slider, 'div', 'minimap-slider-inner');
  const endHandle = addElement(slider, 'div', 'minimap-slider-handle');

  let width = initialWidth;
  let range = EVERYTHING;
  // Width of one step while the window moves in steps, or undefined while it moves freely.
  let delta: number | undefined;
  let labels: ChartData['xLabels'] = [];
  // What the canvas shows now, as a string to compare. Emptying it forces the next `update` to
  // draw.
  let drawnInputs = '';
  let isFrameRequested = false;

  followDrags(inner, 'grabbing', () => {
    // Taken once per press, because the distance counts from the press and not from the previous
    // move.
    const { begin, end } = range;
    return (distance) => {
      // Both ends move by the same rounded distance. Rounded separately, they could end up in the same place.
      const shift = clampValue(snap(distance / width), -begin, 1 - end);
      // Adding the shift could miss 1 by a rounding error, so the right edge is set exactly. From
      // 0.2–0.5, a long drag to the right ends at 0.7–1.
      move({ begin: begin + shift, end: shift === 1 - end ? 1 : end + shift });
    };
  });
  followDrags(beginHandle, 'ew-resize', () => {
    const { begin } = range;
    return (distance) => moveBegin(begin + distance / width);
  });
  followDrags(endHandle, 'ew-resize', () => {
    const { end } = range;
    return (distance) => moveEnd(end + distance / width);
  });
  followKeys(beginHandle, beginLabel, 'begin', moveBegin);
  followKeys(endHandle, endLabel, 'end', moveEnd);

  function followKeys(handle: HTMLElement, label: string, side: keyof ChartRange, moveSide: (place: number) => void) {
    handle.tabIndex = 0;
    handle.role = 'slider';
    handle.ariaLabel = label;
    handle.ariaValueMin = '0';
    handle.addEventListener('keydown', (event) => {
      const step = KEY_STEPS[event.key];
      // Other keys, such as Tab, keep their normal effect.
      if (!step) return;

      event.preventDefault();
      // One press moves by a step or by one label: 1/19 with 20 labels. A single label would
      // divide by 0, so 1 is used. Home and End give infinite places, which `moveSide` limits.
      moveSide(range[side] + step * (delta ?? 1 / (labels.length - 1 || 1)));
    });
  }

  // The window stays at least one step wide or, when it moves freely, as wide as both handles: 16
  // of 400 pixels is 0.04.
  const getMinRange = () => delta ?? (HANDLE_WIDTH * 2) / width;

  function moveBegin(place: number) {
    // Limits the place so that the beginning neither leaves the data nor passes the end. The end
    // itself stays where it is.
    const { end } = range;
    move({ begin: Math.max(0, Math.min(place, end - getMinRange())), end });
  }

  function moveEnd(place: number) {
    const { begin } = range;
    move({ begin, end: Math.min(1, Math.max(place, begin + getMinRange())) });
  }

  /**
   * Rounds a place to the steps in which the window moves while the details of a
   * label are shown. The last step ends with the data.
   */
  function snap(place: number) {
    if (!delta) return place;
    // With a delta of 1/7 the count is 7, so a place of 0.3 becomes 2/7. Dividing by a whole count
    // makes the last step exactly 1.
    const count = Math.round(1 / delta);
    return Math.round(place * count) / count;
  }

  function move(place: ChartRange) {
    const newRange = { begin: snap(place.begin), end: snap(place.end) };
    // While snapping, many pointer moves end on the same step and need no report.
    if (newRange.begin === range.begin && newRange.end === range.end) return;
    setRange(newRange, delta);
    onChange(newRange);
  }

  function setRange(newRange: ChartRange, newDelta?: number) {
    range = newRange;
    delta = newDelta;
    // Several changes within a frame lead to one update of the page, which reads the latest range.
    if (isFrameRequested) return;
    isFrameRequested = true;
    requestAnimationFrame(() => {
      isFrameRequested = false;
      showRange();
    });
  }

  function showRange() {
    const { begin, end } = range;
    // The three widths add up to 100%, so the slider lies between the two masks.
    before.style.width = `${begin * 100}%`;
    slider.style.width = `${(end - begin) * 100}%`;
    after.style.width = `${(1 - end) * 100}%`;

    for (const [handle, place] of [[beginHandle, begin] as const, [endHandle, end] as const]) {
      // Turns a fraction into the nearest label: 0.5 of five labels is index 2.
      const index = Math.round(place * (labels.length - 1));
      handle.ariaValueMax = String(labels.length - 1);
      handle.ariaValueNow = String(index);
      handle.ariaValueText = labels[index]?.text ?? '';
    }
  }

  return {
    /** Moves the window without calling `onChange`. From then on it moves in steps of `newDelta`. */
    setRange,
    toggle(isShown: boolean) {
      toggleState(element, 'hidden', !isShown);
      // Hiding alone is a matter of style; `inert` also takes the handles out of the Tab order.
      element.inert = !isShown;
    },
    setWidth(newWidth: number) {
      width = newWidth;
      resizeCanvas(context, width, HEIGHT);
      drawnInputs = '';
    },
    update(data: ChartData, drawnState: DrawnState) {
      // From four datasets on, the static state is used, which spares a redraw for each frame of
      // an animation.
      const state = data.datasets.length < MANY_DATASETS ? drawnState : drawnState.static;
      // Compared by identity, so new data has to bring a new array of labels. The texts of the
      // handles depend on it and are renewed at once.
      if (labels !== data.xLabels) {
        labels = data.xLabels;
        drawnInputs = '';
        showRange();
      }
      // A redraw depends on these values alone. Anything else that should show up here while the
      // labels stay the same has to be added.
      const inputs = [state.yMaxMinimap, ...data.datasets.map(({ key }) => state[`opacity#${key}`])].join();
      if (inputs === drawnInputs) return;
      drawnInputs = inputs;

      const params = {
        ...getSpan(EVERYTHING, labels.length),
        totalXWidth: state.totalXWidth,
        yMin: state.yMinMinimap,
        yMax: state.yMaxMinimap,
        availableWidth: width,
        availableHeight: HEIGHT,
        yPadding: Y_PADDING,
      };
      const projection = makeProjection(params);
      clearCanvas(context);
      drawDatasets({
        context,
        data,
        state,
        points: preparePoints(data, state, 0, labels.length - 1, state.yMaxMinimap),
        projection,
        secondProjection: data.hasSecondYAxis
          ? projection.copy({ yMin: state.yMinMinimapSecond, yMax: state.yMaxMinimapSecond })
          : undefined,
        lineWidth: LINE_WIDTH,
        tolerance: TOLERANCE,
      });
    },
  };
}
