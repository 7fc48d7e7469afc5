/*
 * Answers questions about a chat from a few of its fields, such as its type, title, folder,
 * usernames and notification state. The functions keep no state and take narrow picks of a chat,
 * so partial objects will do. The mute and preview functions build on the type checks to find the
 * general setting that applies. Both let an exception stored under the chat's id override that
 * setting.
 */
import { ARCHIVED_FOLDER_ID } from '../../shared/constants';
import { isUserId } from '../../shared/peerIds';
import type { TranslateFunction } from '../../shared/translateFunction';
import type { AppChat, AppChatFolder } from '../../shared/types';
import type { NotificationSettings, NotifyException } from '../types';

type TypedChat = Pick<AppChat, 'type'>;

const CHAT_TYPE_KEYS: Record<AppChat['type'], string> = {
  chatTypePrivate: 'PrivateChat',
  chatTypeBasicGroup: 'AccDescrGroup',
  chatTypeSuperGroup: 'AccDescrGroup',
  chatTypeChannel: 'AccDescrChannel',
};

/**
 * The order of the keys matters, because getFolderDescriptionText takes the first flag that is
 * set.
 */
const FOLDER_TYPE_KEYS = {
  bots: 'FilterBots',
  groups: 'FilterGroups',
  channels: 'FilterChannels',
  contacts: 'FilterContacts',
  nonContacts: 'FilterNonContacts',
} as const;
type FolderTypeFlag = keyof typeof FOLDER_TYPE_KEYS;

/**
 * One shared object is the default for calls without exceptions, so nothing may write to it.
 */
const NO_EXCEPTIONS: Record<string, NotifyException> = {};

export function isChatBasicGroup({ type }: TypedChat) {
  return type === 'chatTypeBasicGroup';
}

export function isChatSuperGroup({ type }: TypedChat) {
  return type === 'chatTypeSuperGroup';
}

export function isChatChannel({ type }: TypedChat) {
  return type === 'chatTypeChannel';
}

export function isChatGroup(chat: TypedChat) {
  return isChatBasicGroup(chat) || isChatSuperGroup(chat);
}

/** Private chats and basic groups share one sequence of message ids. */
export function isCommonBoxChat({ type }: TypedChat) {
  return type === 'chatTypePrivate' || type === 'chatTypeBasicGroup';
}

export function getPrivateChatUserId({ id, type }: Pick<AppChat, 'id' | 'type'>) {
  return type === 'chatTypePrivate' ? id : undefined;
}

/** Returns a language key. */
export function getChatTypeString({ type }: TypedChat) {
  return CHAT_TYPE_KEYS[type] ?? 'Chat';
}

export function isChatArchived({ folderId }: Pick<AppChat, 'folderId'>) {
  return folderId === ARCHIVED_FOLDER_ID;
}

export function isChatWithoutLastMessage({ lastMessage }: Pick<AppChat, 'lastMessage'>) {
  return !lastMessage;
}

/**
 * Inactive usernames do not count. A chat that has only those is not public.
 */
export function isChatPublic({ usernames }: Pick<AppChat, 'usernames'>) {
  return Boolean(usernames?.some(({ isActive }) => isActive));
}

export function getChatTitle(translate: TranslateFunction, chat: Pick<AppChat, 'title'>, isSelf = false) {
  return isSelf ? translate('SavedMessages') : chat.title || translate('HiddenName');
}

export function getFolderDescriptionText(translate: TranslateFunction, folder: AppChatFolder, chatsCount?: number) {
  const types = (Object.keys(FOLDER_TYPE_KEYS) as FolderTypeFlag[]).filter((type) => folder[type]);
  // One type name cannot describe a folder with several flags or with chats chosen by id. A folder
  // with groups and one excluded chat shows its count, if that is known, while groups alone give
  // 'FilterGroups'.
  const hasOwnChoice = types.length > 1 || folder.excludedChatIds.length || folder.includedChatIds.length;
  if (chatsCount !== undefined && hasOwnChoice) return translate('Chats', chatsCount);
  return types.length ? translate(FOLDER_TYPE_KEYS[types[0]]) : undefined;
}

/** Until the settings have loaded, no chat counts as muted by them. Notifications wait for the settings. */
export function getIsChatMuted(
  chat: Pick<AppChat, 'id' | 'type' | 'isMuted'>,
  notifySettings: NotificationSettings,
  exceptions = NO_EXCEPTIONS,
) {
  // An exception wins in both directions: with isMuted false, it unmutes a chat whose own isMuted
  // is true. If it leaves isMuted undefined, the chat and the general settings decide. The
  // comparisons with false keep settings that are still undefined from muting anything.
  return (
    (exceptions[chat.id] as NotifyException | undefined)?.isMuted ??
    Boolean(
      chat.isMuted ||
        (isUserId(chat.id) && notifySettings.hasPrivateChatsNotifications === false) ||
        (isChatChannel(chat) && notifySettings.hasBroadcastNotifications === false) ||
        (isChatGroup(chat) && notifySettings.hasGroupNotifications === false),
    )
  );
}

export function getShouldShowMessagePreview(
  chat: Pick<AppChat, 'id' | 'type'>,
  notifySettings: NotificationSettings,
  exceptions = NO_EXCEPTIONS,
) {
  const exception = (exceptions[chat.id] as NotifyException | undefined)?.shouldShowPreviews;
  if (exception !== undefined) return exception;

  const { hasPrivateChatsMessagePreview, hasBroadcastMessagePreview, hasGroupMessagePreview } = notifySettings;
  if (isUserId(chat.id)) return hasPrivateChatsMessagePreview ?? true;
  // Whatever is neither a user nor a channel falls under the group setting. A setting that is not
  // known yet leaves previews on.
  return (isChatChannel(chat) ? hasBroadcastMessagePreview : hasGroupMessagePreview) ?? true;
}
