/*
 * Checks `highlightCode` by flattening its tree into a short text of the form `classes[content]`.
 * The tests share one highlighter, so a grammar that one test loads stays registered for those
 * after it.
 */
import { expect, test } from 'vitest';
import highlightCode, { type HighlightedCode } from './highlightCode';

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
  const tree = await highlightCode(code, language);
  expect(describe(tree!.children)).toBe(expected);
});

// 'constructor' is a name that plain objects inherit. It stays without a grammar because the
// lookup accepts only own keys of `GRAMMARS`.
test.each(['brainfuck', 'constructor', 'objective-c'])('%s has no grammar', async (language) => {
  expect(await highlightCode('+', language)).toBeUndefined();
});

test('blocks that come together load a grammar once', async () => {
  // Both calls find the grammar unregistered and wait for its loading. An earlier test with 'yaml'
  // would register it and bypass this path.
  const trees = await Promise.all([highlightCode('a: 1', 'yaml'), highlightCode('b: 2', 'yaml')]);
  expect(trees.map((tree) => tree?.children.length)).toEqual([3, 3]);
  expect(await highlightCode('c: 3', 'yml')).toBeDefined();
});

function describe(nodes: readonly CodeNode[]): string {
  return nodes
    .map((node) => {
      if (node.type === 'text') return node.value;
      if (node.type !== 'element') return '';
      const classes = node.properties.className as string[];
      // Removes only the first prefix: `['hljs-title', 'function_']` becomes `title.function_`.
      return `${classes.join('.').replace('hljs-', '')}[${describe(node.children)}]`;
    })
    .join('');
}
