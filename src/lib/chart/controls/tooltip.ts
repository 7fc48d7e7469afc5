/*
 * Follows the pointer over the plot and shows the values there in a balloon, with marks on a
 * canvas of its own. Pointer events and `pointAt` only store a position and request a frame;
 * `show` then finds the place in the latest drawing, reports the focus, and fills and moves the
 * balloon. `update` hands over each new drawing and shows it at once if there is a pointer, so the
 * values stay right while the chart changes under a resting pointer. During a zoom, moves and
 * clicks are ignored.
 */
import { throttle } from '../../../shared/schedulers';
import { addCanvas, clearCanvas, resizeCanvas } from '../drawing/canvas';
import { type Drawing, getProjection, isSectorFocused } from '../drawing/datasets';
import { getCssColor } from '../drawing/skins';
import { formatLabelTitle } from '../model/chartData';
import { type ChartState, type PiePointer, X_AXIS_HEIGHT } from '../model/chartState';
import { addElement, setText, toggleState } from './elements';
import { addLegend } from './legend';
import './tooltip.scss';

const TITLE_UPDATE_MS = 100;
const POINTER_DISTANCE = 20;
const CIRCLE_RADIUS = 4;
const LINE_WIDTH = 2;

type Pointer = {
  x: number;
  y: number;
};

/**
 * Where the pointer is in terms of the chart. For a pie there is no `labelIndex`, and `focus`
 * holds an angle and a distance instead.
 */
type Place = {
  focus: ChartState['focusOn'];
  labelIndex?: number;
  isInLeftHalf: boolean;
};

type Options = {
  width: number;
  height: number;
  isZoomable: boolean;
  onFocus: (focus: ChartState['focusOn']) => void;
  onSelect: (labelIndex: number) => void;
};

export type Tooltip = ReturnType<typeof addTooltip>;

/** Shows the values under the pointer. */
export function addTooltip(plot: HTMLElement, { height, isZoomable, onFocus, onSelect, ...options }: Options) {
  const overlay = addElement(plot, 'div', 'tooltip');
  const context = addCanvas(overlay, options.width, height);
  const balloon = addElement(overlay, 'div', 'tooltip-balloon');
  const title = addElement(balloon, 'div', 'tooltip-title');
  const legend = addLegend(balloon);
  addElement(balloon, 'div', 'tooltip-spinner');
  overlay.ariaHidden = 'true';
  toggleState(balloon, 'inactive', !isZoomable);

  const setTitle = throttle((text: string) => setText(title, text), TITLE_UPDATE_MS);
  let { width } = options;
  let drawing: Drawing | undefined;
  let pointer: Pointer | undefined;
  let reportedFocus: ChartState['focusOn'];
  let isZooming = false;
  let isTouch = false;
  let isFrameRequested = false;
  // The plot's position on the page, kept between moves to avoid measuring the layout each time.
  let plotPlace: DOMRect | undefined;

  for (const type of ['pointerenter', 'pointerdown', 'wheel']) {
    // These events may mean that the page has scrolled, so the next move measures again. The
    // listener is added before `follow`, so a press drops the old position before `follow` needs
    // it.
    plot.addEventListener(type, forgetPlace, { passive: true });
  }
  plot.addEventListener('pointerdown', follow);
  plot.addEventListener('pointermove', follow);
  plot.addEventListener('pointerleave', ({ pointerType }) => {
    // Lifting the finger also fires this event, but the user may still be reading.
    if (pointerType !== 'touch') hide();
  });
  plot.addEventListener('click', ({ target }) => {
    if (!isZoomable || isZooming || !drawing || !pointer) return;
    // The first tap on the plot only shows the values. A tap on the balloon opens the details.
    if (isTouch && !balloon.contains(target as Node)) return;
    const labelIndex = findPlace(drawing, pointer)?.labelIndex;
    if (labelIndex !== undefined) onSelect(labelIndex);
  });

  function forgetPlace() {
    plotPlace = undefined;
  }

  function follow({ clientX, clientY, pointerType, target }: PointerEvent) {
    // On the balloon the pointer stays where it was, or the balloon would move away from the
    // finger that taps it.
    if (isZooming || balloon.contains(target as Node)) return;

    plotPlace ??= plot.getBoundingClientRect();
    if (!pointer) document.addEventListener('pointerdown', hideFromOutside);
    pointer = { x: clientX - plotPlace.left, y: clientY - plotPlace.top };
    isTouch = pointerType === 'touch';
    // A finger has to be able to tap the balloon, while a mouse should reach the plot through it.
    balloon.style.pointerEvents = isTouch ? 'auto' : 'none';
    scheduleFrame();
  }

  function hideFromOutside({ target }: PointerEvent) {
    if (!plot.contains(target as Node)) hide();
  }

  function hide() {
    document.removeEventListener('pointerdown', hideFromOutside);
    // The frame that follows finds no place, so it clears the marks, hides the balloon and reports
    // that the focus is gone.
    pointer = undefined;
    scheduleFrame();
  }

  function scheduleFrame() {
    if (isFrameRequested) return;
    isFrameRequested = true;
    requestAnimationFrame(() => {
      isFrameRequested = false;
      show();
    });
  }

  function show() {
    if (!drawing) return;

    const place = pointer && findPlace(drawing, pointer);
    // Comes before the check for a place, so old marks also vanish when the pointer leaves.
    clearCanvas(context);
    toggleState(overlay, 'shown', Boolean(place));
    reportFocus(place?.focus);
    if (!place) return;

    if (place.labelIndex !== undefined) {
      setTitle(formatLabelTitle(drawing.data, place.labelIndex));
      if (drawing.data.type === 'line' || drawing.data.type === 'area') drawLabel(drawing, place.labelIndex);
    }
    toggleState(title, 'hidden', place.labelIndex === undefined);
    // Has to come before `moveBalloon`, which measures the balloon with its new content.
    legend.show(drawing.data, findFigures(drawing, place));
    moveBalloon(place);
  }

  function reportFocus(focus: ChartState['focusOn']) {
    if (isSameFocus(focus, reportedFocus)) return;
    // Stored before the call, so that a listener that leads back into `show` does not cause a
    // second report.
    reportedFocus = focus;
    onFocus(focus);
  }

  function drawLabel(chart: Drawing, labelIndex: number) {
    const { data, state, points, projection } = chart;
    const x = projection.toX(labelIndex);
    context.lineWidth = 1;
    context.strokeStyle = getCssColor('grid-lines');
    context.beginPath();
    context.moveTo(x, 0);
    context.lineTo(x, height - X_AXIS_HEIGHT);
    context.stroke();
    // An area chart gets the vertical line alone; the circles are for lines.
    if (data.type !== 'line') return;

    context.lineWidth = LINE_WIDTH;
    context.fillStyle = getCssColor('background');
    data.datasets.forEach((dataset, index) => {
      if (!state.filter[dataset.key]) return;
      // The points start at `labelFromIndex`: if that is 10, label 12 is at index 2.
      const { stackValue } = points[index][labelIndex - state.labelFromIndex];
      const y = getProjection(chart, dataset).toY(stackValue);
      context.strokeStyle = dataset.color;
      context.beginPath();
      context.arc(x, y, CIRCLE_RADIUS, 0, 2 * Math.PI);
      context.fill();
      context.stroke();
    });
  }

  function moveBalloon({ labelIndex, isInLeftHalf }: Place) {
    const { x, y } = pointer!;
    const { offsetWidth, offsetHeight } = balloon;
    // The balloon opens towards the middle. At x = 300 in the right half, a balloon 100 wide
    // starts at 300 - 20 - 100 = 180.
    const left = isInLeftHalf ? x + POINTER_DISTANCE : x - POINTER_DISTANCE - offsetWidth;
    // With labels the balloon stays at the top; on a pie it follows the pointer down, as far as
    // its height allows.
    const top = labelIndex === undefined ? Math.max(0, Math.min(y, height - offsetHeight)) : 0;
    balloon.style.transform = `translate(${Math.max(0, Math.min(left, width - offsetWidth))}px, ${top}px)`;
  }

  return {
    setData: legend.setData,
    setWidth(newWidth: number) {
      width = newWidth;
      resizeCanvas(context, width, height);
      // The stored position belongs to the old width and would now point at another label.
      hide();
    },
    update(newDrawing: Drawing) {
      drawing = newDrawing;
      if (pointer) show();
    },
    /** Shows the values of a label, as if the pointer were there. */
    pointAt(labelIndex: number) {
      if (!drawing || isZooming) return;
      // The label has to be inside the drawn range, or `findPlace` returns nothing. Only x matters
      // here, as y is not used for labels.
      pointer = { x: drawing.projection.toX(labelIndex), y: 0 };
      scheduleFrame();
    },
    toggleIsLoading(isLoading: boolean) {
      toggleState(balloon, 'loading', isLoading);
    },
    toggleIsZooming(value: boolean) {
      isZooming = value;
    },
    toggleIsZoomed(isZoomed: boolean) {
      toggleState(balloon, 'inactive', isZoomed);
    },
    hide,
  };
}

