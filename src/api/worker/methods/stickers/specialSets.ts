/*
 * Loads the sets that the server keeps for features such as animated emoji, topic icons and
 * premium gifts. Each exported method names its set by a constructor without id or access hash,
 * and `fetchSpecialSet` does the rest.
 */
import { Api } from '../../../kordex';
import { toAppStickerSet, toAppStickers } from '../../builders/media';
import { invokeRequest } from '../../client';

// The server has special sets for some features of the client.

export function fetchAnimatedEmojis() {
  return fetchSpecialSet(new Api.InputStickerSetAnimatedEmoji());
}

export function fetchAnimatedEmojiEffects() {
  return fetchSpecialSet(new Api.InputStickerSetAnimatedEmojiAnimations());
}

export function fetchGenericEmojiEffects() {
  return fetchSpecialSet(new Api.InputStickerSetEmojiGenericAnimations());
}

export function fetchPremiumGifts() {
  return fetchSpecialSet(new Api.InputStickerSetPremiumGifts());
}

export function fetchDefaultTopicIcons() {
  return fetchSpecialSet(new Api.InputStickerSetEmojiDefaultTopicIcons());
}

export function fetchDefaultStatusEmojis() {
  return fetchSpecialSet(new Api.InputStickerSetEmojiDefaultStatuses());
}

/**
 * Unlike `fetchStickers`, this returns no packs, and without `shouldThrow` a failed request gives
 * `undefined` instead of an error.
 */
async function fetchSpecialSet(stickerset: Api.TypeInputStickerSet) {
  const answer = await invokeRequest(new Api.messages.GetStickerSet({ stickerset, hash: 0 }));
  return answer instanceof Api.messages.StickerSet
    ? { set: toAppStickerSet(answer.set), stickers: toAppStickers(answer.documents) }
    : undefined;
}
