import Vexel, {
  isWindowUnfocused,
  useMutatePhaseEffect,
  usePersistentRef,
  useTranslateFunction,
} from '../../../framework';
import { getGlobal } from '../../../global';
import { selectIsPageTransitionEnabled } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import './RollingCounter.scss';

type OwnProps = {
  text: string;
  className?: string;
};

const ANIMATION: KeyframeAnimationOptions = { duration: 200, easing: 'ease-out' };
const ABOVE = { opacity: 0, transform: 'perspective(10px) translateY(-10px) rotateX(30deg)' };
const BELOW = { opacity: 0, transform: 'perspective(10px) translateY(10px) rotateX(-30deg)' };
const IN_PLACE = { opacity: 1, transform: 'none' };

/** A text, such as a number, whose changed characters roll to their new value. */
const RollingCounter = ({ text, className }: OwnProps) => {
  const { isRtl } = useTranslateFunction();
  const ref = usePersistentRef<HTMLSpanElement>();
  const changeRef = usePersistentRef({ from: text, to: text });

  if (text !== changeRef.current.to) {
    // The animation costs the page about ten frames, so there is none while the user works in another window.
    changeRef.current = { from: isWindowUnfocused() ? text : changeRef.current.to, to: text };
  }
  const { from } = changeRef.current;
  const hasRolled = from !== text && selectIsPageTransitionEnabled(getGlobal());

  // The component doesn't render again after the animation. That would take as long as showing the new text.
  useMutatePhaseEffect(() => {
    for (const cell of ref.current!.querySelectorAll('.cell')) {
      cell.firstElementChild!.animate([ABOVE, IN_PLACE], ANIMATION);
      cell.animate([IN_PLACE, BELOW], { ...ANIMATION, pseudoElement: '::before' });
    }
  }, [text]);

  return (
    <span ref={ref} className={joinClassNames('RollingCounter', className)} dir={isRtl ? 'rtl' : undefined}>
      {Array.from(text, (character, index) =>
        hasRolled && character !== from[index] ? (
          <span key={`${index} ${from} ${text}`} className="cell" data-old={from[index]}>
            <span className="new">{character}</span>
          </span>
        ) : (
          <span>{character}</span>
        ),
      )}
    </span>
  );
};

export default RollingCounter;
