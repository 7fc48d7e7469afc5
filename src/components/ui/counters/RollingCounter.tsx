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

/** When the text changes, the characters that differ roll over to the new ones. */
const RollingCounter = ({ text, className }: OwnProps) => {
  const { isRtl } = useTranslateFunction();
  const ref = usePersistentRef<HTMLSpanElement>();
  const changeRef = usePersistentRef({ from: text, to: text });

  if (text !== changeRef.current.to) {
    // An animation takes ten frames of the page's time, and the user is busy elsewhere.
    changeRef.current = { from: isWindowUnfocused() ? text : changeRef.current.to, to: text };
  }
  const { from } = changeRef.current;
  const hasRolled = from !== text && selectIsPageTransitionEnabled(getGlobal());

  // Once it is over nothing is drawn anew: that would take as long again as showing the new text.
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
