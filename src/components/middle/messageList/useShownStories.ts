/*
 * While active, collects the stories attached to the given messages every five minutes and
 * requests them again, with one call for each peer.
 */
import { useRepeatingTimer } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectChatMessage } from '../../../global/selectors';
import { dropFalsy } from '../../../shared/collections';

const INTERVAL_MS = 300_000;

/** Checks from time to time whether the stories in the messages still exist. */
export function useShownStories(chatId: string, messageIds: readonly number[] | undefined, isActive: boolean) {
  useRepeatingTimer(
    () => {
      const global = getGlobal();
      const stories = dropFalsy(
        (messageIds ?? []).map((id) => selectChatMessage(global, chatId, id)?.content.storyData),
      );
      // The set holds each peer once, so stories 5 and 8 of one peer go out as one call with both
      // ids.
      for (const peerId of new Set(stories.map((story) => story.peerId))) {
        const storyIds = stories.filter((story) => story.peerId === peerId).map(({ id }) => id);
        getActions().loadPeerStoriesByIds({ peerId, storyIds });
      }
    },
    isActive ? INTERVAL_MS : undefined,
    true,
  );
}
