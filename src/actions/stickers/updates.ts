/*
 * Turns updates about stickers, GIFs, reactions and emoji statuses into state changes or further
 * actions. Only a changed sticker set is written to the state here. The other cases start an
 * action that loads or reorders a list, and return undefined because they have no new state
 * themselves.
 */
import { updateStickerSetEntry } from '../../global/reducers';
import { addUpdateHandler } from '../addUpdateHandler';

addUpdateHandler((global, actions, update) => {
  switch (update['@type']) {
    case 'updateStickerSet':
      return updateStickerSetEntry(global, update.id, update.stickerSet);
    case 'updateStickerSets':
      actions.loadStickerSets();
      return undefined;
    case 'updateStickerSetsOrder': {
      // Ids that aren't in `setsById` are dropped, so the action only gets sets that are known.
      const order = update.order.filter((id) => Object.hasOwn(global.stickers.setsById, id));
      actions.reorderStickerSets({ order, isCustomEmoji: update.isCustomEmoji });
      return undefined;
    }
    case 'updateMoveStickerSetToTop': {
      const { id, isCustomEmoji } = update;
      const { setIds } = (isCustomEmoji ? global.customEmojis : global.stickers).added;
      // Moving `b` to the top of [a, b, c] gives [b, a, c]; without the filter, `b` would appear
      // twice.
      if (setIds) actions.reorderStickerSets({ order: [id, ...setIds.filter((other) => other !== id)], isCustomEmoji });
      return undefined;
    }
    case 'updateFavoriteStickers':
      actions.loadFavoriteStickers();
      return undefined;
    case 'updateRecentStickers':
      actions.loadRecentStickers();
      return undefined;
    case 'updateSavedGifs':
      actions.loadSavedGifs();
      return undefined;
    case 'updateRecentReactions':
      actions.loadRecentReactions();
      return undefined;
    case 'updateRecentEmojiStatuses':
      actions.loadRecentEmojiStatuses();
      return undefined;
    default:
      return undefined;
  }
});
