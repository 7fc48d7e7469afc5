import Vexel, { type ObserveFn, scaleWithText, usePersistentRef, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import NothingFound from '../../common/NothingFound';
import { useSingleTabStop } from '../../common/rows/useSingleTabStop';
import ListEnd from '../../ui/lists/ListEnd';
import Loading from '../../ui/placeholders/Loading';
import InSight from './InSight';

type OwnProps<Id extends string | number> = {
  className: string;
  /** Undefined until the list is loaded. */
  ids?: readonly Id[];
  /** The height of an item or a line of items in px, at the default text size. */
  lineHeight: number;
  itemsPerLine?: number;
  /** The items are rows with people or chats. */
  areRows?: boolean;
  emptyText: string;
  observe: ObserveFn;
  renderItem: (id: Id) => VexelNode;
  /** Called when the user is near the end, or when nothing is loaded yet. */
  onLoadMore?: () => void;
};

const LINES_PER_BLOCK = 12;

/** The list in a tab of a profile. It is split into blocks, which are only rendered near the visible area. */
const ProfileList = <Id extends string | number>({
  className,
  ids,
  lineHeight,
  itemsPerLine = 1,
  areRows = false,
  emptyText,
  observe,
  renderItem,
  onLoadMore,
}: OwnProps<Id>) => {
  const ref = usePersistentRef<HTMLDivElement>();

  const itemsPerBlock = LINES_PER_BLOCK * itemsPerLine;
  const blockStarts = Array.from(
    { length: Math.ceil((ids?.length ?? 0) / itemsPerBlock) },
    (_, i) => i * itemsPerBlock,
  );

  const tabStop = useSingleTabStop(ref, areRows);

  return (
    <div
      ref={ref}
      className={joinClassNames('ProfileList', areRows && 'with-rows', className)}
      onKeyDown={tabStop.handleKeyDown}
      onFocus={tabStop.handleFocus}
    >
      {!ids && <Loading onRetry={onLoadMore} />}
      {ids?.length === 0 && <NothingFound text={emptyText} />}
      {blockStarts.map((start) => (
        <InSight
          key={start}
          className="block"
          estimatedHeight={(Math.min(itemsPerBlock, ids!.length - start) / itemsPerLine) * scaleWithText(lineHeight)}
          isShownAtFirst={!start}
          observe={observe}
        >
          {() => ids!.slice(start, start + itemsPerBlock).map(renderItem)}
        </InSight>
      ))}
      <ListEnd items={ids} observe={observe} onLoadMore={onLoadMore} />
    </div>
  );
};

export default ProfileList;
