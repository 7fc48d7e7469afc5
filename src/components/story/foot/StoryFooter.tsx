/*
 * Shows how a story was received, with buttons to forward and like it. The kind of author decides
 * the layout: for a user, the views area is pressable, opens the list of viewers and also holds
 * the number of reactions. For a channel, the views are a plain number, and shares, like button
 * and reactions follow at the end of the row. While viewers of an own story are available, an
 * effect preloads them, and again when the story changes.
 */
import Vexel, { memo, useDeferredEffect, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectUser } from '../../../global/selectors';
import { dropFalsy } from '../../../shared/collections';
import { formatIntegerCompact } from '../../../shared/formats/numberFormats';
import { isUserId } from '../../../shared/peerIds';
import type { AppFullStory } from '../../../shared/types';
import AvatarList from '../../common/avatar/AvatarList';
import { makePressable } from '../../common/helpers/makePressable';
import Icon from '../../ui/Icon';
import IconButton from '../../ui/IconButton';
import StoryLikeButton from './StoryLikeButton';
import './StoryFooter.scss';

type OwnProps = { story: AppFullStory; areViewsExpired: boolean };

/**
 * Stands in for a missing list of viewers, so that the mapping in renderViews needs no check.
 */
const NO_IDS: string[] = [];

/** Views, forwards and reactions of the user's own story, or of a channel's story. */
const StoryFooter = ({ story, areViewsExpired }: OwnProps) => {
  const translate = useTranslateFunction();
  // A story may come without views. The empty default then leaves the counts undefined, and the
  // footer says that nobody has viewed it.
  const { peerId, id: storyId, isOut, isPublic, noForwards, views = {} } = story;
  const { viewsCount, forwardsCount, reactionsCount, recentViewerIds = NO_IDS } = views;
  const isChannel = !isUserId(peerId);

  // Viewers are requested only for own stories within the period. StoryFoot works out
  // areViewsExpired.
  const hasViewers = Boolean(isOut && !areViewsExpired);
  useDeferredEffect(() => {
    if (hasViewers) getActions().loadStoryViews({ peerId, storyId, isPreload: true });
  }, [hasViewers, peerId, storyId]);

  const openViewers = useStableCallback(() => getActions().openStoryViewModal({ storyId }));
  const forward = useStableCallback(() => getActions().openForwardMenu({ fromChatId: peerId, storyId }));

  // Called only if viewsCount is neither undefined nor 0, so viewsCount! holds inside.
  function renderViews() {
    // Ids whose user is not in the global state are dropped: three ids with one unknown user give
    // two avatars. Expired views show no avatars, but the count remains.
    const viewers = areViewsExpired ? [] : dropFalsy(recentViewerIds.map((id) => selectUser(getGlobal(), id)));
    return (
      <div className="story-views" {...(!isChannel && makePressable(openViewers))}>
        {viewers.length > 0 && <AvatarList peers={viewers} size="small" />}
        {isChannel ? (
          <>
            <Icon name="channelviews" />
            {formatIntegerCompact(viewsCount!)}
          </>
        ) : (
          translate('Views', viewsCount, 'i')
        )}
        {!isChannel && Boolean(reactionsCount) && (
          <span className="story-hearts">
            <Icon name="heart" />
            {reactionsCount}
          </span>
        )}
      </div>
    );
  }

  return (
    <div className="StoryFooter" dir={translate.isRtl ? 'rtl' : undefined}>
      {viewsCount ? renderViews() : <span className="no-views">{translate('NobodyViewed')}</span>}
      <div className="footer-spacer" />
      {isPublic && !noForwards && (
        <IconButton icon="forward" color="translucent-white" ariaLabel={translate('Forward')} onClick={forward} />
      )}
      {isChannel && (
        <>
          {Boolean(forwardsCount) && (
            <span className="story-count" title={translate('PublicShares')}>
              <Icon name="loop" />
              {formatIntegerCompact(forwardsCount!)}
            </span>
          )}
          <StoryLikeButton story={story} />
          {Boolean(reactionsCount) && <span className="story-count">{formatIntegerCompact(reactionsCount!)}</span>}
        </>
      )}
    </div>
  );
};

export default memo(StoryFooter);
