/*
 * Shows the caption of a story folded to a few lines and lets the user unfold it. The parent owns
 * the unfolded state: presses only call onToggle, and the new isExpanded comes back as a prop. The
 * component itself measures the rendered text to learn whether it is long enough to fold, and
 * passes the sizes to the stylesheet as CSS variables. While the caption is unfolded, a press on
 * it or on the backdrop folds it again.
 */
import Vexel, {
  memo,
  queueReflowTask,
  useLingeringValue,
  useMutatePhaseEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { AppFullStory } from '../../../shared/types';
import MessageText from '../../common/formattedText/MessageText';
import { makePressable } from '../../common/helpers/makePressable';
import RevealTransition from '../../ui/transitions/RevealTransition';
import EmbeddedStoryForward from './EmbeddedStoryForward';
import './StoryCaption.scss';

type OwnProps = {
  story: AppFullStory;
  isExpanded: boolean;
  onToggle: (isExpanded: boolean) => void;
};

const SHOWN_LINES = 3;
const FOLD_MS = 400;

/** The text of a story. Only the first lines of a long text are shown until the user presses it. */
const StoryCaption = ({ story, isExpanded, onToggle }: OwnProps) => {
  const translate = useTranslateFunction();
  const boxRef = usePersistentRef<HTMLDivElement>();
  const textRef = usePersistentRef<HTMLDivElement>();
  const buttonRef = usePersistentRef<HTMLButtonElement>();
  const [canExpand, setCanExpand] = useState(false);
  // Stays true for FOLD_MS after isExpanded turns false, so the class 'expanded' and the hidden
  // button last until the folding is over. During that time a long caption has both 'folded' and
  // 'expanded'.
  const isOpen = Boolean(useLingeringValue(isExpanded || undefined, FOLD_MS));
  const { text } = story.content;
  const expand = useStableCallback(() => onToggle(true));
  const fold = useStableCallback(() => onToggle(false));

  useMutatePhaseEffect(() => {
    // Layout is read first and written in the returned function, so that no read has to wait for a
    // reflow caused by these writes.
    queueReflowTask(() => {
      const box = boxRef.current;
      const element = textRef.current;
      if (!box || !element) return undefined;

      // With a line height of 20px the limit is 60: a text 100px high is long, one of exactly 60px
      // is not. parseInt drops the unit and any fraction, so '20.8px' counts as 20 too.
      const shownHeight = SHOWN_LINES * Number.parseInt(getComputedStyle(element).lineHeight, 10);
      const isLong = element.clientHeight > shownHeight;
      // Includes what stands above the text, such as a forward. With an offsetTop of 50 and a
      // limit of 60, the variable becomes 110px.
      const shift = element.offsetTop + shownHeight;
      const buttonWidth = buttonRef.current?.offsetWidth ?? 0;
      return () => {
        box.style.setProperty('--shown-height', `${shift}px`);
        box.style.setProperty('--expand-button-width', `${buttonWidth}px`);
        setCanExpand(isLong);
      };
    });
  }, [text]);

  useMutatePhaseEffect(() => {
    // The unfolded box may have been scrolled. Without the reset, the folded caption would show
    // lines from the middle of the text.
    if (!isExpanded && boxRef.current) boxRef.current.scrollTop = 0;
  }, [isExpanded]);

  const isFolded = canExpand && !isExpanded;
  return (
    <>
      {text && (
        <RevealTransition isOpen={isExpanded} className="story-caption-backdrop" shouldAnimateFirstRender>
          <button type="button" aria-label={translate('Close')} onClick={fold} />
        </RevealTransition>
      )}
      <div className={joinClassNames('StoryCaption component-theme-dark', isFolded && 'folded', isOpen && 'expanded')}>
        <div
          ref={boxRef}
          className="caption-box custom-scroll allow-selection"
          {...(isFolded && makePressable(expand))}
          {...(isExpanded && { onClick: fold })}
        >
          {story.forwardInfo && <EmbeddedStoryForward forwardInfo={story.forwardInfo} />}
          {text && (
            <div ref={textRef} className="caption-text" dir="auto">
              <MessageText messageOrStory={story} withTranslucentThumbs forcePlayback />
            </div>
          )}
        </div>
        <button
          ref={buttonRef}
          type="button"
          className={joinClassNames('caption-more', (!canExpand || isOpen) && 'hidden')}
          tabIndex={-1}
          onClick={expand}
        >
          {translate('Story.CaptionShowMore')}
        </button>
      </div>
    </>
  );
};

export default memo(StoryCaption);
