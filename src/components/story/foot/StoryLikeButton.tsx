/*
 * Draws the like button of a story and sends or withdraws the user's reaction. The button keeps no
 * state: a press dispatches an action, and the look follows from sentReaction in the story and
 * from the running effects in the tab's state. The story key links the two, since it is sent along
 * as containerId and is also the key under which activeReactions is read.
 */
import Vexel, { memo, REM, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getReactionKey, getStoryKey } from '../../../global/helpers';
import { selectTabRecord } from '../../../global/selectors';
import { HEART_REACTION } from '../../../shared/constants';
import type { AppAvailableReaction, AppFullStory } from '../../../shared/types';
import ReactionWithEffect from '../../common/reactions/ReactionWithEffect';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import { isHeart } from '../heartReaction';
import './StoryLikeButton.scss';

type OwnProps = { story: AppFullStory; onContextMenu?: (event: MouseEvent) => void };
type StateProps = { isActive: boolean; availableReactions?: AppAvailableReaction[] };

const ICON_SIZE = 1.5 * REM;

/** Sends a heart. If the user has already reacted, it removes that reaction. */
const StoryLikeButton = ({ story, isActive, availableReactions, onContextMenu }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { peerId, id: storyId, sentReaction } = story;
  const containerId = getStoryKey(peerId, storyId);
  // Three looks follow from this: an outlined heart without a reaction, a filled heart icon for a
  // heart, and for another reaction only ReactionWithEffect. For a heart that component gets
  // isOnlyEffect, because the icon already shows the heart.
  const isLoved = Boolean(sentReaction && isHeart(sentReaction));

  const toggle = useStableCallback(() => {
    // An undefined reaction means removal. This holds for any reaction, so a user who sent a
    // different one needs two presses to get a heart: the first removes it, the second sends the
    // heart.
    const reaction = sentReaction ? undefined : HEART_REACTION;
    getActions().sendStoryReaction({ peerId, storyId, containerId, reaction });
  });

  return (
    <Button
      round
      color="translucent-white"
      className="StoryLikeButton"
      ariaLabel={translate('AccDescrLike')}
      isPressed={Boolean(sentReaction)}
      onClick={toggle}
      onContextMenu={onContextMenu}
    >
      {(isLoved || !sentReaction) && <Icon name={isLoved ? 'heart' : 'heart-outline'} />}
      {sentReaction && (
        <ReactionWithEffect
          key={getReactionKey(sentReaction)}
          containerId={containerId}
          reaction={sentReaction}
          isActive={isActive}
          isOnlyEffect={isLoved}
          availableReactions={availableReactions}
          size={ICON_SIZE}
        />
      )}
    </Button>
  );
};

/**
 * A story without an entry in activeReactions and one with an empty list both count as inactive.
 */
export default memo(
  withGlobal<OwnProps>(
    (global, { story: { peerId, id } }): StateProps => ({
      isActive: Boolean(selectTabRecord(global).activeReactions[getStoryKey(peerId, id)]?.length),
      availableReactions: global.availableReactions,
    }),
  )(StoryLikeButton),
);
