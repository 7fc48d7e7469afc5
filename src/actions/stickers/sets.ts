/*
 * Loads the user's sticker sets and the stickers in them, changes which sets are added and in what
 * order, and keeps the state of the set windows of a tab. Lists and stickers arrive separately: a
 * list brings the entries of its sets, and `loadStickers` fills in the stickers of one entry
 * later. The `loadStickers` action and `openStickerSet` share the map of running requests.
 * Handlers that write to the global after a request read it again first, since other actions may
 * have replaced it meanwhile.
 */
import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import {
  rebuildStickersForEmoji,
  replaceAddedSets,
  updateStickerSetEntries,
  updateStickerSetEntry,
  writeTabState,
} from '../../global/reducers';
import { selectStickerSet, selectTabRecord } from '../../global/selectors';
import { sleep } from '../../shared/schedulers';
import type { AppStickerSetInfo } from '../../shared/types';
import { takeAnswer } from '../takeAnswer';
import { beginWaiting } from '../ui/beginWaiting';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Loads the lists of the user's sticker sets. */
    loadStickerSets: undefined;
    /** Loads the stickers of all these sets, one set after another. */
    loadAddedStickers: { tabId?: number } | undefined;
    /** Loads the stickers of a set if any are missing. */
    loadStickers: { stickerSetInfo: AppStickerSetInfo; tabId?: number };
    loadFeaturedStickers: undefined;
    /** Adds the set to those of the user, or removes it. */
    toggleStickerSet: { stickerSetId: string };
    reorderStickerSets: { order: string[]; isCustomEmoji?: boolean };
    /** Shows the set in a window. */
    openStickerSet: { stickerSetInfo: AppStickerSetInfo; tabId?: number };
    closeStickerSetModal: { tabId?: number } | undefined;
    /** Lists several sets in a window. */
    openCustomEmojiSets: { setIds: string[]; tabId?: number };
    closeCustomEmojiSets: { tabId?: number } | undefined;
  }
}

const SETS_AT_A_TIME = 10;
const PAUSE_BETWEEN_SETS_MS = 200;

/** Pickers and background requests can ask for the same sets. */
const loadingSets = new Map<string, Promise<void>>();

addActionHandler('loadStickerSets', async (global, actions) => {
  // The server sends no list if it hasn't changed.
  await Promise.all([
    takeAnswer(callApi('fetchStickerSets', { hash: global.stickers.added.hash }), (current, { hash, sets }) =>
      replaceAddedSets(current, false, hash, sets),
    ),
    takeAnswer(callApi('fetchCustomEmojiSets', { hash: global.customEmojis.added.hash }), (current, { hash, sets }) =>
      replaceAddedSets(current, true, hash, sets),
    ),
  ]);
  // Runs after both lists are in and reads the global anew. Emoji that are already known are
  // skipped by that action.
  actions.loadCustomEmojis({ ids: getGlobal().recentCustomEmojis });
});

addActionHandler('loadAddedStickers', async ({ stickers, customEmojis }, actions, payload) => {
  const setIds = [...(stickers.added.setIds ?? []), ...(customEmojis.added.setIds ?? [])];
  for (const [index, setId] of setIds.entries()) {
    const set = selectStickerSet(getGlobal(), setId);
    // Skips sets without an entry, whose access hash is unknown, and sets that already have
    // stickers. The global is read in each round, because stickers may have arrived during a
    // pause.
    if (!set || set.stickers) continue;

    actions.loadStickers({ stickerSetInfo: { id: setId, accessHash: set.accessHash }, tabId: payload?.tabId });
    // The requests aren't awaited, so this pause is what spreads them out. Index 0 is excluded
    // because 0 % 10 is 0 too; the first pause comes after index 10, the next after index 20.
    if (index && index % SETS_AT_A_TIME === 0) await sleep(PAUSE_BETWEEN_SETS_MS);
  }
});

addActionHandler('loadStickers', (_global, _actions, { stickerSetInfo, tabId }) => {
  void loadStickers(stickerSetInfo, tabId);
});

addActionHandler('loadFeaturedStickers', async ({ stickers }) => {
  const featured = await callApi('fetchFeaturedStickers', { hash: stickers.featured.hash });
  if (featured) setGlobal(updateStickerSetEntries(getGlobal(), 'featured', featured.hash, featured.sets));
});

