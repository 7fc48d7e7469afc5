import Vexel, { useStableCallback } from '../../../framework';
import Button, { type ButtonProps } from '../Button';

type OwnProps = Pick<ButtonProps, 'children' | 'color' | 'disabled'> & { onClick?: () => void };

/** A button that answers the question of a dialog. */
const AnswerButton = ({ onClick, ...buttonProps }: OwnProps) => {
  const answer = useStableCallback(({ detail }: MouseEvent) => {
    // Some people double-click every button. The second press must not send or delete something again.
    if (detail < 2) onClick?.();
  });

  return <Button {...buttonProps} className="confirm-dialog-button" isText onClick={answer} />;
};

export default AnswerButton;
