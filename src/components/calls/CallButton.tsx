import Vexel, { type VexelNode } from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import type { IconName } from '../../shared/types';
import Button from '../ui/Button';
import Icon from '../ui/Icon';
import './CallButton.scss';

type OwnProps = {
  icon?: IconName;
  label: string;
  /** What it switches is on. */
  isOn?: boolean;
  className?: string;
  disabled?: boolean;
  /** Takes the place of the icon. */
  children?: VexelNode;
  onClick?: () => void;
};

/** A round button with its name below it. */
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
