import Vexel, { useStableCallback, useTranslateFunction, type VexelNode } from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import Button, { type ButtonProps } from './Button';
import './FloatingActionButton.scss';

type OwnProps = {
  isShown: boolean;
  className?: string;
  color?: ButtonProps['color'];
  ariaLabel?: string;
  disabled?: boolean;
  onClick: (event: MouseEvent) => void;
  children: VexelNode;
};

const FloatingActionButton = ({
  isShown,
  className,
  color = 'primary',
  ariaLabel,
  disabled,
  onClick,
  children,
}: OwnProps) => {
  const { isRtl } = useTranslateFunction();
  const handleClick = useStableCallback((event: MouseEvent) => {
    // What it leads to often has such a button in the same place, which the second press of a double click would hit.
    if (event.detail < 2) onClick(event);
  });

  return (
    <Button
      className={joinClassNames('FloatingActionButton', isShown && 'revealed', className)}
      color={color}
      round
      disabled={disabled}
      // It mostly lies over a list: there a second click must not get through to what is below.
      allowDisabledClick
      ariaLabel={ariaLabel}
      tabIndex={isShown ? 0 : -1}
      isRtl={isRtl}
      onClick={isShown && !disabled ? handleClick : undefined}
    >
      {children}
    </Button>
  );
};

export default FloatingActionButton;
