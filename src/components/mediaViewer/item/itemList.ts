import { getMediaMessageIds, getMessageSuggestedProfilePhoto } from '../../../global/helpers';
import { MediaViewerOrigin } from '../../../shared/enums';
import type { AppMessage } from '../../../shared/types';
import type { MediaSource } from './describeMedia';

type Collection = {
  messagesById?: Record<number, AppMessage>;
  /** Ids of all messages in the chat, or of the search results. */
  ids?: readonly number[];
  origin?: MediaViewerOrigin;
};

/** Lists the items that the viewer can show one after the other: ids of messages, or indexes of profile photos. */
export function listItems(
  { message, avatarOwner, photoIndex }: MediaSource,
  { messagesById, ids, origin }: Collection,
) {
  if (avatarOwner) return (avatarOwner.photos ?? []).map((_, index) => index);
  if (!message) return photoIndex === undefined ? [] : [photoIndex];

  const { webPage } = message.content;
  if (webPage?.photo || webPage?.video || getMessageSuggestedProfilePhoto(message)) return [message.id];
  if (!messagesById || !ids) return [];
  const mediaIds = getMediaMessageIds(messagesById, ids, origin === MediaViewerOrigin.SharedMedia);
  return mediaIds.filter((id) => !messagesById[id].isDeleting);
}

/** Finds the current id of an item. If its message has been sent in the meantime, it has got a new id. */
export function findListedId(itemIds: readonly number[], id: number, messagesById: Collection['messagesById'] = {}) {
  if (itemIds.includes(id)) return id;
  return itemIds.find((itemId) => messagesById[itemId]?.previousLocalId === id) ?? id;
}

/** Finds the next or previous item. If the shown one isn't in the list, such as a GIF, the first item comes next. */
export function findNeighbour(itemIds: readonly number[], id: number, direction: -1 | 1) {
  const index = itemIds.indexOf(id);
  return direction === -1 && index < 0 ? undefined : itemIds[index + direction];
}

/** Finds the item to show after one was deleted. The following profile photos move up, so the index can stay. */
export function findAfterDeletion(itemIds: readonly number[], id: number, areProfilePhotos: boolean) {
  if (itemIds.length < 2) return undefined;
  const index = itemIds.indexOf(id);
  if (index > 0) return itemIds[index - 1];
  return itemIds[index < 0 || areProfilePhotos ? 0 : 1];
}
