/*
 * Runs the sticker actions against a real global with a faked server. Each test sets the answers
 * with `answerCalls`, starts actions, lets the fake timers run until throttles, pauses and
 * promises are done, and then looks at the global or at the recorded calls. The imports without
 * names register the action handlers, so an action whose module isn't imported would do nothing
 * here.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeGlobal, makeSticker, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { updateStickerSetEntries } from '../../global/reducers';
import { selectTabRecord, selectUser } from '../../global/selectors';
import type { AppStickerSet, AppVideo } from '../../shared/types';
import '../ui/toastsAndDialogs';
import '.';
import './room';

// Vitest moves this above the imports, so the action modules get the fake `callApi` from the
// start.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const actions = getActions();
/**
 * A function and not a value, because each change replaces the global and an older tab state would
 * be out of date.
 */
const tab = () => selectTabRecord(getGlobal());
/**
 * The defaults describe an installed set with one sticker, whose title and short name equal its
 * id, so that tests can look it up by either.
 */
const makeSet = (id: string, fields: Partial<AppStickerSet> = {}): AppStickerSet => ({
  id,
  accessHash: '1',
  title: id,
  shortName: id,
  count: 1,
  installedDate: 1,
  ...fields,
});
const makeGif = (id: string) => ({ id }) as AppVideo;

beforeEach(() => {
  // The searches are throttled and the loading of many sets pauses, which would make the tests
  // wait in real time.
  vi.useFakeTimers();
  answerCalls();
  setGlobal(makeGlobal());
});

async function loadSets(...sets: AppStickerSet[]) {
  // Also starts a new record of calls, so a test sees only those since its last `answerCalls`.
  answerCalls({ fetchStickerSets: () => ({ hash: '5', sets }) });
  actions.loadStickerSets();
  await vi.runAllTimersAsync();
}

test('sets that were removed on another device disappear, and the others get its order', async () => {
  await loadSets(makeSet('cats'), makeSet('dogs'), makeSet('owls'));
  await loadSets(makeSet('owls'), makeSet('cats'));

  const { added, setsById } = getGlobal().stickers;
  expect(added).toEqual({ hash: '5', setIds: ['owls', 'cats'] });
  // The entry of a removed set stays, for example for a window that shows it, but it no longer
  // counts as installed.
  expect(setsById.dogs.installedDate).toBeUndefined();
  // Only the second load is on record, and it sends the hash that the first one stored.
  expect(getCalls('fetchStickerSets')).toEqual([[{ hash: '5' }]]);
});

test('the stickers of a set are requested once, and not again after they have loaded', async () => {
  await loadSets(makeSet('cats'), makeSet('dogs'));
  answerCalls({
    fetchStickers: ({ stickerSetInfo: { id } }) => ({ set: makeSet(id!), stickers: [makeSticker({ id })], packs: {} }),
  });
  actions.loadAddedStickers();
  // The request for this set is still running, so this call joins it.
  actions.loadStickers({ stickerSetInfo: { id: 'cats', accessHash: '1' } });
  await vi.runAllTimersAsync();
  // Now the set is known by its short name too, and with one sticker and a count of one it is
  // complete.
  actions.loadStickers({ stickerSetInfo: { shortName: 'dogs' } });

  expect(getGlobal().stickers.setsById.cats.stickers).toHaveLength(1);
  // One request for each of the two sets, although four loads were asked for.
  expect(getCalls('fetchStickers')).toHaveLength(2);
});

test('a link to an unknown set shows a message and opens nothing', async () => {
  // The rejection has to carry exactly this message, since other errors show no notification.
  answerCalls({ fetchStickers: () => Promise.reject(new Error('STICKERSET_INVALID')) });
  actions.openStickerSet({ stickerSetInfo: { shortName: 'nothing' } });
  await vi.runAllTimersAsync();

  expect(tab().notifications).toHaveLength(1);
  expect(tab().openedStickerSetShortName).toBeUndefined();
});

