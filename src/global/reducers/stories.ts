/*
 * Turns story data and user actions into new versions of the global state. Incoming records are
 * merged into `byId`, while separate id lists say which stories are active (`orderedIds`), on the
 * profile (`pinnedIds`) or in the user's own archive. The flags on the peer's own record and the
 * order of the ribbon follow from the active list and the read mark, so ending or replacing active
 * stories updates them too. Several functions take the last id of `orderedIds` as the newest, so
 * that list has to ascend.
 */
import { splitByPredicate } from '../../shared/collections';
import { isUserId } from '../../shared/peerIds';
import { serverNowSeconds } from '../../shared/serverTime';
import type {
  AppFullStory,
  AppPeerStories,
  AppReaction,
  AppStealthMode,
  AppStory,
  AppStoryViews,
} from '../../shared/types';
import { sortIdsAsc } from '../helpers/idLists';
import { applyChosenReactions } from '../helpers/reactions';
import { selectChat } from '../selectors/chats';
import { selectPeerStories } from '../selectors/stories';
import { selectUser } from '../selectors/users';
import type { GlobalState, PeerStories } from '../types';
import {
  appendNew,
  appendNewDescending,
  keepListIfEqual,
  patch,
  patchEntries,
  withoutItem,
  withoutItems,
} from './patch';
import { patchStories, removePeerFromRibbon, sortPeersWithStories, updatePeersWithStories } from './storyPeers';
import { updateLastViewedStoryForPeer } from './storyViewer';
import { updatePeer } from './users';

export function addStories(global: GlobalState, newByPeerId: Record<string, AppPeerStories>): GlobalState {
  const merged = new Map<string, PeerStories>();
  for (const [peerId, added] of Object.entries(newByPeerId)) {
    const stored = selectPeerStories(global, peerId);
    // A peer without stored stories takes the new entry as it is, including its order and read
    // mark.
    merged.set(peerId, stored ? mergePeerStories(stored, added) : added);
  }

  const { byPeerId } = global.stories;
  const withStories = patchStories(global, { byPeerId: patchEntries(byPeerId, merged) });
  // All given peers become candidates for the ribbon, without the `isFollowed` check that
  // `addStoriesForPeer` makes.
  return sortPeersWithStories(withStories, Object.keys(newByPeerId));
}

export function addStoriesForPeer(
  global: GlobalState,
  peerId: string,
  newById: Record<number, AppStory>,
  isArchive = false,
): GlobalState {
  const stored = selectPeerStories(global, peerId) ?? createPeerStories();
  const stories = Object.values(newById);
  const deletedIds = new Set(stories.filter(({ isDeleted }) => isDeleted).map(({ id }) => id));
  const now = serverNowSeconds();
  // A story whose `expireDate` equals the current second has already ended. This test applies to
  // ids about to be added; an id that is already active leaves the list here only if its record is
  // deleted.
  const activeIds = stories.filter((story) => !story.isDeleted && story.expireDate > now).map(({ id }) => id);

  const byId = mergeStories(stored.byId, newById);
  // New ids may fall between stored ones, so the list is sorted again: stored 2 and 5 with a new 3
  // give 2, 3, 5. The spread hands the sort an array of its own, so the list in the state can't be
  // changed in place.
  const activeAndFormerIds = sortIdsAsc([...appendNew(stored.orderedIds, activeIds)]);
  const orderedIds = keepListIfEqual(stored.orderedIds, withoutItems(activeAndFormerIds, deletedIds));
  const changes: Partial<PeerStories> = {
    byId,
    orderedIds,
    pinnedIds: withoutItems(updatePinnedIds(stored.pinnedIds, stories), deletedIds),
    lastUpdatedAt: findNewestDate(byId, orderedIds),
  };

  // Just the current user's entry gets an archive. It takes ended stories as well, since `newIds`
  // isn't filtered by time.
  if (isArchive && peerId === global.currentUserId) {
    const newIds = stories.map(({ id }) => id);
    changes.archiveIds = withoutItems(appendNewDescending(stored.archiveIds, newIds), deletedIds);
  }

  const withStories = patchPeerStories(global, peerId, changes);
  // A peer that isn't followed is not added to the ribbon, but one that is already there stays and
  // is sorted again.
  return sortPeersWithStories(withStories, isFollowed(global, peerId) ? [peerId] : []);
}

/** Replaces all active stories of the peer by those that the server has sent. */
export function replaceActiveStories(
  global: GlobalState,
  peerId: string,
  newById: Record<number, AppStory>,
  lastReadId: number | undefined,
): GlobalState {
  const endedIds = selectPeerStories(global, peerId)?.orderedIds.filter((id) => !(id in newById)) ?? [];
  // Stories that are gone must end first, so that the read mark moves back before the new stories
  // come in. `addStoriesForPeer` then leaves an entry for the peer even if `newById` is empty,
  // which the assertion in the next step relies on.
  const withStories = addStoriesForPeer(endStories(global, peerId, endedIds), peerId, newById);
  const stored = selectPeerStories(withStories, peerId)!;
  const withMark = patchPeerStories(withStories, peerId, { lastReadId: laterMark(stored.lastReadId, lastReadId) });
  const maxStoryId = stored.orderedIds.at(-1);
  if (!maxStoryId) return updatePeer(withMark, peerId, { maxStoryId, hasStories: false, hasUnreadStories: false });
  // The new `maxStoryId` has to be written before the unread flag is worked out, because
  // `updatePeersWithStories` takes the higher of it and the last id. With an old value of 7 and a
  // list that ends at 4, a peer read up to 4 would still look unread.
  const withNewest = updatePeer(withMark, peerId, { maxStoryId });
  return updatePeersWithStories(withNewest, { [peerId]: selectPeerStories(withNewest, peerId)! });
}

