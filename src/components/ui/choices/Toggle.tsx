import Vexel, { memo } from '../../../framework';
import './Toggle.scss';

type OwnProps = { value: 'min' | 'mid' | 'max' };

/** Shows one of three states. It is hidden from screen readers, so the control around it must name the state. */
const Toggle = ({ value }: OwnProps) => (
  <div className={`Toggle ${value}`} aria-hidden>
    <div className="filler" />
    <div className="thumb" />
  </div>
);

export default memo(Toggle);
