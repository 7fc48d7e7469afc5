import Vexel, { type ObserveFn, scaleWithText, usePersistentRef, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import NothingFound from '../../common/NothingFound';
import { useSingleTabStop } from '../../common/rows/useSingleTabStop';
import ListEnd from '../../ui/lists/ListEnd';
import Loading from '../../ui/placeholders/Loading';
import InSight from './InSight';

type OwnProps<Id extends string | number> = {
  className: string;
  /** Missing until they are known. */
  ids?: readonly Id[];
  /** In px, of an item or a line of them, where texts have their usual size. */
  lineHeight: number;
  itemsPerLine?: number;
  /** The items are rows of people or chats. */
  areRows?: boolean;
  emptyText: string;
  observe: ObserveFn;
  renderItem: (id: Id) => VexelNode;
  /** The end is near, or nothing is known yet. */
  onLoadMore?: () => void;
};

const LINES_PER_BLOCK = 12;

/** What a tab of a profile lists. Blocks of it come and go with the scrolling. */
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
