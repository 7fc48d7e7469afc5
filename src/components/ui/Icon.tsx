/*
 * Draws an icon through a class built from its name, hidden from screen readers, so an icon-only
 * control needs its own label.
 */
import Vexel from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import type { IconName } from '../../shared/types';

type OwnProps = { name: IconName; className?: string; style?: string };

const Icon = ({ name, className, style }: OwnProps) => (
  <i className={joinClassNames('icon', `icon-${name}`, className)} style={style} aria-hidden />
);

export default Icon;
