/*
 * Searches sticker sets and GIFs for a tab, and finds stickers and custom emoji that fit an emoji.
 * The actions store the query or emoji in the global, and most of the work runs later through one
 * shared throttle. When an answer arrives, it is compared with what the global holds by then and
 * dropped if the user has moved on. So the stored query is both what is shown and the check for
 * late answers, and it has to be written before an answer is handled.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import {
  updateCustomEmojiForEmoji,
  updateGifSearch,
  updateStickerSearch,
  updateStickerSetEntries,
  updateStickersForEmoji,
  writeTabState,
} from '../../global/reducers';
import { selectGifSearch, selectStickerSearch, selectStickerSet } from '../../global/selectors';
import type { NoneToVoid } from '../../shared/schedulers';
import { throttle } from '../../shared/schedulers';
import { makeWordPrefixMatcher } from '../../shared/wordPrefixes';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Without `query`, the search closes. With an empty one, recommended sets are shown. */
    setStickerSearchQuery: { query?: string; tabId?: number };
    setGifSearchQuery: { query?: string; tabId?: number };
    searchMoreGifs: { tabId?: number } | undefined;
    loadStickersForEmoji: { emoji: string };
    clearStickersForEmoji: undefined;
    loadCustomEmojiForEmoji: { emoji: string };
    clearCustomEmojiForEmoji: undefined;
  }
}

const THROTTLE_MS = 500;

/** Shared by all searches, because only the latest one counts. */
const runThrottled = throttle((job: NoneToVoid) => job(), THROTTLE_MS, false);

addActionHandler('setStickerSearchQuery', (global, _actions, { query, tabId }) => {
  // An empty query starts no request, since `searchSets` is only for typed text.
  if (query) runThrottled(() => void searchSets(query, tabId));
  return writeTabState(global, { stickerSearch: { query } }, tabId);
});

addActionHandler('setGifSearchQuery', (global, _actions, { query, tabId }) => {
  // Unlike for stickers, an empty query is sent to the server too; only `undefined` means that the
  // search is closed.
  if (query !== undefined) runThrottled(() => void searchGifs(query, undefined, tabId));
  return writeTabState(global, { gifSearch: { query } }, tabId);
});

addActionHandler('searchMoreGifs', (global, _actions, payload) => {
  const tabId = payload?.tabId;
  const { query, results, offset } = selectGifSearch(global, tabId) ?? {};
  // Results without an offset mean that the last page has been reached. Without results the first
  // page is still due, so a missing offset doesn't stop the request then.
  const isAtEnd = results && !offset;
  if (query !== undefined && !isAtEnd) runThrottled(() => void searchGifs(query, offset, tabId));
});

addActionHandler('loadStickersForEmoji', (_global, _actions, { emoji }) => {
  runThrottled(async () => {
    const global = getGlobal();
    const { forEmoji } = global.stickers;
    // The stored hash describes the stickers of the stored emoji. For another emoji it must not be
    // sent, or the server could answer "unchanged" for a list that isn't here.
    const isNew = forEmoji.emoji !== emoji;
    // Clears the stickers of the previous emoji, and lets the check after the request tell whether
    // this emoji is still the wanted one.
    if (isNew) setGlobal({ ...global, stickers: { ...global.stickers, forEmoji: { emoji } } });

    const answer = await callApi('fetchStickersForEmoji', { emoji, hash: isNew ? undefined : forEmoji.hash });
    // The global may have changed during the request, so the update builds on the present one, not
    // on `global` from above.
    const newGlobal = getGlobal();
    if (!answer || newGlobal.stickers.forEmoji.emoji !== emoji) return;
    setGlobal(updateStickersForEmoji(newGlobal, emoji, answer.stickers, answer.hash));
  });
});

addActionHandler('clearStickersForEmoji', (global) => ({ ...global, stickers: { ...global.stickers, forEmoji: {} } }));

addActionHandler('loadCustomEmojiForEmoji', (global, _actions, { emoji }) => updateCustomEmojiForEmoji(global, emoji));

addActionHandler('clearCustomEmojiForEmoji', (global) => ({
  ...global,
  customEmojis: { ...global.customEmojis, forEmoji: {} },
}));

/** Shows the user's own sets before all others. */
async function searchSets(query: string, tabId?: number) {
  const answer = await callApi('searchStickers', { query });
  const global = getGlobal();
  // The query was changed or the search closed while the request ran.
  if (selectStickerSearch(global, tabId)?.query !== query) return;
  if (!answer) {
    // An empty list shows that the search is over and found nothing, whereas missing results would
    // look like one still running.
    setGlobal(updateStickerSearch(global, undefined, [], tabId));
    return;
  }

  const matches = makeWordPrefixMatcher(query);
  const foundIds = answer.sets.map(({ id }) => id);
  // Sets that the server found as well are left out here, so that no id is listed twice.
  const ownIds = (global.stickers.added.setIds ?? []).filter(
    (id) => !foundIds.includes(id) && matches(selectStickerSet(global, id)?.title ?? ''),
  );
  const withSets = updateStickerSetEntries(global, 'search', answer.hash, answer.sets);
  // The entries are stored first, so that the ids in the results lead to known sets. With own
  // matches 1 and 3 and the found set 4, the order is 3, 1, 4.
  setGlobal(updateStickerSearch(withSets, answer.hash, [...ownIds.reverse(), ...foundIds], tabId));
}

async function searchGifs(query: string, offset?: string, tabId?: number) {
  const username = getGlobal().config?.gifSearchUsername;
  const answer = await callApi('searchGifs', { query, offset, username });
  const global = getGlobal();
  const search = selectGifSearch(global, tabId);
  // The offset is compared as well, so that a page that was requested twice is taken only once:
  // the first answer moves the stored offset on.
  if (search?.query !== query || search.offset !== offset) return;
  // A failed further page changes nothing, so that it can be requested again.
  if (!answer && offset) return;

  // Reached without an answer only for a first page, which then counts as empty and ends the
  // search.
  const { gifs, nextOffset } = answer ?? { gifs: [] };
  const knownIds = new Set(search.results?.map(({ id }) => id));
  // Some bots repeat their results without end.
  const hasNews = gifs.some(({ id }) => !knownIds.has(id));
  // Dropping the offset of a page without news makes `searchMoreGifs` see the end of the list.
  setGlobal(updateGifSearch(global, !offset, gifs, hasNews ? nextOffset : undefined, tabId));
}
