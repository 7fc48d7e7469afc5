/*
 * Computes new states for sticker sets, custom emojis and the searches for stickers and GIFs. All
 * sets, those of emojis included, are stored once in stickers.setsById, while the lists of added
 * and featured sets only hold ids. A reducer therefore first merges the sets and then updates the
 * list that refers to them. Custom emojis are also indexed one by one in customEmojis.byId. Search
 * results belong to a tab and are written with writeTabState.
 */
import { dedupeByField } from '../../shared/collections';
import type { AppSticker, AppStickerSet, AppVideo } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { selectCustomEmojiForEmoji, selectStickersForEmoji } from '../selectors/stickers';
import { selectTabRecord } from '../selectors/tabs';
import type { GlobalState, StickerSetList } from '../types';
import { appendNew, patch, patchEntries, withoutItem } from './patch';
import { writeTabState } from './tabs';

export type StickerSetKind = 'featured' | 'search';

export function updateStickerSetEntries(
  global: GlobalState,
  kind: StickerSetKind,
  hash: string | undefined,
  sets: readonly AppStickerSet[],
): GlobalState {
  const withSets = mergeSets(global, sets);
  // For a search, only the sets are stored here. The ids of its results belong to a tab and are
  // written by updateStickerSearch.
  if (kind === 'search') return withSets;
  return patchStickers(withSets, { [kind]: appendSets(global.stickers[kind], hash, sets) });
}

/**
 * Replaces the list of the user's sticker sets. Sets that are missing in the new list were removed on another device.
 */
export function replaceAddedSets(
  global: GlobalState,
  areEmoji: boolean,
  hash: string | undefined,
  sets: readonly AppStickerSet[],
): GlobalState {
  const setIds = sets.map(({ id }) => id);
  // Emoji sets have a list of added ids of their own, although the sets themselves share setsById
  // with the others.
  const oldIds = (areEmoji ? global.customEmojis : global.stickers).added.setIds ?? [];
  // If a and b were listed and the new list has b and c, a loses its installation date. The date
  // is set to undefined and not just left out, because the merge below would keep the stored date
  // for a missing key. Ids without a stored set are skipped, as there is nothing to change.
  const removed = oldIds
    .filter((id) => !setIds.includes(id) && id in global.stickers.setsById)
    .map((id) => ({ ...global.stickers.setsById[id], installedDate: undefined }));
  const withSets = mergeSets(global, [...removed, ...sets]);
  return areEmoji
    ? patchCustomEmojis(withSets, { added: { hash, setIds } })
    : patchStickers(withSets, { added: { hash, setIds } });
}

export function updateFeaturedEmojiSets(global: GlobalState, sets: readonly AppStickerSet[]): GlobalState {
  // Storing the sets doesn't make their emojis available by id, so the stickers are indexed as
  // well. A set that comes without stickers adds none.
  const withStickers = indexCustomEmojis(
    mergeSets(global, sets),
    sets.flatMap(({ stickers }) => stickers ?? []),
  );
  return patchCustomEmojis(withStickers, { featuredIds: sets.map(({ id }) => id) });
}

/** Sets with an installation date are listed among the user's sets, unless they are archived. */
export function updateStickerSetEntry(
  global: GlobalState,
  setId: string,
  changes: Partial<AppStickerSet>,
): GlobalState {
  const stored = global.stickers.setsById[setId] as AppStickerSet | undefined;
  // Changes may leave this flag out, for example when a set is removed. The stored set then tells
  // which of the two lists it belongs to.
  const isEmoji = changes.isEmoji || stored?.isEmoji;
  const added = isEmoji ? global.customEmojis.added : global.stickers.added;
  // Returns the very same array if the membership stays as it is, which the next step uses to
  // decide whether the hash is still valid.
  const setIds = changeMembership(added.setIds, setId, changes);
  // With the hash of the former list, the server would not send one that has become the same again on another device.
  const newAdded = setIds === added.setIds ? added : { setIds };

  const withSet = patchStickers(global, {
    setsById: patch(global.stickers.setsById, { [setId]: patch(stored, changes) }),
  });
  if (!isEmoji) return patchStickers(withSet, { added: newAdded });
  // Stickers that come with an emoji set also go into the index by id.
  return indexCustomEmojis(patchCustomEmojis(withSet, { added: newAdded }), changes.stickers ?? []);
}

export function updateStickersForEmoji(
  global: GlobalState,
  emoji: string,
  remoteStickers: readonly AppSticker[],
  hash: string | undefined,
): GlobalState {
  // The matches that are found in the state come before those of the server, and a sticker found
  // in both is listed once.
  const stickers = dedupeByField([...selectStickersForEmoji(global, emoji), ...remoteStickers], 'id');
  return patchStickers(global, { forEmoji: { emoji, stickers, hash } });
}

