import Vexel, {
  memo,
  type ObserveFn,
  scaleWithText,
  useIntersectionFlag,
  useMemo,
  usePersistentRef,
  useStableCallback,
  type VexelNode,
} from '../../../framework';
import { splitIntoChunks } from '../../../shared/collections';
import { CHAT_HEIGHT_PX } from '../../../shared/constants';
import { useSingleTabStop } from '../../common/rows/useSingleTabStop';

type RowsProps = {
  ids: readonly string[];
  observe: ObserveFn;
  renderRow: (id: string) => VexelNode;
};

const CHUNK_SIZE = 20;

/**
 * Rows inside a page that scrolls as a whole. There may be thousands, so only those near the visible part are rendered.
 */
const SearchRows = ({ ids, observe, renderRow }: RowsProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const chunks = useMemo(() => splitIntoChunks(ids, CHUNK_SIZE), [ids]);

  const tabStop = useSingleTabStop(ref);
  // The arrow keys are handled by `SearchPage`, where they can also lead to the next section.
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (event.key === 'Tab') tabStop.handleKeyDown(event);
  });

  return (
    <div ref={ref} onKeyDown={handleKeyDown} onFocus={tabStop.handleFocus}>
      {chunks.map((chunkIds, index) => (
        <Chunk key={index} ids={chunkIds} isFirst={!index} observe={observe} renderRow={renderRow} />
      ))}
    </div>
  );
};

const Chunk = ({ ids, isFirst, observe, renderRow }: RowsProps & { isFirst: boolean }) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const isNear = useIntersectionFlag(ref, observe) || isFirst;

  return (
    <div ref={ref} style={isNear ? undefined : `height: ${ids.length * scaleWithText(CHAT_HEIGHT_PX)}px`}>
      {isNear && ids.map(renderRow)}
    </div>
  );
};

export default memo(SearchRows);
