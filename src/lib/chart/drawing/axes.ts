/*
 * Draws the labels below the plot and the lines with their values across it. Both functions take a
 * state that may be in the middle of a transition, and express progress as opacity: labels and
 * lines that are going away fade while others stay or appear. Values reach the canvas through the
 * projection, and a chart with two y axes uses a separate one for each.
 */
import type { ChartData } from '../model/chartData';
import { getYStep, X_AXIS_HEIGHT } from '../model/chartState';
import { formatShort } from '../model/formats';
import type { Projection } from '../model/projection';
import type { DrawnState } from '../model/stateManager';
import { AXIS_FONT } from './canvas';
import { getCssColor } from './skins';

export const GUTTER = 10;

const X_EDGE_FADE = 40;
const Y_TOP_FADE = 20;
const TEXT_ABOVE_LINE = 5;
const SECOND_AXIS_TICK = 10;
/**
 * When the values change a lot, the old scale has far more lines than this.
 * They would cover the plot, so they aren't drawn.
 */
const MAX_FADING_LINES = 20;
const SHARES = [0, 0.25, 0.5, 0.75, 1];

type TextColor = Parameters<typeof getCssColor>[0];

export function drawXAxis(
  context: CanvasRenderingContext2D,
  { xLabels }: ChartData,
  { xAxisScale, labelFromIndex, labelToIndex }: DrawnState,
  projection: Projection,
) {
  const { availableWidth, availableHeight } = projection.getParams();
  // Removes whatever the datasets painted below the plot, so that it does not lie under the
  // labels.
  context.clearRect(0, availableHeight + 1, availableWidth, X_AXIS_HEIGHT);

  // At a scale of 2.25 the spacing is 4, which selects labels 1, 5, 9 and so on. Labels 1 and 9
  // also fit the next spacing of 8 and stay opaque, while 5 is down to 0.75 and would be gone at
  // scale 3.
  const scale = Math.floor(xAxisScale);
  const spacing = 2 ** scale;
  context.font = AXIS_FONT;
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  for (let i = labelFromIndex; i <= labelToIndex; i++) {
    // Counting starts at label 1, so label 0 appears only when the spacing is 1.
    if ((i - 1) % spacing) continue;

    const x = projection.toX(i);
    // Labels fade near both sides instead of being cut off: at x = 10, the edge is 20 and the
    // opacity at most 20 / 40 = 0.5.
    const edge = Math.min(x + GUTTER, availableWidth - x);
    const opacity = Math.min((i - 1) % (spacing * 2) ? 1 - (xAxisScale - scale) : 1, edge / X_EDGE_FADE);
    if (opacity <= 0) continue;

    context.fillStyle = getCssColor('x-axis-text', opacity);
    context.fillText(xLabels[i].text, x, availableHeight + X_AXIS_HEIGHT / 2);
  }
}

export function drawYAxis(
  context: CanvasRenderingContext2D,
  data: ChartData,
  state: DrawnState,
  projection: Projection,
  secondProjection?: Projection,
) {
  if (data.isPercentage) {
    const { yMin, yMax } = projection.getParams();
    for (const share of SHARES) {
      drawLine(context, projection, yMin + share * (yMax - yMin), `${share * 100}%`, 'y-axis-text', 1);
    }
    return;
  }

  if (!secondProjection) {
    drawGrids(context, state, '', projection, 'y-axis-text', 1);
    return;
  }

  // Each axis has the colour and opacity of its dataset, so it disappears together with it.
  const [first] = data.datasets;
  const last = data.datasets.at(-1)!;
  drawGrids(context, state, '', projection, first.color, state[`opacity#${first.key}`]);
  drawGrids(context, state, 'Second', secondProjection, last.color, state[`opacity#${last.key}`]);
}

/** While the steps change, the old lines fade out and the new ones in. */
function drawGrids(
  context: CanvasRenderingContext2D,
  state: DrawnState,
  axis: '' | 'Second',
  projection: Projection,
  color: TextColor,
  opacity: number,
) {
  const drawGrid = (scale: number, yMin: number, yMax: number, gridOpacity: number) => {
    const step = getYStep(Math.round(scale));
    // An opacity below the full one marks a grid in transition, and only such a grid may be left
    // out for having too many lines.
    if (!gridOpacity || (gridOpacity < opacity && (yMax - yMin) / step > MAX_FADING_LINES)) return;
    // Starts at the first multiple of the step inside the range: with a minimum of 130 and a step
    // of 50, at 150.
    for (let value = Math.ceil(yMin / step) * step; value <= yMax; value += step) {
      drawLine(context, projection, value, formatShort(value), color, gridOpacity, axis === 'Second');
    }
  };

  // Without a transition the progress is 1, so the old grid below gets opacity 0 and draws
  // nothing.
  const progress = state[`yAxisScale${axis}Progress`] ?? 1;
  const yMin = state.static[`yMinViewport${axis}`];
  const yMax = state.static[`yMaxViewport${axis}`];
  drawGrid(state.static[`yAxisScale${axis}`], yMin, yMax, opacity * progress);
  drawGrid(
    state[`yAxisScale${axis}From`] ?? 0,
    state[`yMinViewport${axis}From`] ?? yMin,
    state[`yMaxViewport${axis}From`] ?? yMax,
    opacity * (1 - progress),
  );
}

function drawLine(
  context: CanvasRenderingContext2D,
  projection: Projection,
  value: number,
  text: string,
  color: TextColor,
  opacity: number,
  isOnRight = false,
) {
  const { availableWidth } = projection.getParams();
  const y = projection.toY(value);
  // Text close to the top fades out, though its line does not: at y = 20 the opacity is at most
  // 0.5, and from y = 10 upwards there is no text.
  const textOpacity = Math.min(opacity, (y - GUTTER) / Y_TOP_FADE);
  if (textOpacity > 0) {
    context.font = AXIS_FONT;
    context.textAlign = isOnRight ? 'right' : 'left';
    context.textBaseline = 'alphabetic';
    // On bars and areas, the text needs another colour than on the background.
    const colorOnDatasets = color === 'y-axis-text' ? 'y-axis-text-on-datasets' : color;
    // The first pass colours only pixels that are already painted, and the second fills in behind
    // them, so one text can have two colours.
    for (const [operation, name] of [
      ['source-atop', colorOnDatasets],
      ['destination-over', color],
    ] as const) {
      context.globalCompositeOperation = operation;
      context.fillStyle = getCssColor(name, textOpacity);
      context.fillText(text, isOnRight ? availableWidth - GUTTER : GUTTER, y - TEXT_ABOVE_LINE);
    }
    context.globalCompositeOperation = 'source-over';
  }

  context.beginPath();
  context.lineWidth = 1;
  context.strokeStyle = isOnRight ? getCssColor(color, opacity) : getCssColor('grid-lines', opacity);
  // The second axis has just a short tick at the right edge, so its lines don't cross those of the
  // first.
  context.moveTo(isOnRight ? availableWidth - SECOND_AXIS_TICK : GUTTER, y);
  context.lineTo(isOnRight ? availableWidth : availableWidth - GUTTER, y);
  context.stroke();
}