/** Keeps a record with `isDeleted`, so that messages that refer to the story don't load it again. */
export function removePeerStory(global: GlobalState, peerId: string, storyId: number): GlobalState {
  const stored = selectPeerStories(global, peerId) ?? createPeerStories();
  // The short record replaces the whole story, content included. `archiveIds` is touched only if
  // it exists, so an archive that was never stored doesn't turn into an empty one.
  const marked = patchPeerStories(global, peerId, {
    byId: patch(stored.byId, { [storyId]: { id: storyId, peerId, isDeleted: true } }),
    pinnedIds: withoutItem(stored.pinnedIds, storyId),
    ...(stored.archiveIds && { archiveIds: withoutItem(stored.archiveIds, storyId) }),
  });
  return endStories(marked, peerId, [storyId]);
}

/** Removes the stories from the active ones. They stay in other lists, such as that of the profile. */
export function endStories(global: GlobalState, peerId: string, storyIds: readonly number[]): GlobalState {
  const stored = selectPeerStories(global, peerId);
  const endedIds = new Set(storyIds);
  // Returns the same state if none of the ids is active, so a story that is only on the profile
  // changes nothing here.
  if (!stored?.orderedIds.some((id) => endedIds.has(id))) return global;

  const orderedIds = withoutItems(stored.orderedIds, endedIds);
  // Finds the closest lower id that is still active, or undefined if there is none. This needs
  // ascending ids.
  const findPreviousId = (id: number) => orderedIds.findLast((otherId) => otherId < id);
  const lastId = orderedIds.at(-1);
  // A mark on an ended story moves to the one before it. With 3, 5 and 8 active and 5 read, ending
  // 5 moves the mark to 3, and 8 stays unread. Without an earlier story the mark becomes
  // undefined, which counts as 0 below.
  const lastReadId =
    stored.lastReadId && endedIds.has(stored.lastReadId) ? findPreviousId(stored.lastReadId) : stored.lastReadId;

  let newGlobal = patchPeerStories(global, peerId, {
    orderedIds,
    lastReadId,
    lastUpdatedAt: findNewestDate(stored.byId, orderedIds),
  });
  newGlobal = updatePeer(newGlobal, peerId, {
    hasStories: lastId !== undefined,
    maxStoryId: lastId,
    hasUnreadStories: lastId !== undefined && (lastReadId ?? 0) < lastId,
  });

  // Each tab remembers its own last viewed story. If no earlier story is left, the tab's entry
  // stays as it was.
  for (const [tabId, { storyViewer }] of Object.entries(newGlobal.byTabId)) {
    const viewedId = storyViewer.lastViewedByPeerIds?.[peerId];
    const previousId = viewedId && endedIds.has(viewedId) ? findPreviousId(viewedId) : undefined;
    if (previousId) newGlobal = updateLastViewedStoryForPeer(newGlobal, peerId, previousId, Number(tabId));
  }

  // While stories remain, the peer keeps its place, as nothing is sorted here.
  return lastId === undefined ? removePeerFromRibbon(newGlobal, peerId) : newGlobal;
}

export function updateLastReadStoryForPeer(global: GlobalState, peerId: string, storyId: number): GlobalState {
  const stored = selectPeerStories(global, peerId);
  if (!stored) return global;

  // Answers may arrive in another order than the requests.
  const lastReadId = Math.max(stored.lastReadId ?? 0, storyId);
  // The flag is only ever cleared here, once the mark reaches the last active id. With no active
  // stories the limit is 0, so everything counts as read.
  const isAllRead = lastReadId >= (stored.orderedIds.at(-1) ?? 0);
  const withPeer = isAllRead ? updatePeer(global, peerId, { hasUnreadStories: false }) : global;
  return patchPeerStories(withPeer, peerId, { lastReadId });
}

export function updateStoryEntry(
  global: GlobalState,
  peerId: string,
  storyId: number,
  changes: Partial<AppStory>,
): GlobalState {
  // A missing peer or story gets an entry made from `changes` alone. Callers that must not create
  // one check for `content` first, as the two functions below do.
  const byId = selectPeerStories(global, peerId)?.byId ?? {};
  return patchPeerStories(global, peerId, {
    byId: patch(byId, { [storyId]: patch<AppStory>(byId[storyId], changes) }),
  });
}

