/*
 * Supplies the images for custom emoji in the message input and tells registered callbacks when
 * the emoji they wait for are in the global state. An image starts as a placeholder if its emoji
 * or its file isn't there yet. A refresh looks up the placeholders in the page, swaps those that
 * can be shown and notes the ids of emoji that are still unknown. The global listener starts
 * another refresh once such an id arrives, and so does a finished download, so an image may go
 * through several refreshes.
 */
import { fetchMedia, getMediaFromMemory } from '../../../app/media';
import blankUrl from '../../../assets/pictures/blank.png';
import emojiPlaceholderUrl from '../../../assets/pictures/emojiPlaceholder.svg';
import { CAN_PLAY_WEBM_VP9, queueMutateTask } from '../../../framework';
import { addGlobalListener, getGlobal } from '../../../global';
import { getStickerMediaHash } from '../../../global/helpers/mediaHash';
import { selectCanPlayAnimatedEmojis } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { makeCallbackSet } from '../../../shared/callbackSet';
import { ApiMediaFormat } from '../../../shared/constants';
import { throttle } from '../../../shared/schedulers';
import type { AppSticker } from '../../../shared/types';
import { makeUniqueId } from '../../../shared/uniqueId';

type CustomEmojis = GlobalState['customEmojis'];
type ChangeCallback = (customEmojis: CustomEmojis) => void;

/**
 * Describes the image of a custom emoji in the message input. Animated emoji have a blank image, over which the
 * animation is drawn. It's identified by `uniqueId`.
 */
type InputCustomEmojiParams = [isPlaceholder: boolean, source: string, uniqueId?: string];

const REFRESH_INTERVAL_MS = 500;
const PLACEHOLDER_SELECTOR = '.custom-emoji.placeholder';

export { blankUrl, emojiPlaceholderUrl };

/**
 * The callback is the key, so several callbacks can wait for the same id, while one callback has a
 * single id at a time.
 */
const idsByCallback = new Map<ChangeCallback, string>();
/** Ids of custom emoji in the message input that aren't loaded yet. */
const missingIds = new Set<string>();
const { addCallback: addCustomEmojiReadyCallback, runCallbacks: runReadyCallbacks } = makeCallbackSet<[string]>();
/**
 * Undefined until the listener first runs, so that run isn't skipped.
 */
let previous: { byId: CustomEmojis['byId']; canPlay: boolean } | undefined;

export { addCustomEmojiReadyCallback };

export function addCustomEmojiCallback(callback: ChangeCallback, documentId: string) {
  idsByCallback.set(callback, documentId);
}

/**
 * Needs the same function that was added, because entries are found by identity.
 */
export function removeCustomEmojiCallback(callback: ChangeCallback) {
  idsByCallback.delete(callback);
}

/**
 * Returns undefined while the file isn't in memory and starts fetching it. The result of the fetch
 * reaches the input through a refresh, not through this return value.
 */
export function getCustomEmojiMediaUrl(documentId: string, isPreview: boolean) {
  const mediaHash = isPreview ? getStickerMediaHash(documentId) : `sticker${documentId}`;
  const url = getMediaFromMemory(mediaHash);
  if (!url) {
    void fetchMedia(mediaHash, ApiMediaFormat.BlobUrl).then((loadedUrl) => {
      // All placeholders are updated, and those with missing files request them again.
      if (loadedUrl) refreshCustomEmojiPlaceholders();
    });
  }
  return url;
}

export function getInputCustomEmojiParams(customEmoji: AppSticker | undefined): InputCustomEmojiParams {
  if (!customEmoji) return [true, emojiPlaceholderUrl];

  const { id, isLottie, isVideo } = customEmoji;
  // A video that the platform can't play falls through to the still preview below.
  if (isLottie || (isVideo && CAN_PLAY_WEBM_VP9)) {
    // Called to start the download. The URL is dropped, since the image itself stays blank.
    getCustomEmojiMediaUrl(id, false);
    // A new id for each call keeps two copies of the same emoji apart.
    return [false, blankUrl, makeUniqueId()];
  }

  // For a video, the second argument is true here, which asks for the preview instead of the video
  // file.
  const url = getCustomEmojiMediaUrl(id, isVideo);
  return url ? [false, url] : [true, emojiPlaceholderUrl];
}

const announceReady = throttle(runReadyCallbacks, REFRESH_INTERVAL_MS);

/** Replaces the placeholders in the message input for which the emoji has been loaded. */
export const refreshCustomEmojiPlaceholders = throttle(() => {
  const { byId } = getGlobal().customEmojis;
  for (const image of document.querySelectorAll<HTMLImageElement>(PLACEHOLDER_SELECTOR)) {
    const { documentId } = image.dataset;
    if (!documentId) continue;

    const customEmoji = byId[documentId] as AppSticker | undefined;
    if (customEmoji) fillIn(image, customEmoji);
    else missingIds.add(documentId);
  }
}, REFRESH_INTERVAL_MS);

function fillIn(image: HTMLImageElement, customEmoji: AppSticker) {
  const [isPlaceholder, source, uniqueId] = getInputCustomEmojiParams(customEmoji);

  queueMutateTask(() => {
    // Set even if the file is still missing, so the placeholder already takes the text colour.
    if (customEmoji.shouldUseTextColor) image.classList.add('colorable');
    if (isPlaceholder) return;

    image.src = source;
    // Without this class the image no longer matches the selector, and later refreshes pass over
    // it.
    image.classList.remove('placeholder');
    if (uniqueId) image.dataset.uniqueId = uniqueId;
    announceReady(customEmoji.id);
  });
}

addGlobalListener((global) => {
  const { customEmojis } = global;
  const { byId } = customEmojis;
  const canPlay = selectCanPlayAnimatedEmojis(global);
  // Compares by reference, so a change is noticed only if `byId` is a new object.
  if (previous?.byId === byId && previous.canPlay === canPlay) return;
  previous = { byId, canPlay };

  // Iterates over a copy, because a callback may add or remove entries.
  for (const [callback, documentId] of Array.from(idsByCallback)) {
    if (Object.hasOwn(byId, documentId)) callback(customEmojis);
  }

  const arrivedIds = Array.from(missingIds).filter((id) => Object.hasOwn(byId, id));
  // An id left in the set would count as arrived again and cause a refresh at each later change.
  for (const id of arrivedIds) missingIds.delete(id);
  if (arrivedIds.length) refreshCustomEmojiPlaceholders();
});
