/*
 * Draws a story inside a message as a card that opens the story viewer. The story is taken from
 * the global state by peer and id, and a hook receives the same values to load it if it's missing.
 * Until the content is there, the card has no picture; then a blurred thumbnail appears, and the
 * media fades in once its URL is known. A deleted story gets a notice instead.
 */
import { useBlurredCanvas } from '../../../app/hooks/useBlurredCanvas';
import { useLoadMissingStory } from '../../../app/hooks/useLoadMissingStory';
import Vexel, {
  memo,
  useMediaHashUrl,
  useOpenClassNames,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getStoryMediaHash } from '../../../global/helpers';
import { selectPeerStory } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import type { AppStory } from '../../../shared/types';
import Icon from '../../ui/Icon';
import { makePressable } from '../helpers/makePressable';
import StoryMediaAreas from './StoryMediaAreas';
import './MessageStory.scss';

type OwnProps = {
  peerId: string;
  storyId: number;
  /** The story is the preview of a link. */
  isPreview?: boolean;
  isProtected?: boolean;
};

type StateProps = { story?: AppStory; isConnected: boolean };

/** A story that was sent in a message. */
const MessageStory = ({ peerId, storyId, isPreview, isProtected, story, isConnected }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  useLoadMissingStory(peerId, storyId, story);

  // A story in the state may lack content. Without it there's no hash, so no media is requested,
  // and no thumbnail or areas are drawn.
  const fullStory = story?.content ? story : undefined;
  const { video, photo } = fullStory?.content ?? {};
  const mediaUrl = useMediaHashUrl(fullStory && getStoryMediaHash(fullStory));
  const mediaClassNames = useOpenClassNames(mediaUrl);
  const thumbRef = useBlurredCanvas((video ?? photo)?.thumbnail?.dataUri);

  // Deletion is checked at the time of the press, so a story deleted after the card was first
  // drawn leads to the notification, not to the viewer.
  const open = useStableCallback(() => {
    if (story?.isDeleted) getActions().showNotification({ message: translate('StoryNotFound') });
    else getActions().openStoryViewer({ peerId, storyId, isSinglePeer: true, isSingleStory: true });
  });

  // Without a connection, the card gets neither press handlers nor a label and remains a plain
  // picture.
  return (
    <div
      className={joinClassNames(
        'MessageStory media-inner',
        isPreview && 'preview',
        story?.isDeleted && 'expired',
        isConnected && 'interactive',
      )}
      {...(isConnected && {
        ...makePressable(open),
        'aria-label': translate(story?.isDeleted ? 'ExpiredStory' : 'Story'),
      })}
    >
      {story?.isDeleted ? (
        <>
          <Icon name="story-expired" />
          {translate('StoryExpiredSubtitle')}
        </>
      ) : (
        <>
          {fullStory && <canvas ref={thumbRef} className="thumbnail" />}
          {mediaUrl && <img src={mediaUrl} className={mediaClassNames} alt="" draggable={false} />}
          {fullStory && <StoryMediaAreas story={fullStory} isActive={false} />}
          {Boolean(video?.duration) && (
            <span className="message-media-duration">{formatMediaDuration(video!.duration)}</span>
          )}
          {isProtected && <span className="protector" />}
        </>
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { peerId, storyId }): StateProps => ({
      story: selectPeerStory(global, peerId, storyId),
      isConnected: global.connectionState === 'connectionStateReady',
    }),
  )(MessageStory),
);
