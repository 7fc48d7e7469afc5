import Vexel from '../../../framework';
import { joinClassNames, joinStyles } from '../../../shared/classNames';
import './Skeleton.scss';

type OwnProps = {
  variant?: 'rectangular' | 'round' | 'rounded-rect';
  animation?: 'wave' | 'pulse';
  /** In pixels. */
  width?: number;
  height?: number;
  /** Keeps the shape when there is less room than its width. */
  forceAspectRatio?: boolean;
  /** Stands for a piece of text in a line. */
  inline?: boolean;
  className?: string;
};

const Skeleton = ({
  variant = 'rectangular',
  animation = 'wave',
  width,
  height,
  forceAspectRatio,
  inline,
  className,
}: OwnProps) => (
  <div
    className={joinClassNames('Skeleton', variant, animation, className, inline && 'inline')}
    style={joinStyles(
      forceAspectRatio && width && height && `aspect-ratio: ${width}/${height}`,
      width && `width: ${width}px`,
      !forceAspectRatio && height && `height: ${height}px`,
    )}
  >
    {inline && '\u00a0'}
  </div>
);

export default Skeleton;
