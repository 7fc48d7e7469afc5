import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { indexCustomEmojis } from '../../global/reducers';
import { dedupe } from '../../shared/collections';
import { GLOBAL_CACHE_CUSTOM_EMOJI_LIMIT } from '../../shared/constants';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadCustomEmojis: {
      ids: string[];
      /** Also those that are there already. */
      ignoreCache?: boolean;
    };
    /** Keeps what has been on the page for the next start, as far as there is room. */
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
  // Every emoji that is drawn again comes by here: the rest of the page need not hear of it.
  if (lastRendered.length === known.length) return undefined;
  return { ...global, customEmojis: { ...customEmojis, lastRendered } };
});
