import Vexel, {
  memo,
  type ObserveFn,
  useIntersectionFlag,
  useMemo,
  usePersistentRef,
  type VexelNode,
} from '../../../framework';
import { splitIntoChunks } from '../../../shared/collections';
import { CHAT_HEIGHT_PX } from '../../../shared/constants';

type RowsProps = {
  ids: readonly string[];
  observe: ObserveFn;
  renderRow: (id: string) => VexelNode;
};

const CHUNK_SIZE = 20;

/** Rows among other things that scroll with them. There may be thousands, of which only those near the window are there. */
const SearchRows = ({ ids, observe, renderRow }: RowsProps) => {
  const chunks = useMemo(() => splitIntoChunks(ids, CHUNK_SIZE), [ids]);

  return (
    <>
      {chunks.map((chunkIds, index) => (
        <Chunk key={index} ids={chunkIds} isFirst={!index} observe={observe} renderRow={renderRow} />
      ))}
    </>
  );
};

const Chunk = ({ ids, isFirst, observe, renderRow }: RowsProps & { isFirst: boolean }) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const isNear = useIntersectionFlag(ref, observe) || isFirst;

  return (
    <div ref={ref} style={isNear ? undefined : `height: ${ids.length * CHAT_HEIGHT_PX}px`}>
      {isNear && ids.map(renderRow)}
    </div>
  );
};

export default memo(SearchRows);
