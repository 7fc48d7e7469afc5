import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { getSenderTitle } from '../../../global/helpers';
import { formatRelativePastTime } from '../../../shared/formats/dateFormats';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppFullStory, AppPeer } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { makePressable } from '../../common/helpers/makePressable';
import { renderText } from '../../common/helpers/renderText';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import './StoryHeader.scss';

type OwnProps = {
  peer?: AppPeer;
  story?: AppFullStory;
  isMuted: boolean;
  hasFullData: boolean;
  onClose: () => void;
};

/** Whose story it is, and what can be done with it. */
const StoryHeader = ({ peer, story, isMuted, hasFullData, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const openPeer = useStableCallback(() => getActions().openChat({ id: peer!.id }));
  const video = story?.content.video;

  const toggleSound = useStableCallback(() => {
    if (video!.noSound) getActions().showNotification({ message: translate('Story.TooltipVideoHasNoSound') });
    else getActions().setStoryViewerMuted({ isMuted: !isMuted });
  });

  const name = peer && getSenderTitle(translate, peer);
  return (
    <div className="StoryHeader">
      {peer && (
        <div className="who" {...makePressable(openPeer)}>
          <Avatar peer={peer} size="tiny" />
          <div className="meta">
            <div className="name" dir="auto">
              {name && renderText(name)}
            </div>
            {story && <div className="when">{formatRelativePastTime(translate, serverNowSeconds(), story.date)}</div>}
          </div>
        </div>
      )}
      {video && (
        <Button
          round
          size="smaller"
          color="translucent-white"
          ariaLabel={translate('Volume')}
          disabled={!hasFullData}
          onClick={toggleSound}
        >
          <Icon name={isMuted || video.noSound ? 'speaker-muted-story' : 'speaker-story'} />
        </Button>
      )}
      <Button
        round
        size="smaller"
        color="translucent-white"
        className="story-close"
        ariaLabel={translate('Close')}
        onClick={onClose}
      >
        <Icon name="close" />
      </Button>
    </div>
  );
};

export default memo(StoryHeader);
