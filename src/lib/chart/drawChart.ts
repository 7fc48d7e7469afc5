/*
 * Builds a chart from its parts and connects them through one state manager. The minimap, the
 * toggles and the tooltip send changes of range, filter and focus to the state manager, which is
 * given `draw` to paint each state. `draw` turns the state into a projection and points, paints
 * the canvas, and then passes the result on to the minimap, tooltip and point reader. The current
 * data and width are shared variables: zooming replaces the data, and fitting replaces the width.
 */
import { THEME_CHANGE_EVENT } from '../../shared/constants';
import { addElement } from './controls/elements';
import { addHeader, getCaption } from './controls/header';
import { addMinimap } from './controls/minimap';
import { addPointReader } from './controls/pointReader';
import { addToggles } from './controls/toggles';
import { addTooltip } from './controls/tooltip';
import { makeZoom, shouldZoomToPie, type Zoom } from './controls/zoom';
import { drawXAxis, drawYAxis, GUTTER } from './drawing/axes';
import { addCanvas, clearCanvas, resizeCanvas } from './drawing/canvas';
import { type Drawing, drawDatasets, maskOthers } from './drawing/datasets';
import { applySkin } from './drawing/skins';
import { toChartData } from './model/chartData';
import { X_AXIS_HEIGHT } from './model/chartState';
import type { ChartOptions } from './model/options';
import { preparePoints } from './model/points';
import { getSpan, makeProjection } from './model/projection';
import { type DrawnState, makeStateManager } from './model/stateManager';

const PLOT_HEIGHT = 320;
const PLOT_TOP_PADDING = 15;
const LINE_WIDTH = 2;
const TOLERANCE = 1;
const DEFAULT_RANGE = { begin: 0.8, end: 1 };

export type Chart = ReturnType<typeof drawChart>;

/** Adds a chart to the container, with the same width. */
export function drawChart(container: HTMLElement, options: ChartOptions) {
  const { title, zoomOutLabel = 'Zoom out', startLabel = 'Start', endLabel = 'End' } = options;
  const { minimapRange = DEFAULT_RANGE } = options;
  let data = toChartData(options);
  // The header, tooltip and point reader need callbacks for zooming before the zoom can exist,
  // because it is made from those same parts. Until then, the callbacks do nothing.
  let zoom: Zoom | undefined;

  const element = addElement(container, 'div', 'container');
  element.role = 'figure';
  element.ariaLabel = title;
  element.tabIndex = -1;
  const isToPie = shouldZoomToPie(options);
  if (isToPie) element.classList.add(`${element.className}-type-pie`);

  let width = element.clientWidth;
  const size = { width, height: PLOT_HEIGHT };
  const header = addHeader(element, title, zoomOutLabel, () => zoom?.zoomOut());
  const plot = addElement(element, 'div', 'plot');
  const context = addCanvas(plot, width, PLOT_HEIGHT);
  // `draw` uses constants that are declared further down, so it must not run before all the
  // controls are added.
  const states = makeStateManager(data, size, draw);
  const tooltip = addTooltip(plot, {
    ...size,
    isZoomable: isToPie || Boolean(options.onZoom),
    onFocus(focusOn) {
      // Lines and areas look the same with or without a focus, so only bars, steps and pies get a
      // new state for it.
      if (data.type !== 'line' && data.type !== 'area') states.update({ focusOn });
    },
    onSelect: (labelIndex) => zoom?.zoomIn(labelIndex),
  });
  const pointReader = addPointReader(plot, {
    title,
    onPoint: tooltip.pointAt,
    onLeave: tooltip.hide,
    onSelect: (labelIndex) => zoom?.zoomIn(labelIndex),
  });
  const minimap = addMinimap(
    element,
    { beginLabel: `${title}, ${startLabel}`, endLabel: `${title}, ${endLabel}`, width: width - GUTTER * 2 },
    (range) => states.update({ range }),
  );
  const toggles = addToggles(element, data.datasets, (filter) => states.update({ filter }));

  function draw(state: DrawnState) {
    const isPie = data.type === 'pie';
    // The strip for the x axis is taken off the height here, so values are projected above it and
    // `drawXAxis` has the rest.
    const projection = makeProjection({
      ...getSpan(state, data.xLabels.length),
      totalXWidth: state.totalXWidth,
      yMin: state.yMinViewport,
      yMax: state.yMaxViewport,
      availableWidth: width,
      availableHeight: PLOT_HEIGHT - X_AXIS_HEIGHT,
      xPadding: GUTTER,
      yPadding: PLOT_TOP_PADDING,
    });
    const drawing: Drawing = {
      context,
      data,
      state,
      points: isPie
        ? preparePoints(data, state, state.firstVisibleIndex, state.lastVisibleIndex, 1, true)
        : preparePoints(data, state, state.labelFromIndex, state.labelToIndex, state.yMaxViewport),
      projection,
      secondProjection: data.hasSecondYAxis
        ? projection.copy({ yMin: state.yMinViewportSecond, yMax: state.yMaxViewportSecond })
        : undefined,
      lineWidth: LINE_WIDTH,
      tolerance: TOLERANCE,
    };

    if (!data.hideCaption) header.setCaption(getCaption(data, state.static, Boolean(zoom?.isZoomed())));
    clearCanvas(context);
    // The order matters. The mask tints only what is already painted, so the axes come after it
    // and stay undimmed, and the text of the y axis takes another colour where it lies on a
    // dataset.
    drawDatasets(drawing, isPie);
    if (!isPie) {
      // In a pie the focus is a pointer instead of a label index. The check of the type also lets
      // label 0 through.
      if (typeof state.focusOn === 'number' && data.type !== 'line') maskOthers(drawing, state.focusOn);
      drawYAxis(context, data, state, projection, drawing.secondProjection);
      drawXAxis(context, data, state, projection);
    }
    minimap.update(data, state);
    tooltip.update(drawing);
    pointReader.update(data, state.static);
  }

  const parts = {
    element,
    states,
    header,
    minimap,
    toggles,
    tooltip,
    getData: () => data,
    setData(newData: typeof data) {
      // Indexes in the state refer to labels of this data, so both have to be replaced together.
      data = newData;
      states.setData(newData);
      tooltip.setData(newData);
    },
  };
  zoom = makeZoom(options, parts);
  tooltip.setData(data);
  minimap.setRange(minimapRange);
  states.update({ range: minimapRange }, true);
  applySkin(element);
  element.addEventListener(THEME_CHANGE_EVENT, () => {
    applySkin(element);
    // Colours on the canvas are fixed once painted, so new style variables alone would not change
    // them.
    states.update();
  });

  return {
    element,
    /** Adjusts the chart to the new width of its container. The visible range stays the same. */
    fitWidth() {
      // The width comes first, since `draw` reads it. Resizing empties the canvas, and the state
      // manager is told last, when every part has its new size.
      width = element.clientWidth;
      resizeCanvas(context, width, PLOT_HEIGHT);
      tooltip.setWidth(width);
      minimap.setWidth(width - GUTTER * 2);
      states.setWidth(width);
    },
  };
}
