/*
 * Applies updates about stories to the global state: new or changed stories, deletions, read
 * marks, sent reactions and stealth mode. Each case returns the result of a reducer, or undefined
 * if there is nothing to apply.
 */
import {
  addStoriesForPeer,
  removePeerStory,
  replaceStealthMode,
  updateLastReadStoryForPeer,
  updatePeersWithStories,
  updateStoryEntry,
} from '../../global/reducers';
import { selectPeerStories, selectPeerStory } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { AppStory } from '../../shared/types';
import { addUpdateHandler } from '../addUpdateHandler';

addUpdateHandler((global, _actions, update) => {
  switch (update['@type']) {
    case 'updateStory':
      return applyStory(global, update.peerId, update.story);
    case 'deleteStory':
      return removePeerStory(global, update.peerId, update.storyId);
    case 'updateReadStories':
      return updateLastReadStoryForPeer(global, update.peerId, update.lastReadId);
    case 'updateSentStoryReaction': {
      const { peerId, storyId, reaction } = update;
      // Without loaded content the reaction is ignored, so no entry arises that holds little more
      // than a reaction.
      if (!selectPeerStory(global, peerId, storyId)?.content) return undefined;
      return updateStoryEntry(global, peerId, storyId, { sentReaction: reaction });
    }
    case 'updateStealthMode':
      return replaceStealthMode(global, update.stealthMode);
    default:
      return undefined;
  }
});

function applyStory(global: GlobalState, peerId: string, story: AppStory): GlobalState {
  const newGlobal = addStoriesForPeer(global, peerId, { [story.id]: story });
  // Selected from the new state, because the story just added may be the peer's first one. If
  // `orderedIds` is still empty, the peer isn't added to the people with stories.
  const stories = selectPeerStories(newGlobal, peerId);
  return stories?.orderedIds.length ? updatePeersWithStories(newGlobal, { [peerId]: stories }) : newGlobal;
}
