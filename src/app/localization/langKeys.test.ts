import { readdirSync, readFileSync } from 'node:fs';
import { parseSync } from 'vite';
import { expect, test } from 'vitest';
import { stringsOf } from '../../../localServer/languages';

// A key that is in no pack would stand on the screen as it is. Keys are found where they are translated, also through
// choices and through tables of the same file; in what is named ...LangKey; and wherever a text can only be a key.
// What has spaces is its own English text, which only the other languages have to know.

type Node = { type: string; [field: string]: unknown };

const TRANSLATORS = new Set(['translate', 'lang']);
const LANG_KEY_NAME = /lang_?keys?$/i;
const UNMISTAKABLE_KEY = /^(?:lng_\w+|[A-Z]\w*(?:\.[A-Z]\w*)+)$/;

const KNOWN_KEYS = [...stringsOf('ar').keys()];

test('every text that the code asks for is in a language pack', () => {
  const files = (readdirSync('src', { recursive: true }) as string[]).filter(
    (file) => /\.tsx?$/.test(file) && !/\.(test|generated)\.tsx?$|^shared\/languages\//.test(file),
  );
  expect(files.length).toBeGreaterThan(100);
  const missing = files.flatMap((file) =>
    findLangKeys(file, readFileSync(`src/${file}`, 'utf8'))
      .filter((key) => !KNOWN_KEYS.some((known) => key.test(known)))
      .map((key) => `${file}: ${key.source.slice(1, -1)}`),
  );
  expect(missing).toEqual([]);
});

test('keys are found where they hide', () => {
  const code = `
    const TITLES = { a: 'TableA', b: ['TableB'] } as const;
    const row = <Row titleLangKey="Attribute" icon="none" title={translate(isOpen ? 'Open' : \`Closed\${kind}\`)} />;
    translate(TITLES[kind], 'argument');
    translate(notKnownHere);
    translate('Two words');
    show('lng_shown', 'Not a key. At all', 'Some.Key');
  `;
  expect(findLangKeys('code.tsx', code).map((key) => key.source)).toEqual(
    ['Attribute', 'Open', 'Closed.*', 'TableA', 'TableB', 'Two words', 'lng_shown', 'Some\\.Key'].map(
      (source) => `^${source}$`,
    ),
  );
});

/** As patterns: parts of a key may come from elsewhere. */
function findLangKeys(file: string, code: string): RegExp[] {
  const tables = new Map<unknown, Node>();
  const keys = new Set<string>();

  const program = parseSync(file, code).program as unknown as Node;
  walk(program, (node) => {
    if (node.type === 'VariableDeclarator' && node.init) tables.set((node.id as Node).name, node.init as Node);
  });
  walk(program, (node) => {
    if (node.type === 'CallExpression' && TRANSLATORS.has((node.callee as Node).name as string)) {
      collectTexts((node.arguments as Node[])[0]);
    } else if (isNamed(node, LANG_KEY_NAME)) {
      collectTexts((node.value ?? node.init) as Node);
    } else if (node.type === 'Literal' && UNMISTAKABLE_KEY.test(String(node.value))) {
      collectTexts(node);
    }
  });
  return Array.from(keys, (key) => new RegExp(`^${key}$`));

  function collectTexts(node?: Node | null): void {
    switch (node?.type) {
      case 'Literal':
        if (typeof node.value === 'string') keys.add(escapePattern(node.value));
        break;
      case 'TemplateLiteral':
        keys.add(
          (node.quasis as { value: { cooked: string } }[]).map(({ value }) => escapePattern(value.cooked)).join('.*'),
        );
        break;
      case 'ConditionalExpression':
        collectTexts(node.consequent as Node);
        collectTexts(node.alternate as Node);
        break;
      case 'LogicalExpression':
        collectTexts(node.left as Node);
        collectTexts(node.right as Node);
        break;
      case 'ObjectExpression':
        for (const property of node.properties as Node[]) collectTexts(property.value as Node);
        break;
      case 'ArrayExpression':
        for (const element of node.elements as Node[]) collectTexts(element);
        break;
      case 'TSAsExpression':
      case 'TSSatisfiesExpression':
      case 'TSNonNullExpression':
      case 'ParenthesizedExpression':
        collectTexts(node.expression as Node);
        break;
      case 'MemberExpression':
        collectTexts(tables.get((node.object as Node).name));
        break;
    }
  }
}

function isNamed(node: Node, pattern: RegExp) {
  const name = ((node.key ?? node.name ?? node.id) as Node | undefined)?.name;
  return typeof name === 'string' && pattern.test(name);
}

function escapePattern(text: string) {
  return text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
}

function walk(node: Node, visit: (node: Node) => void) {
  visit(node);
  for (const child of Object.values(node).flat()) {
    if (child && typeof child === 'object' && 'type' in child) walk(child as Node, visit);
  }
}
