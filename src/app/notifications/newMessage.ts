import { HAS_COARSE_POINTER, IS_DESKTOP_SHELL } from '../../framework';
import { addGlobalListener, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { getIsChatMuted, getMessageRecentReaction } from '../../global/helpers';
import { indexCustomEmojis } from '../../global/reducers';
import {
  selectChat,
  selectCurrentMessageList,
  selectIsChatListed,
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
  /** Not the message itself is new, but what somebody thinks of it. */
  isReaction?: boolean;
};

let lastIcon: Promise<void> = Promise.resolve();

/** By their chats: the latest from people who write for the first time. The chat list hears of them a moment later. */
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
  // It may have been read meanwhile, the screen locked, or the account signed out.
  if (!shouldNotify(global, newMessage)) return;

  const icon = global.passcode.isScreenLocked ? undefined : avatar;
  const place = { chatId: chat.id, messageId: message.id, shouldReplaceHistory: true };
  const { isSilent } = message;
  const texts = describeMessage(global, chat, message, reaction);
  const request = { ...texts, ...place, icon, isSilent, reaction: reaction?.reaction };
  // It has the sound played as well.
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

/** Of a chat only the latest notification stays: no message may overtake another while its picture loads. */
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
  // After a time without a line it comes together with the news that another device has shown it.
  if (!isUnread(global, newMessage)) return false;

  const { byKey, notifyExceptions } = global.settings;
  const isMuted = selectTopicFromMessage(global, message)?.isMuted ?? getIsChatMuted(chat, byKey, notifyExceptions);
  if (isMuted && !message.isMentioned) return false;

  // Phones show one thing at a time, and keep the focus while the user looks at another chat. In a pocket they show none.
  if (!HAS_COARSE_POINTER) return !document.hasFocus() && !isOtherWindowInUse(global);
  const list = selectCurrentMessageList(global);
  return document.hidden || list?.chatId !== chat.id || list.type !== 'thread';
}

function isUnread(global: GlobalState, { message, isReaction }: NewMessage) {
  const chat = selectChat(global, message.chatId);
  if (!chat) return false;
  return isReaction || message.isFromScheduled || message.id > (chat.lastReadInboxMessageId ?? 0);
}

/** Only one window hears of new messages, and the user may look at another one. Those of the desktop don't tell of it. */
function isOtherWindowInUse({ byTabId }: GlobalState) {
  return Object.values(byTabId).some(({ id, isBlurred }) => id !== readCurrentTabId() && isBlurred === false);
}

async function loadCustomEmoji({ documentId }: AppReaction) {
  if (!documentId || getGlobal().customEmojis.byId[documentId]) return;
  const stickers = await callApi('fetchCustomEmoji', { documentId: [documentId] });
  if (stickers) setGlobal(indexCustomEmojis(getGlobal(), stickers));
}