addActionHandler('toggleStickerSet', async (global, actions, { stickerSetId }) => {
  const set = selectStickerSet(global, stickerSetId);
  if (!set) return;
  // An archived set can still have an install date but doesn't count as added, so toggling it
  // installs it again.
  const isAdded = set.installedDate && !set.isArchived;
  await callApi(isAdded ? 'uninstallStickerSet' : 'installStickerSet', { stickerSetId, accessHash: set.accessHash });
  // Another device may have changed the list in the meantime.
  actions.loadStickerSets();
});

addActionHandler('reorderStickerSets', (global, _actions, { order, isCustomEmoji }) => {
  const { stickers, customEmojis } = global;
  // Both `added` objects are rebuilt without their hash. The next `loadStickerSets` therefore asks
  // for full lists and can correct an order that exists only here.
  return {
    ...global,
    stickers: { ...stickers, added: { setIds: isCustomEmoji ? stickers.added.setIds : order } },
    customEmojis: { ...customEmojis, added: { setIds: isCustomEmoji ? order : customEmojis.added.setIds } },
  };
});

addActionHandler('openStickerSet', async (global, _actions, { stickerSetInfo, tabId }) => {
  // Created before the request and asked after it, so that a set that is no longer wanted by then
  // doesn't open.
  const isWanted = beginWaiting(tabId);
  // A known set opens without waiting for its stickers.
  if (!selectStickerSet(global, stickerSetInfo)) await loadStickers(stickerSetInfo, tabId);
  // The set is still missing if the request failed; `requestStickers` has dealt with the error by
  // then.
  if (!selectStickerSet(getGlobal(), stickerSetInfo) || !(await isWanted())) return;

  const newGlobal = getGlobal();
  // The window is identified by short name, which `stickerSetInfo` may lack if the set was given
  // by id.
  const openedStickerSetShortName = selectStickerSet(newGlobal, stickerSetInfo)?.shortName;
  if (openedStickerSetShortName) setGlobal(writeTabState(newGlobal, { openedStickerSetShortName }, tabId));
});

addActionHandler('closeStickerSetModal', (global, _actions, payload) =>
  writeTabState(global, { openedStickerSetShortName: undefined }, payload?.tabId),
);

addActionHandler('openCustomEmojiSets', (global, _actions, { setIds, tabId }) =>
  writeTabState(global, { openedCustomEmojiSetIds: setIds }, tabId),
);

addActionHandler('closeCustomEmojiSets', (global, _actions, payload) =>
  writeTabState(global, { openedCustomEmojiSetIds: undefined }, payload?.tabId),
);

function loadStickers(info: AppStickerSetInfo, tabId?: number): Promise<void> {
  const known = selectStickerSet(getGlobal(), info);
  // The id of a known set comes first, so that a request by short name and one by id meet under
  // the same key.
  const key = known?.id ?? info.id ?? info.shortName;
  // A set with fewer stickers than its count is requested again. With 3 of 5 loaded it goes on,
  // with 5 of 5 it stops here.
  if (!key || (known?.stickers && known.stickers.length >= known.count)) return Promise.resolve();

  const running = loadingSets.get(key);
  if (running) return running;
  // The key is removed after a failure too, otherwise the set could never be requested again. The
  // removal runs asynchronously, so it can't come before the `set` below.
  const loading = requestStickers(info, tabId).finally(() => loadingSets.delete(key));
  loadingSets.set(key, loading);
  return loading;
}

async function requestStickers(stickerSetInfo: AppStickerSetInfo, tabId?: number) {
  // A rejected request ends here as a missing answer, so callers never have to catch it. Only an
  // invalid set is reported to the user.
  const answer = await callApi('fetchStickers', { stickerSetInfo }).catch(({ message }: Error) => {
    if (message === 'STICKERSET_INVALID') reportMissingSet(stickerSetInfo, tabId);
  });
  if (!answer) return;

  const { set, stickers, packs } = answer;
  const global = updateStickerSetEntry(getGlobal(), set.id, { ...set, stickers, packs });
  const { emoji } = global.stickers.forEmoji;
  // The stickers shown for the current emoji are rebuilt only if this set has some for it.
  setGlobal(emoji && packs[emoji] ? rebuildStickersForEmoji(global) : global);
}

function reportMissingSet({ shortName }: AppStickerSetInfo, tabId?: number) {
  getActions().showNotification({ message: translate('StickerPack.ErrorNotFound'), tabId });
  const global = getGlobal();
  // Closes the window only if it shows this very set; a failed request for another set leaves it
  // alone.
  if (shortName && selectTabRecord(global, tabId)?.openedStickerSetShortName === shortName) {
    setGlobal(writeTabState(global, { openedStickerSetShortName: undefined }, tabId));
  }
}
