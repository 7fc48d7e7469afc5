/*
 * Writes the story viewer's state, which each tab holds for itself: the last story seen of each
 * peer and the list of people who viewed a story. The writers pass through `updateStoryViewer`,
 * which changes nothing if the tab isn't found.
 */
import type { AppStoryView } from '../../shared/types';
import { selectPeerStories } from '../selectors/stories';
import { selectTabRecord } from '../selectors/tabs';
import type { GlobalState } from '../types';
import type { StoryViewerState } from '../types/tabState/stories';
import { patch } from './patch';
import { writeTabState } from './tabs';

export function updateStoryViewer(
  global: GlobalState,
  changes: Partial<StoryViewerState>,
  tabId?: number,
): GlobalState {
  const viewer = selectTabRecord(global, tabId)?.storyViewer;
  return viewer ? writeTabState(global, { storyViewer: patch(viewer, changes) }, tabId) : global;
}

export function updateLastViewedStoryForPeer(
  global: GlobalState,
  peerId: string,
  storyId: number,
  tabId?: number,
): GlobalState {
  // Only an active story can be remembered, so an id that has left `orderedIds` is ignored.
  if (!selectPeerStories(global, peerId)?.orderedIds.includes(storyId)) return global;
  const lastViewed = selectTabRecord(global, tabId)?.storyViewer.lastViewedByPeerIds;
  return updateStoryViewer(global, { lastViewedByPeerIds: patch(lastViewed, { [peerId]: storyId }) }, tabId);
}

/** Appends further pages to the stored viewers of the same story. */
export function updateStoryViews(
  global: GlobalState,
  storyId: number,
  newViews: AppStoryView[],
  nextOffset: string | undefined,
  tabId?: number,
): GlobalState {
  const stored = selectTabRecord(global, tabId)?.storyViewer.viewModal;
  // Viewers of another story are dropped, not extended. If story 5 has 20 stored viewers, 10 more
  // for 5 give 30, while 10 for story 6 start a new list of 10.
  const views = stored?.storyId === storyId && stored.views ? [...stored.views, ...newViews] : newViews;
  return updateStoryViewer(global, { viewModal: { storyId, views, nextOffset, isLoading: false } }, tabId);
}

export function updateStoryViewsLoading(global: GlobalState, isLoading: boolean, tabId?: number): GlobalState {
  const viewModal = selectTabRecord(global, tabId)?.storyViewer.viewModal;
  // Without a stored list there is nothing to mark as loading, and none is created.
  return viewModal ? updateStoryViewer(global, { viewModal: patch(viewModal, { isLoading }) }, tabId) : global;
}
