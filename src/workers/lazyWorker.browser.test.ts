import { expect, test } from 'vitest';
import { LazyWorker } from './lazyWorker';

test('whoever calls a worker whose script cannot be had waits for no answer', async () => {
  const worker = new LazyWorker('/no-such-script.js');
  expect(await worker.request({ name: 'anything', args: [] })).toBeUndefined();
  expect(await worker.request({ name: 'anything', args: [] })).toBeUndefined();
});
