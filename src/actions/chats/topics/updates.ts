/*
 * Applies updates about topics to the stored chats. Where an update only names what has changed,
 * the handler starts a load and returns undefined; where it carries the new value, as for pins,
 * their order and the view mode, the handler returns a state with that value written in.
 */
import { updateChatEntry, updateTopicEntry } from '../../../global/reducers';
import { selectChat } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import type { AppUpdateOf } from '../../../shared/types';
import { addUpdateHandler } from '../../addUpdateHandler';

addUpdateHandler((global, actions, update) => {
  switch (update['@type']) {
    case 'updateTopic':
      if (isForum(global, update.chatId)) actions.loadTopicById({ chatId: update.chatId, topicId: update.topicId });
      return undefined;
    case 'updateTopics':
      if (isForum(global, update.chatId)) actions.loadTopics({ chatId: update.chatId, force: true });
      return undefined;
    case 'updatePinnedTopic':
      return applyPin(global, update);
    case 'updatePinnedTopicsOrder':
      return updateChatEntry(global, update.chatId, { orderedPinnedTopicIds: update.order });
    case 'updateViewForumAsMessages':
      return isForum(global, update.chatId)
        ? updateChatEntry(global, update.chatId, { isForumAsMessages: update.isEnabled })
        : undefined;
    default:
      return undefined;
  }
});

function applyPin(global: GlobalState, { chatId, topicId, isPinned }: AppUpdateOf<'updatePinnedTopic'>) {
  // The topic is taken out before it is put in front, so a repeated pin can't list it twice: with
  // [3, 5], pinning 5 gives [5, 3] and unpinning it gives [3].
  const others = selectChat(global, chatId)?.orderedPinnedTopicIds?.filter((id) => id !== topicId) ?? [];
  const orderedPinnedTopicIds = isPinned ? [topicId, ...others] : others;
  return updateTopicEntry(global, chatId, topicId, { isPinned }, { orderedPinnedTopicIds });
}

function isForum(global: GlobalState, chatId: string) {
  return Boolean(selectChat(global, chatId)?.isForum);
}
