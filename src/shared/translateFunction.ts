type TranslateArgument = string | number | undefined;

/** Turns a language key into the text to show. A new function object comes with every change of language or time format. */
export type TranslateFunction = {
  (key: string, args?: TranslateArgument | readonly TranslateArgument[], format?: 'i', pluralValue?: number): string;
  isRtl?: boolean;
  code?: string;
  langName?: string;
  timeFormat?: '12h' | '24h';
};
