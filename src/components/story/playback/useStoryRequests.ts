import { useDeferredEffect, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { getStoryKey } from '../../../global/helpers';
import { selectTabRecord } from '../../../global/selectors';
import { isUserId } from '../../../shared/peerIds';

type ShownStory = {
  peerId: string;
  storyId: number;
  isLoaded: boolean;
  isDeleted: boolean;
  hasChat: boolean;
  hasChatSettings: boolean;
};

/** Reports the shown story to the server, and loads missing data. */
export function useStoryRequests(story: ShownStory) {
  const { peerId, storyId, isLoaded, isDeleted, hasChat, hasChatSettings } = story;
  const translate = useTranslateFunction();

  useDeferredEffect(() => {
    if (isLoaded) getActions().viewStory({ peerId, storyId });
    else if (!isDeleted) getActions().loadPeerSkippedStories({ peerId });
  }, [peerId, storyId, isLoaded, isDeleted]);

  useDeferredEffect(() => {
    if (isDeleted) getActions().showNotification({ message: translate('StoryNotFound') });
  }, [peerId, storyId, isDeleted]);

  useDeferredEffect(() => () => stopReactions(getStoryKey(peerId, storyId)), [peerId, storyId]);

  // A reply is sent as a message, so it needs the chat and its settings.
  useDeferredEffect(() => {
    if (!hasChat && isUserId(peerId)) getActions().fetchChat({ chatId: peerId });
    else if (hasChat && !hasChatSettings) getActions().loadChatSettings({ chatId: peerId });
  }, [peerId, hasChat, hasChatSettings]);
}

/**
 * Stops the effects of reactions on the story and its media areas.
 * Otherwise they would continue when the story is shown again.
 */
function stopReactions(storyKey: string) {
  for (const containerId of Object.keys(selectTabRecord(getGlobal()).activeReactions)) {
    if (`${containerId}-`.startsWith(`${storyKey}-`)) getActions().stopActiveReaction({ containerId });
  }
}
