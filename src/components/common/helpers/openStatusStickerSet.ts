import { getActions, getGlobal } from '../../../global';
import { selectPeer } from '../../../global/selectors';
import type { AppSticker } from '../../../shared/types';

/** Opens the sticker set of the custom emoji beside a chat's name. */
export function openStatusStickerSet(chatId: string) {
  const global = getGlobal();
  const { documentId = '' } = selectPeer(global, chatId)?.emojiStatus ?? {};
  const customEmoji = global.customEmojis.byId[documentId] as AppSticker | undefined;
  if (customEmoji) getActions().openStickerSet({ stickerSetInfo: customEmoji.stickerSetInfo });
}
