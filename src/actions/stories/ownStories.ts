/*
 * Deletes stories, and adds them to the profile or removes them from it. A deleted story leaves
 * the state only after the server has answered, while a change of the profile shows at once, is
 * undone if the request fails, and is followed by a toast if it succeeds.
 */
import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler } from '../../global';
import { removePeerStory, toggleStoryInProfile, updateStoryEntry } from '../../global/reducers';
import { selectPeer, selectPeerStory } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { changeAtOnce, takeAnswer } from '../takeAnswer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    deleteStory: { peerId: string; storyId: number };
    /** Adds the story to the profile, or removes it. */
    toggleStoryPinned: { peerId: string; storyId: number; isPinned: boolean; tabId?: number };
  }
}

addActionHandler('deleteStory', async (global, _actions, { peerId, storyId }) => {
  const peer = selectPeer(global, peerId);
  if (!peer) return;
  await takeAnswer(callApi('deleteStory', { peer, storyId }), (current) => removePeerStory(current, peerId, storyId));
});

addActionHandler('toggleStoryPinned', async (global, actions, { peerId, storyId, isPinned, tabId }) => {
  const peer = selectPeer(global, peerId);
  if (!peer) return;

  const isDone = await changeAtOnce(
    (current) => pinStory(current, peerId, storyId, isPinned),
    () => callApi('toggleStoryPinned', { peer, storyId, isPinned }),
  );
  // After a failure the profile is as it was, so a toast would be wrong.
  if (!isDone) return;
  const key = isPinned ? 'Story.ToastSavedToProfileText' : 'Story.ToastRemovedFromProfileText';
  actions.showNotification({ message: translate(key), tabId });
});

function pinStory(global: GlobalState, peerId: string, storyId: number, isPinned: boolean): GlobalState {
  // Only a story with loaded content gets the `isPinned` mark. For others just the list of the
  // profile changes, for example from [1] to [2, 1] when story 2 is added.
  const isFull = selectPeerStory(global, peerId, storyId)?.content;
  const marked = isFull ? updateStoryEntry(global, peerId, storyId, { isPinned }) : global;
  return toggleStoryInProfile(marked, peerId, storyId, isPinned);
}
