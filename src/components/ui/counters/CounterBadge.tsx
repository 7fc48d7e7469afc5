import Vexel, { memo } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import RevealTransition from '../transitions/RevealTransition';
import RollingCounter from './RollingCounter';
import './CounterBadge.scss';

type OwnProps = {
  /** Without a text it fades out with the last one. */
  text?: string;
  className?: string;
  /** For rows in the colour of the open chat. */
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
