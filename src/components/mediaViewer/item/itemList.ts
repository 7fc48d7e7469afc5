import { getMediaMessageIds, getMessageSuggestedProfilePhoto } from '../../../global/helpers';
import { MediaViewerOrigin } from '../../../shared/enums';
import type { AppMessage } from '../../../shared/types';
import type { MediaSource } from './describeMedia';

type Collection = {
  messagesById?: Record<number, AppMessage>;
  /** Those of the chat, or those that were found in it. */
  ids?: readonly number[];
  origin?: MediaViewerOrigin;
};

/** What one can page through: the ids of messages, or the places of profile photos. */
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

/** A message that has been sent meanwhile is listed under another id. */
export function findListedId(itemIds: readonly number[], id: number, messagesById: Collection['messagesById'] = {}) {
  if (itemIds.includes(id)) return id;
  return itemIds.find((itemId) => messagesById[itemId]?.previousLocalId === id) ?? id;
}

/** From something that is not in the list, such as a GIF, the next one is its first. */
export function findNeighbour(itemIds: readonly number[], id: number, direction: -1 | 1) {
  const index = itemIds.indexOf(id);
  return direction === -1 && index < 0 ? undefined : itemIds[index + direction];
}

/** What is shown once an item has been deleted. Profile photos move up into its place. */
export function findAfterDeletion(itemIds: readonly number[], id: number, areProfilePhotos: boolean) {
  if (itemIds.length < 2) return undefined;
  const index = itemIds.indexOf(id);
  if (index > 0) return itemIds[index - 1];
  return itemIds[index < 0 || areProfilePhotos ? 0 : 1];
}
