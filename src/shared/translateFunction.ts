type TranslateArgument = string | number | undefined;

/** Turns a language key into the text to show. A new function object comes with every change of language or time format. */
export type TranslateFunction = {
  (key: string, args?: TranslateArgument | readonly TranslateArgument[], format?: 'i', pluralValue?: number): string;
  isRtl?: boolean;
  code?: string;
  langName?: string;
  timeFormat?: '12h' | '24h';
};

/** For what the worker reports with its number in it: the language packs have `%d` in that place. */
export function translateNumbered(translate: TranslateFunction, text: string) {
  const number = /\d+/.exec(text)?.[0];
  return number ? translate(text.replace(number, '%d'), Number(number)) : translate(text);
}
