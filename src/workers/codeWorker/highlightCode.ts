import { createLowlight } from 'lowlight';
import { memoizeLoad } from '../../shared/memoize';
import { GRAMMARS } from './codeLanguages';

export type HighlightedCode = ReturnType<typeof highlighter.highlight>;

/** Far more than people write in one message. The page would need seconds to show some chats full of them. */
const MAX_COLORED_PARTS = 1500;

const highlighter = createLowlight();

const loadIntoHighlighter = memoizeLoad(async (name: string) => {
  const grammar = await GRAMMARS[name]!.load();
  highlighter.register(name, grammar.default);
});

/** Gives the name under which the grammar is known from now on. Nothing for a language without one. */
export async function loadGrammar(language: string) {
  const name = findGrammarName(language.toLowerCase());
  if (name && !highlighter.registered(name)) await loadIntoHighlighter(name);
  return name;
}

/** Finds the keywords, texts, comments and so on of a code. Nothing where there are too many. */
export function highlightCode(code: string, grammarName: string): HighlightedCode | undefined {
  const tree = highlighter.highlight(grammarName, code);
  return countElements(tree) > MAX_COLORED_PARTS ? undefined : tree;
}

function countElements({ children }: Pick<HighlightedCode, 'children'>): number {
  return children.reduce((count, node) => (node.type === 'element' ? count + 1 + countElements(node) : count), 0);
}

function findGrammarName(language: string) {
  if (Object.hasOwn(GRAMMARS, language)) return language;

  const byAlias = Object.keys(GRAMMARS).find((name) => GRAMMARS[name]!.aliases?.includes(language));
  // Loaded grammars know more aliases of their own.
  return byAlias ?? (highlighter.registered(language) ? language : undefined);
}
