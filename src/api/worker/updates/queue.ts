import { throttleToTickEnd } from '../../../shared/schedulers';
import type { AppUpdate, AppUpdateName } from '../../../shared/types';
import { isDebugLogEnabled, logTagged } from '../log';
import { sendToOrigin } from '../origin';

// In ms. The page processes many updates together much faster than one by one.
const BATCH_INTERVAL_MS = 450;

/**
 * Updates that the user waits for. They are sent at once, together with all that were queued before. So
 * an error arrives before the answer to its request.
 */
const URGENT_UPDATES: ReadonlySet<AppUpdateName> = new Set([
  'newMessage',
  'newScheduledMessage',
  // If the confirmation waited, a list or history with the sent message could reach the page first.
  'updateMessageSendSucceeded',
  'updateScheduledMessageSendSucceeded',
  'deleteMessages',
  'deleteScheduledMessages',
  'deleteHistory',
  'updateGroupCallConnection',
  'updatePhoneCall',
  'updatePhoneCallSignalingData',
  'updateStickerSet',
  'updatePaymentVerificationNeeded',
  'error',
]);

let queue: AppUpdate[] = [];
let batchTimer: ReturnType<typeof setInterval> | undefined;

/** Sends an update to the page. All updates pass here, so they keep their order. */
export function queueUpdate(update: AppUpdate) {
  queue.push(update);
  if (batchTimer !== undefined && !URGENT_UPDATES.has(update['@type'])) return;

  clearInterval(batchTimer);
  batchTimer = setInterval(flushBatch, BATCH_INTERVAL_MS);
  flushAtTickEnd();
}

function flushBatch() {
  if (queue.length) {
    flushUpdates();
  } else {
    clearInterval(batchTimer);
    batchTimer = undefined;
  }
}

const flushAtTickEnd = throttleToTickEnd(flushUpdates);

/** Sends all queued updates. Called before anything that the page has to get after them. */
export function flushUpdates() {
  if (!queue.length) return;
  const updates = queue;
  queue = [];
  if (isDebugLogEnabled()) updates.forEach(logUpdate);
  sendToOrigin({ type: 'updates', updates });
}

function logUpdate(update: AppUpdate) {
  const name = update['@type'];
  if (name === 'updateUserStatus' || name === 'updateServerTimeOffset') return;
  // The session holds the keys of the account, which no log may get.
  logTagged('UPDATE', name, ...(name === 'updateSession' ? [] : [update]));
}
