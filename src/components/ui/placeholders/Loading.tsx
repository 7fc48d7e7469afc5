import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { makePressKeyHandler } from '../helpers/pressKey';
import Spinner, { type SpinnerColor } from './Spinner';
import './Loading.scss';

type OwnProps = {
  color?: SpinnerColor;
  backgroundColor?: 'dark' | 'light';
  className?: string;
  onClick?: (event: MouseEvent | KeyboardEvent) => void;
};

const Loading = ({ color = 'blue', backgroundColor, className, onClick }: OwnProps) => {
  const translate = useTranslateFunction();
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
    </div>
  );
};

export default memo(Loading);
