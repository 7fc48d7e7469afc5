import type { TranslateFunction } from '../../../../shared/translateFunction';

/**
 * Translates a text whose parameter is the name of a language. Some languages need a special form of the name inside
 * sentences, which is used if the language pack has it.
 */
export function translateWithLanguage(translate: TranslateFunction, langKey: string, languageCode: string) {
  const nameKey = `TranslateLanguage${languageCode.split('-')[0].toUpperCase()}`;
  const name = translate(nameKey);
  if (name !== nameKey) return translate(langKey, name);

  const names = new Intl.DisplayNames([translate.code ?? 'en', 'en'], { type: 'language' });
  return translate(`${langKey}Other`, names.of(languageCode));
}
