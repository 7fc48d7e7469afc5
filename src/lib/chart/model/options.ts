import type { GraphRecord } from '../../../shared/types';

/** What a chart reads of the record that describes it. */
export type ChartFigures = Omit<GraphRecord, 'zoomToken' | 'labelFromIndex' | 'labelToIndex'>;

export interface ChartOptions extends ChartFigures {
  title: string;
  /** Loads the details of a label. Shares of a whole do without: they show the label as a pie. */
  onZoom?: (labelValue: number) => Promise<ChartFigures | undefined>;
  zoomOutLabel?: string;
  /** What screen readers call the two ends of the range in sight. */
  startLabel?: string;
  endLabel?: string;
}
