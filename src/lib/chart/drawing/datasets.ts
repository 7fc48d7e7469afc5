import type { ChartData, ChartDataset } from '../model/chartData';
import type { ChartState, PiePointer } from '../model/chartState';
import type { ChartPoint } from '../model/points';
import type { Projection } from '../model/projection';
import { type Line, simplifyLine } from '../model/simplifyLine';
import { getCssColor } from './skins';

export type Drawing = {
  context: CanvasRenderingContext2D;
  data: ChartData;
  state: ChartState;
  points: ChartPoint[][];
  projection: Projection;
  /** For the dataset that has its own axis. */
  secondProjection?: Projection;
  lineWidth: number;
  /** In pixels. How far a simplified line may differ from its points. */
  tolerance: number;
};

type Position = Pick<ChartPoint, 'labelIndex' | 'stackValue'>;

const MANY_POINTS = 1000;
const PIE_RADIUS_SHARE = 0.45;
const FOCUSED_SECTOR_SHIFT = 10;
const MIN_SECTOR_WITH_TEXT = 0.02;
/** A sector at least this large has its text in the centre. */
const WHOLE_SECTOR = 0.99;
const MAX_TEXT_DISTANCE = 0.8;
/**
 * Browsers draw lines with many points much faster in short pieces. This cuts off the corners between them, which would
 * be visible in lines with fewer points.
 */
const DENSE_LINE_SEGMENTS = 100;
const SEGMENTS_AT_ONCE = 6;
/**
 * In pixels. Two bars that meet within a pixel both cover only a part of it, and without
 * an overlap the background would shine through.
 */
const BAR_OVERLAP = 1;

export function drawDatasets(drawing: Drawing, isPie = false) {
  const { context, data, state, points, lineWidth } = drawing;
  const count = points.reduce((sum, list) => sum + list.length, 0);
  const tolerance = count >= MANY_POINTS ? drawing.tolerance : 0;
  const opacities = data.datasets.map(({ key }) => state[`opacity#${key}`]);

  context.save();
  context.lineWidth = lineWidth;
  context.lineJoin = 'bevel';
  context.lineCap = 'butt';
  data.datasets.forEach((dataset, index) => {
    if (!opacities[index]) return;

    const opacity = getDatasetOpacity(data, opacities, index);
    const color = getCssColor(dataset.color, opacity);
    const projection = getProjection(drawing, dataset);
    context.strokeStyle = color;
    context.fillStyle = color;
    if (isPie) {
      drawSector(context, points[index][0], projection, state.focusOn as PiePointer | undefined);
    } else if (data.type === 'line') {
      strokeLine(context, widen(points[index]), projection, tolerance);
    } else if (data.type === 'step') {
      strokeLine(context, toSteps(points[index]), projection, tolerance);
    } else if (data.type === 'area') {
      const below = points[index].map(({ labelIndex, stackOffset }) => ({ labelIndex, stackValue: stackOffset }));
      fillArea(context, widen(below), widen(points.at(-1)!), projection, tolerance);
    } else {
      fillBars(context, points[index], projection, BAR_OVERLAP * opacity);
    }
  });
  context.restore();
}

export function getProjection({ projection, secondProjection }: Drawing, { hasOwnYAxis }: ChartDataset) {
  return hasOwnYAxis && secondProjection ? secondProjection : projection;
}

/**
 * Stacked datasets shrink when they are turned off, instead of fading. In percentage
 * charts, the others grow, so only the last one fades.
 */
function getDatasetOpacity({ isStacked, isPercentage }: ChartData, opacities: number[], index: number) {
  if (isPercentage) return Math.max(...opacities);
  return isStacked ? 1 : opacities[index];
}

/** A single point would have no width, so it gets the width of its label. */
function widen(points: Position[]) {
  return points.length === 1 ? toSteps(points) : points;
}

function toSteps(points: Position[]): Position[] {
  return points.flatMap(({ labelIndex, stackValue }) => [
    { labelIndex: labelIndex - 0.5, stackValue },
    { labelIndex: labelIndex + 0.5, stackValue },
  ]);
}

