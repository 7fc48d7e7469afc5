import { useDeferredEffect } from '../../framework';
import { getActions } from '../../global';
import type { AppStory } from '../../shared/types';

/** Loads a story that is shown, but of which nothing or only the id is known. */
export function useLoadMissingStory(peerId: string | undefined, storyId: number | undefined, story?: AppStory) {
  const isMissing = !story?.content && !story?.isDeleted;

  useDeferredEffect(() => {
    if (isMissing && peerId && storyId) getActions().loadPeerStoriesByIds({ peerId, storyIds: [storyId] });
  }, [isMissing, peerId, storyId]);
}
