/*
 * Loads the peer colors and wallpapers, and uploads new wallpapers. An upload puts a placeholder
 * with a local preview at the head of the wallpaper list, and the answer replaces or removes it. A
 * load in the meantime keeps the placeholder, because the upload finds its place by it.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { patchSettings } from '../../global/reducers';
import { UPLOADING_WALLPAPER_SLUG } from '../../shared/enums';
import type { AppWallpaper } from '../../shared/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadPeerColors: undefined;
    loadWallpapers: undefined;
    /** Uploads a chat background. Its picture is the first in the list during the upload. */
    uploadWallpaper: File;
  }
}

addActionHandler('loadPeerColors', async (global) => {
  const answer = await callApi('fetchPeerColors', global.peerColors?.generalHash);
  // The state is read again, since it may have changed during the request. Without an answer, the
  // former colors stay.
  if (answer) setGlobal({ ...getGlobal(), peerColors: { general: answer.colors, generalHash: answer.hash } });
});

addActionHandler('loadWallpapers', async () => {
  const answer = await callApi('fetchWallpapers');
  if (!answer) return;
  const global = getGlobal();
  const uploading = global.settings.loadedWallpapers?.filter(({ slug }) => slug === UPLOADING_WALLPAPER_SLUG) ?? [];
  setGlobal(patchSettings(global, { loadedWallpapers: [...uploading, ...answer.wallpapers] }));
});

addActionHandler('uploadWallpaper', async (global, _actions, file) => {
  const previewBlobUrl = URL.createObjectURL(file);
  const placeholder: AppWallpaper = {
    slug: UPLOADING_WALLPAPER_SLUG,
    document: { id: '', fileName: '', size: file.size, mimeType: file.type, previewBlobUrl },
  };
  setGlobal(patchSettings(global, { loadedWallpapers: [placeholder, ...(global.settings.loadedWallpapers ?? [])] }));

  const wallpaper = (await callApi('uploadWallpaper', file))?.wallpaper;
  const newGlobal = getGlobal();
  // With `[a, b]` in the list, the upload shows `[placeholder, a, b]`. It ends as `[uploaded, a,
  // b]`, or as `[a, b]` after a failure.
  const [first, ...others] = newGlobal.settings.loadedWallpapers ?? [];
  const isWaitedFor = first?.slug === UPLOADING_WALLPAPER_SLUG;
  // The blob URL holds the file in memory until it is revoked. After a success it must stay valid,
  // because the uploaded wallpaper goes on using it as its preview.
  if (!wallpaper || !isWaitedFor) URL.revokeObjectURL(previewBlobUrl);
  if (!isWaitedFor) return;

  const uploaded = wallpaper && { ...wallpaper, document: { ...wallpaper.document, previewBlobUrl } };
  setGlobal(patchSettings(newGlobal, { loadedWallpapers: uploaded ? [uploaded, ...others] : others }));
});
