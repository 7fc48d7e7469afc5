import { throttleToTickEnd } from '../../../shared/schedulers';
import type { AppUpdate, AppUpdateName } from '../../../shared/types';
import { isDebugLogEnabled, logTagged } from '../log';
import { sendToOrigin } from '../origin';

// The page handles many updates at once far faster than one by one.
const BATCH_INTERVAL_MS = 450;

/** What the user watches for: these leave at once and take along what waits. An error arrives before the answer to its request. */
const URGENT_UPDATES: ReadonlySet<AppUpdateName> = new Set([
  'newMessage',
  'newScheduledMessage',
  // A list or a history that names the message would else overtake it.
  'updateMessageSendSucceeded',
  'updateScheduledMessageSendSucceeded',
  'deleteMessages',
  'deleteScheduledMessages',
  'deleteHistory',
  'updateGroupCallConnection',
  'updatePhoneCall',
  'updatePhoneCallSignalingData',
  'updatePaymentVerificationNeeded',
  'error',
]);

let queue: AppUpdate[] = [];
let batchTimer: ReturnType<typeof setInterval> | undefined;

/** The one way for an update to reach the page. Updates never overtake each other. */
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

/** What the page has to hear before anything else. */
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
