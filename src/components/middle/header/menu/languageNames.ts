import type { TranslateFunction } from '../../../../shared/translateFunction';

/** A text that names a language. Where the language pack has a form of the name for such sentences, it is used. */
export function translateWithLanguage(translate: TranslateFunction, langKey: string, languageCode: string) {
  const nameKey = `TranslateLanguage${languageCode.split('-')[0].toUpperCase()}`;
  const name = translate(nameKey);
  if (name !== nameKey) return translate(langKey, name);

  const names = new Intl.DisplayNames([translate.code ?? 'en', 'en'], { type: 'language' });
  return translate(`${langKey}Other`, names.of(languageCode));
}
