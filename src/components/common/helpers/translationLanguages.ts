import { TRANSLATION_LANGUAGES } from '../../../shared/constants';

export type TranslationLanguage = { code: string; name: string; ownName: string };

/** Into which texts can be translated. Takes a while: the own name of each needs a list of names in that language. */
export function listLanguages(pageLanguage = 'en'): TranslationLanguage[] {
  const names = new Intl.DisplayNames([pageLanguage, 'en'], { type: 'language' });
  return TRANSLATION_LANGUAGES.map((code) => ({
    code,
    name: names.of(code) ?? code,
    ownName: new Intl.DisplayNames([code], { type: 'language' }).of(code) ?? code,
  }));
}

/** By any of their names, or by their code. */
export function findLanguages(languages: readonly TranslationLanguage[], text: string) {
  const query = text.trim().toLowerCase();
  return languages.filter((language) => Object.values(language).some((value) => value.toLowerCase().includes(query)));
}
