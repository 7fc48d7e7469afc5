/*
 * Runs the app's own localization on the local server's strings, with no saved state, then hands
 * its translate function to the framework.
 */
import { stringsOf } from '../localServer/languages';
import { makeLocalization } from '../src/app/localization/makeLocalization';
import { configureFramework } from '../src/framework';
import { FallbackLangPack } from '../src/shared/languages/fallbackLangPack';

/** Gives the components their texts: in English, or in Arabic to test the right-to-left layout. */
export async function setUpTexts(isRtl: boolean) {
  // The store keeps nothing, so no cached texts carry over from an earlier call.
  const { getTranslateFunction, addLangChangeListener, setLanguage } = makeLocalization({
    store: { read: async () => undefined, save: async () => undefined },
    textsId: '',
    // An entry with a `value` becomes that bare string; any other is copied as an object.
    fetchLangPack: async (langCode) =>
      Object.fromEntries(
        Array.from(stringsOf(langCode), ([key, string]) => [key, 'value' in string ? string.value : { ...string }]),
      ),
    fetchLangString: async () => undefined,
    loadFallbackPack: async () => FallbackLangPack,
    readSettings: () => ({ timeFormat: '24h' }),
    setDocumentLanguage: (langCode) => {
      document.documentElement.lang = langCode;
    },
  });

  // Awaited first, so that the framework gets the translate function only after the language is
  // set.
  await setLanguage(isRtl ? 'ar' : 'en');
  configureFramework({ getTranslateFunction, addLangChangeListener });
}
