import { createLowlight } from 'lowlight';
import { GRAMMARS } from './codeLanguages';

export type HighlightedCode = ReturnType<typeof highlighter.highlight>;

const highlighter = createLowlight();
const loads = new Map<string, Promise<void>>();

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

function loadGrammar(name: string) {
  const running = loads.get(name);
  if (running) return running;

  const load = GRAMMARS[name]!.load().then((grammar) => highlighter.register(name, grammar.default));
  loads.set(name, load);
  // The next block tries again.
  load.catch(() => loads.delete(name));
  return load;
}
