/*
 * Covers both sides of the end: a request already waiting is rejected by the close handler, and
 * one made afterwards by `send` itself.
 */
import { PassThrough } from 'node:stream';
import { expect, test } from 'vitest';
import { openDebuggingPipe } from './debuggingPipe';

test('requests to a browser that ends, or has ended, are rejected', async () => {
  const output = new PassThrough();
  const { send } = openDebuggingPipe(new PassThrough(), output, () => {});
  const question = send('Target.getTargets');
  output.destroy();
  await expect(question).rejects.toThrow('has ended');
  await expect(send('Target.getTargets')).rejects.toThrow('has ended');
});
