/*
 * Lists the languages and hands out their texts, either all of a language or just the keys asked
 * for, from the shared language tables.
 */
import { Api } from '../../schema';
import { LANGUAGES, stringsOf } from '../../world/languageStrings';
import type { On } from '../registry';

/** The texts of clients in several languages. */
export function addLanguageMethods(on: On): void {
  on(Api.langpack.GetLanguages, () =>
    LANGUAGES.map(({ langCode, name, nativeName, rtl, texts }) => {
      // Used for both counts below, so each language appears fully translated.
      const count = Object.keys(texts).length;
      return new Api.LangPackLanguage({
        official: true,
        rtl,
        name,
        nativeName,
        langCode,
        pluralCode: langCode,
        stringsCount: count,
        translatedCount: count,
        translationsUrl: '',
      });
    }),
  );

  on(
    Api.langpack.GetLangPack,
    ({ langCode }) => new Api.LangPackDifference({ langCode, strings: [...stringsOf(langCode).values()] }),
  );

  on(Api.langpack.GetStrings, ({ langCode, keys }) => {
    const strings = stringsOf(langCode);
    // Answers keep the order of the keys, and an unknown key gets a "deleted" entry in its place.
    return keys.map((key) => strings.get(key) ?? new Api.LangPackStringDeleted({ key }));
  });
}
