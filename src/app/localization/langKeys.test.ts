/*
 * Searches the syntax trees of the source files for texts that need a translation, and checks them
 * against the language packs. findTexts parses a file and returns two lists: patterns of the keys
 * that it asks for, and texts that reach a toast or dialog untranslated. This happens once for the
 * sources while the module loads, and the first two tests check these results. The last test runs
 * findTexts on a sample, so that a search that finds too little is noticed.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { parseSync } from 'vite';
import { expect, test } from 'vitest';
import { stringsOf } from '../../../localServer/languages';

// A key that is missing in the packs would be visible on the screen. The test finds keys in calls of
// `translate`, including conditions and tables of the same file, in names that end in `LangKey`, and in texts
// that can only be keys. A key with spaces is its own English text, so only the other languages need an
// entry. Toasts and dialogs don't translate their texts, so those of the app have to be translated before.

type Node = { type: string; [field: string]: unknown };

const TRANSLATORS = new Set(['translate', 'lang']);
const LANG_KEY_NAME = /lang_?keys?$/i;
/**
 * `Some.Key` fits, but `Not a key. At all` doesn't, because a capital letter has to follow
 * directly after the dot. A single word such as `Search` doesn't count either.
 */
const UNMISTAKABLE_KEY = /^(?:lng_\w+|[A-Z]\w*(?:\.[A-Z]\w*)+)$/;

/** Names of constants and of server errors. */
const CAPITALS = /^[A-Z_\d]+$/;
/** Forms translate the errors that they receive. */
const ERROR_FIELD = /^message$/;
const SHOW_FUNCTIONS = new Set(['showNotification', 'showDialog']);
const SHOWN_FIELD = /^(?:message|title|actionText)$/;

/**
 * The paths are relative to the working directory, so the tests have to run from the folder that
 * contains `src`.
 */
