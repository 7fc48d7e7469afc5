/*
 * Draws a line between groups of menu items, with an optional extra class.
 */
import Vexel from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import './MenuSeparator.scss';

const MenuSeparator = ({ className }: { className?: string }) => (
  <hr className={joinClassNames('MenuSeparator', className)} />
);

export default MenuSeparator;
