/*
 * Shows either the pinned or the archived stories of a peer as a grid. The store part picks one of
 * the two id lists, and the grid passes on ids alone. Each tile then looks up its own story, so a
 * changed story doesn't need a new list.
 */
import Vexel, { memo, type ObserveFn, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import {
  selectIsChatProtected,
  selectIsCurrentUser,
  selectPeerStories,
  selectPeerStory,
} from '../../../global/selectors';
import type { AppStory } from '../../../shared/types';
import StoryTile from '../../common/story/StoryTile';
import ProfileList from './ProfileList';

type OwnProps = { peerId: string; isArchive?: boolean; observe: ObserveFn };
type StateProps = { storyIds?: number[]; isSelf: boolean };

const TILES_PER_LINE = 3;
/**
 * The list estimates its blocks from this: 12 lines of 3 tiles are 36 stories and 12 × 188 = 2256
 * px at the default text size.
 */
const LINE_HEIGHT_PX = 188;

/** The stories on a person's profile, or all stories of the user. */
const ProfileStories = ({ peerId, isArchive = false, observe, storyIds, isSelf }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  const loadMore = useStableCallback(() => {
    const { loadStoriesArchive, loadPeerPinnedStories } = getActions();
    // Loading continues after the last known id. With no stories yet, `at(-1)` gives undefined and
    // the request has no offset.
    (isArchive ? loadStoriesArchive : loadPeerPinnedStories)({ peerId, offsetId: storyIds?.at(-1) });
  });

  // The tab of another person only exists if there are stories. So if none is known, they are still loading.
  const isComing = !isSelf && !storyIds?.length;

  return (
    <ProfileList
      className="stories-list"
      ids={isComing ? undefined : storyIds}
      lineHeight={LINE_HEIGHT_PX}
      itemsPerLine={TILES_PER_LINE}
      emptyText={translate(isArchive ? 'StoryList.ArchivedEmptyState.Title' : 'StoryList.SavedEmptyState.Title')}
      observe={observe}
      renderItem={(id) => <Tile key={id} peerId={peerId} storyId={id} isArchive={isArchive} />}
      onLoadMore={loadMore}
    />
  );
};

type TileProps = { peerId: string; storyId: number; isArchive: boolean };
type TileStateProps = { story?: AppStory; isProtected: boolean };

/**
 * An id can be listed while its story isn't in the store. The tile then renders nothing.
 */
const Tile = memo(
  withGlobal<TileProps>(
    (global, { peerId, storyId }): TileStateProps => ({
      story: selectPeerStory(global, peerId, storyId),
      isProtected: selectIsChatProtected(global, peerId),
    }),
  )(
    ({ isArchive, story, isProtected }: TileProps & TileStateProps) =>
      story && <StoryTile story={story} isProtected={isProtected} isArchive={isArchive} />,
  ),
);

export default memo(
  withGlobal<OwnProps>((global, { peerId, isArchive }): StateProps => {
    // Without a record for the peer, the ids are undefined, and the list shows that it is loading.
    const stories = selectPeerStories(global, peerId);
    return {
      storyIds: isArchive ? stories?.archiveIds : stories?.pinnedIds,
      isSelf: selectIsCurrentUser(global, peerId),
    };
  })(ProfileStories),
);
