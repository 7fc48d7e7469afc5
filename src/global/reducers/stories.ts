import { sortByField, splitByPredicate } from '../../shared/collections';
import { isUserId } from '../../shared/peerIds';
import { serverNowSeconds } from '../../shared/serverTime';
import type {
  AppFullStory,
  AppPeerStories,
  AppReaction,
  AppStealthMode,
  AppStory,
  AppStoryView,
  AppStoryViews,
} from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { sortIdsAsc } from '../helpers/idLists';
import { applyChosenReactions } from '../helpers/reactions';
import { selectChat } from '../selectors/chats';
import { selectPeerStories } from '../selectors/stories';
import { selectTabRecord } from '../selectors/tabs';
import { selectPeer, selectUser } from '../selectors/users';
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
import { writeTabState } from './tabs';
import { updatePeer, updatePeers } from './users';

export function addStories(global: GlobalState, newByPeerId: Record<string, AppPeerStories>): GlobalState {
  const merged = new Map<string, PeerStories>();
  for (const [peerId, added] of Object.entries(newByPeerId)) {
    const stored = selectPeerStories(global, peerId);
    merged.set(peerId, stored ? mergePeerStories(stored, added) : added);
  }

  const { byPeerId } = global.stories;
  const withStories = patchStories(global, { byPeerId: patchEntries(byPeerId, merged) });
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
  const activeIds = stories.filter((story) => !story.isDeleted && story.expireDate > now).map(({ id }) => id);

  const byId = mergeStories(stored.byId, newById);
  const activeAndFormerIds = sortIdsAsc([...appendNew(stored.orderedIds, activeIds)]);
  const orderedIds = keepListIfEqual(stored.orderedIds, withoutItems(activeAndFormerIds, deletedIds));
  const changes: Partial<PeerStories> = {
    byId,
    orderedIds,
    pinnedIds: withoutItems(updatePinnedIds(stored.pinnedIds, stories), deletedIds),
    lastUpdatedAt: findNewestDate(byId, orderedIds),
  };

  if (isArchive && peerId === global.currentUserId) {
    const newIds = stories.map(({ id }) => id);
    changes.archiveIds = withoutItems(appendNewDescending(stored.archiveIds, newIds), deletedIds);
  }

  const withStories = patchPeerStories(global, peerId, changes);
  return sortPeersWithStories(withStories, isFollowed(global, peerId) ? [peerId] : []);
}

/** Takes what the server has just told to be all that the peer shows at present. */
export function replaceActiveStories(
  global: GlobalState,
  peerId: string,
  newById: Record<number, AppStory>,
  lastReadId: number | undefined,
): GlobalState {
  const endedIds = selectPeerStories(global, peerId)?.orderedIds.filter((id) => !(id in newById)) ?? [];
  const withStories = addStoriesForPeer(endStories(global, peerId, endedIds), peerId, newById);
  const stored = selectPeerStories(withStories, peerId)!;
  const withMark = patchPeerStories(withStories, peerId, { lastReadId: laterMark(stored.lastReadId, lastReadId) });
  const maxStoryId = stored.orderedIds.at(-1);
  if (!maxStoryId) return updatePeer(withMark, peerId, { maxStoryId, hasStories: false, hasUnreadStories: false });
  const withNewest = updatePeer(withMark, peerId, { maxStoryId });
  return updatePeersWithStories(withNewest, { [peerId]: selectPeerStories(withNewest, peerId)! });
}

/** Leaves a marker, so that whoever still refers to the story does not load it again. */
export function removePeerStory(global: GlobalState, peerId: string, storyId: number): GlobalState {
  const stored = selectPeerStories(global, peerId) ?? createPeerStories();
  const marked = patchPeerStories(global, peerId, {
    byId: patch(stored.byId, { [storyId]: { id: storyId, peerId, isDeleted: true } }),
    pinnedIds: withoutItem(stored.pinnedIds, storyId),
    ...(stored.archiveIds && { archiveIds: withoutItem(stored.archiveIds, storyId) }),
  });
  return endStories(marked, peerId, [storyId]);
}

