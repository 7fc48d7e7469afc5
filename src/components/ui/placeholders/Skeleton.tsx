import Vexel from '../../../framework';
import { joinClassNames, joinStyles } from '../../../shared/classNames';
import './Skeleton.scss';

type OwnProps = {
  variant?: 'rectangular' | 'round' | 'rounded-rect';
  animation?: 'wave' | 'pulse';
  /** The width in pixels. */
  width?: number;
  height?: number;
  /** Keeps the aspect ratio if there is less room than `width`. */
  forceAspectRatio?: boolean;
  /** Takes the place of a piece of text within a line. */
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
