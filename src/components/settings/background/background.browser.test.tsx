/*
 * Tests the background screen and the colour picker in a real page, with the actual settings
 * actions and the browser's cache. Only the calls for data are answered by the tests: each whole
 * picture waits until `answerFor` releases it, so a test decides in which order the downloads end.
 * Results are read from the global state, the page and the cached picture, mostly by polling
 * because they arrive asynchronously.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeGlobal } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import '../../../actions/settings';
import Vexel from '../../../framework';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { patchSettings, replaceSettings } from '../../../global/reducers';
import type { ThemeKey } from '../../../global/types';
import * as cacheApi from '../../../shared/cacheStorage';
import { CUSTOM_BG_CACHE_NAME } from '../../../shared/constants';
import { SettingsScreens } from '../../../shared/enums';
import BackgroundSettings from './BackgroundSettings';
import ColorPicker from './ColorPicker';

const SLUGS = ['sea', 'hills', 'night'];
const getTheme = (theme: ThemeKey) => getGlobal().settings.themes[theme];
/**
 * Maps the URL of each requested whole picture to the function that answers the request. A new
 * request for the same URL replaces the older function.
 */
let sendPicture: Record<string, VoidFunction>;

beforeAll(() => setUpTexts(false));
beforeEach(async () => {
  // The cache isn't part of the global state, so a picture from an earlier test would still be
  // there.
  await cacheApi.clear(CUSTOM_BG_CACHE_NAME);
  sendPicture = {};
  answerCalls({
    downloadMedia: ({ url }) =>
      new Promise((resolve) => {
        // Previews have a query such as `?size=m` and are never answered here. The blob of a whole
        // picture contains its own URL, so a test can tell later which picture was stored.
        if (!url.includes('?')) sendPicture[url] = () => resolve({ dataBlob: new Blob([url]), mimeType: 'image/jpeg' });
      }),
  });
  // The random part gives each test new media ids, so nothing loaded under an id of an earlier
  // test can stand in for a download. The slug in the id is what `answerFor` looks for in the URL.
  const wallpapers = SLUGS.map((slug) => ({
    slug,
    document: { id: `${slug}-${Math.random()}`, size: 1, mimeType: 'image/jpeg', fileName: '' },
  }));
  setGlobal(patchSettings(replaceSettings(makeGlobal(), { theme: 'light' }), { loadedWallpapers: wallpapers }));
});

const findTile = (index: number) => document.querySelectorAll('.WallpaperTile')[index];

/**
 * The request follows the click only after some asynchronous steps, so this waits for it before
 * answering.
 */
async function answerFor(slug: string) {
  const isAsked = (url: string) => url.includes(slug);
  await expect.poll(() => Object.keys(sendPicture).some(isAsked)).toBe(true);
  sendPicture[Object.keys(sendPicture).find(isAsked)!]();
}

/**
 * Pictures are cached under the name of the theme, so each theme has at most one.
 */
async function readStoredPicture(theme: ThemeKey) {
  const picture = await cacheApi.fetch(CUSTOM_BG_CACHE_NAME, theme, cacheApi.Type.Blob);
  return picture?.text();
}

test('the wallpaper that was chosen last stays, even if an earlier one loads later', async () => {
  renderInPage(<BackgroundSettings onScreenSelect={vi.fn()} />);
  await userEvent.click(findTile(0));
  await expect.poll(() => findTile(0).querySelector('.ProgressSpinner')).not.toBeNull();
  // The first wallpaper is known to be loading by now, so this click really overtakes it.
  await userEvent.click(findTile(1));
  await answerFor('hills');
  await expect.poll(() => getTheme('light').background).toBe('hills');

  // The overtaken picture arrives last. Its spinner must go, but the background must stay.
  await answerFor('sea');
  await expect.poll(() => findTile(0).querySelector('.ProgressSpinner')).toBeNull();
  // If the late picture were stored, that would happen before the next wallpaper is.
  getActions().setSettingOption({ theme: 'dark' });
  await pageUpdated();
  await userEvent.click(findTile(2));
  await answerFor('night');
  await expect.poll(() => getTheme('dark').background).toBe('night');
  // Both places are checked, because the slug in the settings and the cached picture could differ
  // if the late one had been stored.
  expect(getTheme('light').background).toBe('hills');
  expect(await readStoredPicture('light')).toContain('hills');
});

