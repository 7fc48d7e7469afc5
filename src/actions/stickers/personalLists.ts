/*
 * Keeps the user's recent and favorite stickers and a few lists that the server offers for fixed
 * emoji. The loaders send the hash of the list they have, and the answer goes through `takeAnswer`
 * into `withList`, which puts it into the global under its name. Changes by the user differ in
 * order: some write the list first, others ask the server first and then write or load again.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, setGlobal } from '../../global';
import { patch } from '../../global/reducers/patch';
import type { GlobalState, StickerList, StickersState } from '../../global/types';
import type { AppSticker } from '../../shared/types';
import { takeAnswer } from '../takeAnswer';
import { showLimitHint } from './limitHints';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadRecentStickers: undefined;
    loadFavoriteStickers: undefined;
    /** Loads stickers with effects, which are shown as an example of premium. */
    loadPremiumStickers: undefined;
    loadPremiumSetStickers: undefined;
    /** Loads stickers that are offered in chats without messages. */
    loadGreetingStickers: undefined;
    faveSticker: { sticker: AppSticker; tabId?: number };
    unfaveSticker: { sticker: AppSticker };
    addRecentSticker: { sticker: AppSticker };
    removeRecentSticker: { sticker: AppSticker };
    clearRecentStickers: undefined;
  }
}

/**
 * The names of those fields of `StickersState` that hold a `StickerList`. The other fields map to
 * `never` and so drop out of the union, which keeps `withList` from writing a list into a field of
 * another shape.
 */
type ListName = {
  [Name in keyof StickersState]: StickersState[Name] extends StickerList ? Name : never;
}[keyof StickersState];

const PREMIUM_STICKERS = '⭐️⭐️';
const PREMIUM_SET_STICKERS = '📂⭐️';
const GREETING = '👋';
const GREETING_STICKERS = '👋⭐️';

addActionHandler('loadRecentStickers', async ({ stickers }) => {
  await takeList('recent', callApi('fetchRecentStickers', { hash: stickers.recent.hash }));
});

addActionHandler('loadFavoriteStickers', async ({ stickers }) => {
  await takeList('favorite', callApi('fetchFavoriteStickers', { hash: stickers.favorite.hash }));
});

addActionHandler('loadPremiumStickers', async ({ stickers }) => {
  const { hash } = stickers.premium;
  await takeList('premium', callApi('fetchStickersForEmoji', { emoji: PREMIUM_STICKERS, hash }));
});

addActionHandler('loadPremiumSetStickers', async ({ stickers }) => {
  const { hash } = stickers.premiumSet;
  await takeList('premiumSet', callApi('fetchStickersForEmoji', { emoji: PREMIUM_SET_STICKERS, hash }));
});

addActionHandler('loadGreetingStickers', async ({ stickers }) => {
  const { hash } = stickers.greeting;
  // The answer can hold stickers for other emoji too, so only those whose own emoji is the waving
  // hand are kept. The hash is stored as it came, because it belongs to the unfiltered list.
  await takeAnswer(callApi('fetchStickersForEmoji', { emoji: GREETING_STICKERS, hash }), (global, answer) =>
    withList(global, 'greeting', { ...answer, stickers: answer.stickers.filter(({ emoji }) => emoji === GREETING) }),
  );
});

addActionHandler('faveSticker', (global, _actions, { sticker, tabId }) => {
  // The hint counts the favorites before this one is added. The list itself isn't changed here.
  showLimitHint('stickersFaved', global.stickers.favorite.stickers.length, tabId);
  void callApi('faveSticker', { sticker });
});

addActionHandler('unfaveSticker', async (global, _actions, { sticker }) => {
  const { favorite } = global.stickers;
  // The sticker disappears at once, before the server has answered.
  setGlobal(withList(global, 'favorite', { stickers: withoutSticker(favorite.stickers, sticker) }));
  const isDone = await callApi('faveSticker', { sticker, unfave: true });
  // Asking without a hash gets the whole list, which brings the sticker back after a failed
  // removal.
  if (!isDone) await takeList('favorite', callApi('fetchFavoriteStickers'));
});

addActionHandler('addRecentSticker', (global, _actions, { sticker }) => {
  const { recent } = global.stickers;
  // A sticker that is used again moves to the front instead of being listed twice: C added to A,
  // B, C gives C, A, B.
  return withList(global, 'recent', { stickers: [sticker, ...withoutSticker(recent.stickers, sticker)] });
});

addActionHandler('removeRecentSticker', async (_global, _actions, { sticker }) => {
  const isDone = await callApi('removeRecentSticker', { sticker });
  // Nothing was removed locally, so after a failure the list is still right and needs no request.
  if (isDone) await takeList('recent', callApi('fetchRecentStickers'));
});

addActionHandler('clearRecentStickers', async () => {
  await takeAnswer(callApi('clearRecentStickers'), (global) => withList(global, 'recent', { stickers: [] }));
});

/** The server sends no list if it hasn't changed. */
function takeList(name: ListName, request: Promise<StickerList | undefined>) {
  return takeAnswer(request, (global, list) => withList(global, name, list));
}

function withList(global: GlobalState, name: ListName, list: StickerList): GlobalState {
  return patch(global, { stickers: patch(global.stickers, { [name]: list }) });
}

/**
 * Compares ids, because the same sticker can be present as different objects.
 */
function withoutSticker(stickers: readonly AppSticker[], { id }: AppSticker) {
  return stickers.filter((sticker) => sticker.id !== id);
}
