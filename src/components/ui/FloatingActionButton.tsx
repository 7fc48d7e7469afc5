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
    // The next screen often has a floating button in the same place.
    // The second press of a double click must not press that one.
    if (event.detail < 2) onClick(event);
  });

  return (
    <Button
      className={joinClassNames('FloatingActionButton', isShown && 'revealed', className)}
      color={color}
      round
      disabled={disabled}
      // The button mostly covers a list. A disabled button still takes clicks, so that they don't reach the list.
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
