import { sortByField } from '../../shared/collections';
import { isUserId } from '../../shared/peerIds';
import { serverNowSeconds } from '../../shared/serverTime';
import type {
  AppChat,
  AppPeerStories,
  AppReaction,
  AppStealthMode,
  AppStory,
  AppStoryView,
  AppStoryViews,
  AppUser,
} from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { applyChosenReactions } from '../helpers/reactions';
import { selectPeerStories } from '../selectors/stories';
import { selectTabRecord } from '../selectors/tabs';
import { selectPeer, selectUser } from '../selectors/users';
import type { GlobalState, PeerStories } from '../types';
import { updateChats } from './chats';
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
import { updatePeer, updateUsers } from './users';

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
  const pinnedIds = stories.filter((story) => 'isPinned' in story && story.isPinned).map(({ id }) => id);
  const now = serverNowSeconds();
  const activeIds = stories
    .filter((story) => !story.isDeleted && story.expireDate > now)
    .map(({ id }) => id)
    .sort((a, b) => a - b);

  const byId = { ...stored.byId, ...newById };
  const orderedIds = withoutItems(appendNew(stored.orderedIds, activeIds), deletedIds);
  const changes: Partial<PeerStories> = {
    byId,
    orderedIds,
    pinnedIds: withoutItems(appendNewDescending(stored.pinnedIds, pinnedIds), deletedIds),
  };

  const isCurrentUser = peerId === global.currentUserId;
  if (isArchive && isCurrentUser) {
    const newIds = stories.map(({ id }) => id);
    changes.archiveIds = withoutItems(appendNewDescending(stored.archiveIds, newIds), deletedIds);
  }

  const isInRibbon =
    isCurrentUser || selectUser(global, peerId)?.isContact || peerId === global.appConfig?.storyChangelogUserId;
  if (!isInRibbon) return patchPeerStories(global, peerId, changes);

  const dates = orderedIds.map((id) => readDate(byId[id]) ?? 0);
  changes.lastUpdatedAt = dates.length ? Math.max(...dates) : undefined;
  return sortPeersWithStories(patchPeerStories(global, peerId, changes), [peerId]);
}

/** Leaves a marker, so that whoever still refers to the story does not load it again. */
export function removePeerStory(global: GlobalState, peerId: string, storyId: number): GlobalState {
  const stored = selectPeerStories(global, peerId) ?? createPeerStories();
  const orderedIds = withoutItem(stored.orderedIds, storyId);
  const previousId = stored.orderedIds[stored.orderedIds.indexOf(storyId) - 1] as number | undefined;
  const lastId = orderedIds[orderedIds.length - 1] as number | undefined;
  const lastReadId = stored.lastReadId === storyId ? previousId : stored.lastReadId;

  let newGlobal = patchPeerStories(global, peerId, {
    byId: patch(stored.byId, { [storyId]: { id: storyId, peerId, isDeleted: true } }),
    orderedIds,
    pinnedIds: withoutItem(stored.pinnedIds, storyId),
    lastReadId,
    lastUpdatedAt: lastId === undefined ? undefined : readDate(stored.byId[lastId]),
  });
  newGlobal = updatePeer(newGlobal, peerId, {
    hasStories: lastId !== undefined,
    hasUnreadStories: lastId !== undefined && (lastReadId ?? 0) < lastId,
  });

  if (previousId !== undefined) {
    for (const [tabId, { storyViewer }] of Object.entries(newGlobal.byTabId)) {
      if (storyViewer.lastViewedByPeerIds?.[peerId] !== storyId) continue;
      newGlobal = updateLastViewedStoryForPeer(newGlobal, peerId, previousId, Number(tabId));
    }
  }

  if (lastId !== undefined) return newGlobal;
  const { active, archived } = newGlobal.stories.orderedPeerIds;
  return patchPeerOrder(newGlobal, withoutItem(active, peerId), withoutItem(archived, peerId));
}

export function updateLastReadStoryForPeer(global: GlobalState, peerId: string, storyId: number): GlobalState {
  const orderedIds = selectPeerStories(global, peerId)?.orderedIds;
  if (!orderedIds) return global;

  const isAllRead = storyId >= (orderedIds[orderedIds.length - 1] ?? 0);
  const withPeer = isAllRead ? updatePeer(global, peerId, { hasUnreadStories: false }) : global;
  return patchPeerStories(withPeer, peerId, { lastReadId: storyId });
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
  const users: Record<string, Partial<AppUser>> = {};
  const chats: Record<string, Partial<AppChat>> = {};
  for (const [peerId, { lastReadId, orderedIds }] of Object.entries(storiesByPeerId)) {
    const peer = selectPeer(global, peerId);
    if (!peer) continue;
    const newestId = peer.maxStoryId ?? orderedIds[orderedIds.length - 1];
    const flags = { hasStories: true, hasUnreadStories: !lastReadId || lastReadId < newestId };
    if (isUserId(peerId)) users[peerId] = flags;
    else chats[peerId] = flags;
  }
  return updateChats(updateUsers(global, users), chats);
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

function mergePeerStories(stored: PeerStories, added: AppPeerStories): PeerStories {
  return {
    ...stored,
    byId: { ...stored.byId, ...added.byId },
    orderedIds: appendNew(added.orderedIds, stored.orderedIds),
    pinnedIds: appendNewDescending(added.pinnedIds, stored.pinnedIds),
    lastUpdatedAt: added.lastUpdatedAt,
    lastReadId: added.lastReadId,
  };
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
