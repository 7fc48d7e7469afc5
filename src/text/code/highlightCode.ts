import { createLowlight } from 'lowlight';
import { memoizeLoad } from '../../shared/memoize';
import { GRAMMARS } from './codeLanguages';

export type HighlightedCode = ReturnType<typeof highlighter.highlight>;

const highlighter = createLowlight();

const loadGrammar = memoizeLoad(async (name: string) => {
  const grammar = await GRAMMARS[name]!.load();
  highlighter.register(name, grammar.default);
});

/** Finds the keywords, texts, comments and so on of a code. Nothing for a language without a grammar. */
export default async function highlightCode(code: string, language: string): Promise<HighlightedCode | undefined> {
  const name = findGrammarName(language.toLowerCase());
  if (!name) return undefined;

  if (!highlighter.registered(name)) await loadGrammar(name);
  return highlighter.highlight(name, code);
}

function findGrammarName(language: string) {
  if (Object.hasOwn(GRAMMARS, language)) return language;

  const byAlias = Object.keys(GRAMMARS).find((name) => GRAMMARS[name]!.aliases?.includes(language));
  // Loaded grammars know more aliases of their own.
  return byAlias ?? (highlighter.registered(language) ? language : undefined);
}
