import { FallbackLangPack } from '../../src/shared/languages/fallbackLangPack';
import { BUILT_IN_SIGN_IN_STRINGS } from '../../src/shared/languages/signInStrings';
import type { AppLangString, AppPluralForms } from '../../src/shared/types';
import { Api } from '../schema';
import { ARABIC } from './arabic';
import { ENGLISH } from './english';
import type { LangTexts } from './langTexts';
import { POLISH } from './polish';

type Language = {
  langCode: string;
  name: string;
  nativeName: string;
  rtl?: boolean;
  pluralForms: readonly (keyof AppPluralForms)[];
  texts: LangTexts;
};

export const LANGUAGES: Language[] = [
  { langCode: 'en', name: 'English', nativeName: 'English', pluralForms: ['oneValue', 'otherValue'], texts: ENGLISH },
  {
    langCode: 'pl',
    name: 'Polish',
    nativeName: 'Polski',
    pluralForms: ['oneValue', 'fewValue', 'manyValue'],
    texts: POLISH,
  },
  {
    langCode: 'ar',
    name: 'Arabic',
    nativeName: 'العربية',
    rtl: true,
    pluralForms: ['oneValue', 'twoValue', 'fewValue', 'manyValue', 'otherValue'],
    texts: ARABIC,
  },
];

/**
 * Returns the texts of a language, with English ones where a translation is missing. An unknown language has no texts,
 * so that clients don't offer it. When clients ask for the texts that all of them share, some add "-raw" to the code.
 */
export function stringsOf(langCode: string): Map<string, Api.LangPackString | Api.LangPackStringPluralized> {
  const language = LANGUAGES.find((entry) => entry.langCode === langCode.replace('-raw', ''));
  if (!language) return new Map();

  const strings: Record<string, AppLangString> = {
    ...BUILT_IN_SIGN_IN_STRINGS,
    ...FallbackLangPack,
    ...toStrings(LANGUAGES[0]),
    ...toStrings(language),
  };
  return new Map(
    Object.entries(strings).map(([key, value]) => [
      key,
      typeof value === 'string'
        ? new Api.LangPackString({ key, value })
        : new Api.LangPackStringPluralized({ key, ...value, otherValue: value.otherValue ?? '' }),
    ]),
  );
}

function toStrings({ texts, pluralForms }: Language): Record<string, AppLangString> {
  return Object.fromEntries(
    Object.entries(texts).map(([key, text]) => [
      key,
      typeof text === 'string'
        ? text
        : { otherValue: text.at(-1), ...Object.fromEntries(text.map((form, index) => [pluralForms[index], form])) },
    ]),
  );
}

/** Finds the client for which a text was first written. Clients ask for the texts of each one separately. */
export function getSourcePack(key: string) {
  if (key.startsWith('lng_')) return 'desktop';
  return key.includes('.') ? 'ios' : 'android';
}
