/*
 * Loads and uploads wallpapers and loads the colour sets of peers. Loaded and uploaded wallpapers
 * both go through `takeWallpaper`, which stores the document before it converts the wallpaper. A
 * failed request gives `undefined`, and so does an answer without a list.
 */
import { dropFalsy } from '../../../../shared/collections';
import type { AppPeerColorSet } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppWallpaper, toColorList } from '../../builders/settings';
import { invokeRequest } from '../../client';
import { addDocumentToLocalDb } from '../../localDb';
import { uploadRequestFile } from '../uploads';

const PATTERN_MIME_TYPE = 'application/x-vxwallpattern';

export async function fetchWallpapers() {
  const answer = await invokeRequest(new Api.account.GetWallPapers({ hash: 0n }));
  if (!(answer instanceof Api.account.WallPapers)) return undefined;

  // Patterns are sorted out before the conversion, so their documents aren't stored either.
  const pictures = answer.wallpapers.filter((wallpaper) => !isPattern(wallpaper));
  return { wallpapers: dropFalsy(pictures.map(takeWallpaper)) };
}

/** Patterns are only drawn on top of a colour, so they are no wallpapers by themselves. */
function isPattern(wallpaper: Api.TypeWallPaper) {
  // This class has neither a document nor a pattern flag, so it has to be ruled out before these
  // are read.
  if (wallpaper instanceof Api.WallPaperNoFile) return false;
  const { pattern, document } = wallpaper;
  // Either sign is enough: the flag on the wallpaper or the type of its file.
  return pattern || (document instanceof Api.Document && document.mimeType === PATTERN_MIME_TYPE);
}

function takeWallpaper(wallpaper: Api.TypeWallPaper) {
  if ('document' in wallpaper) addDocumentToLocalDb(wallpaper.document);
  return toAppWallpaper(wallpaper);
}

export async function uploadWallpaper(file: File) {
  const uploaded = await uploadRequestFile(file);
  // If the upload gave nothing, `&&` skips the request and the function ends with `undefined`.
  const answer =
    uploaded &&
    (await invokeRequest(
      new Api.account.UploadWallPaper({
        file: uploaded,
        mimeType: file.type,
        settings: new Api.WallPaperSettings(),
      }),
    ));
  const wallpaper = answer && takeWallpaper(answer);
  return wallpaper && { wallpaper };
}

/** Loads the colours for names, replies and profiles. The keys are their indexes. */
export async function fetchPeerColors(hash = 0) {
  const answer = await invokeRequest(new Api.help.GetPeerColors({ hash }));
  if (!(answer instanceof Api.help.PeerColors)) return undefined;

  const colors: Record<number, AppPeerColorSet> = {};
  // Hidden sets are kept and only marked, because peers may still refer to their index. A set with
  // `colorId` 7 is found under key 7, whatever its place in the answer.
  for (const option of answer.colors) {
    colors[option.colorId] = {
      isHidden: option.hidden,
      colors: option.colors && toColorList(option.colors),
      darkColors: option.darkColors && toColorList(option.darkColors),
    };
  }
  return { colors, hash: answer.hash };
}
