import { getSourcePack, LANGUAGES, stringsOf } from '../../languages';
import { Api } from '../../schema';
import type { On } from '../registry';

export function addLanguageMethods(on: On): void {
  on(Api.langpack.GetLanguages, () =>
    LANGUAGES.map(({ langCode, name, nativeName, rtl }) => {
      const count = stringsOf(langCode).size;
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

  on(Api.langpack.GetLangPack, ({ langPack, langCode }) => {
    const strings = [...stringsOf(langCode).values()].filter(({ key }) => getSourcePack(key) === langPack);
    return new Api.LangPackDifference({ langCode, strings });
  });

  on(Api.langpack.GetStrings, ({ langCode, keys }) => {
    const strings = stringsOf(langCode);
    return keys.map((key) => strings.get(key) ?? new Api.LangPackStringDeleted({ key }));
  });
}
