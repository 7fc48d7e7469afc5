/*
 * Maps label indexes and values to pixels and back. makeProjection works out a factor and an
 * offset for each axis once, and the functions that it returns share them. A projection is
 * therefore fixed, and copy builds a new one from the same parameters with some replaced. yMin and
 * yMax must differ, since the height is divided by their difference.
 */
import type { ChartRange } from './chartState';

export interface ProjectionParams extends ChartRange {
  totalXWidth: number;
  yMin: number;
  yMax: number;
  availableWidth: number;
  availableHeight: number;
  xPadding?: number;
  yPadding?: number;
}

export type Pixel = [x: number, y: number];
export type Projection = ReturnType<typeof makeProjection>;

/** Returns the part of the data that the plot shows. A single label is placed in the middle. */
export function getSpan({ begin, end }: ChartRange, labelCount: number): ChartRange {
  // The total width is 1 for a single label, so this span puts index 0 at half the width.
  return labelCount > 1 ? { begin, end } : { begin: -0.5, end: 0.5 };
}

/** Converts labels and values to pixels, and pixels back to labels. */
export function makeProjection(params: ProjectionParams) {
  const { begin, end, totalXWidth, yMin, yMax, availableWidth, availableHeight, xPadding = 0, yPadding = 0 } = params;
  // Only a true end of the data is padded; elsewhere the line runs to the edge of the plot.
  const paddingLeft = begin === 0 ? xPadding : 0;
  const width = availableWidth - paddingLeft - (end === 1 ? xPadding : 0);
  const height = availableHeight - yPadding;
  const xFactor = width / ((end - begin || 1) * totalXWidth);
  const xOffset = begin * totalXWidth * xFactor - paddingLeft;
  const yFactor = height / (yMax - yMin);
  const yOffset = yMin * yFactor;

  const toX = (labelIndex: number) => labelIndex * xFactor - xOffset;
  // Pixels count downwards, so yMin lies at the full height and yMax at yPadding.
  const toY = (value: number) => availableHeight - (value * yFactor - yOffset);

  return {
    toX,
    toY,
    toPixels: (labelIndex: number, value: number): Pixel => [toX(labelIndex), toY(value)],
    findClosestLabelIndex: (x: number) => Math.round((x + xOffset) / xFactor),
    getCenter: (): [x: number, y: number] => [availableWidth / 2, availableHeight - height / 2],
    getSize: (): [width: number, height: number] => [availableWidth, height],
    getParams: () => params,
    copy: (overrides: Partial<ProjectionParams>) => makeProjection({ ...params, ...overrides }),
  };
}
