/*
 * Tests the media loader with a simulated server, browser cache and clock. Each call of the mocked
 * `callApi` adds an entry to `downloads`, through which a test reports progress, answers or fails
 * at a moment of its choice. The mocked cache finds nothing unless a test queues a result. What
 * the loader keeps in memory outlasts a test, so each test needs media names of its own.
 */
import { resolveObjectURL } from 'node:buffer';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as cacheApi from '../../shared/cacheStorage';
import { ApiMediaFormat, MEDIA_CACHE_NAME, MEDIA_CACHE_NAME_AVATARS } from '../../shared/constants';
import { callApi, cancelApiProgress } from '../callApi';
import { cancelMediaProgress, fetchMedia, getMediaFromMemory, holdMedia } from '.';

vi.mock('../callApi');
// Only `fetch` is replaced. The rest stays real, since the tests compare with the module's `Type`
// values.
vi.mock(import('../../shared/cacheStorage'), async (importOriginal) => ({
  ...(await importOriginal()),
  fetch: vi.fn(),
}));

type Download = {
  request: { url: string };
  onProgress: (progress: number) => void;
  resolve: (answer: { dataBlob: Blob | string } | undefined) => void;
  reject: (error: { message: string }) => void;
};

const { BlobUrl, Text } = ApiMediaFormat;
const picture = { dataBlob: new Blob(['picture'], { type: 'image/jpeg' }) };
let downloads: Download[] = [];

