/*
 * Turns the protocol's schema texts into constructor ids and TypeScript declarations.
 * `fillConstructorIds` edits a text line by line and keeps its layout, while `generateApiTypes`
 * parses all texts together, groups the definitions by namespace and prints them. Its output has
 * two halves that refer to each other: a type for the class objects, which says what their
 * constructors accept, and a namespace with the instances and unions. The helpers for paths and
 * union names serve both halves, so a change to the naming has to be made there.
 */
import {
  computeConstructorId,
  type Definition,
  type FieldConfig,
  parseTl,
  stripComment,
  toClassName,
} from '../src/api/kordex/tl/schema';

// The servers keep this id for users, since all existing clients know it. The declaration would lead to another one.
const FIXED_IDS: Record<string, string> = { user: '215c4438' };

// These parts of a handshake are only used in memory, and never sent as objects.
const WITHOUT_ID = /^tls[A-Z]/;

/**
 * A type that isn't listed is taken for one of the schema's own and becomes the path of a union.
 */
const VALUE_TYPES: Record<string, string> = {
  int: 'number',
  double: 'number',
  long: 'bigint',
  int128: 'bigint',
  int256: 'bigint',
  string: 'string',
  bytes: 'Uint8Array<ArrayBuffer>',
  Bool: 'boolean',
  true: 'boolean',
  X: 'TlObject',
};

// Requests can leave out fields of these types. They are then sent as zero or false.
const OPTIONAL_TYPES = new Set(['int', 'double', 'long', 'int128', 'int256', 'Bool']);

