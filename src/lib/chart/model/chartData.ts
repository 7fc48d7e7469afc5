/*
 * Turns the figures handed to a chart into the model that its state, points and titles are
 * computed from. toChartData looks up a label format by name, gives each dataset a key, a checked
 * colour and its extremes over all labels, and settles how the values are stacked. findExtremes
 * measures whole datasets here and only the visible labels when the state is computed.
 * formatLabelTitle reads the finished model to name a single label.
 */
import { validateHexColor } from '../../../shared/colors';
import type { GraphDataset, GraphType } from '../../../shared/types';
import { formatDate, formatDay, formatTime } from './formats';
import type { ChartFigures } from './options';

export interface ChartDataset extends GraphDataset {
  key: string;
  color: `#${string}`;
  yMin: number;
  yMax: number;
  /** Whether the dataset belongs to the axis on the right. */
  hasOwnYAxis: boolean;
}

type XLabel = {
  value: number;
  text: string;
};

export type ChartData = {
  type: GraphType;
  xLabels: XLabel[];
  datasets: ChartDataset[];
  isStacked: boolean;
  isPercentage: boolean;
  hasSecondYAxis: boolean;
  hideCaption: boolean;
  tooltipFormatter: string;
};

const UNKNOWN_COLOR = '#3497ED';

/**
 * A name found here means that the labels are numbers to be formatted, so 13 becomes "13:00". With
 * any other name, toChartData keeps the label's index as its value and the label itself as its
 * text.
 */
const X_LABEL_FORMATS: Record<string, (label: number) => string> = {
  statsFormatDayHour: (label) => `${label}:00`,
  "statsFormat('day')": formatDay,
  "statsFormat('hour')": formatTime,
  "statsFormat('5min')": formatTime,
};

const TITLE_FORMATS: Record<string, (label: number) => string> = {
  statsFormatDayHourFull: (label) => `${label}:00`,
  "statsTooltipFormat('day')": formatDate,
  "statsTooltipFormat('hour')": formatTime,
  "statsTooltipFormat('5min')": formatTime,
};

export function toChartData(figures: ChartFigures): ChartData {
  const { type, labels, datasets, labelFormatter, hasSecondYAxis } = figures;
  const isPercentage = figures.isPercentage || type === 'pie';
  const format = X_LABEL_FORMATS[labelFormatter];
  return {
    type,
    xLabels: labels.map((label, index) =>
      format ? { value: label, text: format(label) } : { value: index, text: String(label) },
    ),
    datasets: datasets.map(({ name, color, values }, index) => ({
      key: `y${index}`,
      name,
      color: validateHexColor(color) ? color : UNKNOWN_COLOR,
      values: [...values],
      ...findExtremes([values]),
      hasOwnYAxis: hasSecondYAxis && index === datasets.length - 1,
    })),
    // Percentages and areas are always stacked.
    isStacked: figures.isStacked || isPercentage || type === 'area',
    isPercentage,
    hasSecondYAxis,
    hideCaption: figures.hideCaption,
    tooltipFormatter: figures.tooltipFormatter,
  };
}

/**
 * Both ends are inclusive, and `to` may lie beyond the list: [5, 1050, 20, 9000] from 0 to 2 gives
 * 5 and 1050. If nothing is in the range, the result is Infinity and -Infinity, which can't be
 * drawn.
 */
export function findExtremes(lists: readonly (readonly number[])[], from = 0, to = Number.POSITIVE_INFINITY) {
  let yMin = Number.POSITIVE_INFINITY;
  let yMax = Number.NEGATIVE_INFINITY;
  for (const values of lists) {
    for (let i = from; i <= to && i < values.length; i++) {
      if (values[i] < yMin) yMin = values[i];
      if (values[i] > yMax) yMax = values[i];
    }
  }
  return { yMin, yMax };
}

export function formatLabelTitle({ xLabels, tooltipFormatter }: ChartData, index: number) {
  const { value, text } = xLabels[index];
  // A tooltip format without an entry falls back to the text of the axis.
  return TITLE_FORMATS[tooltipFormatter]?.(value) ?? text;
}
