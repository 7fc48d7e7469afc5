import { createHash, randomUUID } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { deserialize, serialize } from 'node:v8';

const DRAWING = readdirSync(new URL('./drawing', import.meta.url)).map((name) => `./drawing/${name}`);
const SOURCES = [...DRAWING, './pictures.ts', './stickers/signs.ts', '../files/jpeg.ts', '../files/png.ts'];

const drawn = new Map<string, unknown>();
let folder: string | undefined;

/**
 * Draws a picture only once, since drawing takes most of the time at a first start. The result is stored on the disk,
 * where later servers find it until the code that draws has changed.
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
  // Other processes may draw or read the same picture now, and must not find an incomplete file.
  const draft = `${path}.${randomUUID()}`;
  writeFileSync(draft, serialize(result));
  renameSync(draft, path);
  return result;
}

function openFolder(): string {
  // Node's version is a part of the folder's name, since an older one can't read what a newer one has stored.
  const hash = createHash('sha1').update(process.version);
  for (const source of SOURCES) hash.update(readFileSync(new URL(source, import.meta.url)));
  const path = fileURLToPath(new URL(`../../.cache/drawn/${hash.digest('hex').slice(0, 12)}`, import.meta.url));
  mkdirSync(path, { recursive: true });
  return path;
}
