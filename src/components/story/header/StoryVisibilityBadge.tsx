/*
 * Renders a button with the icon and colours of a story's audience, and chooses what a press does.
 * For an own story the audience comes from its visibility setting, for another person's story from
 * the flags on it. The matching entry of `STORY_PRIVACY_OPTIONS` supplies the look. A press opens
 * the privacy editor on own stories and a hint on others.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { getSenderTitle } from '../../../global/helpers';
import { isUserId } from '../../../shared/peerIds';
import type { AppFullStory, AppPeer } from '../../../shared/types';
import Icon from '../../ui/Icon';
import { getAudienceColors, STORY_PRIVACY_OPTIONS, type StoryVisibility } from '../audience/storyAudience';
import './StoryVisibilityBadge.scss';

type OwnProps = { story: AppFullStory; peer: AppPeer };

/** Shows who can see the story. On the user's own stories, it opens the settings for that. */
const StoryVisibilityBadge = ({ story, peer }: OwnProps) => {
  const translate = useTranslateFunction();
  const { isOut, isPublic } = story;

  // Created before the early return below, because hooks must run in the same order on each
  // render.
  const handleClick = useStableCallback(() => {
    if (isOut) getActions().openStoryPrivacyEditor();
    else getActions().showNotification({ message: translate(getHint(story), getSenderTitle(translate, peer)) });
  });

  // Channels can't limit who sees their stories.
  if (!isUserId(peer.id) || (!isOut && isPublic)) return undefined;

  // An own story whose visibility isn't known is shown as 'everybody'.
  const shown = isOut ? (story.visibility?.visibility ?? 'everybody') : getKnownVisibility(story);
  const option = STORY_PRIVACY_OPTIONS.find(({ visibility }) => visibility === shown) ?? STORY_PRIVACY_OPTIONS[0];
  return (
    <button
      type="button"
      className="StoryVisibilityBadge"
      style={getAudienceColors(option.colors)}
      aria-label={translate(isOut ? 'StoryPrivacyAlertEditTitle' : option.langKey)}
      onClick={handleClick}
    >
      <Icon name={option.icon} />
      {isOut && <Icon name="next" />}
    </button>
  );
};

/**
 * Called for other people's stories that aren't public, so 'everybody' can't be a result.
 */
function getKnownVisibility({ isForCloseFriends, isForContacts }: AppFullStory): StoryVisibility {
  if (isForCloseFriends) return 'closeFriends';
  return isForContacts ? 'contacts' : 'nobody';
}

function getHint({ isForCloseFriends, isForContacts }: AppFullStory) {
  if (isForContacts) return 'StoryContactsHint';
  return isForCloseFriends ? 'StoryCloseFriendsHint' : 'StorySelectedContactsHint';
}

export default memo(StoryVisibilityBadge);
