import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import {
  updateFeaturedEmojiSets,
  updateRecentStatusCustomEmojis,
  updateStickerSetEntry,
  updateUserEntry,
} from '../../global/reducers';
import { DEFAULT_STATUS_ICON_ID } from '../../shared/constants';
import { takeAnswer } from '../takeAnswer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadFeaturedEmojiStickers: undefined;
    /** Loads the emoji that are offered first as a status. */
    loadDefaultStatusIcons: undefined;
    loadRecentEmojiStatuses: undefined;
    /**
     * Shows an emoji next to the user's name until `expires` (in seconds of the
     * server's time), or permanently. The id of the default icon removes the status.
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
  if (!currentUserId) return;
  const { id } = emojiStatus;
  const status = id === DEFAULT_STATUS_ICON_ID ? undefined : { documentId: id, until: expires };
  // The server only reports the change to the user's other devices, so this one stores it itself.
  await takeAnswer(callApi('updateEmojiStatus', emojiStatus, expires), (global) =>
    updateUserEntry(global, currentUserId, { emojiStatus: status }),
  );
});
