import Vexel, { memo } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import RevealTransition from '../transitions/RevealTransition';
import RollingCounter from './RollingCounter';
import './CounterBadge.scss';

type OwnProps = {
  /** If the text is removed, the badge fades out with its last text. */
  text?: string;
  /** For badges that stand alone. Otherwise screen readers would say single digits. */
  label?: string;
  className?: string;
  /** For badges in the selected row, which has a coloured background. */
  isAlternateColor?: boolean;
};

const CounterBadge = ({ text, label, className, isAlternateColor }: OwnProps) => (
  <RevealTransition
    className={joinClassNames('CounterBadge', isAlternateColor && 'alternate', className)}
    isOpen={Boolean(text)}
  >
    {text && (label ? renderLabelled(label, text) : <RollingCounter text={text} />)}
  </RevealTransition>
);

const renderLabelled = (label: string, text: string) => (
  <span role="img" aria-label={label}>
    <RollingCounter text={text} />
  </span>
);

export default memo(CounterBadge);