test('a second press cancels the loading of a wallpaper, and a third one starts it again', async () => {
  renderInPage(<BackgroundSettings onScreenSelect={vi.fn()} />);
  const isWaiting = () => Boolean(findTile(0).querySelector('.ProgressSpinner'));
  // The presses start, cancel and start again, so the spinner is there, gone and there.
  for (const expected of [true, false, true]) {
    await userEvent.click(findTile(0));
    await expect.poll(isWaiting).toBe(expected);
  }
  const isWholePicture = ([{ url }]: [{ url: string }, ...unknown[]]) => !url.includes('?');
  // Only the first and the third press ask for the whole picture, which makes two calls; requests
  // for previews are filtered out by their query.
  await expect.poll(() => getCalls('downloadMedia').filter(isWholePicture)).toHaveLength(2);
  // Both requests have the same URL, so this answers the one from the third press.
  await answerFor('sea');
  await expect.poll(() => getTheme('light').background).toBe('sea');
});

test('a wallpaper belongs to the theme in which it was chosen', async () => {
  renderInPage(<BackgroundSettings onScreenSelect={vi.fn()} />);
  await userEvent.click(findTile(2));
  // The theme changes while the picture is still on its way, and the answer must nevertheless go
  // to the light theme.
  getActions().setSettingOption({ theme: 'dark' });
  await answerFor('night');
  await expect.poll(() => getTheme('light').background).toBe('night');
  expect(getTheme('dark').background).toBeUndefined();
});

test('a chosen colour is stored, even if it is already shown', async () => {
  const props = { screen: SettingsScreens.GeneralChatBackgroundColor, isActive: true };
  // No colour is stored, so the picker shows its default, whose preset is then the active one
  // although a wallpaper is in use.
  getActions().setThemeSettings({ theme: 'light', background: 'sea' });
  const page = renderInPage(<ColorPicker {...props} />);
  await userEvent.click(page.querySelector('input')!);
  // Focusing a field without typing must not replace the wallpaper.
  expect(getTheme('light').background).toBe('sea');

  // The shown colour doesn't change with this press, yet it must be stored and the wallpaper
  // removed.
  await userEvent.click(page.querySelector('.preset.active')!);
  await expect.poll(() => getTheme('light')).toMatchObject({ background: undefined, backgroundColor: '#e6ebee' });

  await userEvent.fill(page.querySelector('input')!, '#fdb76e');
  await expect.poll(() => getTheme('light').backgroundColor).toBe('#fdb76e');
  // The second input is the RGB field, which follows the code typed in the first: fd, b7 and 6e
  // are 253, 183 and 110.
  expect(page.querySelectorAll('input')[1].value).toBe('253, 183, 110');
});

test('the wallpapers load each time the screen opens without them', async () => {
  setGlobal(patchSettings(getGlobal(), { loadedWallpapers: undefined }));
  const wallpapers = [{ slug: 'sea', document: { id: 'sea', size: 1, mimeType: 'image/jpeg', fileName: '' } }];
  renderInPage(<BackgroundSettings onScreenSelect={vi.fn()} />);
  // No answer has been set up for this call, so the list stays missing and the next mount has a
  // reason to ask again.
  await expect.poll(() => getCalls('fetchWallpapers')).toHaveLength(1);

  answerCalls({ fetchWallpapers: () => ({ wallpapers }) });
  renderInPage(<BackgroundSettings onScreenSelect={vi.fn()} />);
  await expect.poll(() => findTile(0)).toBeTruthy();
});
