import { stringsOf } from '../localServer/languages';
import { makeLocalization } from '../src/app/localization/makeLocalization';
import { configureFramework } from '../src/framework';
import { FallbackLangPack } from '../src/shared/languages/fallbackLangPack';

/** Gives the components their texts: English ones in the right-to-left layout too. */
export async function setUpTexts(isRtl: boolean) {
  const serverTexts = Array.from(stringsOf('en'), ([key, string]) => [
    key,
    'value' in string ? string.value : { ...string },
  ]);
  const { getTranslateFunction, addLangChangeListener, setLanguage } = makeLocalization({
    store: { read: async () => undefined, save: async () => undefined },
    fetchLangPack: async () => ({ ...FallbackLangPack, ...Object.fromEntries(serverTexts) }),
    fetchLangString: async () => undefined,
    loadFallbackPack: async () => FallbackLangPack,
    readSettings: () => ({ timeFormat: '24h' }),
    setDocumentLanguage: (langCode) => {
      document.documentElement.lang = langCode;
    },
  });

  await setLanguage(isRtl ? 'ar' : 'en');
  configureFramework({ getTranslateFunction, addLangChangeListener });
}
