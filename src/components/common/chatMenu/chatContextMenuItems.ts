/*
 * Builds the context menu of a chat from state that the caller has selected. An item that doesn't
 * apply is written as a falsy value, which `dropFalsy` removes, so the order in the arrays is the
 * order in the menu. Handlers either dispatch a global action at once or, if made by `ask`, open a
 * dialog for the chat.
 */
import { MULTITAB_AVAILABLE } from '../../../framework';
import { getActions } from '../../../global';
import { getCanDeleteChat, isChatArchived, isChatChannel } from '../../../global/helpers';
import type { ChatDialogName } from '../../../global/types';
import { dropFalsy } from '../../../shared/collections';
import { SERVICE_NOTIFICATIONS_USER_ID } from '../../../shared/constants';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppChat, AppUser } from '../../../shared/types';
import type { ContextMenuAction } from '../../ui/menus/contextActions';

type MenuState = {
  chat?: AppChat;
  /** The other person in a private chat. */
  user?: AppUser;
  /** Set if the row is in the list of a folder. */
  folderId?: number;
  isPinned?: boolean;
  isMuted?: boolean;
  /** There are folders to which the chat can be added. */
  canChangeFolder?: boolean;
};

/** Returns the items of a chat's context menu. The short form omits those that are only useful in the chat list. */
export function chatContextMenuItems(
  translate: TranslateFunction,
  { chat, user, folderId, isPinned, isMuted, canChangeFolder }: MenuState,
  isShort = false,
): ContextMenuAction[] | undefined {
  // Without a chat the result is undefined and not an empty list.
  if (!chat) return undefined;

  const { id } = chat;
  const actions = getActions();
  const isSelf = user?.isSelf;
  // Returns a handler, so that the dialog opens on selection and not while the menu is built.
  const ask = (dialog: ChatDialogName) => () => actions.openChatDialog({ dialog, chatId: id });

  const openInNewTab: ContextMenuAction | false = MULTITAB_AVAILABLE && {
    title: translate(window.desktopBridge ? 'Open in new window' : 'Open in new tab'),
    icon: 'open-in-new-tab',
    handler: () => actions.openChatInNewTab({ chatId: id }),
  };
  const addToFolder: ContextMenuAction | false = Boolean(canChangeFolder) && {
    title: translate('ChatList.Filter.AddToFolder'),
    icon: 'folder',
    handler: ask('folders'),
  };
  // `isPinned` sets the title and `folderId` tells the action which list to change, so both must
  // refer to the same list.
  const togglePinned: ContextMenuAction = {
    title: translate(isPinned ? 'UnpinFromTop' : 'PinToTop'),
    icon: isPinned ? 'unpin' : 'pin',
    handler: () => actions.toggleChatPinned({ id, folderId }),
  };
  // Unmuting happens at once, but muting opens a dialog first, hence the dots in its title. In the
  // chat with oneself the value is `false`, and the item is dropped.
  const toggleMuted: ContextMenuAction | false =
    !isSelf &&
    (isMuted
      ? {
          title: translate('ChatList.Unmute'),
          icon: 'unmute',
          handler: () => actions.updateChatMutedState({ chatId: id, isMuted: false }),
        }
      : { title: `${translate('ChatList.Mute')}...`, icon: 'mute', handler: ask('mute') });
  if (isShort) return dropFalsy([openInNewTab, togglePinned, addToFolder, toggleMuted]);

  // A manual mark counts as unread even if the count is 0. A forum can be marked as read but not
  // as unread: with 3 unread messages it has the item, with none and no mark it doesn't.
  const isUnread = Boolean(chat.unreadCount || chat.hasUnreadMark);
  const isArchived = isChatArchived(chat);
  // Archiving is left out for the chat with oneself, for service notifications and inside a
  // folder. The short form above has a different order, with pinning before the folders.
  return dropFalsy<ContextMenuAction>([
    openInNewTab,
    addToFolder,
    (isUnread || !chat.isForum) && {
      title: translate(isUnread ? 'MarkAsRead' : 'MarkAsUnread'),
      icon: isUnread ? 'readchats' : 'unread',
      handler: () => actions.toggleChatUnread({ id }),
    },
    togglePinned,
    toggleMuted,
    !isSelf &&
      id !== SERVICE_NOTIFICATIONS_USER_ID &&
      !folderId && {
        title: translate(isArchived ? 'Unarchive' : 'Archive'),
        icon: isArchived ? 'unarchive' : 'archive',
        handler: () => actions.toggleChatArchived({ id }),
      },
    !isSelf && { title: translate('ReportPeer.Report'), icon: 'flag', handler: ask('report') },
    { title: getDeleteTitle(), icon: 'delete', destructive: true, handler: ask('delete') },
  ]);

  // The first match wins: a user comes before the right to delete, and leaving is what remains.
  // The early return guarantees a chat here, but TypeScript doesn't carry that into a hoisted
  // function, so the assertions are needed.
  function getDeleteTitle() {
    if (user) return translate('Delete');
    if (getCanDeleteChat(chat!)) return translate('DeleteChat');
    return translate(isChatChannel(chat!) ? 'LeaveChannel' : 'Group.LeaveGroup');
  }
}
