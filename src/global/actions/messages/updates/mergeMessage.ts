import { LOCAL_MEDIA_ID } from '../../../../shared/constants';
import type { AppMessage, AppMessageContent } from '../../../../shared/types';
import { updateChatMessage, updateScheduledMessageEntry } from '../../../reducers';
import { selectChatMessage, selectScheduledMessage } from '../../../selectors';
import type { GlobalState } from '../../../types';

/** Lays a record, or a part of one, over the stored message. What this device already has of its media stays in use. */
export function mergeMessageKeepingMedia(
  global: GlobalState,
  chatId: string,
  id: number,
  message: Partial<AppMessage>,
  isScheduled = false,
): GlobalState {
  const stored = isScheduled ? selectScheduledMessage(global, chatId, id) : selectChatMessage(global, chatId, id);
  const merged =
    stored && message.content ? { ...message, content: keepMedia(stored.content, message.content) } : message;
  return isScheduled
    ? updateScheduledMessageEntry(global, chatId, id, merged)
    : updateChatMessage(global, chatId, id, merged);
}

export function keepMedia(stored: AppMessageContent, content: AppMessageContent): AppMessageContent {
  const { photo, video, sticker, document } = content;
  if (photo && stored.photo && isSameFile(stored.photo, photo)) {
    const { blobUrl, thumbnail } = stored.photo;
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

/** The server names a file that was sent from here only afterwards. Another name means that the media was replaced. */
function isSameFile(stored: { id: string }, incoming: { id: string }) {
  return stored.id === incoming.id || stored.id === LOCAL_MEDIA_ID;
}
