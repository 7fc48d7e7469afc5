import { useDeferredEffect } from '../../framework';
import { getActions } from '../../global';
import type { AppStory } from '../../shared/types';

/** Asks for a story that is shown, but not known, or by its id alone. */
export function useLoadMissingStory(peerId: string | undefined, storyId: number | undefined, story?: AppStory) {
  const isMissing = !story?.content && !story?.isDeleted;

  useDeferredEffect(() => {
    if (isMissing && peerId && storyId) getActions().loadPeerStoriesByIds({ peerId, storyIds: [storyId] });
  }, [isMissing, peerId, storyId]);
}
