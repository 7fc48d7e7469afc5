import Vexel, { useStableCallback } from '../../../framework';
import Button, { type ButtonProps } from '../Button';

type OwnProps = Pick<ButtonProps, 'children' | 'color' | 'disabled'> & { onClick?: () => void };

/** Answers what a dialog asks. */
const AnswerButton = ({ onClick, ...buttonProps }: OwnProps) => {
  const answer = useStableCallback(({ detail }: MouseEvent) => {
    // Some people double-click everything, and would send or delete twice.
    if (detail < 2) onClick?.();
  });

  return <Button {...buttonProps} className="confirm-dialog-button" isText onClick={answer} />;
};

export default AnswerButton;
