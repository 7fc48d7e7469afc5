import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { updateLastReadStoryForPeer, updateLastViewedStoryForPeer } from '../../global/reducers';
import { selectPeer, selectPeerStories, selectPeerStory } from '../../global/selectors';
import { serverNowSeconds } from '../../shared/serverTime';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Marks the story as seen, which also informs its author. */
    viewStory: { peerId: string; storyId: number; tabId?: number };
  }
}

addActionHandler('viewStory', async (global, _actions, { peerId, storyId, tabId }) => {
  const peer = selectPeer(global, peerId);
  const story = selectPeerStory(global, peerId, storyId);
  if (!peer || !story?.content) return;
  setGlobal(updateLastViewedStoryForPeer(global, peerId, storyId, tabId));

  // The read mark isn't enough for stories that have ended and are only on the profile.
  if (story.isPinned && story.expireDate < serverNowSeconds()) void callApi('viewStory', { peer, storyId });
  if ((selectPeerStories(global, peerId)?.lastReadId ?? 0) >= storyId) return;

  const isDone = await callApi('markStoryRead', { peer, storyId });
  if (isDone) setGlobal(updateLastReadStoryForPeer(getGlobal(), peerId, storyId));
});
