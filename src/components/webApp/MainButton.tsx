import Vexel, { useDeferredEffect, usePersistentRef, useState } from '../../framework';
import { joinClassNames, joinStyles } from '../../shared/classNames';
import { renderText } from '../common/helpers/renderText';
import Button from '../ui/Button';
import Spinner from '../ui/placeholders/Spinner';
import type { MainButtonState } from './bridge/pageWords';

type OwnProps = { button?: MainButtonState; isShown: boolean; onClick: () => void };

const MOTION_MS = 250;

/** The button below the page, whose text and action the page sets. */
const MainButton = ({ button, isShown, onClick }: OwnProps) => {
  // While the button disappears, it keeps its last text and colours.
  const lastButtonRef = usePersistentRef<MainButtonState>();
  if (button?.isVisible) lastButtonRef.current = button;
  const shownButton = lastButtonRef.current;
  if (!shownButton || !isShown) return undefined;

  const { text, color, textColor, isActive, isProgressVisible } = shownButton;
  return (
    <Button
      className={joinClassNames('web-app-main-button', !button?.isVisible && 'hiding')}
      style={joinStyles(color && `background-color: ${color}`, `color: ${textColor ?? 'var(--color-text)'}`)}
      disabled={!isActive || !button?.isVisible}
      onClick={onClick}
    >
      <span className="main-button-text">{renderText(text)}</span>
      {isProgressVisible && <Spinner color="white" />}
    </Button>
  );
};

/** The page gets smaller after the button has appeared, and larger again before it disappears. */
export function useMainButtonMotion(isVisible: boolean) {
  const [isFrameShort, setIsFrameShort] = useState(false);
  const [wasShown, setWasShown] = useState(false);

  useDeferredEffect(() => {
    if (isVisible) setWasShown(true);
    else setIsFrameShort(false);
    const timer = setTimeout(() => (isVisible ? setIsFrameShort(true) : setWasShown(false)), MOTION_MS);
    return () => clearTimeout(timer);
  }, [isVisible]);

  return { isButtonShown: isVisible || wasShown, isFrameShort };
}

export default MainButton;
