/*
 * Requests emoji images that failed to load again each time the connection becomes ready,
 * including the first time.
 */
import { queueMutateTask } from '../../framework';
import { addGlobalListener } from '../../global';
import { isEmojiMissing } from '../../text/emoji/emojiImages';

/** Browsers don't repeat the request for an image that failed to load. */
export function reloadBrokenEmojiWhenConnected() {
  let wasConnected = false;
  addGlobalListener(({ connectionState }) => {
    const isConnected = connectionState === 'connectionStateReady';
    if (isConnected && !wasConnected) queueMutateTask(reloadBrokenEmoji);
    wasConnected = isConnected;
  });
}

function reloadBrokenEmoji() {
  for (const image of document.querySelectorAll<HTMLImageElement>('img.emoji')) {
    // Assigning `src` starts a new request even if the address stays the same, so the fallback
    // works too.
    if (isEmojiMissing(image)) image.src = image.dataset.path ?? image.src;
  }
}
