import { type BundleModules, useBundleModule } from '../../../app/hooks/useBundleModule';
import Vexel, { usePreviousWhileEmpty, useTranslateFunction } from '../../../framework';
import type { StatisticsGraphName } from '../../../global/types';
import type { GraphRecord } from '../../../shared/types';
import Loading from '../../ui/placeholders/Loading';
import './Charts.scss';

export type GraphTitles = Partial<Record<StatisticsGraphName | 'viewsGraph' | 'reactionsGraph', string>>;
/** A text is the token of a graph that is on its way. */
type Graph = GraphRecord | string | undefined;

type OwnProps = {
  /** Keys of the language pack, in the order of the graphs. */
  titles: GraphTitles;
  /** Holds the graphs under the same names. */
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
  // The one that was there stays until the next one has come.
  const isOnItsWay = typeof graph === 'string';
  const shownGraph = usePreviousWhileEmpty(isOnItsWay ? undefined : graph, true, !isOnItsWay);
  return shownGraph && <Chart graph={shownGraph} title={title} dcId={dcId} />;
};

export default Charts;
