// What the page and its service worker tell each other.

import type { AppReaction } from './types';

/** Kept with each notification, and handed to the windows when it is clicked. */
export type NotifiedMessage = {
  chatId?: string;
  messageId?: number;
  /** Not the message itself is new, but what somebody thinks of it. */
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

/** What other apps hand to the installed client. */
export type SharedContent = { title?: string; text?: string; url?: string; files: File[] };

export type MessageToServiceWorker =
  | { type: 'clientReady' }
  | { type: 'showMessageNotification'; payload: MessageNotification }
  | { type: 'closeMessageNotifications'; payload: ReadMark };

export type MessageFromServiceWorker =
  | { type: 'focusMessage'; payload: NotifiedMessage }
  | { type: 'playNotificationSound'; payload: { id: string } }
  | { type: 'share'; payload: SharedContent };
