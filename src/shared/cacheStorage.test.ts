/*
 * Checks how content is saved and read back, with a map in place of the browser's cache.
 * `getCaches` looks up `caches` at each call, so a stub takes effect although the module is
 * already loaded.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as cacheApi from './cacheStorage';

const entries = new Map<string, Response>();

beforeEach(() => {
  const cache = {
    // The body of a response can be read only once, so each match returns a copy and the entry
    // stays readable.
    match: async (address: string) => entries.get(address)?.clone(),
    put: async (address: string, response: Response) => void entries.set(address, response),
  };
  vi.stubGlobal('caches', { open: async () => cache });
});
afterEach(() => {
  entries.clear();
  vi.unstubAllGlobals();
});

test('saved content can be read in each format', async () => {
  await cacheApi.save('store', 'staticMap:1?lat=2', { a: 1 });
  // The colon becomes "_", while the query is kept. The slash in front comes from the base
  // address, which is added only if `IS_DESKTOP_BUILD` is set; `new URL(entry)` below needs it as
  // well.
  expect([...entries.keys()][0]).toMatch(/\/staticMap_1\?lat=2$/);
  expect(await cacheApi.fetch('store', 'staticMap:1?lat=2', cacheApi.Type.Json)).toEqual({ a: 1 });

  await cacheApi.save('store', 'photo1', new Blob(['abc'], { type: 'image/png' }));
  const blob = await cacheApi.fetch('store', 'photo1', cacheApi.Type.Blob);
  expect(blob).toMatchObject({ size: 3, type: 'image/png' });
  expect(await cacheApi.fetch('store', 'photo2', cacheApi.Type.Blob)).toBeUndefined();
});

test("the address of a web document can't lead to the entry of another file", async () => {
  const address = 'https://evil.example/a/../../../photo1?size=x#b';
  await cacheApi.save('store', `webDocument:${address}`, 'abc');
  const [entry] = entries.keys();
  // Escaped, the whole key is a single path segment. Otherwise "/../" would be resolved, and
  // "?size=x#b" would no longer be part of the path.
  expect(new URL(entry).pathname).toMatch(/^\/webDocument.*photo1.*b$/);
  expect(await cacheApi.fetch('store', `webDocument:${address}`, cacheApi.Type.Text)).toBe('abc');
});

// Only keys that start with "avatar" are refused when their type is a text; a document may be one.
test.each([
  ['document1', 'text/html', 'text/html'],
  ['avatar1', 'text/plain', undefined],
])('%s of type %s comes back as %s', async (key, type, expected) => {
  await cacheApi.save('store', key, new Blob(['<p>'], { type }));
  const blob = await cacheApi.fetch('store', key, cacheApi.Type.Blob);
  expect(blob?.type).toBe(expected);
});

test('without a storage, nothing is saved and no error is thrown', async () => {
  vi.stubGlobal('caches', undefined);
  expect(await cacheApi.save('store', 'photo1', 'abc')).toBe(false);
  expect(await cacheApi.fetch('store', 'photo1', cacheApi.Type.Text)).toBeUndefined();
});
