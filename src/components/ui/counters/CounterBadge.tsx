import Vexel, { memo } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import RevealTransition from '../transitions/RevealTransition';
import RollingCounter from './RollingCounter';
import './CounterBadge.scss';

type OwnProps = {
  /** If the text is removed, the badge fades out with its last text. */
  text?: string;
  className?: string;
  /** For badges in the selected row, which has a coloured background. */
  isAlternateColor?: boolean;
};

const CounterBadge = ({ text, className, isAlternateColor }: OwnProps) => (
  <RevealTransition
    className={joinClassNames('CounterBadge', isAlternateColor && 'alternate', className)}
    isOpen={Boolean(text)}
  >
    {text && <RollingCounter text={text} />}
  </RevealTransition>
);

export default memo(CounterBadge);
