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

  useDeferredEffect(
    () => () => {
      const containerId = getStoryKey(peerId, storyId);
      if (selectTabRecord(getGlobal()).activeReactions[containerId]) getActions().stopActiveReaction({ containerId });
    },
    [peerId, storyId],
  );

  // An answer is a message in the chat.
  useDeferredEffect(() => {
    if (!hasChat && isUserId(peerId)) getActions().fetchChat({ chatId: peerId });
    else if (hasChat && !hasChatSettings) getActions().loadChatSettings({ chatId: peerId });
  }, [peerId, hasChat, hasChatSettings]);
}
