// Messages between the page and its service worker.

import type { AppReaction } from './types';

/** Stored with each notification, and sent to the page when the notification is clicked. */
export type NotifiedMessage = {
  chatId?: string;
  messageId?: number;
  /** Set if the notification is about a reaction to the message. */
  reaction?: AppReaction;
  shouldReplaceHistory?: boolean;
};

export type MessageNotification = NotifiedMessage & {
  title: string;
  body?: string;
  icon?: string;
  isSilent?: boolean;
};

export type ReadMark = { chatId: string; lastReadInboxMessageId?: number };

/** Content that other apps share with the installed client. */
export type SharedContent = { title?: string; text?: string; url?: string; files: File[] };

export type MessageToServiceWorker =
  | { type: 'clientReady' }
  | { type: 'showMessageNotification'; payload: MessageNotification }
  | { type: 'closeMessageNotifications'; payload: ReadMark }
  | { type: 'closeAllNotifications' };

export type MessageFromServiceWorker =
  | { type: 'focusMessage'; payload: NotifiedMessage }
  | { type: 'playNotificationSound'; payload: { id: string } }
  | { type: 'share'; payload: SharedContent };
