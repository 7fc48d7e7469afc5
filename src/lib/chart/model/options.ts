import type { GraphRecord } from '../../../shared/types';

/** The data of a chart, without the fields that the chart doesn't use. */
export type ChartFigures = Omit<GraphRecord, 'zoomToken' | 'labelFromIndex' | 'labelToIndex'>;

export interface ChartOptions extends ChartFigures {
  title: string;
  /** Loads the details of a label. Percentage charts don't need it, since they show the label as a pie. */
  onZoom?: (labelValue: number) => Promise<ChartFigures | undefined>;
  zoomOutLabel?: string;
  /** The names of the two ends of the visible range for screen readers. */
  startLabel?: string;
  endLabel?: string;
}
