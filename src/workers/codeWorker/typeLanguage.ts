import type { HLJSApi, Language } from 'highlight.js';

/** The grammar of TL, a language for protocol schemas. */
export default function typeLanguage(library: HLJSApi): Language {
  return {
    name: 'TypeLanguage',
    aliases: ['tl'],
    case_insensitive: false,
    contains: [
      library.C_LINE_COMMENT_MODE,
      library.C_BLOCK_COMMENT_MODE,
      library.C_NUMBER_MODE,
      { className: 'keyword', begin: /---/, end: /---/ },
      // The id of a constructor
      { className: 'number', match: /(?<=#)\S+/ },
      { className: 'built_in', match: /flags:#/ },
      { className: 'symbol', match: /flags\d*\.\d*/ },
      { className: 'punctuation', match: /[:#?=<>]/ },
      { className: 'title.class', match: /^\w+(?=\.)/ },
      { className: 'title.function', match: /^\w+(?=[\s#])/ },
      { className: 'title.function', match: /(?<=\.)\w+(?=[\s#])/ },
      // The name of a field
      { className: 'params', match: /(?<=\s)\w+(?=:)/ },
      { className: 'type', match: /(?<=[:?])[\w.]+(?=\s)/ },
      { className: 'variable.constant', match: /(?<=[:?])\w+(?=<)/ },
      { className: 'type', match: /(?<=<)\w+(?=>)/ },
      // The type after the equals sign, which a constructor makes or a function returns
      { className: 'title.function.invoke', match: /(?<==\s)\w+(?=;)/ },
      { className: 'title.class', match: /(?<==\s)\w+(?=\.)/ },
      { className: 'title.function.invoke', match: /(?<==\s\w+\.)\w+(?=;)/ },
    ],
  };
}
