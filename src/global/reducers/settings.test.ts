/*
 * Checks rules that span several reducers: what survives a locked screen, how notification
 * defaults and lists of sticker sets change, when a search has ended, and which limit applies.
 * Each test starts from makeGlobal and compares the fields it cares about.
 */
import { expect, test } from 'vitest';
import { makeGlobal, makeMessage, makeTab, makeUser } from '../../../test/makers';
import type { AppStickerSet } from '../../shared/types';
import { selectCurrentLimit } from '../selectors';
import {
  clearGlobalForLockScreen,
  replaceSettings,
  updateGlobalSearch,
  updateGlobalSearchResults,
  updateNotifyDefaults,
  updateStickerSetEntry,
} from '.';

test('a locked screen only keeps the passcode settings and the appearance', () => {
  // The folder and the text size differ from their defaults, to make it visible that they are
  // reset.
  const tab = makeTab({ id: 12, isMasterTab: true, activeChatFolder: 3 });
  const global = replaceSettings(
    makeGlobal({ users: [makeUser()], currentUserId: '1', passcode: { hasPasscode: true }, byTabId: { 12: tab } }),
    { theme: 'dark', language: 'de', messageTextSize: 20 },
  );

  const cleared = clearGlobalForLockScreen(global);
  // The text size isn't among the settings that are kept, so 20 goes back to 16, and the folder
  // goes from 3 to 0.
  expect(cleared).toMatchObject({
    passcode: { hasPasscode: true },
    settings: { byKey: { theme: 'dark', language: 'de', messageTextSize: 16 } },
    users: { byId: {} },
    byTabId: { 12: { id: 12, isMasterTab: true, activeChatFolder: 0 } },
  });
  // toMatchObject ignores fields it isn't given, so the missing user needs a check of its own.
  expect(cleared.currentUserId).toBeUndefined();
  expect(clearGlobalForLockScreen(global, false).byTabId).toEqual({});
});

test('default notification settings only change in the given fields', () => {
  const global = updateNotifyDefaults(makeGlobal(), 'group', false, false);
  // The undefined leaves the notifications on, as the first call set them, and only the preview
  // goes from false to true.
  const changed = updateNotifyDefaults(global, 'group', undefined, true);
  expect(changed.settings.byKey).toMatchObject({ hasGroupNotifications: true, hasGroupMessagePreview: true });
  expect(changed.settings.byKey.hasPrivateChatsNotifications).toBeUndefined();
});

// Each row gives the changes to one set and the lists expected afterwards, starting from a sticker
// list with 'old' in it.
test.each<[string, Partial<AppStickerSet>, { stickers: string[]; emoji: string[] }]>([
  ['installed', { installedDate: 5 }, { stickers: ['new', 'old'], emoji: [] }],
  ['installed emoji', { installedDate: 5, isEmoji: true }, { stickers: ['old'], emoji: ['new'] }],
  ['archived', { installedDate: 5, isArchived: true }, { stickers: ['old'], emoji: [] }],
  ['removed', { id: 'old', installedDate: undefined }, { stickers: [], emoji: [] }],
])('the added sets after one was %s', (_, changes, expected) => {
  const base = makeGlobal();
  const global = { ...base, stickers: { ...base.stickers, added: { setIds: ['old'] } } };
  // Rows without an id are about the set 'new', and the last one removes 'old'.
  const changed = updateStickerSetEntry(global, changes.id ?? 'new', changes);
  expect({
    stickers: changed.stickers.added.setIds,
    emoji: changed.customEmojis.added.setIds ?? [],
  }).toEqual(expected);
});

test('a page without new search results is the last one', () => {
  const messages = [makeMessage({ chatId: '1', id: 5 })];
  const global = updateGlobalSearchResults(makeGlobal(), messages, 9, 'text', 5);
  // Marks the search as loading again, so that the second page has something to end.
  const loading = updateGlobalSearch(global, { fetchingStatus: { messages: true } });

  // The same message comes again, so the total becomes 1, the number of stored results, and not
  // the 10 given here.
  const changed = updateGlobalSearchResults(loading, messages, 10, 'text', 4);
  expect(Object.values(changed.byTabId)[0].globalSearch).toEqual({
    fetchingStatus: { messages: false },
    resultsByType: { text: { foundIds: ['1_5'], totalCount: 1, nextOffsetId: 4 } },
  });
});

test('the limit for folders is one higher after the server has sent its limits', () => {
  const global = makeGlobal();
  // Only the limits matter here, so the cast stands in for the rest of the config. The first
  // number, 10, becomes 11.
  const appConfig = { limits: { dialogFilters: [10, 20] } } as unknown as typeof global.appConfig;
  expect(selectCurrentLimit(global, 'dialogFilters')).toBe(10);
  expect(selectCurrentLimit({ ...global, appConfig }, 'dialogFilters')).toBe(11);
});
