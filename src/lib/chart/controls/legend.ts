/*
 * Builds the rows inside the tooltip and fills them with the figures of the place pointed at.
 * `setData` creates the rows for a set of datasets, and `show` then only updates or hides them, so
 * `setData` has to come first whenever the datasets change.
 */
import { colorElement } from '../drawing/skins';
import type { ChartData, ChartDataset } from '../model/chartData';
import { formatFull } from '../model/formats';
import { addElement, setText, toggleState } from './elements';

/**
 * Serves both as the visible name and as the key of the row in `rows`.
 */
const ALL_TEXT = 'All';

/** The names of the datasets with their figures. */
export function addLegend(parent: HTMLElement) {
  const element = addElement(parent, 'div', 'tooltip-legend');
  let rows = new Map<string, ReturnType<typeof addRow>>();

  return {
    setData({ type, datasets }: ChartData) {
      element.textContent = '';
      rows = new Map(datasets.map((dataset) => [dataset.key, addRow(element, dataset.name, dataset)]));
      if (type === 'bar' || type === 'step') rows.set(ALL_TEXT, addRow(element, ALL_TEXT));
    },
    /** `figures` has the value of each dataset by its key. */
    show({ type, isStacked, isPercentage }: ChartData, figures: ReadonlyMap<string, number>) {
      const sum = Array.from(figures.values()).reduce((total, value) => total + value, 0);
      for (const [key, row] of rows) {
        // The sum makes sense for stacked values only. Otherwise the lookup finds nothing under
        // this key and the row is hidden.
        const value = key === ALL_TEXT && isStacked ? sum : figures.get(key);
        toggleState(row.element, 'hidden', value === undefined);
        if (value === undefined) continue;

        const isShare = isPercentage && type !== 'pie';
        // With 25 and 75 the first row shows 25%. A sum of 0 gives 0% instead of NaN.
        setText(row.percentage, isShare ? `${sum ? Math.round((value / sum) * 100) : 0}%` : '');
        setText(row.value, formatFull(value));
      }
    },
  };
}

function addRow(legend: HTMLElement, name: string, dataset?: ChartDataset) {
  const element = addElement(legend, 'div', 'tooltip-row');
  const percentage = addElement(element, 'span', 'tooltip-percentage');
  addElement(element, 'span', 'tooltip-name', name);
  const value = addElement(element, 'span', 'tooltip-value');
  if (dataset) colorElement(value, dataset.color);
  return { element, percentage, value };
}
