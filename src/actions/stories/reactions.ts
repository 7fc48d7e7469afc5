/*
 * Sends or removes the user's reaction to a story. The effect starts or stops first, in the place
 * named by the caller, and then the reaction is applied to the state without waiting for the
 * server.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler } from '../../global';
import { applySentStoryReaction } from '../../global/reducers';
import { selectPeer, selectPeerStory } from '../../global/selectors';
import type { AppReaction } from '../../shared/types';
import { changeAtOnce } from '../takeAnswer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Without `reaction`, the user's reaction is removed. `containerId` is the place where its effect plays. */
    sendStoryReaction: {
      peerId: string;
      storyId: number;
      containerId: string;
      reaction?: AppReaction;
      shouldAddToRecent?: boolean;
      tabId?: number;
    };
  }
}

addActionHandler('sendStoryReaction', (global, actions, payload) => {
  const { peerId, storyId, containerId, reaction, shouldAddToRecent, tabId } = payload;
  const peer = selectPeer(global, peerId);
  const story = selectPeerStory(global, peerId, storyId);
  // If the story's content hasn't loaded, nothing happens at all, not even the effect.
  if (!peer || !story?.content) return;

  if (reaction) actions.startActiveReaction({ containerId, reaction, tabId });
  else actions.stopActiveReaction({ containerId, tabId });

  // When a reaction is removed, both the reducer and the request get `undefined` as the reaction.
  void changeAtOnce(
    (current) => applySentStoryReaction(current, peerId, storyId, reaction),
    () => callApi('sendStoryReaction', { peer, storyId, reaction, shouldAddToRecent }),
  );
});
