/*
 * Turns a raw figure into the text of a table cell. Its shape decides the form: a plain number, a
 * part with its percentage, or a current value with its change.
 */
import { formatInteger, formatIntegerCompact } from '../../../shared/formats/numberFormats';
import type { AppStatisticsValue } from '../../../shared/types';
import type { FigureCell } from './figures';

export type Figure = number | AppStatisticsValue;
type Description = { value: string; note?: string; trend?: 'rise' | 'fall' };

/** Returns the text of a cell: the figure, and a note with its change or its share. */
export function describeFigure(figure: Figure, { isApproximate, withAbsoluteValue }: FigureCell): Description {
  const mark = isApproximate ? '≈' : '';
  if (typeof figure === 'number') return { value: mark + formatInteger(figure) };

  if ('part' in figure) {
    const share = `${figure.percentage}%`;
    return withAbsoluteValue ? { value: mark + formatInteger(figure.part), note: share } : { value: share };
  }

  const { current, change, percentage } = figure;
  // The change is rounded before it is compared with zero: 0.04 becomes "0" and gets no note,
  // while -0.26 becomes "0.3" and then "-0.3".
  const amount = formatAverage(Math.abs(change));
  if (amount === '0') return { value: formatAverage(current) };

  const signedAmount = (change < 0 ? '-' : '+') + amount;
  const note = percentage ? `${signedAmount} (${percentage}%)` : signedAmount;
  return { value: formatAverage(current), note, trend: change < 0 ? 'fall' : 'rise' };
}

/** Small values are shown with one decimal place. */
function formatAverage(value: number) {
  // For example, 1.44 gives "1.4" and 9.96 gives "10".
  return value < 10 ? String(Math.round(value * 10) / 10) : formatIntegerCompact(Math.round(value));
}
