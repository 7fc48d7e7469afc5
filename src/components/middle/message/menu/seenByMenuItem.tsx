/*
 * Builds the menu item about the readers of a message, and decides whether that item may be
 * offered. The item has three states: dates not loaded yet, no readers, and one or more readers.
 * Only the last one can be clicked, and it opens the modal with the full list.
 */
import Vexel from '../../../../framework';
import { getActions, getGlobal } from '../../../../global';
import { getUserFullName, isChatGroup, isMessageLocal } from '../../../../global/helpers';
import { selectChat, selectUser } from '../../../../global/selectors';
import type { GlobalState } from '../../../../global/types';
import { serverNowSeconds } from '../../../../shared/serverTime';
import type { TranslateFunction } from '../../../../shared/translateFunction';
import type { AppMessage } from '../../../../shared/types';
import AvatarList from '../../../common/avatar/AvatarList';
import type { ContextMenuAction } from '../../../ui/menus/contextActions';

const MAX_AVATARS = 3;

/** The server keeps it for small groups and for some days only. */
export function selectCanShowSeenBy(global: GlobalState, message: AppMessage) {
  // `seenByExpiresAt` is used as a duration in seconds. With 600, a message dated 1000 qualifies
  // while the server clock is below 1600.
  const chat = selectChat(global, message.chatId);
  const { seenByMaxChatMembers, seenByExpiresAt } = global.appConfig ?? {};
  // A missing or zero limit means no, so nothing is offered before the configuration is there.
  if (!chat?.membersCount || !seenByMaxChatMembers || !seenByExpiresAt) return false;
  if (!isChatGroup(chat) || !message.isOutgoing || isMessageLocal(message)) return false;
  return chat.membersCount <= seenByMaxChatMembers && message.date > serverNowSeconds() - seenByExpiresAt;
}

/** Says who has read the message, or how many have, and leads to all of them. */
export function getSeenByMenuItem(
  translate: TranslateFunction,
  { id: messageId, chatId, seenByDates }: AppMessage,
  leave: () => void,
): ContextMenuAction {
  const readerIds = Object.keys(seenByDates ?? {});
  // Users that are not in the global state are skipped, so there can be fewer avatars than
  // readers.
  const readers = readerIds.slice(0, MAX_AVATARS).flatMap((id) => selectUser(getGlobal(), id) ?? []);

  function getTitle() {
    // Missing dates mean loading, while an empty object means nobody.
    if (!seenByDates) return translate('Loading');
    if (!readerIds.length) return translate('Conversation.ContextMenuNoViews');
    // Without a name, the count is shown instead.
    const onlyName = readerIds.length === 1 && getUserFullName(readers[0]);
    return onlyName || translate('Conversation.ContextMenuSeen', readerIds.length, 'i');
  }

  function showReaders() {
    leave();
    getActions().openSeenByModal({ chatId, messageId });
  }

  return {
    icon: 'group',
    title: getTitle(),
    appendix: readers.length > 0 && <AvatarList className="avatars" peers={readers} size="micro" />,
    handler: readerIds.length ? showReaders : undefined,
  };
}
