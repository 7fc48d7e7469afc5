/*
 * Checks where the answers for app files come from, with a fake network and a fake cache storage.
 * `entries` plays the cache of the running release and `entriesOfLastRelease` the older one; the
 * text of a response tells its source. `load` sends a request through `answerAppFile` and moves
 * the fake clock past the time limit of a step. Before each test, the maps are emptied and the
 * network answers with 'new' again.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerAppFile, forgetOldAppFiles } from './appFiles';

const SCOPE = 'https://app.example/';
const HASHED = `${SCOPE}assets/index-0123456789abcdef0123.js`;
const entries = new Map<string, Response>();
const entriesOfLastRelease = new Map<string, Response>();
const fetchFile = vi.fn<(request: Request | string, options?: RequestInit) => Promise<Response>>();

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  entries.clear();
  entriesOfLastRelease.clear();
  fetchFile.mockReset().mockImplementation(async () => new Response('new'));
  vi.stubGlobal('fetch', fetchFile);
  vi.stubGlobal('caches', {
    // A lookup with a cache name sees only the running release here, one without a name only the
    // last. A body can be read only once, so the stored response is cloned.
    match: async ({ url }: Request, { cacheName }: MultiCacheQueryOptions) =>
      (cacheName ? entries : entriesOfLastRelease).get(url)?.clone(),
    open: async () => ({ put: async ({ url }: Request, response: Response) => void entries.set(url, response) }),
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

async function load(url: string) {
  const answer = answerAppFile(new Request(url), SCOPE);
  await vi.advanceTimersByTimeAsync(4000);
  // If the request is left to the browser, there is no answer and the result is `undefined`.
  return (await answer)?.text();
}

test.each([
  ['the page', SCOPE, 'new'],
  ['a page document', `${SCOPE}unsupported.html`, 'new'],
  ['a file that never changes', HASHED, 'kept'],
  ['a script that changes only with a release', `${SCOPE}compatibility.js`, 'kept'],
  ['an emoji', `${SCOPE}img-apple-64/1f600.png`, 'kept'],
  ['a file that may change', `${SCOPE}notification.mp3`, undefined],
  ['a file of somebody else', HASHED.replace('app', 'other'), undefined],
])('%s is answered by the network, the cache or the browser itself', async (_what, url, text) => {
  entries.set(url, new Response('kept'));
  expect(await load(url)).toBe(text);
});

test('the page comes from the server, even if the browser takes its own copy for fresh', async () => {
  fetchFile.mockImplementation(
    async (_request, options) => new Response(options?.cache === 'no-cache' ? 'new' : 'old'),
  );
  expect(await load(SCOPE)).toBe('new');
});

test('the stored page is used if the server is slow, not reachable or answers with an error', async () => {
  // The order 3000 < 3900 < 4000 matters: the step gives up after 3000 ms, but `load` waits long
  // enough that without this limit the text would be 'late'.
  const slow = () => new Promise<Response>((resolve) => setTimeout(() => resolve(new Response('late')), 3900));
  for (const answer of [slow, () => Promise.reject(new Error()), async () => new Response('', { status: 500 })]) {
    entries.set(SCOPE, new Response('kept'));
    fetchFile.mockImplementation(answer);
    expect(await load(SCOPE)).toBe('kept');
  }
});

test("a proxy's page is neither kept nor taken for a file of the app", async () => {
  const proxyPage = () => new Response('Welcome to our hotel', { headers: { 'Content-Type': 'text/html' } });
  fetchFile.mockImplementation(async () => proxyPage());
  // The user still sees the page, but `keep` drops it, as it lacks the client's first script.
  expect(await load(SCOPE)).toBe('Welcome to our hotel');
  await load(HASHED);
  expect(entries.size).toBe(0);

  entries.set(HASHED, proxyPage());
  fetchFile.mockImplementation(async () => new Response('new'));
  expect(await load(HASHED)).toBe('new');
});

test('a page of the last release gets its files after the server has deleted them, and a new page only gets its own', async () => {
  entriesOfLastRelease.set(HASHED, new Response('old')).set(`${SCOPE}compatibility.js`, new Response('old'));
  // The old copy is passed over: the first lookup names the running release's cache, and then the
  // network answers.
  expect(await load(`${SCOPE}compatibility.js`)).toBe('new');
  fetchFile.mockImplementation(async () => new Response('missing', { status: 404 }));
  expect(await load(HASHED)).toBe('old');
});

test('of earlier releases, only the last one keeps its files', async () => {
  const forget = vi.fn();
  // The current cache and the one with another prefix are filtered out, which leaves 1 and 2.
  // `slice(0, -1)` then spares the last, so the order of the names counts.
  const names = ['pv-assets-1', 'pv-media', 'pv-assets-2', 'pv-assets-undefined'];
  vi.stubGlobal('caches', { keys: async () => names, delete: forget });
  await forgetOldAppFiles();
  expect(forget.mock.calls).toEqual([['pv-assets-1']]);
});

test('a file that could not be loaded is not stored', async () => {
  fetchFile.mockImplementation(async () => new Response('missing', { status: 404 }));
  expect(await load(HASHED)).toBe('missing');
  expect(entries.size).toBe(0);
});
