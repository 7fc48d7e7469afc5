import { TRANSLATION_LANGUAGES } from '../../../shared/constants';
import { foldText } from '../../../shared/foldText';

export type TranslationLanguage = { code: string; name: string; ownName: string };

/**
 * Returns the languages into which texts can be translated. This is slow, since the native name of each language comes
 * from the data of that language.
 */
export function listLanguages(pageLanguage = 'en'): TranslationLanguage[] {
  const names = new Intl.DisplayNames([pageLanguage, 'en'], { type: 'language' });
  return TRANSLATION_LANGUAGES.map((code) => ({
    code,
    name: names.of(code) ?? code,
    ownName: new Intl.DisplayNames([code], { type: 'language' }).of(code) ?? code,
  }));
}

/** Finds languages by their names or their code. */
export function findLanguages(languages: readonly TranslationLanguage[], text: string) {
  const query = foldText(text.trim());
  return languages.filter((language) => Object.values(language).some((value) => foldText(value).includes(query)));
}
