/*
 * Creates the localization that the app shares, by connecting makeLocalization to the cache, the
 * server requests, the settings and the `lang` attribute of the page.
 */
import { getGlobal } from '../../global';
import * as cacheApi from '../../shared/cacheStorage';
import { DEFAULT_LANG_PACK, LANG_CACHE_NAME, LANG_PACK_SOURCES } from '../../shared/constants';
import { callApi } from '../callApi';
import { makeLocalization } from './makeLocalization';

export const {
  translate,
  getTranslateFunction,
  addLangChangeListener,
  setLanguage,
  resumeLanguage,
  setTimeFormat,
  loadLangStringInLanguage,
} = makeLocalization({
  store: {
    read: (name) => cacheApi.fetch(LANG_CACHE_NAME, name, cacheApi.Type.Json),
    save: (name, value) => cacheApi.save(LANG_CACHE_NAME, name, value),
  },
  textsId: __TEXTS_ID__,
  async fetchLangPack(langCode) {
    const answer = await callApi('fetchLangPack', { sourceLangPacks: LANG_PACK_SOURCES, langCode });
    return answer?.langPack;
  },
  async fetchLangString(langCode, key) {
    const strings = await callApi('fetchLangStrings', { langPack: DEFAULT_LANG_PACK, langCode, keys: [key] });
    // The wrapper object keeps an answer whose text is missing apart from no answer at all.
    return strings?.length ? { value: strings[0] } : undefined;
  },
  // The import is dynamic, so this module doesn't request the pack until the function is called.
  loadFallbackPack: async () => (await import('../../shared/languages/fallbackLangPack')).FallbackLangPack,
  readSettings: () => getGlobal().settings.byKey,
  setDocumentLanguage(langCode) {
    document.documentElement.lang = langCode;
  },
});
