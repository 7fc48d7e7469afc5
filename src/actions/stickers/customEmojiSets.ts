import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import {
  updateFeaturedEmojiSets,
  updateRecentStatusCustomEmojis,
  updateStickerSetEntry,
  updateUserEntry,
} from '../../global/reducers';
import { DEFAULT_STATUS_ICON_ID } from '../../shared/constants';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadFeaturedEmojiStickers: undefined;
    /** What an emoji status is chosen from at first. */
    loadDefaultStatusIcons: undefined;
    loadRecentEmojiStatuses: undefined;
    /**
     * Shows an emoji beside the user's name until the given time (server time in seconds), or for good. The id of the
     * default icon takes it away.
     */
    setEmojiStatus: { emojiStatus: { id: string }; expires?: number };
  }
}

addActionHandler('loadFeaturedEmojiStickers', async () => {
  const featured = await callApi('fetchFeaturedEmojiStickers');
  if (featured) setGlobal(updateFeaturedEmojiSets(getGlobal(), featured.sets));
});

addActionHandler('loadDefaultStatusIcons', async () => {
  const answer = await callApi('fetchDefaultStatusEmojis');
  if (!answer) return;

  const { set, stickers } = answer;
  const global = updateStickerSetEntry(getGlobal(), set.id, { ...set, stickers });
  setGlobal({ ...global, defaultStatusIconsId: set.id });
});

addActionHandler('loadRecentEmojiStatuses', async () => {
  const recent = await callApi('fetchRecentEmojiStatuses');
  if (recent) setGlobal(updateRecentStatusCustomEmojis(getGlobal(), recent.hash, recent.emojiStatuses ?? []));
});

addActionHandler('setEmojiStatus', async ({ currentUserId }, _actions, { emojiStatus, expires }) => {
  const isDone = await callApi('updateEmojiStatus', emojiStatus, expires);
  if (!isDone || !currentUserId) return;

  // Only the user's other devices hear of it from the server.
  const { id } = emojiStatus;
  const status = id === DEFAULT_STATUS_ICON_ID ? undefined : { documentId: id, until: expires };
  setGlobal(updateUserEntry(getGlobal(), currentUserId, { emojiStatus: status }));
});