test("the user's own sets come first in search results, and late answers are ignored", async () => {
  await loadSets(
    makeSet('1', { title: 'Cats of Rome' }),
    makeSet('2', { title: 'Dogs' }),
    makeSet('3', { title: 'Cat' }),
  );
  // Has no install date, so it stands for a set that the user doesn't own.
  const found = makeSet('4', { installedDate: undefined });
  answerCalls({ searchStickers: () => ({ hash: '1', sets: [found] }) });

  actions.setStickerSearchQuery({ query: 'cat' });
  await vi.runAllTimersAsync();
  // "Cat" and "Cats of Rome" match by the start of a word, "Dogs" doesn't. Own sets are listed
  // from the last to the first, and the found one follows.
  expect(tab().stickerSearch.resultIds).toEqual(['3', '1', '4']);

  answerCalls({
    searchStickers() {
      // Changes the query while the request for "dog" is running, so its answer arrives too late.
      // The empty query starts no search of its own.
      actions.setStickerSearchQuery({ query: '' });
      return { hash: '1', sets: [found] };
    },
  });
  actions.setStickerSearchQuery({ query: 'dog' });
  await vi.runAllTimersAsync();
  expect(tab().stickerSearch).toEqual({ query: '' });
});

// The first case ends by the missing offset. In the second the offset "further" is there, but GIF
// 2 is already known, so the offset is dropped.
test.each([
  ['has no next offset', { gifs: [makeGif('3')], nextOffset: undefined }, ['1', '2', '3']],
  ['has nothing new', { gifs: [makeGif('2')], nextOffset: 'further' }, ['1', '2']],
])('a search for GIFs ends with a page that %s', async (_name, lastPage, ids) => {
  const firstPage = { gifs: [makeGif('1'), makeGif('2')], nextOffset: 'next' };
  answerCalls({ searchGifs: ({ offset }) => (offset ? lastPage : firstPage) });
  actions.setGifSearchQuery({ query: '' });
  await vi.runAllTimersAsync();
  // Only the first round sends a request; the other two must notice that the end is reached.
  for (let i = 0; i < 3; i++) {
    actions.searchMoreGifs();
    await vi.runAllTimersAsync();
  }

  expect(tab().gifSearch.results?.map(({ id }) => id)).toEqual(ids);
  expect(getCalls('searchGifs').map(([{ offset }]) => offset)).toEqual([undefined, 'next']);
});

test('a failed search ends with no results', async () => {
  answerCalls({ searchStickers: () => undefined, searchGifs: () => undefined });
  actions.setStickerSearchQuery({ query: 'owl' });
  await vi.runAllTimersAsync();
  actions.setGifSearchQuery({ query: 'owl' });
  await vi.runAllTimersAsync();
  // Empty lists and not `undefined`, so that the interface can tell a finished search from a
  // running one.
  expect([tab().stickerSearch.resultIds, tab().gifSearch.results]).toEqual([[], []]);
});

test('stickers for an emoji are loaded again for another emoji', async () => {
  // Uses the emoji as the hash, which shows below which list a sent hash belongs to.
  answerCalls({ fetchStickersForEmoji: ({ emoji }) => ({ hash: emoji, stickers: [makeSticker({ id: emoji })] }) });
  for (const emoji of ['😀', '❤', '❤']) {
    actions.loadStickersForEmoji({ emoji });
    await vi.runAllTimersAsync();
  }
  expect(getGlobal().stickers.forEmoji).toMatchObject({ emoji: '❤', stickers: [{ id: '❤' }] });
  // The first two loads are for a new emoji and send no hash. The third repeats the heart and
  // sends the hash of its list.
  expect(getCalls('fetchStickersForEmoji').map(([{ hash }]) => hash)).toEqual([undefined, undefined, '❤']);
});

test("a saved GIF comes first, even if the account's limit is reached", async () => {
  const gifs = Array.from({ length: 200 }, (_, index) => makeGif(`${index}`));
  setGlobal({ ...getGlobal(), gifs: { saved: { gifs } } });
  answerCalls({ saveGif: () => true });
  actions.saveGif({ gif: gifs[7] });
  await vi.runAllTimersAsync();

  // The hint depends on the 200 GIFs present before the save, even though this one is among them.
  expect(tab().notifications).toHaveLength(1);
  expect(
    getGlobal()
      .gifs.saved.gifs?.map(({ id }) => id)
      .slice(0, 3),
  ).toEqual(['7', '0', '1']);
  // GIF 7 only moves to the front, so the number stays the same.
  expect(getGlobal().gifs.saved.gifs).toHaveLength(200);
});

