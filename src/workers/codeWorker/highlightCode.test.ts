/*
 * Runs real grammars through `loadGrammar` and `highlightCode`, in the order that the highlighter
 * needs, and compares the coloured tree as a short string. It also covers languages without a
 * grammar, simultaneous loading and the limit on coloured parts.
 */
import { expect, test } from 'vitest';
import { type HighlightedCode, highlightCode, loadGrammar } from './highlightCode';

type CodeNode = HighlightedCode['children'][number];

test.each([
  ['js', 'let a', 'keyword[let] a'],
  ['JS', '// b', 'comment[// b]'],
  ['1с', 'Если а', 'keyword[Если] а'],
  [
    'tl',
    'user#12345 id:long = User;',
    'title.function_[user]punctuation[#]number[12345] params[id]punctuation[:]type[long] punctuation[=] title.function_.invoke__[User];',
  ],
  [
    'tl',
    'help.getConfig#c4f9186b flags:# a:flags.0?Vector<int> = help.Config;',
    'title.class_[help].title.function_[getConfig]punctuation[#]number[c4f9186b] built_in[flags:#] params[a]punctuation[:]symbol[flags.0]punctuation[?]variable.constant_[Vector]punctuation[<]type[int]punctuation[>] punctuation[=] title.class_[help].title.function_.invoke__[Config];',
  ],
])('%s: %s', async (language, code, expected) => {
  const tree = await color(code, language);
  expect(describe(tree!.children)).toBe(expected);
});

// "constructor" is a property that every plain object inherits, so the table must be searched for
// its own keys only.
test.each(['brainfuck', 'constructor', 'objective-c'])('%s has no grammar', async (language) => {
  expect(await color('+', language)).toBeUndefined();
});

test('code blocks that are processed together load a grammar only once', async () => {
  const trees = await Promise.all([color('a: 1', 'yaml'), color('b: 2', 'yaml')]);
  expect(trees.map((tree) => tree?.children.length)).toEqual([3, 3]);
  // The table has no "yml". It is found through the aliases that the YAML grammar registered when
  // it was loaded above.
  expect(await color('c: 3', 'yml')).toBeDefined();
});

test('code with too many parts to colour stays without colours', async () => {
  // Each repetition gives two coloured parts, the string and the comma. That makes 2800, above the
  // limit of 1500.
  expect(await color('"",'.repeat(1400), 'json')).toBeUndefined();
});

async function color(code: string, language: string) {
  const grammarName = await loadGrammar(language);
  return grammarName ? highlightCode(code, grammarName) : undefined;
}

function describe(nodes: readonly CodeNode[]): string {
  return nodes
    .map((node) => {
      if (node.type === 'text') return node.value;
      if (node.type !== 'element') return '';
      const classes = node.properties.className as string[];
      // Only the first class of a part has the prefix, so a single replacement is enough:
      // "hljs-title" and "function_" become "title.function_".
      return `${classes.join('.').replace('hljs-', '')}[${describe(node.children)}]`;
    })
    .join('');
}