const FILES = (readdirSync('src', { recursive: true }) as string[])
  .filter((file) => /\.tsx?$/.test(file) && !/\.(test|generated)\.tsx?$|^shared\/languages\//.test(file))
  .map((file) => ({ file, ...findTexts(file, readFileSync(`src/${file}`, 'utf8')) }));

test.each(['pl', 'ar'])('every text that the code asks for is in the language pack "%s"', (langCode) => {
  const knownKeys = [...stringsOf(langCode).keys()];
  // Without this check, the test would pass if hardly any files were found.
  expect(FILES.length).toBeGreaterThan(100);
  // A key with a variable part, such as `Closed.*`, counts as known if at least one key of the
  // pack fits. The slice removes `^` and `$` for the message.
  const missing = FILES.flatMap(({ file, langKeys }) =>
    langKeys
      .filter((key) => !knownKeys.some((known) => key.test(known)))
      .map((key) => `${file}: ${key.source.slice(1, -1)}`),
  );
  expect(missing).toEqual([]);
});

test('toasts and dialogs get translated texts', () => {
  expect(FILES.flatMap(({ file, untranslated }) => untranslated.map((text) => `${file}: ${text}`))).toEqual([]);
});

test('texts are found in conditions, tables and templates', () => {
  const code = `
    const TITLES = { a: 'TableA', b: ['TableB'], ...(isDebug && { c: 'TableC' }) } as const;
    const HINT = 'A hint';
    const row = <Row titleLangKey="Attribute" icon="none" title={translate(isOpen ? 'Open' : \`Closed\${kind}\`)} />;
    translate(TITLES[kind], 'argument');
    translate(notKnownHere);
    translate('Two words');
    show('lng_shown', 'Not a key. At all', 'Some.Key');
    fail({ field: 'city', message: 'Wrong city' });
    actions.showNotification({ title: words, message: isDone ? translate('Done') : HINT, className: 'not seen' });
    showDialog({ data: { message: 'CODE_OF_ERROR', hasErrorKey: true } });
  `;
  const { langKeys, untranslated } = findTexts('code.tsx', code);
  expect(langKeys.map((key) => key.source.slice(1, -1))).toEqual([
    ...['Attribute', 'Open', 'Closed.*', 'TableA', 'TableB', 'TableC', 'Two words', 'lng_shown', 'Some\\.Key'],
    ...['Wrong city', 'A hint', 'Done'],
  ]);
  // `Done` is already translated, `CODE_OF_ERROR` is written in capitals, and `Wrong city` isn't
  // in a call that shows it.
  expect(untranslated).toEqual(['A hint']);
});

function findTexts(file: string, code: string) {
  const tables = new Map<unknown, Node>();
  const keys = new Set<string>();
  const untranslated = new Set<string>();

  const program = parseSync(file, code).program as unknown as Node;
  // A separate first pass lets the second one resolve constants that are declared after their use.
  // Names aren't kept apart by scope, so the last declaration of a name counts.
  walk(program, (node) => {
    if (node.type === 'VariableDeclarator' && node.init) tables.set((node.id as Node).name, node.init as Node);
  });
  walk(program, (node) => {
    if (node.type === 'CallExpression' && TRANSLATORS.has(getCalledName(node))) {
      for (const text of listTexts((node.arguments as Node[])[0])) keys.add(text);
    } else if (node.type === 'CallExpression' && SHOW_FUNCTIONS.has(getCalledName(node))) {
      // The outer walk still visits these arguments afterwards, so a message with a blank is also
      // collected as a key.
      for (const argument of node.arguments as Node[]) walk(argument, addUntranslated);
    } else if (isNamed(node, LANG_KEY_NAME)) {
      for (const text of listTexts((node.value ?? node.init) as Node)) keys.add(text);
    } else if (isNamed(node, ERROR_FIELD)) {
      for (const text of listTexts(node.value as Node)) if (text.includes(' ')) keys.add(text);
    } else if (node.type === 'Literal' && UNMISTAKABLE_KEY.test(String(node.value))) {
      keys.add(escapePattern(String(node.value)));
    }
  });
  return { langKeys: Array.from(keys, (key) => new RegExp(`^${key}$`)), untranslated: [...untranslated] };

  function addUntranslated(node: Node) {
    if (!isNamed(node, SHOWN_FIELD)) return;
    for (const text of listTexts(node.value as Node)) if (!CAPITALS.test(text)) untranslated.add(text);
  }

  /** Returns patterns, because texts can contain variable parts. */
  function listTexts(node?: Node | null): string[] {
    switch (node?.type) {
      case 'Literal':
        return typeof node.value === 'string' ? [escapePattern(node.value)] : [];
      case 'TemplateLiteral':
        // The fixed parts are escaped before they are joined, so that `.*` stays a wildcard for
        // the variable parts.
        return [
          (node.quasis as { value: { cooked: string } }[]).map(({ value }) => escapePattern(value.cooked)).join('.*'),
        ];
      case 'ConditionalExpression':
        return [node.consequent, node.alternate].flatMap((part) => listTexts(part as Node));
      case 'LogicalExpression':
        return [node.left, node.right].flatMap((part) => listTexts(part as Node));
      case 'ObjectExpression':
        // A spread has an `argument` instead of a `value`.
        return (node.properties as Node[]).flatMap((part) => listTexts((part.value ?? part.argument) as Node));
      case 'ArrayExpression':
        return (node.elements as Node[]).flatMap(listTexts);
      case 'TSAsExpression':
      case 'TSSatisfiesExpression':
      case 'TSNonNullExpression':
      case 'ParenthesizedExpression':
        return listTexts(node.expression as Node);
      case 'MemberExpression':
        // The index isn't evaluated, so `TITLES[kind]` stands for the texts of the whole table.
        return listTexts(tables.get((node.object as Node).name));
      case 'Identifier':
        return CAPITALS.test(node.name as string) ? listTexts(tables.get(node.name)) : [];
      default:
        return [];
    }
  }
}

function getCalledName({ callee }: Node) {
  const { name, property } = callee as Node;
  return (name ?? (property as Node | undefined)?.name) as string;
}

function isNamed(node: Node, pattern: RegExp) {
  // Properties have a `key`, JSX attributes a `name` and variables an `id`. In an identifier,
  // `name` is a string, which has no `name` itself, so it doesn't match.
  const name = ((node.key ?? node.name ?? node.id) as Node | undefined)?.name;
  return typeof name === 'string' && pattern.test(name);
}

function escapePattern(text: string) {
  return text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
}

function walk(node: Node, visit: (node: Node) => void) {
  visit(node);
  // Flattening reaches the children in lists, such as arguments. The check for `type` leaves out
  // values that aren't nodes.
  for (const child of Object.values(node).flat()) {
    if (child && typeof child === 'object' && 'type' in child) walk(child as Node, visit);
  }
}
