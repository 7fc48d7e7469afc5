import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { formatNumericDate } from '../../../shared/formats/dateFormats';
import { describeFigure, type Figure } from './describeFigure';
import { FIGURES, type FigureCell, type FigureTableType } from './figures';
import './StatsOverviewTable.scss';

type OwnProps = {
  title?: string;
  type: FigureTableType;
  /** An object that contains the figures under the names in `FIGURES`. */
  statistics: object;
};

type Period = { minDate: number; maxDate: number };

/** A table with the most important figures of a chat, a post or its boosts. */
const StatsOverviewTable = ({ title, type, statistics }: OwnProps) => {
  const translate = useTranslateFunction();
  const { period } = statistics as { period?: Period };

  function renderCell(cell: FigureCell) {
    const figure = (statistics as Record<string, Figure | undefined>)[cell.name] ?? 0;
    const { value, note, trend } = describeFigure(figure, cell);

    return (
      <td key={cell.name}>
        <b dir="ltr">{value}</b>{' '}
        {note && (
          <span className={trend} dir="ltr">
            {note}
          </span>
        )}
        <h4>{translate(cell.langKey)}</h4>
      </td>
    );
  }

  return (
    <div className="StatsOverviewTable">
      {title && (
        <div className="head">
          <h3>{title}</h3>
          {period && (
            <span className="period">
              {[period.minDate, period.maxDate].map((date) => formatNumericDate(translate, toDay(date))).join(' — ')}
            </span>
          )}
        </div>
      )}
      <table>
        <tbody>
          {FIGURES[type].map((row) => (
            <tr key={row[0].name}>{row.map(renderCell)}</tr>
          ))}
        </tbody>
      </table>
    </div>
  );
};

/** The days of the statistics are in UTC, like those in the charts. */
function toDay(seconds: number) {
  const date = new Date(seconds * 1000);
  return new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate());
}

export default memo(StatsOverviewTable);
