import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { indexCustomEmojis } from '../../global/reducers';
import { dedupe } from '../../shared/collections';
import { GLOBAL_CACHE_CUSTOM_EMOJI_LIMIT } from '../../shared/constants';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadCustomEmojis: {
      ids: string[];
      /** Also loads emoji that are already known. */
      ignoreCache?: boolean;
    };
    /** Stores emoji that were shown for the next start, up to a limit. */
    updateLastRenderedCustomEmojis: { ids: string[] };
  }
}

addActionHandler('loadCustomEmojis', async ({ customEmojis: { byId } }, _actions, { ids, ignoreCache }) => {
  const documentId = ignoreCache ? ids : dedupe(ids).filter((id) => !Object.hasOwn(byId, id));
  const stickers = documentId.length ? await callApi('fetchCustomEmoji', { documentId }) : undefined;
  if (stickers) setGlobal(indexCustomEmojis(getGlobal(), stickers));
});

addActionHandler('updateLastRenderedCustomEmojis', (global, _actions, { ids }) => {
  const { customEmojis } = global;
  const known = customEmojis.lastRendered;
  const lastRendered = dedupe([...known, ...ids]).slice(0, GLOBAL_CACHE_CUSTOM_EMOJI_LIMIT);
  // Called for every emoji on the screen, so the global only changes if there are new ones.
  if (lastRendered.length === known.length) return undefined;
  return { ...global, customEmojis: { ...customEmojis, lastRendered } };
});
