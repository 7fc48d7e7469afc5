import { toChannelId } from '../shared/peerIds';
import type { MessageNotification, NotifiedMessage, ReadMark } from '../shared/serviceWorkerMessages';
import { askForSound } from './windows';

declare const self: ServiceWorkerGlobalScope;

const APP_ICON = 'icon-192x192.png';
const VIBRATION_PATTERN = [200, 100, 200];
const DEFAULT_TITLE = 'Parlevox A';

/**
 * Messages that arrive at nearly the same time share this tag, so only the latest one is shown. That happens when the
 * browser starts or is online again.
 */
const BURST_TAG = '0';
const BURST_MS = 1000;

/** A push message of the server, which comes through the browser's push service. "1" stands for true. */
type Push = {
  title?: string;
  description?: string;
  mute?: string;
  custom?: { from_id?: string; chat_id?: string; channel_id?: string; msg_id?: string; silent?: string };
};

type ShownNotification = { tag: string; data: NotifiedMessage };

/**
 * While no page is open, browsers start this script for nearly every push. So a burst only begins with the start if
 * another notification follows.
 */
const startTime = Date.now();
let lastSyncTime = Number.NEGATIVE_INFINITY;

/** Messages for which a page has shown a notification, but whose push hasn't arrived yet. */
const shownForPages = new Set<string>();

/**
 * Notifications are shown and closed one after the other. Browsers first load their pictures, so an earlier message
 * could otherwise replace a later one. And Chromium forgets a notification if all are listed while it appears: it then
 * stays on the screen, and does nothing when it is clicked.
 */
let lastTask: Promise<unknown> = Promise.resolve();

function runInTurn(task: () => Promise<void>) {
  lastTask = lastTask.then(task).catch(console.error);
  return lastTask;
}

export function noteSync() {
  lastSyncTime = Date.now();
}

export async function showPush(data: PushMessageData | null) {
  const push = parsePush(data);
  if (!push || push.mute === '1') return;

  const { title = DEFAULT_TITLE, description, custom = {} } = push;
  const chatId = getChatId(custom);
  const messageId = custom.msg_id ? Number(custom.msg_id) : undefined;
  if (shownForPages.delete(getMessageKey({ chatId, messageId }))) return;

  const isSilent = custom.silent === '1';
  const notification = { title: isSilent ? `${title} 🔕` : title, body: description, chatId, messageId, isSilent };
  await runInTurn(() => show(notification));
}

function parsePush(data: PushMessageData | null): Push | undefined {
  try {
    return data?.json() as Push;
  } catch {
    return undefined;
  }
}

function getChatId({ from_id, chat_id, channel_id }: NonNullable<Push['custom']>) {
  if (from_id) return from_id;
  if (chat_id) return `-${chat_id}`;
  return channel_id && toChannelId(channel_id);
}

/** Message ids are only unique within a channel, so the chat's id is part of the key. */
function getMessageKey({ chatId, messageId }: NotifiedMessage) {
  return `${chatId}_${messageId}`;
}

export function showForPage(notification: MessageNotification) {
  return runInTurn(() => takePlace(notification));
}

async function takePlace(notification: MessageNotification) {
  const { chatId } = notification;
  shownForPages.add(getMessageKey(notification));
  // A notification with the same tag is replaced anyway. If it was closed
  // here, the browser could close the new one as well.
  const newTag = getTag(chatId);
  if (chatId) await closeNotifications(({ tag, data }) => data.chatId === chatId && tag !== newTag);
  await show(notification, true);
}

export function closeReadNotifications({ chatId, lastReadInboxMessageId: lastReadId }: ReadMark) {
  const isRead = ({ tag, data }: ShownNotification) =>
    tag === BURST_TAG || (data.chatId === chatId && (!lastReadId || (data.messageId ?? 0) <= lastReadId));
  return runInTurn(() => closeNotifications(isRead));
}

export function closeAllNotifications() {
  return runInTurn(() => closeNotifications(() => true));
}

async function closeNotifications(isMeant: (notification: ShownNotification) => boolean) {
  for (const notification of await self.registration.getNotifications()) {
    if (isMeant(notification)) notification.close();
  }
}

function getTag(chatId: string | undefined) {
  const isBurst = Date.now() - lastSyncTime < BURST_MS;
  return (!isBurst && chatId) || BURST_TAG;
}

async function show(
  { title, body, icon = APP_ICON, isSilent, ...message }: MessageNotification,
  /** Whether the user is alerted again when the notification replaces another one. */
  renotify = false,
) {
  const { chatId, messageId, reaction, shouldReplaceHistory } = message;
  const options: NotificationOptions & { vibrate?: number[]; renotify: boolean } = {
    body,
    icon,
    badge: APP_ICON,
    tag: getTag(chatId),
    renotify,
    data: { chatId, messageId, reaction, count: 1, shouldReplaceHistory },
    // Browsers don't allow a vibration pattern for silent notifications.
    ...(isSilent ? { silent: true } : { vibrate: VIBRATION_PATTERN }),
  };
  lastSyncTime = Math.max(lastSyncTime, startTime);
  // The sound is played even if the user has blocked notifications.
  await Promise.allSettled([
    self.registration.showNotification(title, options),
    !reaction && !isSilent && askForSound(String(messageId)),
  ]);
}