beforeEach(() => {
  vi.useFakeTimers();
  downloads = [];
  vi.mocked(callApi).mockImplementation(
    ((_name: string, request: Download['request'], onProgress: () => void) =>
      new Promise((resolve, reject) => {
        downloads.push({ request, onProgress, resolve, reject });
      })) as never,
  );
});
afterEach(() => {
  vi.useRealTimers();
  vi.clearAllMocks();
});
/**
 * Lets pending promises and timers that are already due run without moving the clock. A download
 * only appears in `downloads` after the cache lookup, so tests wait for this first.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);

test('two views of one picture share its download, its progress and its URL', async () => {
  const [first, second] = [vi.fn(), vi.fn()];
  const urls = Promise.all([
    fetchMedia('photo1?size=x', BlobUrl, first, 'first'),
    fetchMedia('photo1?size=x', BlobUrl, second, 'second'),
  ]);
  await settle();
  expect(downloads).toHaveLength(1);
  downloads[0].onProgress(0.5);
  expect(first).toHaveBeenCalledWith(0.5);
  expect(second).toHaveBeenCalledWith(0.5);

  downloads[0].resolve(picture);
  const [url, sameUrl] = await urls;
  expect(url).toMatch(/^blob:/);
  expect(sameUrl).toBe(url);
  expect(getMediaFromMemory('photo1?size=x')).toBe(url);
});

test.each([
  ['video/mp4', 'video/mp4'],
  ['audio/mpeg; codecs=mp3', 'audio/mpeg'],
  ['text/html', 'application/octet-stream'],
  ['text/xml', 'application/octet-stream'],
  ['image/any+xml', 'application/octet-stream'],
  ['image/png,text/html', 'application/octet-stream'],
])('a file of type %s gets an address of the safe type %s', async (type, expected) => {
  // A blob address belongs to the app's own origin, so a page or script opened from it would run
  // as part of the app. Types that could do so are expected to become a plain binary type.
  vi.mocked(cacheApi.fetch).mockResolvedValueOnce(new Blob(['<script>'], { type }));
  const url = await fetchMedia(`document ${type}`, BlobUrl);
  // Node returns the blob behind the address, so this checks the type that the browser would see.
  expect(resolveObjectURL(url!)!.type).toBe(expected);
});

test("an SVG file gets an address outside of the app's origin", async () => {
  // In a data address, # would start a fragment and % an escape, and ü has to be encoded. The text
  // only comes back unchanged below if all three are escaped.
  const text = '<svg xmlns="http://www.w3.org/2000/svg"><text>100% #ü</text></svg>';
  vi.mocked(cacheApi.fetch).mockResolvedValueOnce(new Blob([text], { type: 'image/svg+xml' }));
  const url = await fetchMedia('document1', BlobUrl);
  expect(url).toMatch(/^data:image\/svg\+xml,/);
  expect(await (await fetch(url!)).text()).toBe(text);
});

test("files in the browser's cache are not downloaded again", async () => {
  // The queued results are used up in the order of the two requests.
  vi.mocked(cacheApi.fetch).mockResolvedValueOnce('a story').mockResolvedValueOnce(picture.dataBlob);
  expect(await fetchMedia('document2', Text)).toBe('a story');
  expect(await fetchMedia('avatar3?4', BlobUrl)).toMatch(/^blob:/);
  expect(vi.mocked(cacheApi.fetch).mock.calls).toEqual([
    [MEDIA_CACHE_NAME, 'document2', cacheApi.Type.Text],
    [MEDIA_CACHE_NAME_AVATARS, 'avatar3?4', cacheApi.Type.Blob],
  ]);
  expect(downloads).toEqual([]);
});

test('a forwarded photo is found where the cache has the one of the first message', async () => {
  // The first two names differ in the message but share the 7 after the colon and the size, so
  // they must lead to the same cache entry. The third asks for another size and must not.
  for (const hash of ['msg-1001-5:7?size=x', 'msg42-9:7?size=x', 'msg42-9:7?size=y']) {
    vi.mocked(cacheApi.fetch).mockResolvedValueOnce(picture.dataBlob);
    await fetchMedia(hash, BlobUrl);
  }
  const [first, forwarded, larger] = vi.mocked(cacheApi.fetch).mock.calls.map(([, name]) => name);
  expect(forwarded).toBe(first);
  expect(larger).not.toBe(first);
});

test('an empty answer is requested again three times', async () => {
  const [one, other] = [fetchMedia('photo5', BlobUrl), fetchMedia('photo5', BlobUrl)];
  // One request and three repetitions, each due 2000 ms after an empty answer: nothing may happen
  // at 1999 ms. After the fourth answer, the same wait must not bring a fifth.
  for (const count of [1, 2, 3, 4]) {
    await settle();
    expect(downloads).toHaveLength(count);
    downloads[count - 1].resolve(undefined);
    await vi.advanceTimersByTimeAsync(1999);
    expect(downloads).toHaveLength(count);
    await vi.advanceTimersByTimeAsync(1);
  }
  expect(await Promise.all([one, other])).toEqual([undefined, undefined]);
  // Both callers shared one series of attempts; separate ones would have made eight downloads.
  expect(downloads).toHaveLength(4);

  // The failure isn't remembered: a later request starts a fifth download, at index 4.
  const later = fetchMedia('photo5', BlobUrl);
  await settle();
  downloads[4].resolve(picture);
  expect(await later).toMatch(/^blob:/);
});

test('an error ends the load at once', async () => {
  const load = fetchMedia('photo6', BlobUrl);
  await settle();
  downloads[0].reject({ message: 'FILE_ID_INVALID' });
  // The clock stands still here, so this would never settle if the error led to a pause before
  // another attempt.
  expect(await load).toBeUndefined();
  expect(downloads).toHaveLength(1);
});

test('a download is cancelled with its last waiting view, and can be started again', async () => {
  const [first, second] = [vi.fn(), vi.fn()];
  const abandoned = fetchMedia('photo7', BlobUrl, first, 'first');
  void fetchMedia('photo7', BlobUrl, second, 'second');
  await settle();

  cancelMediaProgress(first);
  expect(first).toHaveProperty('isCanceled', true);
  expect(cancelApiProgress).not.toHaveBeenCalled();
  cancelMediaProgress(second);
  // The progress callback that the loader passed to `callApi` identifies the download to cancel.
  expect(cancelApiProgress).toHaveBeenCalledExactlyOnceWith(downloads[0].onProgress);

  // The view returns before the cancelled download has failed. The late error must end only the
  // old load and leave the new one, `downloads[1]`, with its callback.
  const wanted = fetchMedia('photo7', BlobUrl, first, 'first');
  await settle();
  downloads[0].reject({ message: 'USER_CANCELED' });
  expect(await abandoned).toBeUndefined();
  downloads[1].onProgress(1);
  // The callback was marked as cancelled above, yet it must receive progress again after the new
  // request.
  expect(first).toHaveBeenCalledExactlyOnceWith(1);
  downloads[1].resolve(picture);
  expect(await wanted).toMatch(/^blob:/);
});

test('a view without a progress callback keeps a download running', async () => {
  const onProgress = vi.fn();
  // Without a callback, this view has no way to cancel, so it has to count as still waiting.
  const patient = fetchMedia('photo8', BlobUrl);
  void fetchMedia('photo8', BlobUrl, onProgress, 'view');
  await settle();
  cancelMediaProgress(onProgress);
  expect(cancelApiProgress).not.toHaveBeenCalled();
  downloads[0].resolve(picture);
  expect(await patient).toMatch(/^blob:/);
});

test('a picture that is too large for the cache leaves the memory some time after its last view', async () => {
  const load = fetchMedia('photo9?size=y', BlobUrl);
  await settle();
  downloads[0].resolve({ dataBlob: new Blob([new Uint8Array(600_000)], { type: 'image/jpeg' }) });
  const url = await load;
  // Each hold returns its own function to release it, and the picture must stay until both were
  // called.
  const [closeFirst, closeSecond] = [holdMedia('photo9?size=y')!, holdMedia('photo9?size=y')!];
  closeFirst();
  // Runs whatever timers are pending, so the test doesn't depend on the length of the delay.
  await vi.runAllTimersAsync();
  expect(getMediaFromMemory('photo9?size=y')).toBe(url);

  closeSecond();
  await vi.runAllTimersAsync();
  expect(getMediaFromMemory('photo9?size=y')).toBeUndefined();
  // The address itself must be revoked too, as otherwise the browser would keep the blob in
  // memory.
  expect(resolveObjectURL(url!)).toBeUndefined();
});
