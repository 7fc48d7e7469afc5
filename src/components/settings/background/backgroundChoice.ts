import { cancelMediaProgress, fetchMedia, getMediaFromMemory, type MediaProgressCallback } from '../../../app/media';
import { downloadAsBlob, getAverageColor } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import type { ThemeKey, ThemeSettings } from '../../../global/types';
import * as cacheApi from '../../../shared/cacheStorage';
import { getPatternColor, type RgbColor, rgbToHex } from '../../../shared/colors';
import { ApiMediaFormat, CUSTOM_BG_CACHE_NAME } from '../../../shared/constants';
import { ExposedPromise } from '../../../shared/schedulers';
import type { AppWallpaper } from '../../../shared/types';

/**
 * Wallpapers that are still loading, by the theme for which they were chosen. Calling
 * the function cancels the loading. A later choice for the theme replaces the entry.
 */
const awaited: Partial<Record<ThemeKey, VoidFunction>> = {};

export function dropAwaitedWallpaper(theme: ThemeKey) {
  const stopWaiting = awaited[theme];
  delete awaited[theme];
  stopWaiting?.();
}

export function chooseColor(theme: ThemeKey, color: RgbColor) {
  dropAwaitedWallpaper(theme);
  getActions().setThemeSettings({ theme, background: undefined, ...getColorSettings(color) });
}

/** Loads a wallpaper and uses it as the background. The promise also resolves if another choice replaces it. */
export async function chooseWallpaper(
  theme: ThemeKey,
  { slug, document: { id, thumbnail } }: AppWallpaper,
  onProgress: MediaProgressCallback,
) {
  dropAwaitedWallpaper(theme);
  const dropped = new ExposedPromise<undefined>();
  const stopWaiting = () => {
    cancelMediaProgress(onProgress);
    // While the client is offline, a cancelled download doesn't end by itself, so the waiting code is told here.
    dropped.resolve(undefined);
  };
  awaited[theme] = stopWaiting;
  const isAwaited = () => awaited[theme] === stopWaiting;

  const hash = `wallpaper${id}`;
  const url =
    getMediaFromMemory(hash) ??
    (await Promise.race([fetchMedia(hash, ApiMediaFormat.BlobUrl, onProgress, slug), dropped.promise]));
  const picture = url && (await downloadAsBlob(url));
  // The picture must be stored before `background` is set, because chats read it at once.
  const isStored = picture && isAwaited() && (await cacheApi.save(CUSTOM_BG_CACHE_NAME, theme, picture));
  if (!isAwaited()) return;
  delete awaited[theme];
  if (!isStored) return;

  getActions().setThemeSettings({ theme, background: slug });
  if (!thumbnail) return;
  const color = await getAverageColor(thumbnail.dataUri);
  if (getGlobal().settings.themes[theme].background === slug) {
    getActions().setThemeSettings({ theme, ...getColorSettings(color) });
  }
}

function getColorSettings(color: RgbColor): ThemeSettings {
  return { backgroundColor: rgbToHex(color), patternColor: getPatternColor(color) };
}
