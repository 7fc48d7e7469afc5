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

/** Tells the server what is watched, and asks for what is missing. */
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

  // An answer is a message in the chat.
  useDeferredEffect(() => {
    if (!hasChat && isUserId(peerId)) getActions().fetchChat({ chatId: peerId });
    else if (hasChat && !hasChatSettings) getActions().loadChatSettings({ chatId: peerId });
  }, [peerId, hasChat, hasChatSettings]);
}

/** On the story and on the bubbles in its picture. They would go on when somebody comes back to it. */
function stopReactions(storyKey: string) {
  for (const containerId of Object.keys(selectTabRecord(getGlobal()).activeReactions)) {
    if (`${containerId}-`.startsWith(`${storyKey}-`)) getActions().stopActiveReaction({ containerId });
  }
}
