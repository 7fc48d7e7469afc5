/*
 * Plays the whole key exchange in memory, with doAuthentication on one side and the local server's
 * KeyExchanges on the other. The helper exchange joins them through a sender that passes each
 * answer to a callback, which may alter it before the client sees it. Both sides get a fixed
 * clock, and the keys that the server makes are collected. One test compares them with the
 * client's key, the others expect an altered answer to be refused with a certain message.
 */
import { beforeAll, describe, expect, test, vi } from 'vitest';

import { KeyExchanges } from '../../../../localServer/protocol/keyExchange';
import { createIdentityText, readIdentity } from '../../../../localServer/protocol/serverIdentity';
import { Logger } from '../logger';
import { realSurroundings } from '../surroundings';
import { Api, type TlObject } from '../tl';
import { doAuthentication } from './authenticator';

const identity = readIdentity(createIdentityText());

// The profile has to name the public half of the same identity, or step 2 would find no known
// fingerprint in the offer.
beforeAll(() => {
  Logger.setLevel('error');
  const publicKey = { fingerprint: String(identity.fingerprint), n: identity.modulus, e: identity.exponent };
  vi.stubGlobal('__SERVER_PROFILE__', { apiId: 1, apiHash: '', publicKeys: [publicKey], dataCentres: [] });
});

/** Runs the key exchange while an attacker changes the server's answers. */
async function exchange(alter: (answer: TlObject) => unknown = (answer) => answer, serverTime = 0) {
  const serverKeys: Uint8Array[] = [];
  const serverSurroundings = { ...realSurroundings, now: () => serverTime };
  const server = new KeyExchanges(identity, serverSurroundings, (key) => serverKeys.push(key));
  const sender = { send: async (request: TlObject) => alter(server.answer(request) as unknown as TlObject) };
  const result = await doAuthentication(sender, new Logger(), { ...realSurroundings, now: () => 5500 });
  return { ...result, serverKeys };
}

test('client and server make the same key of full length, and the client learns the offset of the clocks', async () => {
  const { authKey, timeOffset, serverKeys } = await exchange(undefined, 65000);
  expect(authKey.getKey()).toHaveLength(256);
  expect(serverKeys.map((key) => Array.from(key))).toEqual([Array.from(authKey.getKey()!)]);
  // The server's clock stands at 65000 ms and the client's at 5500 ms, so the offset is 65 - 5 =
  // 60 seconds.
  expect(timeOffset).toBe(60);
});

describe('an altered answer ends the exchange', () => {
  // Changes the answer in place, so that it keeps its class and still passes the instanceof
  // checks.
  const altered = <Fields extends object>(answer: TlObject, fields: Fields) => Object.assign(answer, fields);

  test.each<[string, (answer: TlObject) => unknown, string]>([
    [
      'another nonce',
      (answer) => (answer instanceof Api.ResPQ ? altered(answer, { nonce: 1n }) : answer),
      'Step 1 invalid nonce from server',
    ],
    [
      'a prime instead of a product, which no walk would ever split',
      (answer) =>
        answer instanceof Api.ResPQ ? altered(answer, { pq: Uint8Array.of(0x7f, 0xff, 0xff, 0xff) }) : answer,
      'The number has no two factors',
    ],
    [
      'an unknown server key',
      (answer) => (answer instanceof Api.ResPQ ? altered(answer, { serverPublicKeyFingerprints: [5n] }) : answer),
      'Step 2 could not find a valid key for fingerprints',
    ],
    [
      'an encrypted half with one other bit',
      (answer) => {
        // The bit lies in the last block of 16 bytes. The blocks before it decrypt as usual, so
        // the object can still be read and it is the hash that shows the change.
        if (answer instanceof Api.ServerDHParamsOk) answer.encryptedAnswer[answer.encryptedAnswer.length - 16] ^= 1;
        return answer;
      },
      'Step 3 Invalid hash answer',
    ],
    [
      'a wrong proof of the common key',
      (answer) => (answer instanceof Api.DhGenOk ? altered(answer, { newNonceHash1: 7n }) : answer),
      'Step 3 invalid new nonce hash',
    ],
    [
      'no step of the exchange at all',
      (answer) => (answer instanceof Api.DhGenOk ? new Api.Pong({ msgId: 1n, pingId: 1n }) : answer),
      'Step 3.1 answer was Pong',
    ],
  ])('%s', async (_, alter, message) => {
    await expect(exchange(alter)).rejects.toThrow(message);
  });
});
