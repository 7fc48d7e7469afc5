/*
 * Compares the stored schema texts and generated types with what the generator makes of them now,
 * and looks for names or ids that occur twice. Nothing is written here.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { fillConstructorIds, generateApiTypes } from './schemaTypes';

const folder = new URL('../src/api/kordex/', import.meta.url);
const read = (path: string) => readFileSync(new URL(path, folder), 'utf8');

test('constructor ids and types match the schema texts (otherwise run `node scripts/schema.mjs`)', () => {
  const schemas = [read('schema/protocol.tl'), read('schema/api.tl')];
  expect(schemas.map(fillConstructorIds)).toEqual(schemas);
  // Comparing first keeps a failure from printing the whole generated file.
  expect(generateApiTypes(schemas) === read('tl/api.generated.ts')).toBe(true);
});

test('each declaration has its own id and class', () => {
  const declarations = `${read('schema/protocol.tl')}\n${read('schema/api.tl')}`.match(/^[\w.]+#[0-9a-f]+/gm)!;
  const [names, ids] = [0, 1].map((part) => declarations.map((declaration) => declaration.split('#')[part]));
  expect(new Set(names).size).toBe(names!.length);
  expect(new Set(ids).size).toBe(ids!.length);
});