/** Adds the constructor id to each declaration of a schema text. */
export function fillConstructorIds(schema: string): string {
  return schema
    .split('\n')
    .map((line) => {
      // The comment is removed only for the checks and the id. The result is built from the whole
      // line, so comments stay in the text.
      const declaration = stripComment(line);
      if (!declaration || declaration.startsWith('---') || WITHOUT_ID.test(declaration)) return line;
      const name = /^[\w.]+/.exec(declaration)![0];
      // Without the padding, an id with leading zeros would get shorter: 0x5c4438 has to be
      // written as `005c4438`.
      const id = FIXED_IDS[name] ?? computeConstructorId(declaration).toString(16).padStart(8, '0');
      // An id that is already there is replaced, not followed by a second one, so the script can
      // run again on its own output.
      return line.replace(/^([\w.]+)(#[0-9a-f]+)?/, `$1#${id}`);
    })
    .join('\n');
}

/** Writes the types of all classes that the schema texts describe. */
export function generateApiTypes(schemas: string[]): string {
  const definitions = schemas.flatMap((schema) => [...parseTl(schema)]);
  const namespaces = groupBy(definitions, ({ namespace }) => namespace ?? '');
  // Definitions without a namespace are printed directly in `Api`. They leave the map so that the
  // loop over the named ones doesn't print them again under an empty name.
  const root = namespaces.get('')!;
  namespaces.delete('');
  // Sorting keeps the order of the namespaces independent of which one a schema mentions first.
  const named = [...namespaces].sort(([a], [b]) => a.localeCompare(b));

  return [
    '// Made from the schema texts by `node scripts/schema.mjs`; change those instead.',
    "import { apiClasses } from './classes';",
    "import type { NoFields, TlClass, TlObject, TlRequest } from './types';",
    '',
    'type ApiClasses = {',
    ...root.map((definition) => `  ${describeClass(definition)}`),
    ...named.flatMap(([namespace, members]) => [
      `  ${namespace}: {`,
      ...members.map((definition) => `    ${describeClass(definition)}`),
      '  };',
    ]),
    '};',
    '',
    'export const Api = apiClasses as unknown as ApiClasses;',
    '',
    'export namespace Api {',
    ...describeTypes(root).map((line) => `  ${line}`),
    ...named.flatMap(([namespace, members]) => [
      `  export namespace ${namespace} {`,
      ...describeTypes(members).map((line) => `    ${line}`),
      '  }',
    ]),
    '}',
    '',
    '/** Every request by its class name, for servers that answer requests. */',
    'export interface RequestsByName {',
    ...definitions
      .filter(({ isFunction }) => isFunction)
      .map((request) => `  '${pathOf(request)}': Api.${pathOf(request)};`),
    '}',
    '',
  ].join('\n');
}

/**
 * Groups appear in the order of their first item, and items keep their order, so equal schemas
 * lead to equal output.
 */
function groupBy<T>(items: T[], keyOf: (item: T) => string): Map<string, T[]> {
  const groups = new Map<string, T[]>();
  for (const item of items) {
    const key = keyOf(item);
    const group = groups.get(key);
    if (group) group.push(item);
    else groups.set(key, [item]);
  }
  return groups;
}

/**
 * Describes what a constructor accepts. Fields `id:long` and `title:string` give `[fields: { id?:
 * bigint; title: string }]`, since a `long` can be left out and a `string` can't.
 */
function describeClass(definition: Definition): string {
  const fields = [...definition.argsConfig].filter(([, { flagIndicator }]) => !flagIndicator);
  // A vector is required even if its elements have an optional type, unless it depends on a flag.
  const isOptional = ({ isFlag, isVector, type }: FieldConfig) => isFlag || (!isVector && OPTIONAL_TYPES.has(type!));
  const record = fields
    .map(([name, config]) => `${name}${isOptional(config) ? '?' : ''}: ${givenTypeOf(config)}`)
    .join('; ');
  // If each field can be left out, so can the whole argument.
  const mark = fields.every(([, config]) => isOptional(config)) ? '?' : '';
  const given = fields.length ? `[fields${mark}: { ${record} }]` : 'NoFields';
  return `${definition.name}: TlClass<Api.${pathOf(definition)}, ${given}>;`;
}

function describeTypes(definitions: Definition[]): string[] {
  const constructors = definitions.filter(({ isFunction }) => !isFunction);
  // Constructors with the same result form one union: `A` and `B` that both result in `User`
  // become `export type TypeUser = A | B;`. Requests aren't part of it, as their result is an
  // answer.
  const unions = groupBy(constructors, ({ result }) => toUnionName(result));
  return [
    ...definitions.map(describeInstance),
    ...[...unions].map(
      ([name, members]) => `export type ${name} = ${members.map((member) => member.name).join(' | ')};`,
    ),
  ];
}

function describeInstance(definition: Definition): string {
  const className = `'${pathOf(definition)}'`;
  const base = definition.isFunction
    ? `TlRequest<${answerTypeOf(definition.result)}, ${className}>`
    : `TlObject<${className}>`;
  // Only fields behind a flag are optional in an instance, unlike in `describeClass`, where
  // numbers and booleans can be left out as well.
  const fields = [...definition.argsConfig]
    .filter(([, { flagIndicator }]) => !flagIndicator)
    .map(([name, config]) => `${name}${config.isFlag ? '?' : ''}: ${typeOf(config)};`);
  return `export interface ${definition.name} extends ${base} {${fields.length ? ` ${fields.join(' ')} ` : ''}}`;
}

function pathOf({ namespace, name }: Definition): string {
  return namespace ? `${namespace}.${name}` : name;
}

/** Bytes to send can be a view of any buffer. Bytes that were read have a buffer of their own. */
function givenTypeOf(config: FieldConfig): string {
  return config.type === 'bytes' ? `Uint8Array${config.isVector ? '[]' : ''}` : typeOf(config);
}

function typeOf({ type, isVector }: FieldConfig): string {
  return `${VALUE_TYPES[type!] ?? toUnionPath(type!)}${isVector ? '[]' : ''}`;
}

function answerTypeOf(result: string): string {
  // An `X` stands for any answer here, which need not be an object, whereas a field of this type
  // is a `TlObject`.
  if (result === 'X') return 'unknown';
  // The result is still plain text, so the vector is taken apart here: `Vector<long>` becomes
  // `bigint[]`.
  const element = /^Vector<(.+)>$/.exec(result)?.[1];
  const type = element ?? result;
  return `${VALUE_TYPES[type] ?? toUnionPath(type)}${element ? '[]' : ''}`;
}

function toUnionPath(type: string): string {
  // Without a dot the index is -1 and the namespace is empty: `User` becomes `Api.TypeUser`, and
  // `auth.Code` becomes `Api.auth.TypeCode`.
  const dot = type.lastIndexOf('.');
  return `Api.${type.slice(0, dot + 1)}${toUnionName(type)}`;
}

function toUnionName(type: string): string {
  // The prefix keeps a union apart from a class of the same name.
  return `Type${toClassName(type.slice(type.lastIndexOf('.') + 1))}`;
}
