import { queueMutateTask } from '../../framework';
import { addGlobalListener } from '../../global';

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
    const { complete, naturalWidth, src } = image;
    if (complete && !naturalWidth) image.src = src;
  }
}