export function updateCustomEmojiForEmoji(global: GlobalState, emoji: string): GlobalState {
  const stickers = dedupeByField(selectCustomEmojiForEmoji(global, emoji), 'id');
  return patchCustomEmojis(global, { forEmoji: { emoji, stickers } });
}

/**
 * Passes the stored stickers in again as if they came from the server, so they stay and new
 * matches from the state join them. Custom emojis are only rebuilt if no emoji is set for
 * stickers.
 */
export function rebuildStickersForEmoji(global: GlobalState): GlobalState {
  const { emoji, stickers = [], hash } = global.stickers.forEmoji;
  if (emoji) return updateStickersForEmoji(global, emoji, stickers, hash);

  const customEmojiFor = global.customEmojis.forEmoji.emoji;
  return customEmojiFor ? updateCustomEmojiForEmoji(global, customEmojiFor) : global;
}

export function updateRecentStatusCustomEmojis(
  global: GlobalState,
  hash: string | undefined,
  emojis: AppSticker[],
): GlobalState {
  return patchCustomEmojis(global, { statusRecent: patch(global.customEmojis.statusRecent, { hash, emojis }) });
}

export function replaceAnimatedEmojis(global: GlobalState, animatedEmojis: AppStickerSet): GlobalState {
  return patch(global, { animatedEmojis });
}

export function updateStickerSearch(
  global: GlobalState,
  hash: string | undefined,
  resultIds: string[],
  tabId = readCurrentTabId(),
): GlobalState {
  const stickerSearch = patch(selectTabRecord(global, tabId)?.stickerSearch, { hash, resultIds });
  return writeTabState(global, { stickerSearch }, tabId);
}

export function updateGifSearch(
  global: GlobalState,
  isNew: boolean,
  results: AppVideo[],
  offset: string | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  const gifSearch = selectTabRecord(global, tabId)?.gifSearch;
  // A new search drops the former results, while a further page is added to them.
  const stored = isNew ? undefined : gifSearch?.results;
  // Without stored results this is an empty set. With a and b stored, a page of b and c gives a,
  // b, c.
  const storedIds = new Set(stored?.map(({ id }) => id));
  return writeTabState(
    global,
    {
      gifSearch: patch(gifSearch, {
        results: stored ? [...stored, ...results.filter(({ id }) => !storedIds.has(id))] : results,
        offset,
      }),
    },
    tabId,
  );
}

function mergeSets(global: GlobalState, sets: readonly AppStickerSet[]): GlobalState {
  const { setsById } = global.stickers;
  // Each set is patched onto the stored one, so fields that the new data lacks are kept. If an id
  // occurs twice, the last set wins.
  const merged = new Map(sets.map((set) => [set.id, patch(setsById[set.id], set)]));
  return patchStickers(global, { setsById: patchEntries(setsById, merged) });
}

function appendSets<List extends StickerSetList>(
  list: List,
  hash: string | undefined,
  sets: readonly AppStickerSet[],
): List {
  // Sets listed before keep their places, and only unknown ids are appended. The hash is stored
  // along with the ids it belongs to.
  const setIds = appendNew(
    list.setIds,
    sets.map(({ id }) => id),
  );
  return patch<StickerSetList>(list, { setIds, hash }) as List;
}

function changeMembership(setIds: string[] = [], setId: string, { installedDate, isArchived }: Partial<AppStickerSet>) {
  // A date that is left out counts like one that was cleared, so changes to an installed set have
  // to carry its date to keep it listed.
  if (!installedDate) return withoutItem(setIds, setId);
  // A newly installed set goes to the front: 'new' and ['old'] give ['new', 'old'].
  return isArchived || setIds.includes(setId) ? setIds : [setId, ...setIds];
}

export function indexCustomEmojis(global: GlobalState, stickers: readonly AppSticker[]): GlobalState {
  // A sticker replaces the stored one with the same id as a whole, and of two with the same id in
  // the input, the last one counts.
  const byId = new Map(stickers.map((sticker) => [sticker.id, sticker]));
  return patchCustomEmojis(global, { byId: patchEntries(global.customEmojis.byId, byId) });
}

/**
 * Patches the sticker part and then the global around it, so callers only name the fields they
 * change.
 */
function patchStickers(global: GlobalState, changes: Partial<GlobalState['stickers']>): GlobalState {
  return patch(global, { stickers: patch(global.stickers, changes) });
}

function patchCustomEmojis(global: GlobalState, changes: Partial<GlobalState['customEmojis']>): GlobalState {
  return patch(global, { customEmojis: patch(global.customEmojis, changes) });
}