/** They are no news any more. Whatever keeps them, such as the profile, still has them. */
export function endStories(global: GlobalState, peerId: string, storyIds: readonly number[]): GlobalState {
  const stored = selectPeerStories(global, peerId);
  const endedIds = new Set(storyIds);
  if (!stored?.orderedIds.some((id) => endedIds.has(id))) return global;

  const orderedIds = withoutItems(stored.orderedIds, endedIds);
  const findPreviousId = (id: number) => orderedIds.findLast((otherId) => otherId < id);
  const lastId = orderedIds.at(-1);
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

  for (const [tabId, { storyViewer }] of Object.entries(newGlobal.byTabId)) {
    const viewedId = storyViewer.lastViewedByPeerIds?.[peerId];
    const previousId = viewedId && endedIds.has(viewedId) ? findPreviousId(viewedId) : undefined;
    if (previousId) newGlobal = updateLastViewedStoryForPeer(newGlobal, peerId, previousId, Number(tabId));
  }

  if (lastId !== undefined) return newGlobal;
  const { active, archived } = newGlobal.stories.orderedPeerIds;
  return patchPeerOrder(newGlobal, withoutItem(active, peerId), withoutItem(archived, peerId));
}

export function updateLastReadStoryForPeer(global: GlobalState, peerId: string, storyId: number): GlobalState {
  const stored = selectPeerStories(global, peerId);
  if (!stored) return global;

  // Answers can overtake each other.
  const lastReadId = Math.max(stored.lastReadId ?? 0, storyId);
  const isAllRead = lastReadId >= (stored.orderedIds.at(-1) ?? 0);
  const withPeer = isAllRead ? updatePeer(global, peerId, { hasUnreadStories: false }) : global;
  return patchPeerStories(withPeer, peerId, { lastReadId });
}

export function updateLastViewedStoryForPeer(
  global: GlobalState,
  peerId: string,
  storyId: number,
  tabId = readCurrentTabId(),
): GlobalState {
  const storyViewer = selectTabRecord(global, tabId)?.storyViewer;
  if (!storyViewer || !selectPeerStories(global, peerId)?.orderedIds.includes(storyId)) return global;

  const lastViewedByPeerIds = patch(storyViewer.lastViewedByPeerIds, { [peerId]: storyId });
  return writeTabState(global, { storyViewer: patch(storyViewer, { lastViewedByPeerIds }) }, tabId);
}

export function updatePeersWithStories(
  global: GlobalState,
  storiesByPeerId: Record<string, Pick<AppPeerStories, 'lastReadId' | 'orderedIds'>>,
): GlobalState {
  const changesById: Record<string, { hasStories: true; hasUnreadStories: boolean }> = {};
  for (const [peerId, { lastReadId, orderedIds }] of Object.entries(storiesByPeerId)) {
    // The peer's record may be older than the newest story.
    const newestId = Math.max(selectPeer(global, peerId)?.maxStoryId ?? 0, orderedIds.at(-1) ?? 0);
    changesById[peerId] = { hasStories: true, hasUnreadStories: !lastReadId || lastReadId < newestId };
  }
  return updatePeers(global, changesById);
}

export function updateStoryEntry(
  global: GlobalState,
  peerId: string,
  storyId: number,
  changes: Partial<AppStory>,
): GlobalState {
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
  return patchPeerStories(global, peerId, {
    pinnedIds: isPinned ? appendNewDescending(stored, [storyId]) : withoutItem(stored, storyId),
  });
}

export function updatePeerStoriesHidden(global: GlobalState, peerId: string, isHidden: boolean): GlobalState {
  const peer = selectPeer(global, peerId);
  if (!peer || Boolean(peer.areStoriesHidden) === isHidden) return global;
  return sortPeersWithStories(updatePeer(global, peerId, { areStoriesHidden: isHidden }), [peerId]);
}

export function replaceStealthMode(global: GlobalState, stealthMode: AppStealthMode): GlobalState {
  return patchStories(global, { stealthMode });
}

/** Further pages of the same story's viewers follow the stored ones. */
export function updateStoryViews(
  global: GlobalState,
  storyId: number,
  views: AppStoryView[],
  nextOffset: string | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  const storyViewer = selectTabRecord(global, tabId)?.storyViewer;
  const stored = storyViewer?.viewModal;
  const viewModal = {
    ...stored,
    storyId,
    views: stored?.storyId === storyId && stored.views ? [...stored.views, ...views] : views,
    nextOffset,
    isLoading: false,
  };
  return writeTabState(global, { storyViewer: patch(storyViewer, { viewModal }) }, tabId);
}

