/*
 * Draws a bar whose fill and badge position are handed to the stylesheet as two custom properties
 * derived from `progress`. The badge is rendered only when it has an icon or a text.
 */
import Vexel, { memo } from '../../framework';
import { joinClassNames, joinStyles } from '../../shared/classNames';
import type { IconName } from '../../shared/types';
import FloatingBadge from './FloatingBadge';
import './ProgressWithBadge.scss';

type OwnProps = {
  leftText?: string;
  rightText?: string;
  floatingBadgeText?: string;
  floatingBadgeIcon?: IconName;
  /** The progress from 0 to 1. */
  progress?: number;
  className?: string;
};

/** A progress bar with a text at either end, and a badge above the current position. */
const ProgressWithBadge = ({
  leftText,
  rightText,
  floatingBadgeText,
  floatingBadgeIcon,
  progress,
  className,
}: OwnProps) => {
  // An empty text without an icon counts as no badge, so the extra class is left out too.
  const hasBadge = Boolean(floatingBadgeIcon || floatingBadgeText);
  const style =
    progress === undefined
      ? undefined
      : joinStyles(`--progress: ${progress}`, `--tail-position: ${getTailPosition(progress)}`);
  // Rendered twice, on the bar and again inside the filled part, where the copy is hidden from
  // screen readers so that nothing is read out twice.
  const texts = (
    <>
      <span className="left">{leftText}</span>
      <span className="right">{rightText}</span>
    </>
  );

  return (
    <div className={joinClassNames('ProgressWithBadge', hasBadge && 'with-badge', className)} style={style} dir="ltr">
      {hasBadge && <FloatingBadge icon={floatingBadgeIcon} text={floatingBadgeText} />}
      <div className="bar">
        {texts}
        <div className={joinClassNames('filled', progress !== undefined && progress > 0.99 && 'full')} aria-hidden>
          {texts}
        </div>
      </div>
    </div>
  );
};

/**
 * Gives 0 for 0.05, 0.5 for 0.5 and 1 for 0.95. The limits 0.1 and 0.9 themselves still give 0.5.
 */
function getTailPosition(progress: number) {
  if (progress < 0.1) return 0;
  return progress > 0.9 ? 1 : 0.5;
}

export default memo(ProgressWithBadge);
