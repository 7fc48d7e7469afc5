import { createHash, randomUUID } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { deserialize, serialize } from 'node:v8';

const DRAWING = ['emblems', 'films', 'goods', 'landscapes', 'painting', 'portraits', 'scenery', 'views'].map(
  (name) => `./drawing/${name}.ts`,
);
const SOURCES = [...DRAWING, './pictures.ts', './stickers/signs.ts', '../files/jpeg.ts', '../files/png.ts'];

const drawn = new Map<string, unknown>();
let folder: string | undefined;

/**
 * Drawing takes longer than anything else at a first start. So servers in one process share the results, and those
 * that start later read them, until the code that draws has changed.
 */
export function drawOnce<Result>(name: string, draw: () => Result): Result {
  if (!drawn.has(name)) drawn.set(name, readOrDraw(name, draw));
  return drawn.get(name) as Result;
}

function readOrDraw<Result>(name: string, draw: () => Result): Result {
  folder ??= openFolder();
  const path = `${folder}/${name}`;
  if (existsSync(path)) return deserialize(readFileSync(path));

  const result = draw();
  // Others may draw or read the same at this moment, and must not find half a file.
  const draft = `${path}.${randomUUID()}`;
  writeFileSync(draft, serialize(result));
  renameSync(draft, path);
  return result;
}

function openFolder(): string {
  // An older engine can't read what a newer one has stored.
  const hash = createHash('sha1').update(process.version);
  for (const source of SOURCES) hash.update(readFileSync(new URL(source, import.meta.url)));
  const path = fileURLToPath(new URL(`../../.cache/drawn/${hash.digest('hex').slice(0, 12)}`, import.meta.url));
  mkdirSync(path, { recursive: true });
  return path;
}
