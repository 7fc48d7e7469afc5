/*
 * Checks which files are requested for use without a network, and in which order. The imitated
 * `fetch` records each address except that of the file list, so the tests can compare the requests
 * made before and after a pause.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { prepareForOffline } from './offlineFiles';

/**
 * Calls of `vi.mock` run before the imports, so the function they use has to be created just as
 * early.
 */
const isWaitingForData = vi.hoisted(() => vi.fn(() => false));
vi.mock('../callApi', () => ({ isWaitingForData }));
vi.mock('../bundles', () => ({ Bundles: {}, loadBundle: async () => {}, isLoadingBundle: () => false }));
vi.mock('../../lib/stickerPlayer', () => ({ ensureLottiePlayer: async () => {} }));

const PAGE = 'https://client.example/';
const toUrl = (name: string) => `${PAGE}assets/${name}-0123456789abcdef0123.js`;

const fetched: string[] = [];
beforeEach(() => {
  vi.useFakeTimers();
  fetched.length = 0;
  vi.stubGlobal('window', { location: { origin: 'https://client.example', pathname: '/' } });
  vi.stubGlobal('document', { baseURI: PAGE });
  // No file is found in the cache, so each one has to be requested.
  vi.stubGlobal('caches', { keys: async () => ['pv-assets-1'], match: async () => undefined });
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([{ name: toUrl('index') } as PerformanceEntry]);
  vi.stubGlobal('fetch', async (url: string) => {
    if (url === 'files.json') return Response.json([toUrl('settings'), toUrl('calls')]);
    fetched.push(url);
    return new Response();
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function prepare(connection?: Navigator['connection']) {
  vi.stubGlobal('navigator', { serviceWorker: { controller: {} }, connection });
  return prepareForOffline();
}

test('the files for times without a network wait while messages or pictures load', async () => {
  // The line counts as busy once two files are fetched: the script the page began with, and the
  // page itself. The files from the list then have to wait.
  isWaitingForData.mockImplementation(() => fetched.length === 2);
  const preparation = prepare();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(fetched).toEqual([toUrl('index'), PAGE]);

  isWaitingForData.mockReturnValue(false);
  await vi.advanceTimersByTimeAsync(10_000);
  await preparation;
  expect(fetched.slice(2)).toEqual([toUrl('settings'), toUrl('calls')]);
});

test('whoever saves data only keeps the files that the page has used', async () => {
  // With `saveData`, the file list isn't even requested, so the files named in it are missing from
  // the result.
  await prepare({ saveData: true });
  expect(fetched).toEqual([toUrl('index'), PAGE]);
});
