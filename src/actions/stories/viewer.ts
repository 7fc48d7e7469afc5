/*
 * Opens, steps through and closes the story viewer of a tab, whose state is `storyViewer`. An
 * opening first makes sure the stories are loaded, then picks the story and the order of people
 * and stores both at once. Stepping starts from that stored state and either replaces the shown
 * story or closes the viewer. All openings go through `openings`, which closing ends too, so a
 * late answer doesn't bring the viewer back. The handlers for links and sent messages only read
 * the state and show notices.
 */
import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { writeTextToClipboard } from '../../framework';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { updateStoryViewer, writeTabState } from '../../global/reducers';
import {
  selectIsNewestStoryKnown,
  selectPeer,
  selectPeerFirstStoryId,
  selectPeerFirstUnreadStoryId,
  selectPeerStory,
  selectStoryToAnswer,
  selectTabRecord,
} from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { StoryViewerOrigin } from '../../shared/enums';
import { makeLatestRequests } from '../../shared/requests';
import { resolveChatByUsername } from '../chats/opening/lookups';
import { beginWaiting } from '../ui/beginWaiting';
import { fetchActiveStories, fetchStoriesByIds } from './loading';
import { findStoryBeside } from './steps';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Without `storyId`, starts with the first unread story. */
    openStoryViewer: StoryOpening & {
      peerId: string;
      storyId?: number;
      isSinglePeer?: boolean;
      isSingleStory?: boolean;
      /** Shows the stories of the profile. */
      isPrivate?: boolean;
      isArchive?: boolean;
    };
    openStoryViewerByUsername: StoryOpening & { username: string; storyId: number };
    closeStoryViewer: { tabId?: number } | undefined;
    openPreviousStory: { tabId?: number } | undefined;
    openNextStory: { tabId?: number } | undefined;
    setStoryViewerMuted: { isMuted: boolean; tabId?: number };
    copyStoryLink: { peerId: string; storyId: number; tabId?: number };
  }
}

type StoryOpening = {
  /** The element that was pressed, from which the story is animated. */
  origin?: StoryViewerOrigin;
  tabId?: number;
};

const openings = makeLatestRequests();

addActionHandler('openStoryViewer', async (global, _actions, payload) => {
  const { peerId, storyId, tabId = readCurrentTabId() } = payload;
  // Taken before the wait below, so that a later opening or a close in the meantime makes this one
  // stale.
  const isLatest = openings.begin();

  // With an id, only that story has to be there. Without one, the newest story must be known,
  // because the first unread one is picked from what is loaded.
  const isKnown = storyId ? selectPeerStory(global, peerId, storyId) : selectIsNewestStoryKnown(global, peerId);
  if (!isKnown) {
    const hasArrived = await (storyId ? fetchStoriesByIds(peerId, [storyId]) : fetchActiveStories(peerId));
    if (!hasArrived) return;
  }
  if (!isLatest()) return;

  // Loading has changed the global since the action began. Writing the old one back would drop the
  // stories that have just arrived.
  const newGlobal = getGlobal();
  // The requested story comes first, then the first unread one, and if nothing is unread, the
  // first one.
  const shownId =
    storyId ?? selectPeerFirstUnreadStoryId(newGlobal, peerId) ?? selectPeerFirstStoryId(newGlobal, peerId);
  if (!shownId) return;

  const { isSinglePeer, isSingleStory, isPrivate, isArchive, origin } = payload;
  // Read before the viewer is updated, so that the order of a viewer that is already open can
  // still be found.
  const peerIds = isSinglePeer || isSingleStory ? [peerId] : selectPeerOrder(newGlobal, peerId, tabId);
  const target = { peerId, storyId: shownId, peerIds, isSinglePeer, isSingleStory, isPrivate, isArchive, origin };
  // The update is merged into the viewer, so options that weren't given are written as undefined.
  // Otherwise those of the previous opening would stay. The list of viewers belongs to the
  // previous story and closes.
  setGlobal(updateStoryViewer(newGlobal, { ...target, viewModal: undefined }, tabId));
});

addActionHandler('openStoryViewerByUsername', async (_global, actions, { username, ...opening }) => {
  const { tabId } = opening;
  const isWanted = beginWaiting(tabId);
  const chat = await resolveChatByUsername(username);
  if (!chat) {
    // This opens nothing, so it is shown without asking whether the user still waits for it.
    actions.showNotification({ message: translate('User does not exist'), tabId });
  } else if (await isWanted()) {
    // With both flags the order holds just this person, and a step in either direction closes the
    // viewer.
    actions.openStoryViewer({ ...opening, peerId: chat.id, isSinglePeer: true, isSingleStory: true });
  }
});

