/*
 * Shows who posted a story and when, next to the sound and close buttons and the controls passed
 * in as children. StoryHeader handles the sound and the change between authors, while Author
 * renders the picture, the names and the time. withGlobal resolves the original author of a
 * forwarded story, so that the name can be pressed. Peer and story may both be absent, and the
 * parts that depend on them are then left out.
 */
import Vexel, {
  memo,
  useLayoutFlags,
  useStableCallback,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getSenderTitle } from '../../../global/helpers';
import { selectPeer, selectPerformanceSetting } from '../../../global/selectors';
import { formatRelativePastTime } from '../../../shared/formats/dateFormats';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppFullStory, AppPeer } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { makePressable } from '../../common/helpers/makePressable';
import { renderText } from '../../common/helpers/renderText';
import Icon from '../../ui/Icon';
import IconButton from '../../ui/IconButton';
import Transition from '../../ui/transitions/Transition';
import './StoryHeader.scss';

type OwnProps = {
  peer?: AppPeer;
  story?: AppFullStory;
  isMuted: boolean;
  isMediaReady: boolean;
  /** The menu and other controls of the story. */
  children?: VexelNode;
  onClose: () => void;
};
type StateProps = { forwardSender?: AppPeer; withAnimation: boolean };

/** The author and the time of a story, with its controls. */
const StoryHeader = ({
  peer,
  story,
  isMuted,
  isMediaReady,
  forwardSender,
  withAnimation,
  children,
  onClose,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // The slide between authors runs on mobile only, and only with viewer animations on. Its key is
  // the peer's id, so moving to another story of the same author does not start it.
  const { isMobile } = useLayoutFlags();
  const video = story?.content.video;
  // A video without sound shows the muted icon even if the viewer is not muted.
  const isSilent = isMuted || Boolean(video?.noSound);

  // The button exists only for a story with a video, so video! holds here. For a video without
  // sound, the press explains why nothing is heard and leaves the viewer's setting as it is for
  // the next stories.
  const toggleSound = useStableCallback(() => {
    if (video!.noSound) getActions().showNotification({ message: translate('Story.TooltipVideoHasNoSound') });
    else getActions().setStoryViewerMuted({ isMuted: !isMuted });
  });

  return (
    <div className="StoryHeader" dir={translate.isRtl ? 'rtl' : undefined}>
      <Transition
        activeKey={Number(peer?.id ?? 0)}
        name={isMobile && withAnimation ? 'slideFade' : 'none'}
        className="author-switch"
      >
        {peer && <Author peer={peer} story={story} forwardSender={forwardSender} />}
      </Transition>
      {children}
      {video && (
        <IconButton
          icon={isSilent ? 'speaker-muted-story' : 'speaker-story'}
          color="translucent-white"
          ariaLabel={translate('Volume')}
          isPressed={!isSilent}
          disabled={!isMediaReady}
          onClick={toggleSound}
        />
      )}
      <IconButton
        icon="close"
        color="translucent-white"
        className="story-close"
        ariaLabel={translate('Close')}
        onClick={onClose}
      />
    </div>
  );
};

type AuthorProps = { peer: AppPeer; story?: AppFullStory; forwardSender?: AppPeer };

const Author = ({ peer, story, forwardSender }: AuthorProps) => {
  const translate = useTranslateFunction();
  const name = getSenderTitle(translate, peer);
  // A known sender gives the name and makes it pressable. If only fromName is there, the name is
  // plain text; with neither, the forwarded part is left out.
  const forwardName = forwardSender ? getSenderTitle(translate, forwardSender) : story?.forwardInfo?.fromName;

  return (
    <div className="author">
      {/* biome-ignore lint/a11y: keyboard users can press the name */}
      <div className="picture" onClick={() => openPeer(peer)}>
        <Avatar peer={peer} size="tiny" />
      </div>
      <div className="meta">
        <div className="name" dir="auto" {...makePressable(() => openPeer(peer))}>
          {name && renderText(name)}
        </div>
        {story && (
          <div className="details">
            {forwardName && (
              <span className="forwarded" {...(forwardSender && makePressable(() => openPeer(forwardSender)))}>
                <Icon name="loop" />
                {renderText(forwardName)}
              </span>
            )}
            <span>{formatRelativePastTime(translate, serverNowSeconds(), story.date)}</span>
            {story.isEdited && <span>{translate('Story.HeaderEdited')}</span>}
          </div>
        )}
      </div>
    </div>
  );
};

/** Opening a chat also closes the viewer. */
function openPeer({ id }: AppPeer) {
  // Dispatches for the author as well as for the original author, since both are peers with an id.
  getActions().openChat({ id });
}

/** If a story shows a channel's post, the channel counts as the original author. */
function findForwardSenderId({ forwardInfo, mediaAreas }: AppFullStory) {
  // Takes the first area of this type if there are several.
  const post = mediaAreas?.find((area) => area.type === 'channelPost');
  // The peer of the forward comes first. If the forward has only a name and the story also shows a
  // channel's post, the channel's id is returned, and the channel's title then replaces fromName
  // in the header.
  return forwardInfo?.fromPeerId ?? post?.channelId;
}

export default memo(
  withGlobal<OwnProps>((global, { story }): StateProps => {
    // Stays undefined before a story is there, and no peer is looked up.
    const forwardSenderId = story && findForwardSenderId(story);
    return {
      forwardSender: forwardSenderId ? selectPeer(global, forwardSenderId) : undefined,
      withAnimation: selectPerformanceSetting(global, 'mediaViewerAnimations'),
    };
  })(StoryHeader),
);
