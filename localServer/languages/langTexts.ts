/** By key. Several texts are the plural forms of one, in the order in which their language names its forms. */
export type LangTexts = Record<string, string | readonly string[]>;
