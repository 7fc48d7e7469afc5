/*
 * Checks that calls resolve to `undefined` when the script is missing, also the second, which
 * starts another worker.
 */
import { expect, test } from 'vitest';
import { LazyWorker } from './lazyWorker';

test("a call ends without an answer if the worker's script cannot be loaded", async () => {
  const worker = new LazyWorker('/no-such-script.js');
  expect(await worker.request({ name: 'anything', args: [] })).toBeUndefined();
  expect(await worker.request({ name: 'anything', args: [] })).toBeUndefined();
});
