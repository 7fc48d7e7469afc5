/*
 * Tests the digests on a small source tree in a temporary folder, which all cases share and which
 * is removed at the end.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { digestSources } from './digests';

const folder = mkdtempSync(join(tmpdir(), 'sources-'));
afterAll(() => rmSync(folder, { recursive: true }));

function write(path: string, text: string) {
  mkdirSync(dirname(join(folder, path)), { recursive: true });
  writeFileSync(join(folder, path), text);
}
// The digest reads `public`, `scripts`, `src` and `localServer/languages`, and would throw if one
// of these folders didn't exist.
write('localServer/languages/english.ts', 'old');
for (const path of [
  'index.html',
  'public/icon.svg',
  'scripts/plugin.ts',
  'src/main.tsx',
  'src/shared/languages/texts.ts',
])
  write(path, 'old');

test.each([
  ['src/components/Chat.tsx', true],
  ['index.html', true],
  ['package-lock.json', true],
  ['public/icon.svg', true],
  ['localServer/languages/english.ts', true],
  ['README.md', false],
  ['data/journal.json', false],
  ['public/img-apple-64/1f600.png', false],
])('a change of %s asks for a new build: %s', (path, isBuilt) => {
  // Taken anew in each case, as files written by earlier cases stay. A file that didn't exist
  // before, such as `package-lock.json`, counts as a change too.
  const before = digestSources(folder, {});
  write(path, 'new');
  expect(digestSources(folder, {}) !== before).toBe(isBuilt);
});

test('another server profile asks for a new build', () => {
  expect(digestSources(folder, { port: 1 })).not.toBe(digestSources(folder, { port: 2 }));
});
