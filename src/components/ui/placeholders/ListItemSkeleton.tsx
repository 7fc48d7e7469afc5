/*
 * Draws an empty list row, a circle beside two lines. Without props, `memo` spares it its parent's
 * updates.
 */
import Vexel, { memo } from '../../../framework';
import './ListItemSkeleton.scss';

const ListItemSkeleton = () => (
  <div className="ListItemSkeleton">
    <div className="circle" />
    <div className="lines">
      <div className="title" />
      <div className="subtitle" />
    </div>
  </div>
);

export default memo(ListItemSkeleton);