export function updateStoryViewsLoading(
  global: GlobalState,
  isLoading: boolean,
  tabId = readCurrentTabId(),
): GlobalState {
  const storyViewer = selectTabRecord(global, tabId)?.storyViewer;
  if (!storyViewer?.viewModal) return global;
  return writeTabState(
    global,
    { storyViewer: patch(storyViewer, { viewModal: patch(storyViewer.viewModal, { isLoading }) }) },
    tabId,
  );
}

/** The answer has all that is active, in its order. */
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

/** Lists name some stories by their ids alone. What has been loaded of them, and may be shown, stays. */
function mergeStories(stored: Record<number, AppStory>, added: Record<number, AppStory>) {
  const merged = { ...stored, ...added };
  for (const { id, content, isDeleted } of Object.values(added)) {
    if (!content && !isDeleted && stored[id]?.content) merged[id] = stored[id];
  }
  return merged;
}

/** A story that is known by its id alone says nothing of the profile. */
function updatePinnedIds(stored: number[], stories: readonly AppStory[]): number[] {
  const full = stories.filter(({ content }) => content) as AppFullStory[];
  const [pinned, others] = splitByPredicate(full, ({ isPinned }) => Boolean(isPinned));
  const withPinned = appendNewDescending(
    stored,
    pinned.map(({ id }) => id),
  );
  return withoutItems(withPinned, new Set(others.map(({ id }) => id)));
}

/** Something may have been read while the answer was on its way. */
function laterMark(stored: number | undefined, answered: number | undefined) {
  return Math.max(stored ?? 0, answered ?? 0) || undefined;
}

/** Whose news the user gets. */
function isFollowed(global: GlobalState, peerId: string) {
  if (peerId === global.currentUserId || peerId === global.appConfig?.storyChangelogUserId) return true;
  if (isUserId(peerId)) return Boolean(selectUser(global, peerId)?.isContact);
  const chat = selectChat(global, peerId);
  return Boolean(chat && !chat.isNotJoined);
}

function findNewestDate(byId: Record<number, AppStory>, ids: readonly number[]) {
  const dates = ids.map((id) => readDate(byId[id]) ?? 0);
  return dates.length ? Math.max(...dates) : undefined;
}

/** The current user first, then unread stories, then people, then whoever posted last. */
function sortPeersWithStories(global: GlobalState, extraPeerIds: readonly string[]): GlobalState {
  const { orderedPeerIds } = global.stories;
  const candidates = new Set([...orderedPeerIds.active, ...orderedPeerIds.archived, ...extraPeerIds]);
  const active: RankedPeer[] = [];
  const archived: RankedPeer[] = [];

  for (const peerId of candidates) {
    const stories = selectPeerStories(global, peerId);
    if (!stories?.orderedIds.length) continue;
    const isUnread = (stories.lastReadId ?? 0) < stories.orderedIds[stories.orderedIds.length - 1];
    const rank = (peerId === global.currentUserId ? 4 : 0) + (isUnread ? 2 : 0) + (isUserId(peerId) ? 1 : 0);
    const list = selectPeer(global, peerId)?.areStoriesHidden ? archived : active;
    list.push({ peerId, rank, lastUpdatedAt: stories.lastUpdatedAt ?? 0 });
  }

  return patchPeerOrder(global, sortRanked(active), sortRanked(archived));
}

type RankedPeer = { peerId: string; rank: number; lastUpdatedAt: number };

function sortRanked(peers: RankedPeer[]) {
  return sortByField(peers, ['rank', 'lastUpdatedAt'], ['desc', 'desc']).map(({ peerId }) => peerId);
}

function patchPeerOrder(global: GlobalState, active: string[], archived: string[]): GlobalState {
  const { orderedPeerIds } = global.stories;
  return patchStories(global, {
    orderedPeerIds: patch(orderedPeerIds, {
      active: keepListIfEqual(orderedPeerIds.active, active),
      archived: keepListIfEqual(orderedPeerIds.archived, archived),
    }),
  });
}

function patchStories(global: GlobalState, changes: Partial<GlobalState['stories']>): GlobalState {
  return patch(global, { stories: patch(global.stories, changes) });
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
