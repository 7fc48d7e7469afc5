import { valuesDeepEqual } from '../../../shared/equality';
import { throttleToTickEnd } from '../../../shared/schedulers';
import type { AppUpdate, AppUpdateName, AppUpdateOf } from '../../../shared/types';
import { isDebugLogEnabled, logTagged } from '../log';
import { sendToOrigin } from '../origin';

// The page handles many updates at once far faster than one by one.
const BATCH_INTERVAL_MS = 450;
const URGENT_INTERVAL_MS = 100;

/** What the user watches for: these leave at once, unless others of them have just left, and take along what waits. */
const URGENT_UPDATES: ReadonlySet<AppUpdateName> = new Set([
  'newMessage',
  'newScheduledMessage',
  'deleteMessages',
  'deleteScheduledMessages',
  'deleteHistory',
]);

let queue: AppUpdate[] = [];
let lastFlushAt = Number.NEGATIVE_INFINITY;
let lastUrgentFlushAt = Number.NEGATIVE_INFINITY;
let nextFlushAt = Number.POSITIVE_INFINITY;
let flushTimer: ReturnType<typeof setTimeout> | undefined;

/** Where the new messages at the end of the queue begin, and who was named along with them. */
let messagesStart = 0;
let namedPeers = new Map<string, AppUpdate>();

/** The one way for an update to reach the page. Updates never overtake each other. */
export function queueUpdate(update: AppUpdate) {
  queue.push(update);
  if (update['@type'] !== 'newMessage') endMessages();
  if (URGENT_UPDATES.has(update['@type'])) planFlush(lastUrgentFlushAt + URGENT_INTERVAL_MS);
  else planFlush(lastFlushAt + BATCH_INTERVAL_MS);
}

/**
 * For the people and chats that the server names along with what it tells, and the threads of new messages. They go before
 * the new messages that wait, as if it had told all of these at once: the page takes in messages far faster when nothing
 * stands between them.
 */
export function queueBeforeMessages(
  update: AppUpdateOf<'updateUser'> | AppUpdateOf<'updateChat'> | AppUpdateOf<'updateThreadInfos'>,
) {
  if ('id' in update) {
    if (valuesDeepEqual(namedPeers.get(update.id), update)) return;
    namedPeers.set(update.id, update);
  }
  queue.splice(messagesStart++, 0, update);
  planFlush(lastFlushAt + BATCH_INTERVAL_MS);
}

/** An answer does not overtake what its method has told the user. */
export function flushUrgentUpdates() {
  if (isUrgentWaiting()) flush();
}

function isUrgentWaiting() {
  return nextFlushAt < lastFlushAt + BATCH_INTERVAL_MS;
}

function planFlush(flushAt: number) {
  if (flushAt >= nextFlushAt) return;

  nextFlushAt = flushAt;
  clearTimeout(flushTimer);
  const wait = flushAt - performance.now();
  if (wait > 0) flushTimer = setTimeout(flush, wait);
  else flushAtTickEnd();
}

const flushAtTickEnd = throttleToTickEnd(flush);

function flush() {
  if (!queue.length) return;
  const updates = queue;
  queue = [];
  endMessages();
  clearTimeout(flushTimer);
  const now = performance.now();
  if (isUrgentWaiting()) lastUrgentFlushAt = now;
  lastFlushAt = now;
  nextFlushAt = Number.POSITIVE_INFINITY;
  if (isDebugLogEnabled()) updates.forEach(logUpdate);
  sendToOrigin({ type: 'updates', updates });
}

function endMessages() {
  messagesStart = queue.length;
  if (namedPeers.size) namedPeers = new Map();
}

function logUpdate(update: AppUpdate) {
  const name = update['@type'];
  if (name === 'updateUserStatus' || name === 'updateServerTimeOffset') return;
  // The session holds the keys of the account, which no log may get.
  logTagged('UPDATE', name, ...(name === 'updateSession' ? [] : [update]));
}
