import type { AppStory } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import type { GlobalState, MessageListEntry, PeerStories } from '../types';
import type { StoryViewerState } from '../types/tabState/stories';
import { selectTabRecord } from './tabs';
import { selectPeer } from './users';

export function selectCurrentViewedStory(global: GlobalState, tabId = readCurrentTabId()) {
  const { peerId, storyId } = selectTabRecord(global, tabId)?.storyViewer ?? {};
  return { peerId, storyId };
}

export function selectIsStoryViewerOpen(global: GlobalState, tabId = readCurrentTabId()) {
  const { peerId, storyId } = selectCurrentViewedStory(global, tabId);
  return Boolean(peerId && storyId);
}

/**
 * Returns the open story if the message is a reply to it. The message may be for another
 * chat, because the user may have opened the story while the files were being prepared.
 */
export function selectStoryToAnswer(
  global: GlobalState,
  messageList: MessageListEntry | undefined,
  tabId = readCurrentTabId(),
) {
  const { peerId, storyId } = selectCurrentViewedStory(global, tabId);
  if (!peerId || !storyId) return undefined;
  const isForOtherList = messageList && (messageList.chatId !== peerId || messageList.type === 'scheduled');
  return isForOtherList ? undefined : { peerId, storyId };
}

export function selectPeerStories(global: GlobalState, peerId: string): PeerStories | undefined {
  return global.stories.byPeerId[peerId];
}

/**
 * Tells whether the loaded stories are up to date. The server reports no new stories of peers that the user doesn't
 * follow, but their record has the id of the newest one.
 */
export function selectIsNewestStoryKnown(global: GlobalState, peerId: string) {
  const newestId = selectPeerStories(global, peerId)?.orderedIds.at(-1);
  return Boolean(newestId && newestId >= (selectPeer(global, peerId)?.maxStoryId ?? 0));
}

export function selectPeerStory(global: GlobalState, peerId: string, storyId: number): AppStory | undefined {
  return selectPeerStories(global, peerId)?.byId[storyId];
}

export function selectPeerFirstStoryId(global: GlobalState, peerId: string): number | undefined {
  return selectPeerStories(global, peerId)?.orderedIds[0];
}

export function selectPeerFirstUnreadStoryId(global: GlobalState, peerId: string): number | undefined {
  const { orderedIds = [], lastReadId = 0 } = selectPeerStories(global, peerId) ?? {};
  return orderedIds.find((id) => id > lastReadId);
}

/** Returns how long the server keeps the viewers of a story, in seconds. */
export function selectStoryViewersPeriod({ appConfig }: GlobalState) {
  return (appConfig?.storyExpirePeriod ?? 0) + (appConfig?.storyViewersExpirePeriod ?? 0);
}

const NO_IDS: readonly number[] = [];

/** Returns the peer's stories in the order in which the viewer shows them. */
export function selectStoryList(
  global: GlobalState,
  peerId: string,
  { isArchive, isPrivate }: Pick<StoryViewerState, 'isArchive' | 'isPrivate'>,
): readonly number[] {
  const stories = selectPeerStories(global, peerId);
  return (isArchive ? stories?.archiveIds : isPrivate ? stories?.pinnedIds : stories?.orderedIds) ?? NO_IDS;
}
