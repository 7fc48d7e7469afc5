import Vexel from '../../framework';
import type { IconName } from '../../shared/types';
import Button, { type ButtonProps } from './Button';
import Icon from './Icon';

export type IconButtonProps = Omit<ButtonProps, 'children' | 'round'> & { icon: IconName; ariaLabel: string };

/** An icon in a circle. The button has no text, so it needs a label for screen readers. */
const IconButton = ({ icon, size = 'smaller', color = 'translucent', ...buttonProps }: IconButtonProps) => (
  <Button {...buttonProps} round size={size} color={color}>
    <Icon name={icon} />
  </Button>
);

export default IconButton;
