import Vexel, { isWindowUnfocused, usePersistentRef, useRerender, useTranslateFunction } from '../../../framework';
import { getGlobal } from '../../../global';
import { selectIsPageTransitionEnabled } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import './RollingCounter.scss';

type OwnProps = {
  text: string;
  className?: string;
};

/** When the text changes, the characters that differ roll over to the new ones. */
const RollingCounter = ({ text, className }: OwnProps) => {
  const { isRtl } = useTranslateFunction();
  const rerender = useRerender();
  const changeRef = usePersistentRef({ from: text, to: text });

  if (text !== changeRef.current.to) {
    // An animation takes ten frames of the page's time, and the user is busy elsewhere.
    changeRef.current = { from: isWindowUnfocused() ? text : changeRef.current.to, to: text };
  }
  const { from } = changeRef.current;
  const isRolling = from !== text && selectIsPageTransitionEnabled(getGlobal());

  function finish() {
    changeRef.current = { from: text, to: text };
    rerender();
  }

  return (
    <span
      className={joinClassNames('RollingCounter', className)}
      dir={isRtl ? 'rtl' : undefined}
      onAnimationEnd={isRolling ? finish : undefined}
    >
      {Array.from(text, (character, index) =>
        isRolling && character !== from[index] ? (
          <span key={`${index} ${from} ${text}`} className="cell">
            <span className="room">{character}</span>
            <span className="old" aria-hidden>
              {from[index]}
            </span>
            <span className="new" aria-hidden>
              {character}
            </span>
          </span>
        ) : (
          <span>{character}</span>
        ),
      )}
    </span>
  );
};

export default RollingCounter;