function strokeLine(context: CanvasRenderingContext2D, points: Position[], projection: Projection, tolerance: number) {
  const line = projectLine(points, projection, tolerance);
  const last = line.length / 2 - 1;
  const step = last > DENSE_LINE_SEGMENTS ? SEGMENTS_AT_ONCE : last;
  for (let start = 0; start < last; start += step) {
    context.beginPath();
    addToPath(context, line, start, Math.min(start + step, last));
    context.stroke();
  }
}

/**
 * Fills the area from the stack below up to the top of the whole chart. Areas drawn later cover their own part of it,
 * so no gaps can appear between them.
 */
function fillArea(
  context: CanvasRenderingContext2D,
  below: Position[],
  top: Position[],
  projection: Projection,
  tolerance: number,
) {
  context.beginPath();
  addToPath(context, projectLine(below, projection, tolerance));
  addToPath(context, projectLine(top.toReversed(), projection, tolerance));
  context.fill();
}

function addToPath(context: CanvasRenderingContext2D, line: Line, from = 0, to = line.length / 2 - 1) {
  for (let i = from; i <= to; i++) context.lineTo(line[i * 2], line[i * 2 + 1]);
}

function projectLine(points: Position[], projection: Projection, tolerance: number) {
  const line = new Float64Array(points.length * 2);
  points.forEach(({ labelIndex, stackValue }, i) => {
    line[i * 2] = projection.toX(labelIndex);
    line[i * 2 + 1] = projection.toY(stackValue);
  });
  return tolerance ? simplifyLine(line, tolerance) : line;
}

function fillBars(context: CanvasRenderingContext2D, points: ChartPoint[], projection: Projection, overlap: number) {
  const { yMin } = projection.getParams();
  for (const { labelIndex, stackOffset, stackValue } of points) {
    const [left, top] = projection.toPixels(labelIndex - 0.5, stackValue);
    const [right, bottom] = projection.toPixels(labelIndex + 0.5, Math.max(stackOffset, yMin));
    context.fillRect(left, top, right - left + overlap, bottom - top + overlap);
  }
}

function getPieRadius(projection: Projection) {
  return Math.min(...projection.getSize()) * PIE_RADIUS_SHARE;
}

export function isSectorFocused(
  { stackOffset, stackValue }: ChartPoint,
  projection: Projection,
  pointer: PiePointer | undefined,
) {
  return Boolean(
    pointer && pointer.distance <= getPieRadius(projection) && stackOffset <= pointer.turn && pointer.turn < stackValue,
  );
}

function drawSector(
  context: CanvasRenderingContext2D,
  point: ChartPoint,
  projection: Projection,
  pointer: PiePointer | undefined,
) {
  const { stackOffset, stackValue } = point;
  const share = stackValue - stackOffset;
  if (!share) return;

  const radius = getPieRadius(projection);
  const [start, middle, end] = [stackOffset, (stackOffset + stackValue) / 2, stackValue].map(
    (turn) => turn * 2 * Math.PI - Math.PI / 2,
  );
  const shift = isSectorFocused(point, projection, pointer) ? FOCUSED_SECTOR_SHIFT : 0;
  const [centerX, centerY] = projection.getCenter();
  const x = centerX + Math.cos(middle) * shift;
  const y = centerY + Math.sin(middle) * shift;
  context.beginPath();
  context.moveTo(x, y);
  context.arc(x, y, radius, start, end);
  context.fill();

  if (share < MIN_SECTOR_WITH_TEXT) return;
  const distance = share >= WHOLE_SECTOR ? 0 : Math.min(1 - Math.log(30 * share) / 5, MAX_TEXT_DISTANCE) * radius;
  context.font = `bold ${(radius + 200 * share) / 10}px Helvetica, Arial, sans-serif`;
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.fillStyle = 'white';
  context.fillText(`${Math.round(share * 100)}%`, x + Math.cos(middle) * distance, y + Math.sin(middle) * distance);
}

/** Dims all columns except that of the label. */
export function maskOthers({ context, projection }: Drawing, labelIndex: number) {
  const { availableWidth, availableHeight } = projection.getParams();
  const left = projection.toX(labelIndex - 0.5);
  const right = projection.toX(labelIndex + 0.5);
  context.save();
  context.fillStyle = getCssColor('mask');
  // Draws only over the chart, not over the transparent background.
  context.globalCompositeOperation = 'source-atop';
  context.fillRect(0, 0, left, availableHeight);
  context.fillRect(right, 0, availableWidth - right, availableHeight);
  context.restore();
}
