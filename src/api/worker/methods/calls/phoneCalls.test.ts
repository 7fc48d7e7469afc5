/*
 * Checks that getDhConfig rejects a group that the client doesn't know, here a prime of 256 bytes
 * that are all 255.
 */
import { expect, test } from 'vitest';
import { answerRequests } from '../../../../../test/answeringClient';
import { Api } from '../../../kordex';
import { getDhConfig } from './phoneCalls';

test('a group that only the server knows is no place for a secret', async () => {
  const random = new Uint8Array(256);
  answerRequests(() => new Api.messages.DhConfig({ g: 3, p: new Uint8Array(256).fill(255), random }));
  await expect(getDhConfig()).rejects.toThrow('unsafe group');
});