addActionHandler('closeStoryViewer', (global, _actions, payload) => closeViewer(global, payload?.tabId));
// Opening a chat closes the story viewer in front of it.
addActionHandler('processOpenChatOrThread', (global, _actions, { tabId }) => closeViewer(global, tabId));
addActionHandler('openChatByUsername', (global, _actions, { tabId }) => closeViewer(global, tabId));

addActionHandler('openPreviousStory', (global, _actions, payload) => step(global, -1, payload?.tabId));
addActionHandler('openNextStory', (global, _actions, payload) => step(global, 1, payload?.tabId));

addActionHandler('setStoryViewerMuted', (global, _actions, { isMuted, tabId }) =>
  updateStoryViewer(global, { isMuted }, tabId),
);

addActionHandler('copyStoryLink', async (global, actions, { peerId, storyId, tabId }) => {
  const peer = selectPeer(global, peerId);
  const link = peer && (await callApi('fetchStoryLink', { peer, storyId }));
  // Both an unknown peer and a failed request end here, without a notice.
  if (!link) return;
  writeTextToClipboard(link);
  actions.showNotification({ message: translate('LinkCopied'), tabId });
});

addActionHandler('sendMessage', (global, actions, { messageList, gif, sticker, isReaction, scheduledAt, tabId }) => {
  const story = selectStoryToAnswer(global, messageList, tabId);
  // Messages that don't answer a story need no notice from here.
  if (!story) return;

  // The first match wins: a sticker that is also marked as a reaction gives
  // `Story.Tooltip.StickerSent`. Scheduled messages share one text, whatever their kind.
  const kind = gif ? 'Gif' : sticker ? 'Sticker' : isReaction ? 'Reaction' : 'Message';
  actions.showNotification({
    message: translate(scheduledAt ? 'Message scheduled' : `Story.Tooltip.${kind}Sent`),
    actionText: translate('Story.ToastViewInChat'),
    action: { action: 'openChat', payload: { id: story.peerId, type: scheduledAt ? 'scheduled' : 'thread', tabId } },
    tabId,
  });
});

/** Returns the order of people for the viewer. Stories of people who aren't in the ribbon are shown alone. */
function selectPeerOrder(global: GlobalState, peerId: string, tabId: number): readonly string[] {
  const { peerIds } = selectTabRecord(global, tabId)?.storyViewer ?? {};
  // Moving to somebody within the open viewer keeps its order, even if the ribbon has been sorted
  // differently since.
  if (peerIds?.includes(peerId)) return peerIds;

  const { active, archived } = global.stories.orderedPeerIds;
  const order = selectPeer(global, peerId)?.areStoriesHidden ? archived : active;
  // With the order 7, 9, the stories of 5 are shown as the list 5 alone.
  return order.includes(peerId) ? order : [peerId];
}

function step(global: GlobalState, direction: 1 | -1, tabId?: number) {
  const viewer = selectTabRecord(global, tabId)?.storyViewer;
  if (!viewer?.peerId || !viewer.storyId) return undefined;
  // This comes before the search for a neighbour, so a single story closes on previous as well as
  // on next.
  if (viewer.isSingleStory) return closeViewer(global, tabId);

  const target = findStoryBeside(global, viewer, direction);
  if (target) return updateStoryViewer(global, target, tabId);
  // Next after the last story closes the viewer, while previous before the first one leaves it as
  // it is.
  return direction === 1 ? closeViewer(global, tabId) : undefined;
}

function closeViewer(global: GlobalState, tabId?: number) {
  // Must come before the check below: an opening may still be loading while no story is shown, and
  // it has to be ended as well.
  openings.end();
  const viewer = selectTabRecord(global, tabId)?.storyViewer;
  if (!viewer?.storyId) return undefined;
  const { isMuted, isRibbonShown, isArchivedRibbonShown } = viewer;
  // Replaces the whole viewer state instead of merging, so the story, the order of people and the
  // list of viewers are gone. The next opening therefore takes its order from the ribbon again.
  return writeTabState(global, { storyViewer: { isMuted, isRibbonShown, isArchivedRibbonShown } }, tabId);
}
