import { SERVICE_WORKER_AVAILABLE } from '../../framework';
import { IS_TEST } from '../../shared/constants';
import type { AppReaction } from '../../shared/types';

export interface MessageNotification {
  title: string;
  body: string;
  icon?: string;
  chatId: string;
  messageId: number;
  shouldReplaceHistory: true;
  isSilent?: boolean;
  reaction?: AppReaction;
}

type MessageToServiceWorker =
  | { type: 'clientReady' }
  | { type: 'showMessageNotification'; payload: MessageNotification }
  | { type: 'closeMessageNotifications'; payload: ReadMark };

interface ReadMark {
  chatId: string;
  lastReadInboxMessageId?: number;
}

/** The page can take what was clicked or shared while it was away. */
export function notifyClientReady() {
  postToServiceWorker({ type: 'clientReady' });
}

/** What has been read needs no notification any more. */
export function closeMessageNotifications(payload: ReadMark) {
  if (!IS_TEST) postToServiceWorker({ type: 'closeMessageNotifications', payload });
}

/** False while no service worker looks after the page, as on the first visit. */
export function postToServiceWorker(message: MessageToServiceWorker) {
  const controller = SERVICE_WORKER_AVAILABLE ? navigator.serviceWorker.controller : undefined;
  controller?.postMessage(message);
  return Boolean(controller);
}
