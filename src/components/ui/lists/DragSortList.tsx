import Vexel, {
  scaleWithText,
  useLatestValueRef,
  useStableCallback,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { arraysEqual } from '../../../shared/collections';
import { announce } from '../helpers/announce';
import DragSortItem from './DragSortItem';
import { moveRow } from './moveRow';
import './DragSortList.scss';

type OwnProps<Id> = {
  ids: readonly Id[];
  /** The height of each row in px, at the default text size. */
  rowHeight: number;
  /** Rows before this index can't be moved. */
  firstPlace?: number;
  isFixed?: (id: Id, index: number) => boolean;
  renderRow: (id: Id, index: number) => VexelNode;
  onSort: (ids: Id[]) => void;
};

/** A list whose rows the user can put in order. */
const DragSortList = <Id extends string | number>({
  ids,
  rowHeight: usualRowHeight,
  firstPlace,
  isFixed,
  renderRow,
  onSort,
}: OwnProps<Id>) => {
  const rowHeight = scaleWithText(usualRowHeight);
  const translate = useTranslateFunction();
  // While a row is dragged, the other rows make room for it.
  const [dragged, setDragged] = useState<{ id: Id; newIds: Id[] }>();

  // The parent passes the new order one frame later. Another row may be dropped before that.
  const idsRef = useLatestValueRef(ids);

  const getNewIds = (id: Id, y: number) => moveRow(idsRef.current, id, Math.round(y / rowHeight), firstPlace);
  const drag = useStableCallback(({ y }: { y: number }, id: Id) => setDragged({ id, newIds: getNewIds(id, y) }));
  const drop = useStableCallback(({ y }: { y: number }, id: Id) => {
    setDragged(undefined);
    const newIds = getNewIds(id, y);
    if (arraysEqual(newIds, idsRef.current)) return;
    idsRef.current = newIds;
    onSort(newIds);
    announce(translate('Place %d of %d', [newIds.indexOf(id) + 1, newIds.length]));
  });

  return (
    <div
      className="DragSortList"
      style={`height: ${ids.length * rowHeight}px; --row-height: ${rowHeight}px`}
      vexelFastList
    >
      {ids.map((id, index) => {
        // The dragged row is positioned relative to its old place.
        const place = dragged && dragged.id !== id ? dragged.newIds.indexOf(id) : index;
        return (
          <DragSortItem
            key={id}
            vexelOrderKey={index}
            id={id}
            style={`top: ${place * rowHeight}px`}
            isDisabled={isFixed?.(id, index)}
            onDrag={drag}
            onDragEnd={drop}
          >
            {renderRow(id, index)}
          </DragSortItem>
        );
      })}
    </div>
  );
};

export default DragSortList;
