/*
 * Maintains the list of people who have viewed a story, which is `viewModal` in the tab's story
 * viewer. Opening and clearing put a list without views there, loading adds the answer and the
 * offset for the next request, and blocking somebody changes the marks in their row. The preview
 * takes a separate path: it stores its result with the story and needs no open list.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import {
  addFoundPeers,
  updatePeerStoryViews,
  updateStoryViewer,
  updateStoryViews,
  updateStoryViewsLoading,
} from '../../global/reducers';
import { selectPeer, selectTabRecord } from '../../global/selectors';
import { STORY_TOGGLER_PREVIEW_COUNT } from '../../shared/constants';
import { makeLatestRequests } from '../../shared/requests';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows who has viewed a story of the current user. */
    openStoryViewModal: { storyId: number; tabId?: number };
    closeStoryViewModal: { tabId?: number } | undefined;
    /** Empties the list before it is loaded again. */
    clearStoryViews: { isLoading?: boolean; tabId?: number };
    /** With `isPreload`, only loads the latest viewers, which are shown below the story. */
    loadStoryViews: { peerId: string; storyId: number; tabId?: number } & (
      | { isPreload: boolean }
      | { offset?: string; areReactionsFirst?: true; areJustContacts?: true; query?: string; limit?: number }
    );
    /** Updates the list after the user has blocked a viewer, or allowed them again. */
    updateStoryView: { userId: string; isUserBlocked?: boolean; areStoriesBlocked?: boolean; tabId?: number };
  }
}

/** The latest load of each tab's list. Earlier ones are ignored, because the filter may have changed. */
const loads = makeLatestRequests<number>();

// Sends no request. The list counts as loading from the start, and `views` is absent until
// `loadStoryViews` has stored an answer.
addActionHandler('openStoryViewModal', (global, _actions, { storyId, tabId }) =>
  updateStoryViewer(global, { viewModal: { storyId, nextOffset: '', isLoading: true } }, tabId),
);

addActionHandler('closeStoryViewModal', (global, _actions, payload) =>
  updateStoryViewer(global, { viewModal: undefined }, payload?.tabId),
);

addActionHandler('clearStoryViews', (global, _actions, { isLoading, tabId }) => {
  const viewModal = selectTabRecord(global, tabId)?.storyViewer.viewModal;
  // Without this check, clearing would open a list that the user has closed.
  if (!viewModal) return undefined;
  // The story id has to stay, because `loadStoryViews` compares it before it stores an answer.
  return updateStoryViewer(global, { viewModal: { storyId: viewModal.storyId, nextOffset: '', isLoading } }, tabId);
});

addActionHandler('loadStoryViews', async (global, _actions, payload) => {
  const { peerId, storyId, tabId = readCurrentTabId() } = payload;
  const peer = selectPeer(global, peerId);
  if (!peer) return;

  // The presence of the key decides, not its value. A preview doesn't begin a load in `loads`, so
  // it never makes a running load of the full list stale.
  if ('isPreload' in payload) {
    const answer = await callApi('fetchStoryViewList', { peer, storyId, limit: STORY_TOGGLER_PREVIEW_COUNT });
    if (!answer) return;
    const { views, viewsCount, reactionsCount } = answer;
    const newGlobal = addFoundPeers(getGlobal(), answer);
    // Views without a date are left out: of three views with the dates 90, 0 and 80, two ids
    // remain.
    const recentViewerIds = views.filter(({ date }) => date).map((view) => view.peerId);
    const changes = { recentViewerIds, viewsCount, reactionsCount };
    // If no views came, the story keeps its earlier numbers, but the people from the answer are
    // stored all the same.
    setGlobal(views.length ? updatePeerStoryViews(newGlobal, peerId, storyId, changes) : newGlobal);
    return;
  }

  // Counted per tab, so that a load in one tab doesn't cancel that of another.
  const isLatest = loads.begin(tabId);
  setGlobal(updateStoryViewsLoading(global, true, tabId));

  const { offset, areReactionsFirst, areJustContacts, query, limit } = payload;
  const options = { offset, areReactionsFirst, areJustContacts, query, limit };
  const answer = await callApi('fetchStoryViewList', { peer, storyId, ...options });
  // Being the latest load isn't enough: the list may have been closed, or opened for another
  // story, without a new load.
  const isListShown = selectTabRecord(getGlobal(), tabId)?.storyViewer.viewModal?.storyId === storyId;
  if (!isLatest() || !isListShown) return;

  // A failed load only ends the loading state. The global is read again because it may have
  // changed during the request.
  if (!answer) setGlobal(updateStoryViewsLoading(getGlobal(), false, tabId));
  else setGlobal(updateStoryViews(addFoundPeers(getGlobal(), answer), storyId, answer.views, answer.nextOffset, tabId));
});

addActionHandler('updateStoryView', (global, _actions, { userId, isUserBlocked, areStoriesBlocked, tabId }) => {
  const viewModal = selectTabRecord(global, tabId)?.storyViewer.viewModal;
  if (!viewModal?.views) return undefined;

  // A mark that isn't given counts as false, so a call with just the user id removes both.
  const marks = { isUserBlocked: Boolean(isUserBlocked), areStoriesBlocked: Boolean(areStoriesBlocked) };
  const views = viewModal.views.map((view) => (view.peerId === userId ? { ...view, ...marks } : view));
  // The rest of the list is copied along, or the next offset and the story id would be lost.
  return updateStoryViewer(global, { viewModal: { ...viewModal, views } }, tabId);
});
