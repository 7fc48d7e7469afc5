type TranslateArgument = string | number | undefined;

/**
 * Returns the text for a language key. Each change of the language or
 * the time format creates a new function, so that comparisons notice it.
 */
export type TranslateFunction = {
  (key: string, args?: TranslateArgument | readonly TranslateArgument[], format?: 'i', pluralValue?: number): string;
  isRtl?: boolean;
  code?: string;
  langName?: string;
  timeFormat?: '12h' | '24h';
};

/** Translates texts from the worker that contain a number. Their keys have `%d` in its place. */
export function translateNumbered(translate: TranslateFunction, text: string) {
  const number = /\d+/.exec(text)?.[0];
  return number ? translate(text.replace(number, '%d'), Number(number)) : translate(text);
}
