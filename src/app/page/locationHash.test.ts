/*
 * Checks how the hash of an address turns into a message list and back, and how start parameters
 * are read and then dropped. Each case loads the module afresh with an imitated window, because
 * the module reads the hash while it is imported.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { MessageListEntry } from '../../global/types';

afterEach(() => vi.unstubAllGlobals());

/** Loads the module as in a new page whose address ends in this hash. */
async function loadPage(hash: string) {
  // Without this, the import below would return the module of the previous case, with its hash
  // already parsed.
  vi.resetModules();
  const replaceState = vi.fn();
  const location = { pathname: '/', search: '?test', hash, href: `https://app.example/?test${hash}` };
  vi.stubGlobal('window', { location, history: { state: null, replaceState } });
  // The address is the third argument of `replaceState`. It is undefined if the history was left
  // alone.
  return { ...(await import('./locationHash')), getNewAddress: () => replaceState.mock.lastCall?.[2] };
}

test.each<[hash: string, list: MessageListEntry | undefined]>([
  ['5', { chatId: '5', threadId: -1, type: 'thread' }],
  ['-5_pinned', { chatId: '-5', threadId: -1, type: 'pinned' }],
  ['-1001234567890_15', { chatId: '-1001234567890', threadId: 15, type: 'thread' }],
  ['-1001234567890_15_scheduled', { chatId: '-1001234567890', threadId: 15, type: 'scheduled' }],
  ['news_15', undefined],
  ['', undefined],
])('the hash "%s" is read as a message list and created from it', async (hash, list) => {
  const { parseLocationHash, createLocationHash, getNewAddress } = await loadPage(hash && `#${hash}`);
  expect(parseLocationHash()).toEqual(list);
  if (list) expect(createLocationHash(list.chatId, list.type, list.threadId)).toBe(hash);
  expect(getNewAddress()).toBeUndefined();
});

// In the second case the hash has no '?' but contains '=', so all of it counts as parameters and
// no '#' remains.
test.each([
  ['#5_pinned?vxWebAuthToken=abc&vxWebAuthDcId=2', '/?test#5_pinned'],
  ['#vxWebAuthToken=abc&vxWebAuthDcId=2', '/?test'],
])('parameters for the start are removed from the address: %s', async (hash, address) => {
  const { parseInitialLocationHash, clearWebAuthToken, resetInitialLocationHash, getNewAddress } = await loadPage(hash);
  expect(parseInitialLocationHash()).toEqual({ vxWebAuthToken: 'abc', vxWebAuthDcId: '2' });
  expect(getNewAddress()).toBe(address);

  clearWebAuthToken();
  expect(parseInitialLocationHash()).toEqual({ vxWebAuthDcId: '2' });
  // The hash counts as parsed even after the reset, so the next call returns the emptied
  // parameters.
  resetInitialLocationHash();
  expect(parseInitialLocationHash()).toBeUndefined();
});
