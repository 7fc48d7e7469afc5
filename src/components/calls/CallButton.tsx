import Vexel, { type VexelNode } from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import type { IconName } from '../../shared/types';
import Button from '../ui/Button';
import Icon from '../ui/Icon';
import './CallButton.scss';

type OwnProps = {
  icon?: IconName;
  label: string;
  /** Whether the microphone, camera or the like that the button controls is on. */
  isOn?: boolean;
  className?: string;
  disabled?: boolean;
  /** Content in place of an icon. */
  children?: VexelNode;
  onClick?: () => void;
};

/** A round button with its label below. */
const CallButton = ({ icon, label, isOn, className, disabled, children, onClick }: OwnProps) => (
  <div className={joinClassNames('CallButton', isOn && 'on', className)}>
    <Button round ariaLabel={label} disabled={disabled} noFastClick onClick={onClick}>
      {icon ? <Icon name={icon} /> : children}
    </Button>
    <div className="caption" aria-hidden>
      {label}
    </div>
  </div>
);

export default CallButton;