export function updatePeerStoryViews(
  global: GlobalState,
  peerId: string,
  storyId: number,
  changes: Partial<AppStoryViews>,
): GlobalState {
  const story = selectPeerStories(global, peerId)?.byId[storyId];
  if (!story?.content) return global;
  return updateStoryEntry(global, peerId, storyId, { views: patch(story.views, changes) });
}

export function applySentStoryReaction(
  global: GlobalState,
  peerId: string,
  storyId: number,
  reaction: AppReaction | undefined,
): GlobalState {
  const story = selectPeerStories(global, peerId)?.byId[storyId];
  if (!story?.content) return global;

  const { reactionsCount = 0, reactions = [] } = story.views ?? {};
  // Gives 1 for a first reaction, 0 for a change from one to another and -1 when it is taken back.
  const countChange = Number(Boolean(reaction)) - Number(Boolean(story.sentReaction));
  return updateStoryEntry(global, peerId, storyId, {
    sentReaction: reaction,
    views: {
      ...story.views,
      reactionsCount: reactionsCount + countChange,
      reactions: applyChosenReactions(reactions, reaction ? [reaction] : []),
    },
  });
}

export function toggleStoryInProfile(
  global: GlobalState,
  peerId: string,
  storyId: number,
  isPinned: boolean,
): GlobalState {
  const stored = selectPeerStories(global, peerId)?.pinnedIds ?? [];
  // Changes just the list, not the `isPinned` of the story's record. The next complete record that
  // is added decides again through `updatePinnedIds`.
  return patchPeerStories(global, peerId, {
    pinnedIds: isPinned ? appendNewDescending(stored, [storyId]) : withoutItem(stored, storyId),
  });
}

export function replaceStealthMode(global: GlobalState, stealthMode: AppStealthMode): GlobalState {
  return patchStories(global, { stealthMode });
}

/** Takes the order of the active stories from the server, which sends all of them. */
function mergePeerStories(stored: PeerStories, added: AppPeerStories): PeerStories {
  return {
    ...stored,
    byId: mergeStories(stored.byId, added.byId),
    orderedIds: keepListIfEqual(stored.orderedIds, added.orderedIds),
    pinnedIds: updatePinnedIds(stored.pinnedIds, Object.values(added.byId)),
    lastUpdatedAt: added.lastUpdatedAt,
    lastReadId: laterMark(stored.lastReadId, added.lastReadId),
  };
}

/**
 * In lists, some stories have only an id. These must not replace
 * stories that have loaded, unless the story was deleted.
 */
function mergeStories(stored: Record<number, AppStory>, added: Record<number, AppStory>) {
  // The new records win at first, then loaded stories are put back where the new record has
  // neither content nor a deletion mark.
  const merged = { ...stored, ...added };
  for (const { id, content, isDeleted } of Object.values(added)) {
    if (!content && !isDeleted && stored[id]?.content) merged[id] = stored[id];
  }
  return merged;
}

/** Only complete records tell whether the story is on the profile. */
function updatePinnedIds(stored: number[], stories: readonly AppStory[]): number[] {
  // Records without content are left out, so they neither add nor remove an id. With 5 and 2
  // stored, a pinned 4 and an unpinned 2 leave 5 and 4.
  const full = stories.filter(({ content }) => content) as AppFullStory[];
  const [pinned, others] = splitByPredicate(full, ({ isPinned }) => Boolean(isPinned));
  const withPinned = appendNewDescending(
    stored,
    pinned.map(({ id }) => id),
  );
  return withoutItems(withPinned, new Set(others.map(({ id }) => id)));
}

/** Returns the later position, because the user may have read further stories since the request. */
function laterMark(stored: number | undefined, answered: number | undefined) {
  // Two missing marks give undefined instead of 0.
  return Math.max(stored ?? 0, answered ?? 0) || undefined;
}

/** Tells whether the user gets the new stories of this peer. */
function isFollowed(global: GlobalState, peerId: string) {
  // This comes before the contact check because these two users count even if they aren't
  // contacts.
  if (peerId === global.currentUserId || peerId === global.appConfig?.storyChangelogUserId) return true;
  if (isUserId(peerId)) return Boolean(selectUser(global, peerId)?.isContact);
  const chat = selectChat(global, peerId);
  return Boolean(chat && !chat.isNotJoined);
}

function findNewestDate(byId: Record<number, AppStory>, ids: readonly number[]) {
  const dates = ids.map((id) => readDate(byId[id]) ?? 0);
  // `Math.max` without arguments would return -Infinity, so an empty list gives undefined.
  return dates.length ? Math.max(...dates) : undefined;
}

function patchPeerStories(global: GlobalState, peerId: string, changes: Partial<PeerStories>): GlobalState {
  const stored = selectPeerStories(global, peerId) ?? createPeerStories();
  return patchStories(global, { byPeerId: patch(global.stories.byPeerId, { [peerId]: patch(stored, changes) }) });
}

function createPeerStories(): PeerStories {
  return { byId: {}, orderedIds: [], pinnedIds: [] };
}

function readDate(story: AppStory | undefined) {
  return story && !story.isDeleted ? story.date : undefined;
}
