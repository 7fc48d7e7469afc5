/*
 * Shows a spinner and, if `onRetry` is given, a button to try again after a long wait. `isLate`
 * controls both steps: while it is false the delayed call is pending, and once it is true the
 * button shows.
 */
import Vexel, { memo, useDelayedCall, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import Button from '../Button';
import { makePressKeyHandler } from '../helpers/pressKey';
import Spinner, { type SpinnerColor } from './Spinner';
import './Loading.scss';

type OwnProps = {
  color?: SpinnerColor;
  backgroundColor?: 'dark' | 'light';
  className?: string;
  onClick?: (event: MouseEvent | KeyboardEvent) => void;
  /** Repeats a request that may have failed. The button appears after the user has waited for a while. */
  onRetry?: () => void;
};

const PATIENCE_MS = 5000;

const Loading = ({ color = 'blue', backgroundColor, className, onClick, onRetry }: OwnProps) => {
  const translate = useTranslateFunction();
  const [isLate, setIsLate] = useState(false);
  const canRetry = Boolean(onRetry);
  useDelayedCall(() => setIsLate(true), canRetry && !isLate ? PATIENCE_MS : undefined);

  // Resetting `isLate` hides the button and starts the wait anew, so it returns if the next try is
  // slow as well.
  const retry = useStableCallback(() => {
    setIsLate(false);
    onRetry?.();
  });

  // Without `onClick` this is undefined, and spreading it adds nothing.
  const buttonProps = onClick && {
    role: 'button',
    tabIndex: 0,
    'aria-label': translate('Loading'),
    onClick,
    onKeyDown: makePressKeyHandler(onClick),
  };

  return (
    <div className={joinClassNames('Loading', onClick && 'interactive', className)} {...buttonProps}>
      <Spinner color={color} backgroundColor={backgroundColor} />
      {canRetry && isLate && (
        <Button isText size="smaller" fluid onClick={retry}>
          {translate('Try again')}
        </Button>
      )}
    </div>
  );
};

export default memo(Loading);
