/*
 * Draws one graph with the chart library inside an element that the library fills itself. The
 * chart is created anew whenever the graph, a label or the data centre changes, so the
 * dependencies of the effect must keep their identity between renders.
 */
import { callApi } from '../../../app/callApi';
import Vexel, { memo, useMutatePhaseEffect, usePersistentRef, useTranslateFunction } from '../../../framework';
import { create } from '../../../lib/chart';
import { valuesDeepEqual } from '../../../shared/equality';
import type { GraphRecord } from '../../../shared/types';

type OwnProps = { graph: GraphRecord; title: string; dcId?: number };

const Chart = ({ graph, title, dcId }: OwnProps) => {
  const translate = useTranslateFunction();
  const zoomOutLabel = translate('Graph.ZoomOut');
  const startLabel = translate('Start of the range');
  const endLabel = translate('End of the range');
  const ref = usePersistentRef<HTMLDivElement>();

  // The same data is often loaded again. Then the old object is kept, so
  // that the chart doesn't lose the range that the user has selected.
  const graphRef = usePersistentRef(graph);
  // This happens during rendering, so that the effect of the same render already gets the right
  // object.
  if (!valuesDeepEqual(graphRef.current, graph)) graphRef.current = graph;
  const { current: newGraph } = graphRef;

  useMutatePhaseEffect(() => {
    const { zoomToken: token } = newGraph;
    // Without a token there are no details to load, and the chart gets no zoom handler.
    const onZoom = token ? (x: number) => callApi('fetchStatisticsAsyncGraph', { token, x, dcId }) : undefined;
    create(ref.current!, { ...newGraph, title, zoomOutLabel, startLabel, endLabel, onZoom });
  }, [newGraph, title, zoomOutLabel, startLabel, endLabel, dcId]);

  return <div ref={ref} className="Chart" data-foreign-widget />;
};

export default memo(Chart);
