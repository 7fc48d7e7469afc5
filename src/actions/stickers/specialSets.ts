/*
 * Loads the sets that the app itself needs, such as animated emoji, effects, gifts and topic
 * icons. These requests send no hash, so each call fetches its set in full. The answers carry the
 * set and its stickers separately, and `withStickers` joins them before they are stored. A missing
 * answer leaves the earlier data in place.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { replaceAnimatedEmojis, updateStickerSetEntry } from '../../global/reducers';
import type { AppSticker, AppStickerSet } from '../../shared/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadAnimatedEmojis: undefined;
    loadGenericEmojiEffects: undefined;
    loadPremiumGifts: undefined;
    loadDefaultTopicIcons: undefined;
  }
}

type SetAnswer = { set: AppStickerSet; stickers: AppSticker[] };

addActionHandler('loadAnimatedEmojis', async () => {
  const [emojis, effects] = await Promise.all([callApi('fetchAnimatedEmojis'), callApi('fetchAnimatedEmojiEffects')]);
  const global = getGlobal();
  // The two answers are stored independently: if one is missing, the other still counts.
  const newGlobal = emojis ? replaceAnimatedEmojis(global, withStickers(emojis)) : global;
  setGlobal(effects ? { ...newGlobal, animatedEmojiEffects: withStickers(effects) } : newGlobal);
});

addActionHandler('loadGenericEmojiEffects', async () => {
  const answer = await callApi('fetchGenericEmojiEffects');
  if (answer) setGlobal({ ...getGlobal(), genericEmojiEffects: withStickers(answer) });
});

addActionHandler('loadPremiumGifts', async () => {
  const answer = await callApi('fetchPremiumGifts');
  if (answer) setGlobal({ ...getGlobal(), premiumGifts: withStickers(answer) });
});

addActionHandler('loadDefaultTopicIcons', async () => {
  const answer = await callApi('fetchDefaultTopicIcons');
  if (answer) {
    // The icons go among the ordinary sets, and only the id is kept apart, so the set exists once
    // in the global.
    const global = updateStickerSetEntry(getGlobal(), answer.set.id, withStickers(answer));
    setGlobal({ ...global, defaultTopicIconsId: answer.set.id });
  }
});

function withStickers({ set, stickers }: SetAnswer): AppStickerSet {
  return { ...set, stickers };
}
