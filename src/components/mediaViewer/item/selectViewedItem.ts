import { getCanManage, getChatThreadKey, getMessageOriginalId } from '../../../global/helpers';
import {
  selectChat,
  selectChatMessages,
  selectChatScheduledMessages,
  selectIsCurrentUser,
  selectListedIds,
  selectOutlyingListByMessageId,
  selectPeer,
  selectTabRecord,
  selectUserFullInfo,
} from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import type { MediaViewerState } from '../../../global/types/tabState/media';
import { MediaViewerOrigin } from '../../../shared/enums';
import type { AppMessage, AppPeer, AppPhoto } from '../../../shared/types';

/** Identifies the item that the viewer was asked to show. */
export type ItemAddress = Pick<MediaViewerState, 'chatId' | 'threadId' | 'mediaId' | 'avatarOwnerId' | 'origin'>;

export type ViewedItem = {
  message?: AppMessage;
  avatarOwner?: AppPeer;
};

/** If the item has been deleted, the result has neither a message nor a peer. */
export function selectViewedItem(global: GlobalState, address: ItemAddress): ViewedItem {
  const { chatId, mediaId, avatarOwnerId } = address;
  if (avatarOwnerId) return { avatarOwner: selectPeer(global, avatarOwnerId) };
  if (!chatId || mediaId === undefined) return {};
  return { message: selectMessages(global, address)?.[mediaId] ?? selectChatMessages(global, chatId)?.[mediaId] };
}

/**
 * Returns a key that doesn't change when a message is sent and gets a new id, so that its picture keeps its element.
 */
export function getItemKey(global: GlobalState, address: ItemAddress) {
  const { message } = selectViewedItem(global, address);
  return message ? getMessageOriginalId(message) : address.mediaId;
}

/** Returns the messages among which the user can move. A search result has no neighbours. */
export function selectCollection(global: GlobalState, address: ItemAddress) {
  const { chatId, threadId, mediaId, origin } = address;
  if (!chatId || threadId === undefined || mediaId === undefined) return undefined;

  switch (origin) {
    case MediaViewerOrigin.Inline:
    case MediaViewerOrigin.Album:
      return (
        selectOutlyingListByMessageId(global, chatId, threadId, mediaId) ?? selectListedIds(global, chatId, threadId)
      );
    case MediaViewerOrigin.SharedMedia: {
      const { byChatThreadKey } = selectTabRecord(global).localMediaSearch;
      return byChatThreadKey[getChatThreadKey(chatId, threadId)]?.resultsByType?.media?.foundIds;
    }
    default:
      return undefined;
  }
}

export function selectMessages(global: GlobalState, { chatId, origin }: ItemAddress) {
  if (!chatId) return undefined;
  return origin === MediaViewerOrigin.ScheduledInline || origin === MediaViewerOrigin.ScheduledAlbum
    ? selectChatScheduledMessages(global, chatId)
    : selectChatMessages(global, chatId);
}

export function selectCanUpdatePhotos(global: GlobalState, { avatarOwnerId }: ItemAddress) {
  if (!avatarOwnerId) return false;
  const chat = selectChat(global, avatarOwnerId);
  return selectIsCurrentUser(global, avatarOwnerId) || Boolean(chat && getCanManage(chat, 'changeInfo'));
}

/** Returns the public photo, for people who may not see the others. */
export function selectFallbackPhoto(global: GlobalState, { avatarOwnerId }: ItemAddress): AppPhoto | undefined {
  return avatarOwnerId ? selectUserFullInfo(global, avatarOwnerId)?.fallbackPhoto : undefined;
}
