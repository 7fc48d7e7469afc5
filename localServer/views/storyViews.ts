/*
 * Builds the record of a story for one viewer in one of three forms: deleted, skipped or full. The
 * order of the tests matters, since a story that the viewer may not watch must not show even its
 * dates. Only the full form goes on to count views and reactions.
 */
import { Api } from '../schema';
import { userKey } from '../world/peers';
import { reachOf } from '../world/reach';
import { hasEnded, mayWatch } from '../world/stories';
import type { StoryRow } from '../world/types';
import type { World } from '../world/world';

const RECENT_VIEWERS = 3;

/** Lists contain some stories only in outline. Clients ask for the rest when somebody opens them. */
export function storyView(world: World, viewerId: bigint, story: StoryRow, isFull: boolean): Api.TypeStoryItem {
  const { id, date, expireDate, privacy, views } = story;
  const isOwn = story.peer === userKey(viewerId);
  // An ended story looks deleted to others, but its owner can still get it.
  const isGone = story.isDeleted || !mayWatch(world, story, viewerId) || (hasEnded(world, story) && !isOwn);
  if (isGone) return new Api.StoryItemDeleted({ id });

  const hasRule = (className: Api.TypePrivacyRule['className']) => privacy.some((rule) => rule.className === className);
  const closeFriends = hasRule('PrivacyValueAllowCloseFriends');
  // `isFull` overrides the outline, for somebody who opens the story.
  if (story.isSkipped && !isFull) return new Api.StoryItemSkipped({ id, date, expireDate, closeFriends });

  const isPublic = hasRule('PrivacyValueAllowAll');
  const contacts = hasRule('PrivacyValueAllowContacts');
  // `selectedContacts` is what remains when none of the three broader rules is present. The rules
  // themselves go only to the owner.
  return new Api.StoryItem({
    pinned: story.isPinned,
    public: isPublic,
    closeFriends,
    contacts,
    selectedContacts: !isPublic && !contacts && !closeFriends,
    noForwards: story.isProtected,
    edited: story.isEdited,
    out: isOwn,
    id,
    date,
    fwdFrom: story.forward,
    expireDate,
    caption: story.caption,
    media: story.media,
    mediaAreas: story.areas,
    privacy: isOwn ? privacy : undefined,
    views: isOwn || story.peer.startsWith('channel') ? viewsOf(world, story, isOwn) : undefined,
    sentReaction: views.get(viewerId)?.reaction,
  });
}

function viewsOf(world: World, story: StoryRow, isOwn: boolean): Api.StoryViews {
  // A map keeps the order of insertion, so the latest entries stand at the end: viewers 1 to 5
  // give 5, 4, 3.
  const viewerIds = [...story.views.keys()];
  const reactions = [...story.views.values()].filter(({ reaction }) => reaction);
  const { forwards, reposts } = reachOf(world, story);
  // Counts of zero are left out, except that of the views.
  return new Api.StoryViews({
    viewsCount: viewerIds.length,
    forwardsCount: forwards.length + reposts.length || undefined,
    reactionsCount: reactions.length || undefined,
    recentViewers: isOwn && viewerIds.length ? viewerIds.slice(-RECENT_VIEWERS).reverse() : undefined,
  });
}
