/*
 * Loads the saved GIFs and adds or removes single ones, changing the list only when the server has
 * answered.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler } from '../../global';
import type { AppVideo } from '../../shared/types';
import { takeAnswer } from '../takeAnswer';
import { showLimitHint } from './limitHints';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadSavedGifs: undefined;
    saveGif: { gif: AppVideo; shouldUnsave?: boolean; tabId?: number };
  }
}

addActionHandler('loadSavedGifs', async ({ gifs }) => {
  const request = callApi('fetchSavedGifs', { hash: gifs.saved.hash });
  await takeAnswer(request, (global, saved) => ({ ...global, gifs: { saved } }));
});

addActionHandler('saveGif', async ({ gifs }, _actions, { gif, shouldUnsave, tabId }) => {
  if (!shouldUnsave) showLimitHint('savedGifs', gifs.saved.gifs?.length ?? 0, tabId);
  await takeAnswer(callApi('saveGif', { gif, shouldUnsave }), (global) => {
    // Taking the GIF out first keeps it from appearing twice when it is saved again.
    const others = (global.gifs.saved.gifs ?? []).filter(({ id }) => id !== gif.id);
    // The new list has no hash, so the next `loadSavedGifs` can't be answered with "unchanged".
    return { ...global, gifs: { saved: { gifs: shouldUnsave ? others : [gif, ...others] } } };
  });
});
