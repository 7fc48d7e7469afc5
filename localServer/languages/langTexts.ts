/** Texts by key. A list contains the plural forms of a text, in the order of the language's `pluralForms`. */
export type LangTexts = Record<string, string | readonly string[]>;
