import { cancelMediaProgress, fetchMedia, getMediaFromMemory, type MediaProgressCallback } from '../../../app/media';
import { downloadAsBlob, getAverageColor } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import type { ThemeKey, ThemeSettings } from '../../../global/types';
import * as cacheApi from '../../../shared/cacheStorage';
import { getPatternColor, type RgbColor, rgbToHex } from '../../../shared/colors';
import { ApiMediaFormat, CUSTOM_BG_CACHE_NAME } from '../../../shared/constants';
import type { AppWallpaper } from '../../../shared/types';

/** What waits for its picture, by the theme in which it was chosen. Any later choice there takes its place. */
const awaited: Partial<Record<ThemeKey, MediaProgressCallback>> = {};

export function dropAwaitedWallpaper(theme: ThemeKey) {
  const onProgress = awaited[theme];
  delete awaited[theme];
  if (onProgress) cancelMediaProgress(onProgress);
}

export function chooseColor(theme: ThemeKey, color: RgbColor) {
  dropAwaitedWallpaper(theme);
  getActions().setThemeSettings({ theme, background: undefined, ...getColorSettings(color) });
}

/** Resolves when it is shown, or waits no longer. */
export async function chooseWallpaper(
  theme: ThemeKey,
  { slug, document: { id, thumbnail } }: AppWallpaper,
  onProgress: MediaProgressCallback,
) {
  dropAwaitedWallpaper(theme);
  awaited[theme] = onProgress;
  const isAwaited = () => awaited[theme] === onProgress;

  const hash = `wallpaper${id}`;
  const url = getMediaFromMemory(hash) ?? (await fetchMedia(hash, ApiMediaFormat.BlobUrl, onProgress, slug));
  const picture = url && (await downloadAsBlob(url));
  // The chats look for the picture as soon as its name is there.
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