function findPlace({ data, state, projection }: Drawing, pointer: Pointer): Place | undefined {
  if (data.type === 'pie') {
    const [centerX, centerY] = projection.getCenter();
    const [x, y] = [pointer.x - centerX, pointer.y - centerY];
    // `atan2` starts at the right, and y grows downwards, so angles run clockwise. Adding 1.25
    // turns the start to the top: up gives 0, right 0.25, down 0.5 and left 0.75.
    const turn = (Math.atan2(y, x) / (2 * Math.PI) + 1.25) % 1;
    return { focus: { turn, distance: Math.hypot(x, y) }, isInLeftHalf: turn > 0.5 };
  }

  const labelIndex = projection.findClosestLabelIndex(pointer.x);
  if (labelIndex < state.labelFromIndex || labelIndex > state.labelToIndex) return undefined;
  const middle = (state.firstVisibleIndex + state.lastVisibleIndex) / 2;
  // With labels 0 to 4 visible the middle is 2, and label 2 itself counts as the right half.
  return { focus: labelIndex, labelIndex, isInLeftHalf: labelIndex < middle };
}

function findFigures({ data, state, points, projection }: Drawing, { focus, labelIndex }: Place) {
  const figures = new Map<string, number>();
  data.datasets.forEach(({ key }, index) => {
    // For a pie, the first point of a dataset stands for its whole sector.
    const point = points[index][labelIndex === undefined ? 0 : labelIndex - state.labelFromIndex];
    const isPointedAt = labelIndex !== undefined || isSectorFocused(point, projection, focus as PiePointer);
    // Datasets that are off or not pointed at get no entry, and the legend hides their rows.
    if (state.filter[key] && isPointedAt) figures.set(key, point.value);
  });
  return figures;
}

function isSameFocus(one: ChartState['focusOn'], other: ChartState['focusOn']) {
  // `findPlace` makes a new object for each look at a pie, so the contents are compared instead of
  // the identity.
  if (typeof one !== 'object' || typeof other !== 'object') return one === other;
  return one.turn === other.turn && one.distance === other.distance;
}
