/*
 * Builds the context menu of a topic row from the topic, the user's rights and the row's state.
 * Entries that don't apply become false and are dropped at the end, so the order in the array is
 * the order in the menu. Handlers call global actions, except for deletion, which is left to the
 * caller.
 */
import { MULTITAB_AVAILABLE } from '../../../framework';
import { getActions } from '../../../global';
import { dropFalsy } from '../../../shared/collections';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppTopic } from '../../../shared/types';
import type { ContextMenuAction } from '../../ui/lists/ListItem';

export type TopicRights = { canPin: boolean; canManage: boolean; canDelete: boolean };

type TopicMenuState = TopicRights & {
  isMuted: boolean;
  wasOpened: boolean;
  onDelete: (topicId: number) => void;
};

/** Returns the context menu for the row of a topic. */
export function getTopicContextActions(
  translate: TranslateFunction,
  chatId: string,
  { id: topicId, isPinned, isClosed, unreadCount }: AppTopic,
  { isMuted, wasOpened, canPin, canManage, canDelete, onDelete }: TopicMenuState,
): ContextMenuAction[] {
  const actions = getActions();
  return dropFalsy<ContextMenuAction>([
    MULTITAB_AVAILABLE && {
      title: translate('Open in new tab'),
      icon: 'open-in-new-tab',
      handler: () => actions.openChatInNewTab({ chatId, threadId: topicId }),
    },
    canPin && {
      title: translate(isPinned ? 'UnpinFromTop' : 'PinToTop'),
      icon: isPinned ? 'unpin' : 'pin',
      // Sends the state wanted, not a toggle: a pinned topic sends isPinned false.
      handler: () => actions.toggleTopicPinned({ chatId, topicId, isPinned: !isPinned }),
    },
    (unreadCount > 0 || !wasOpened) && {
      title: translate('MarkAsRead'),
      icon: 'readchats',
      // Offered for a topic never opened even if its unread count is 0.
      handler: () => actions.markTopicRead({ chatId, topicId }),
    },
    isMuted
      ? {
          title: translate('ChatList.Unmute'),
          icon: 'unmute',
          handler: () => actions.updateTopicMutedState({ chatId, topicId, isMuted: false }),
        }
      : {
          title: `${translate('ChatList.Mute')}...`,
          icon: 'mute',
          // Unmuting takes effect at once, but muting first opens a dialog, hence the dots after
          // the title.
          handler: () => actions.openChatDialog({ dialog: 'mute', chatId, topicId }),
        },
    canManage && {
      title: translate(isClosed ? 'lng_forum_topic_reopen' : 'lng_forum_topic_close'),
      icon: isClosed ? 'reopen-topic' : 'close-topic',
      handler: () => actions.editTopic({ chatId, topicId, isClosed: !isClosed }),
    },
    canDelete && {
      title: translate('lng_forum_topic_delete'),
      icon: 'delete',
      destructive: true,
      // Goes through the callback, so the row's owner decides what happens before anything is
      // deleted.
      handler: () => onDelete(topicId),
    },
  ]);
}
