import { createLowlight } from 'lowlight';
import { memoizeLoad } from '../../shared/memoize';
import { GRAMMARS } from './codeLanguages';

export type HighlightedCode = ReturnType<typeof highlighter.highlight>;

/** Far more than in usual messages. With more coloured parts, the page would need seconds to show some chats. */
const MAX_COLORED_PARTS = 1500;

const highlighter = createLowlight();

const loadIntoHighlighter = memoizeLoad(async (name: string) => {
  const grammar = await GRAMMARS[name]!.load();
  highlighter.register(name, grammar.default);
});

/** Loads the grammar of a language. Returns its name for `highlightCode`, or `undefined` if there is no grammar. */
export async function loadGrammar(language: string) {
  const name = findGrammarName(language.toLowerCase());
  if (name && !highlighter.registered(name)) await loadIntoHighlighter(name);
  return name;
}

/** Finds keywords, strings, comments and so on. Returns `undefined` if there are too many. */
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
  // A loaded grammar adds its own aliases.
  return byAlias ?? (highlighter.registered(language) ? language : undefined);
}
