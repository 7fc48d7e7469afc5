/*
 * Maps the names of languages to grammars that are loaded on demand. `loadGrammar` puts the typed
 * language in lower case, and the search tries the keys first and then the aliases. The key that
 * is found selects the loader and is also the name under which the highlighter registers the
 * grammar. Keys and aliases therefore have to be in lower case, or they would never match.
 */
import type { LanguageFn } from 'highlight.js';

/**
 * The default export is a function that gets the highlighting library and returns the grammar, as
 * in `typeLanguage`.
 */
type GrammarModule = { default: LanguageFn };
/**
 * `load` is a function so that the import starts when the language is first needed, not when the
 * table is created. If two entries shared an alias, the search would take the one that comes
 * first.
 */
type Grammar = { load: () => Promise<GrammarModule>; aliases?: readonly string[] };

/** All available grammars by their names, with further names that people use. */
export const GRAMMARS: Record<string, Grammar | undefined> = {
  // The alias ends with the Cyrillic letter "с", as its users write it.
  '1c': { load: () => import('highlight.js/lib/languages/1c'), aliases: ['1с'] },
  bash: { load: () => import('highlight.js/lib/languages/bash'), aliases: ['sh'] },
  c: { load: () => import('highlight.js/lib/languages/c'), aliases: ['h'] },
  cpp: {
    // The plain "h" belongs to C, so only the longer endings for headers lead here. "hpp", for
    // example, gives the name "cpp", which is then used for both loading and highlighting.
    load: () => import('highlight.js/lib/languages/cpp'),
    aliases: ['cc', 'c++', 'h++', 'hpp', 'hh', 'hxx', 'cxx'],
  },
  csharp: { load: () => import('highlight.js/lib/languages/csharp'), aliases: ['cs', 'c#'] },
  css: { load: () => import('highlight.js/lib/languages/css') },
  erlang: { load: () => import('highlight.js/lib/languages/erlang'), aliases: ['erl'] },
  elixir: { load: () => import('highlight.js/lib/languages/elixir'), aliases: ['ex', 'exs'] },
  go: { load: () => import('highlight.js/lib/languages/go'), aliases: ['golang'] },
  handlebars: {
    // Aliases are compared as a whole: "html.hbs" leads here, while "html" alone leads to `xml`.
    load: () => import('highlight.js/lib/languages/handlebars'),
    aliases: ['hbs', 'html.hbs', 'html.handlebars', 'htmlbars'],
  },
  haskell: { load: () => import('highlight.js/lib/languages/haskell'), aliases: ['hs'] },
  ini: { load: () => import('highlight.js/lib/languages/ini'), aliases: ['toml'] },
  java: { load: () => import('highlight.js/lib/languages/java'), aliases: ['jsp'] },
  javascript: { load: () => import('highlight.js/lib/languages/javascript'), aliases: ['js', 'jsx', 'mjs', 'cjs'] },
  json: { load: () => import('highlight.js/lib/languages/json') },
  kotlin: { load: () => import('highlight.js/lib/languages/kotlin'), aliases: ['kt', 'kts'] },
  lisp: { load: () => import('highlight.js/lib/languages/lisp') },
  lua: { load: () => import('highlight.js/lib/languages/lua') },
  makefile: { load: () => import('highlight.js/lib/languages/makefile'), aliases: ['mk', 'mak', 'make'] },
  markdown: { load: () => import('highlight.js/lib/languages/markdown'), aliases: ['md', 'mkdown', 'mkd'] },
  matlab: { load: () => import('highlight.js/lib/languages/matlab') },
  objectivec: {
    // An alias is needed here even if the grammar brings it along, because the grammar's own
    // aliases are unknown until it has been registered.
    load: () => import('highlight.js/lib/languages/objectivec'),
    aliases: ['mm', 'objc', 'obj-c', 'obj-c++', 'objective-c++'],
  },
  perl: { load: () => import('highlight.js/lib/languages/perl'), aliases: ['pl', 'pm'] },
  php: { load: () => import('highlight.js/lib/languages/php') },
  python: { load: () => import('highlight.js/lib/languages/python'), aliases: ['py', 'gyp', 'ipython'] },
  r: { load: () => import('highlight.js/lib/languages/r') },
  ruby: {
    load: () => import('highlight.js/lib/languages/ruby'),
    aliases: ['rb', 'gemspec', 'podspec', 'thor', 'irb'],
  },
  rust: { load: () => import('highlight.js/lib/languages/rust'), aliases: ['rs'] },
  scheme: { load: () => import('highlight.js/lib/languages/scheme') },
  scss: { load: () => import('highlight.js/lib/languages/scss') },
  smalltalk: { load: () => import('highlight.js/lib/languages/smalltalk'), aliases: ['st'] },
  sql: { load: () => import('highlight.js/lib/languages/sql') },
  swift: { load: () => import('highlight.js/lib/languages/swift') },
  twig: { load: () => import('highlight.js/lib/languages/twig'), aliases: ['craftcms'] },
  typelanguage: { load: () => import('./typeLanguage'), aliases: ['tl'] },
  typescript: { load: () => import('highlight.js/lib/languages/typescript'), aliases: ['ts', 'tsx'] },
  xml: {
    // A block marked as "html" or "svg" is highlighted under the name "xml", since callers go on
    // with the key and not with the alias.
    load: () => import('highlight.js/lib/languages/xml'),
    aliases: ['html', 'xhtml', 'rss', 'atom', 'xjb', 'xsd', 'xsl', 'plist', 'wsf', 'svg'],
  },
  yaml: { load: () => import('highlight.js/lib/languages/yaml') },
};
