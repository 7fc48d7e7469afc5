/*
 * Merges incoming message records into stored ones, carrying over fields such as `blobUrl` that
 * only the stored media has. One function handles a single message, scheduled or not, the other a
 * batch that is collected per chat and then written chat by chat. Both pass the stored and the new
 * content through `keepMedia`, which is also exported for callers that hold two contents and no
 * stored record.
 */
import {
  replaceChatMessages,
  updateChatMessage,
  updateScheduledMessageEntry,
  withoutLostFiles,
} from '../../../global/reducers';
import { patch, patchEntries } from '../../../global/reducers/patch';
import { selectChatMessage, selectChatMessages, selectScheduledMessage } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { LOCAL_MEDIA_ID } from '../../../shared/constants';
import type { AppMessage, AppMessageContent } from '../../../shared/types';

/** Merges a whole or partial record into the stored message. Media that has loaded on this device stays in use. */
export function mergeMessageKeepingMedia(
  global: GlobalState,
  chatId: string,
  id: number,
  message: Partial<AppMessage>,
  isScheduled = false,
): GlobalState {
  const stored = isScheduled ? selectScheduledMessage(global, chatId, id) : selectChatMessage(global, chatId, id);
  const merged = withStoredMedia(global, stored, message);
  return isScheduled
    ? updateScheduledMessageEntry(global, chatId, id, merged)
    : updateChatMessage(global, chatId, id, merged);
}

/** Like `mergeMessageKeepingMedia`, for many messages. Copies the map of a chat's messages only once. */
export function mergeMessagesKeepingMedia(
  global: GlobalState,
  messages: readonly { chatId: string; id: number; message: AppMessage }[],
): GlobalState {
  const byChatId = new Map<string, Map<number, AppMessage>>();
  for (const { chatId, id, message } of messages) {
    const merged = byChatId.get(chatId) ?? new Map<number, AppMessage>();
    // A batch may contain the same message twice. The second record then builds on the result of
    // the first, whose changes would be lost if it started from the state again.
    const stored = merged.get(id) ?? selectChatMessage(global, chatId, id);
    byChatId.set(chatId, merged.set(id, patch<AppMessage>(stored, withStoredMedia(global, stored, message))));
  }
  // Each chat occurs once in the map, so its messages can be read from the initial `global`
  // although earlier steps have written other chats.
  return Array.from(byChatId).reduce(
    (newGlobal, [chatId, merged]) =>
      replaceChatMessages(newGlobal, chatId, patchEntries(selectChatMessages(global, chatId) ?? {}, merged)),
    global,
  );
}

function withStoredMedia<Message extends Partial<AppMessage>>(
  global: GlobalState,
  stored: AppMessage | undefined,
  message: Message,
) {
  // A partial record without content, such as one with only new reactions, passes unchanged and
  // leaves the stored content alone.
  if (!stored || !message.content) return message;
  return { ...message, content: keepMedia(global, stored.content, message.content) };
}

export function keepMedia(
  global: GlobalState,
  storedContent: AppMessageContent,
  newContent: AppMessageContent,
): AppMessageContent {
  // Both sides are filtered before the comparison, so nothing that `withoutLostFiles` drops from
  // the stored content is carried over.
  const [stored, content] = [storedContent, newContent].map((one) => withoutLostFiles(global, one));
  const { photo, video, sticker, document } = content;
  if (photo && stored.photo && isSameFile(stored.photo, photo)) {
    const { blobUrl, thumbnail } = stored.photo;
    // The conditional spreads matter: an undefined stored `blobUrl` or `thumbnail` would otherwise
    // overwrite a value in the incoming photo.
    return { ...content, photo: { ...photo, ...(blobUrl && { blobUrl }), ...(thumbnail && { thumbnail }) } };
  }
  if (video && stored.video && isSameFile(stored.video, video)) {
    const { blobUrl } = stored.video;
    return blobUrl ? { ...content, video: { ...video, blobUrl } } : content;
  }
  if (sticker && stored.sticker) {
    const { isPreloadedGlobally } = stored.sticker;
    return { ...content, sticker: { ...sticker, isPreloadedGlobally } };
  }
  if (document && stored.document && isSameFile(stored.document, document)) {
    const { previewBlobUrl } = stored.document;
    return previewBlobUrl ? { ...content, document: { ...document, previewBlobUrl } } : content;
  }
  return content;
}

/**
 * A file that was sent from here gets its id from the server later.
 * Any other change of the id means that the file was replaced.
 */
function isSameFile(stored: { id: string }, incoming: { id: string }) {
  return stored.id === incoming.id || stored.id === LOCAL_MEDIA_ID;
}
