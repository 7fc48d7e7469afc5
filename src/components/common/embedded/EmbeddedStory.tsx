/*
 * Shows the story that a message refers to, with the name of its author and a small picture. The
 * story may be unknown, deleted or known without its content, and the text, the icon and the
 * reaction to a press depend on which of these holds. It uses the same class names and styles as
 * an embedded message.
 */
import Vexel, {
  type ObserveFn,
  useImmediatePress,
  useIntersectionFlag,
  useMediaHashUrl,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import { getSenderTitle, getStoryMediaHash } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { AppPeer, AppStory } from '../../../shared/types';
import { makePressKeyHandler } from '../../ui/helpers/pressKey';
import Icon from '../../ui/Icon';
import { getPeerColorClass } from '../avatar/peerColorClass';
import { getPictogramDimensions } from '../helpers/mediaSizes';
import { renderText } from '../helpers/renderText';
import './EmbeddedMessage.scss';

type OwnProps = {
  story?: AppStory;
  sender?: AppPeer;
  /** Uses the colours of the element around it instead of those of the author. */
  noUserColors?: boolean;
  isProtected?: boolean;
  observeIntersectionForLoading?: ObserveFn;
  onClick: () => void;
};

/** Shows the story that a message answers in two lines. */
const EmbeddedStory = ({
  story,
  sender,
  noUserColors,
  isProtected,
  observeIntersectionForLoading,
  onClick,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const isIntersecting = useIntersectionFlag(ref, observeIntersectionForLoading);

  // A story can be known by its id before its content is loaded. The picture and its icon need the
  // content, so they use this value.
  const fullStory = story?.content ? story : undefined;
  const pictogramUrl = useMediaHashUrl(fullStory && getStoryMediaHash(fullStory, 'pictogram'), !isIntersecting);
  // The fallback exists just for videos. A story with a photo has no picture until the pictogram
  // is loaded.
  const pictureUrl = pictogramUrl ?? fullStory?.content.video?.thumbnail?.dataUri;
  const { width, height } = getPictogramDimensions();

  // A deleted or unknown story can't be opened, so a press shows a notification instead of calling
  // `onClick`.
  const press = useStableCallback(() => {
    if (story && !story.isDeleted) onClick();
    else getActions().showNotification({ message: translate('StoryNotFound') });
  });
  const { handleClick, handleMouseDown } = useImmediatePress(press);
  // Mouse and keyboard both lead to `press`, so the check for a deleted story holds for either.
  const pressProps = {
    role: 'button',
    tabIndex: 0,
    onClick: handleClick,
    onMouseDown: handleMouseDown,
    onKeyDown: makePressKeyHandler(press),
  };

  // The text is chosen in order: a deleted story is shown as expired, one with content as a story,
  // and anything else as loading. Without a sender, a non-breaking space fills the title line.
  return (
    <div
      ref={ref}
      className={joinClassNames(
        'EmbeddedMessage',
        getPeerColorClass(sender, noUserColors, true),
        pictureUrl && 'with-thumb',
      )}
      dir={translate.isRtl ? 'rtl' : 'ltr'}
      {...pressProps}
    >
      {pictureUrl && (
        <div className="embedded-thumb">
          <img src={pictureUrl} width={width} height={height} alt="" draggable={!isProtected} />
          {isProtected && <span className="protector" />}
        </div>
      )}
      <div className="message-text">
        <div className="message-title" dir="auto">
          {sender ? renderText(getSenderTitle(translate, sender) ?? '') : '\u00A0'}
        </div>
        <p className="embedded-text-wrapper" dir="auto">
          {story?.isDeleted && <Icon name="story-expired" className="embedded-origin-icon" />}
          {fullStory && <Icon name="story-reply" className="embedded-origin-icon" />}
          {translate(story?.isDeleted ? 'ExpiredStory' : fullStory ? 'Story' : 'Loading')}
        </p>
      </div>
    </div>
  );
};

export default EmbeddedStory;