test('a set and a GIF that were added here disappear when another device removes them', async () => {
  // What the server holds throughout the test; `added` exists only on this side.
  const lists = { sets: [makeSet('owls', { installedDate: 1 })], gifs: [makeGif('1')] };
  const added = { set: makeSet('cats', { installedDate: 2 }), gif: makeGif('2') };
  // The server sends no list if the page has the hash of the present one.
  answerCalls({
    fetchStickerSets: ({ hash } = {}) => (hash === '5' ? undefined : { hash: '5', sets: lists.sets }),
    fetchSavedGifs: ({ hash } = {}) => (hash === '5' ? undefined : { hash: '5', gifs: lists.gifs }),
    saveGif: () => true,
  });
  const load = () => {
    actions.loadStickerSets();
    actions.loadSavedGifs();
    return vi.runAllTimersAsync();
  };
  await load();
  // Puts the set into the list as if the server had announced it.
  actions.apiUpdate({ '@type': 'updateStickerSet', id: 'cats', stickerSet: added.set });
  actions.saveGif({ gif: added.gif });
  await vi.runAllTimersAsync();
  // Both local changes have dropped the stored hash. If one still sent "5", the fake server would
  // answer nothing and the added entry would stay.
  await load();
  expect(getGlobal().stickers.added.setIds).toEqual(['owls']);
  expect(getGlobal().gifs.saved.gifs).toEqual(lists.gifs);
});

test('a favorite comes back if the server refuses to remove it', async () => {
  const favorites = { hash: '5', stickers: [makeSticker({ id: 'cat' }), makeSticker({ id: 'dog' })] };
  // The server sends no list if the page has the hash of the present one.
  answerCalls({ fetchFavoriteStickers: ({ hash } = {}) => (hash === favorites.hash ? undefined : favorites) });
  actions.loadFavoriteStickers();
  await vi.runAllTimersAsync();

  actions.unfaveSticker({ sticker: favorites.stickers[0] });
  // Checked before any timer runs, because the sticker has to vanish at once.
  expect(getGlobal().stickers.favorite.stickers).toHaveLength(1);
  await vi.runAllTimersAsync();
  // Includes the hash, so the list was really fetched again and not just put together from the old
  // stickers.
  expect(getGlobal().stickers.favorite).toEqual(favorites);
});

test('of two emoji statuses, the last one stays, whichever is confirmed first', async () => {
  // Collects a function for each request, so that the test decides when and in which order they
  // are confirmed.
  const confirm: VoidFunction[] = [];
  answerCalls({ updateEmojiStatus: () => new Promise((resolve) => confirm.push(() => resolve(true))) });
  setGlobal(makeGlobal({ currentUserId: '1', users: [makeUser({ id: '1' })] }));
  for (const id of ['7', '8']) actions.setEmojiStatus({ emojiStatus: { id } });
  // Confirms the second request first, so the answer for status 7 comes last and must not win over
  // 8.
  for (const index of [1, 0]) {
    confirm[index]();
    // Lets the waiting promise callbacks run without moving the clock.
    await vi.advanceTimersByTimeAsync(0);
  }
  expect(selectUser(getGlobal(), '1')?.emojiStatus?.documentId).toBe('8');
});

test('updates from the server change the order of the sets', async () => {
  setGlobal(updateStickerSetEntries(getGlobal(), 'search', '', [makeSet('1'), makeSet('2')]));
  // An id without a set is left out, which gives 2, 1; moving 1 to the top then gives 1, 2.
  actions.apiUpdate({ '@type': 'updateStickerSetsOrder', order: ['2', 'unknown', '1'] });
  actions.apiUpdate({ '@type': 'updateMoveStickerSetToTop', id: '1' });
  expect(getGlobal().stickers.added.setIds).toEqual(['1', '2']);
});
