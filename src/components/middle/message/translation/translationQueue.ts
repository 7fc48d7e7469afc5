/*
 * Gathers message ids by chat and language and sends them in throttled rounds. Each round takes up
 * to twenty ids from every entry, so a long list in one chat doesn't hold up the others.
 */
import { getActions } from '../../../../global';
import { throttle } from '../../../../shared/schedulers';

const MAX_MESSAGES_PER_REQUEST = 20;
const REQUEST_INTERVAL_MS = 500;

type Waiting = { chatId: string; toLanguageCode: string; messageIds: number[] };

/** One entry for each chat and language. */
const queue = new Map<string, Waiting>();

/** Requests the translation of a message, together with others that are requested at the same time. */
export function queueTranslation(chatId: string, messageId: number, toLanguageCode: string) {
  const key = `${toLanguageCode} ${chatId}`;
  const waiting = queue.get(key) ?? { chatId, toLanguageCode, messageIds: [] };
  queue.set(key, waiting);

  if (!waiting.messageIds.includes(messageId)) {
    waiting.messageIds.push(messageId);
    // Passes a copy of the ids, since `sendWaiting` later removes ids from the queued array
    // itself.
    getActions().markMessagesTranslationPending({ ...waiting, messageIds: [...waiting.messageIds] });
  }
  sendWaiting();
}

const sendWaiting = throttle(() => {
  for (const [key, { chatId, toLanguageCode, messageIds }] of queue) {
    const nextIds = messageIds.splice(0, MAX_MESSAGES_PER_REQUEST);
    getActions().translateMessages({ chatId, toLanguageCode, messageIds: nextIds });
    if (!messageIds.length) queue.delete(key);
  }
  // Starts another round for what is left, even if nothing new is queued.
  if (queue.size) sendWaiting();
}, REQUEST_INTERVAL_MS);
