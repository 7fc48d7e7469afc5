import { SERVICE_WORKER_AVAILABLE } from '../../framework';
import { IS_TEST } from '../../shared/constants';

type MessageToServiceWorker = { type: 'clientReady' } | { type: 'closeMessageNotifications'; payload: ReadMark };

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

function postToServiceWorker(message: MessageToServiceWorker) {
  if (SERVICE_WORKER_AVAILABLE) navigator.serviceWorker.controller?.postMessage(message);
}
