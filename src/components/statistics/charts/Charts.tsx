import { useBundleModule } from '../../../app/hooks/useBundleModule';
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
  const isNoneThere = graphs.every(({ graph }) => typeof graph === 'string');

  return (
    <div className="Charts">
      {isNoneThere && <Loading />}
      {graphs.map(({ name, ...props }) => (
        <ChartSlot key={name} dcId={dcId} {...props} />
      ))}
    </div>
  );
};

const ChartSlot = ({ graph, title, dcId }: { graph: Graph; title: string; dcId?: number }) => {
  // The one that was there stays until the next one has come.
  const isOnItsWay = typeof graph === 'string';
  const shownGraph = usePreviousWhileEmpty(isOnItsWay ? undefined : graph, true, !isOnItsWay);
  const Chart = useBundleModule('charts', 'Chart', !shownGraph);
  if (!shownGraph) return undefined;
  return Chart ? <Chart graph={shownGraph} title={title} dcId={dcId} /> : <Loading />;
};

export default Charts;
