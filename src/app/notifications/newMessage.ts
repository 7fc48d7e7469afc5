import { HAS_COARSE_POINTER, IS_DESKTOP_SHELL } from '../../framework';
import { addGlobalListener, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { getIsChatMuted, getMessageRecentReaction } from '../../global/helpers';
import { indexCustomEmojis } from '../../global/reducers';
import {
  selectChat,
  selectCurrentMessageList,
  selectIsChatListed,
  selectIsMessageInCurrentList,
  selectTopicFromMessage,
} from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { AppMessage, AppReaction } from '../../shared/types';
import { callApi } from '../callApi';
import { describeMessage } from './messageTexts';
import { openNotifiedMessage } from './openNotifiedMessage';
import { loadAvatar, showPageNotification } from './pageNotification';
import { requestMessageNotification } from './serviceWorkerMessages';
import { ensureNotificationSettings } from './settings';
import { playNotificationSoundDebounced } from './sound';
import { checkIfNotificationsSupported, checkIfPushSupported } from './support';

type NewMessage = {
  message: AppMessage;
  /** The notification is about a reaction to the message, not about a new one. */
  isReaction?: boolean;
};

let lastIcon: Promise<void> = Promise.resolve();

/**
 * The latest messages of chats that aren't in the chat list yet, by chat id.
 * New chats are only added to the list a moment after their first message.
 */
const earlyMessages = new Map<string, NewMessage>();

addGlobalListener((global) => {
  if (!global.currentUserId) earlyMessages.clear();
  for (const [chatId, newMessage] of earlyMessages) {
    if (!selectIsChatListed(global, chatId)) continue;
    earlyMessages.delete(chatId);
    void showNewMessageNotification(newMessage);
  }
});

export async function showNewMessageNotification(newMessage: NewMessage) {
  const { message, isReaction = false } = newMessage;
  if (!(await ensureNotificationSettings())) return;
  const chat = selectChat(getGlobal(), message.chatId);
  if (!chat?.isNotJoined && !selectIsChatListed(getGlobal(), message.chatId)) {
    earlyMessages.set(message.chatId, newMessage);
    return;
  }
  if (!chat || !shouldNotify(getGlobal(), newMessage)) return;

  const shouldPlaySound = !message.isSilent && !isReaction && !IS_DESKTOP_SHELL;
  const playSound = () => {
    if (shouldPlaySound) playNotificationSoundDebounced(String(message.id));
  };
  if (!getGlobal().settings.byKey.hasWebNotifications || !checkIfNotificationsSupported()) {
    playSound();
    return;
  }

  const reaction = isReaction ? getMessageRecentReaction(message) : undefined;
  if (!message.id || (isReaction && !reaction)) return;
  if (reaction) await loadCustomEmoji(reaction.reaction);
  const avatar = await inTurn(loadAvatar(chat));
  const global = getGlobal();
  // In the meantime, the message may have been read, the screen locked, or the user signed out.
  if (!shouldNotify(global, newMessage)) return;

  const icon = global.passcode.isScreenLocked ? undefined : avatar;
  const place = { chatId: chat.id, messageId: message.id, shouldReplaceHistory: true };
  const { isSilent } = message;
  const texts = describeMessage(global, chat, message, reaction);
  const request = { ...texts, ...place, icon, isSilent, reaction: reaction?.reaction };
  // The service worker shows the notification, and asks the page to play the sound.
  if (checkIfPushSupported() && requestMessageNotification(request)) return;

  const onClick = () => openNotifiedMessage(place);
  const isNews = (newGlobal: GlobalState) => isUnread(newGlobal, newMessage);
  const notification = showPageNotification({ ...texts, icon, tag: chat.id, isNews, onClick });
  if (!notification) {
    playSound();
    return;
  }
  notification.onshow = playSound;
  notification.onerror = playSound;
}

/**
 * Keeps notifications in order while their pictures load. Only the latest notification of a chat stays on the screen.
 */
async function inTurn<Icon>(loading: Icon) {
  const withIcon = Promise.all([lastIcon, loading]);
  lastIcon = withIcon.then(
    () => undefined,
    () => undefined,
  );
  const [, icon] = await withIcon;
  return icon;
}

function shouldNotify(global: GlobalState, newMessage: NewMessage) {
  const { message } = newMessage;
  const chat = selectChat(global, message.chatId);
  if (!chat || chat.isNotJoined || !selectIsChatListed(global, chat.id)) return false;
  // After a reconnect, a message may arrive together with its read mark from another device.
  if (!isUnread(global, newMessage)) return false;

  const { byKey, notifyExceptions } = global.settings;
  const isMuted = selectTopicFromMessage(global, message)?.isMuted ?? getIsChatMuted(chat, byKey, notifyExceptions);
  if (isMuted && !message.isMentioned) return false;

  // On computers, there is no notification while a window of the app has the focus.
  // Phones keep the focus also when another chat is open, so the open chat counts.
  if (!HAS_COARSE_POINTER) return !document.hasFocus() && !isOtherWindowInUse(global);
  const list = selectCurrentMessageList(global);
  return document.hidden || list?.type !== 'thread' || !selectIsMessageInCurrentList(global, chat.id, message);
}

function isUnread(global: GlobalState, { message, isReaction }: NewMessage) {
  const chat = selectChat(global, message.chatId);
  if (!chat) return false;
  return isReaction || message.isFromScheduled || message.id > (chat.lastReadInboxMessageId ?? 0);
}

/** Only the master tab receives new messages, but the user may be looking at another one. */
function isOtherWindowInUse({ byTabId }: GlobalState) {
  return Object.values(byTabId).some(({ id, isBlurred }) => id !== readCurrentTabId() && isBlurred === false);
}

async function loadCustomEmoji({ documentId }: AppReaction) {
  if (!documentId || getGlobal().customEmojis.byId[documentId]) return;
  const stickers = await callApi('fetchCustomEmoji', { documentId: [documentId] });
  if (stickers) setGlobal(indexCustomEmojis(getGlobal(), stickers));
}
