import type { MessageFromWorker } from '../../api/worker/pageCalls';
import { safeExec } from '../../framework';
import { IS_DEBUG } from '../../shared/constants';
import { valuesDeepEqual } from '../../shared/equality';
import type { AppUpdate, AppUpdateOf } from '../../shared/types';

const SLOW_UPDATES_MS = 5;
/** Longer series of updates are interrupted after this time, so that the page can react to the user. */
const SLICE_MS = 25;
const MAX_MESSAGES_IN_ROW = 100;

type InboxOptions = {
  applyUpdate: (update: AppUpdate) => void;
  handleMessage: (message: Exclude<MessageFromWorker, { type: 'updates' }>) => void;
  runInNextTask: (run: () => void) => void;
};

/**
 * Handles the messages of the worker in their order. Updates wait for the next task: those that
 * arrive while the page is busy are then applied together, which is much faster than one by one.
 */
export function makeWorkerInbox({ applyUpdate, handleMessage, runInNextTask }: InboxOptions) {
  let waiting: MessageFromWorker[] = [];
  let updates: AppUpdate[] = [];
  let isReading = false;

  function receive(message: MessageFromWorker) {
    if (!isReading && message.type !== 'updates') {
      handleMessage(message);
      return;
    }
    waiting.push(message);
    if (isReading) return;
    isReading = true;
    runInNextTask(read);
  }

  function read() {
    if (!updates.length) takeUpdates();
    const message = updates.length ? undefined : waiting.shift();
    if (updates.length) applySlice(SLICE_MS);
    isReading = updates.length > 0 || waiting.length > 0;
    if (isReading) runInNextTask(read);
    if (message && message.type !== 'updates') handleMessage(message);
  }

  function takeUpdates() {
    const otherIndex = waiting.findIndex(({ type }) => type !== 'updates');
    const heard = waiting.splice(0, otherIndex < 0 ? waiting.length : otherIndex);
    updates = joinNewMessages(heard.flatMap(getUpdates));
  }

  function applySlice(sliceMs: number) {
    const startedAt = performance.now();
    let count = 0;
    // The worker doesn't repeat updates, so an error in one must not stop the others.
    while (count < updates.length && performance.now() - startedAt < sliceMs) {
      const update = updates[count++];
      safeExec(() => applyUpdate(update));
    }
    updates = updates.slice(count);

    const duration = performance.now() - startedAt;
    if (IS_DEBUG && duration > SLOW_UPDATES_MS) {
      console.warn(`[API] Slow updates processing: ${count} updates in ${duration} ms`);
    }
  }

  return {
    receive,
    isReading: () => isReading,
    applyAllUpdates() {
      updates = updates.concat(joinNewMessages(waiting.flatMap(getUpdates)));
      waiting = waiting.filter(({ type }) => type !== 'updates');
      applySlice(Number.POSITIVE_INFINITY);
    },
  };
}

function getUpdates(message: MessageFromWorker) {
  return message.type === 'updates' ? message.updates : [];
}

/**
 * Tells whether the update belongs to new messages, such as the record of a sender. It may be applied before
 * messages that arrived earlier. The exception are unread counts, which already include these messages.
 */
function isCompanion(update: AppUpdate) {
  if (update['@type'] === 'updateChat') return !('unreadCount' in update.chat);
  return update['@type'] === 'updateUser' || update['@type'] === 'updateThreadInfos';
}

/** Joins new messages into one update, which takes hardly longer than a single message. */
function joinNewMessages(updates: readonly AppUpdate[]): AppUpdate[] {
  const joined: AppUpdate[] = [];
  const companions = new Map<unknown, AppUpdate>();
  let messages: AppUpdateOf<'newMessage'>[] = [];
  const endRow = () => {
    if (messages.length) joined.push({ '@type': 'newMessages', messages });
    messages = [];
  };

  for (const update of updates) {
    if (update['@type'] === 'newMessage') {
      messages.push(update);
      if (messages.length === MAX_MESSAGES_IN_ROW) endRow();
      continue;
    }

    if (!isCompanion(update)) {
      endRow();
      companions.clear();
    } else if ('id' in update) {
      // The server sends the same user and chat again with each message. Equal records are left out.
      if (valuesDeepEqual(companions.get(update.id), update)) continue;
      companions.set(update.id, update);
    }
    joined.push(update);
  }
  endRow();
  return joined;
}
