import { type BundleModules, useBundleModule } from '../../../app/hooks/useBundleModule';
import Vexel, { usePreviousWhileEmpty, useTranslateFunction } from '../../../framework';
import type { StatisticsGraphName } from '../../../global/types';
import type { GraphRecord } from '../../../shared/types';
import Loading from '../../ui/placeholders/Loading';
import './Charts.scss';

export type GraphTitles = Partial<Record<StatisticsGraphName | 'viewsGraph' | 'reactionsGraph', string>>;
/** A string is the token with which a graph must still be loaded. */
type Graph = GraphRecord | string | undefined;

type OwnProps = {
  /** The language keys of the titles, in the order of the graphs. */
  titles: GraphTitles;
  /** An object that contains the graphs under the names in `titles`. */
  statistics: object;
  dcId?: number;
};

const Charts = ({ titles, statistics, dcId }: OwnProps) => {
  const translate = useTranslateFunction();
  const graphs = Object.entries(titles).map(([name, title]) => ({
    name,
    title: translate(title),
    graph: (statistics as Record<string, Graph>)[name],
  }));
  const isSomeExpected = graphs.some(({ graph }) => graph);
  const Chart = useBundleModule('charts', 'Chart', !isSomeExpected);
  const isNoneThere = !Chart || graphs.every(({ graph }) => typeof graph === 'string');

  return (
    <div className="Charts">
      {isSomeExpected && isNoneThere && <Loading />}
      {Chart && graphs.map(({ name, ...props }) => <ChartSlot key={name} Chart={Chart} dcId={dcId} {...props} />)}
    </div>
  );
};

type SlotProps = { Chart: BundleModules['charts']['Chart']; graph: Graph; title: string; dcId?: number };

const ChartSlot = ({ Chart, graph, title, dcId }: SlotProps) => {
  // While a new graph is loading, the old one stays visible.
  const isOnItsWay = typeof graph === 'string';
  const shownGraph = usePreviousWhileEmpty(isOnItsWay ? undefined : graph, true, !isOnItsWay);
  return shownGraph && <Chart graph={shownGraph} title={title} dcId={dcId} />;
};

export default Charts;
