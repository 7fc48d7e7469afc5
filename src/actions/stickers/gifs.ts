import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import type { AppVideo } from '../../shared/types';
import { showLimitHint } from './limitHints';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadSavedGifs: undefined;
    saveGif: { gif: AppVideo; shouldUnsave?: boolean; tabId?: number };
  }
}

addActionHandler('loadSavedGifs', async ({ gifs }) => {
  const saved = await callApi('fetchSavedGifs', { hash: gifs.saved.hash });
  if (saved) setGlobal({ ...getGlobal(), gifs: { saved } });
});

addActionHandler('saveGif', async ({ gifs }, _actions, { gif, shouldUnsave, tabId }) => {
  if (!shouldUnsave) showLimitHint('savedGifs', gifs.saved.gifs?.length ?? 0, tabId);
  const isDone = await callApi('saveGif', { gif, shouldUnsave });
  if (!isDone) return;

  const global = getGlobal();
  const { saved } = global.gifs;
  const others = (saved.gifs ?? []).filter(({ id }) => id !== gif.id);
  setGlobal({ ...global, gifs: { saved: { ...saved, gifs: shouldUnsave ? others : [gif, ...others] } } });
});
