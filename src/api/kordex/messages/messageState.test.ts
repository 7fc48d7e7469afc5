/*
 * Checks the auth key's derived values, the encryption of session messages and calls, and the
 * numbering of sent messages. A fixed key and a fixed clock make ids and hashes repeatable, so
 * they can be compared with constants. The refusal tests feed packets to `decryptMessageData`,
 * which checks key id, lengths, message key, session id and duplicates in that order. The id tests
 * call `_getNewMsgId` directly and move the clock or its offset between calls.
 */
import { describe, expect, test } from 'vitest';

import { encryptPacket } from '../../../../localServer/protocol/packets';
import { SeededRandom } from '../../../../test/simulation/simulatedTime';
import { readBigIntFromBuffer, toSignedLittleBuffer } from '../bytes';
import { InvalidBufferError, SecurityError } from '../errors';
import { AuthKey } from '../keyExchange/authKey';
import { realSurroundings } from '../surroundings';
import { Api } from '../tl';
import { CallEncryptionState } from './callEncryption';
import { EncryptionState } from './messageState';

const fromHex = (hex: string) => new Uint8Array(Buffer.from(hex, 'hex'));
const toHex = (bytes: Uint8Array) => Buffer.from(bytes).toString('hex');

/**
 * Each call makes a new object with the same 256 bytes, so separate states can read each other's
 * packets.
 */
function makeKey() {
  const key = new AuthKey();
  key.setKey(Uint8Array.from({ length: 256 }, (_, i) => i));
  return key;
}

function makeStateAt(now: number) {
  return new EncryptionState(makeKey(), undefined, { ...realSurroundings, now: () => now });
}

test('an auth key is known by parts of its hash', () => {
  const key = makeKey();
  // The last 8 of these 20 bytes, read as a little-endian number, are `keyId`; the first 8 are
  // `auxHash`.
  expect(toHex(key.getHash()!)).toBe('4916d6bdb7f78e6803698cab32d1586ea457dfc8');
  expect(key.auxHash).toBe(7534231595173418569n);
  expect(key.keyId).toBe(14474384091129631026n);
  const newNonce = readBigIntFromBuffer(
    Uint8Array.from({ length: 32 }, (_, i) => i + 1),
    true,
    true,
  );
  expect(toHex(toSignedLittleBuffer(key.calcNewNonceHash(newNonce, 1), 16))).toBe('1314d70d9ebb8f995da568eb641577ec');
});

test('a wait for the key ends with the key or with its signal', async () => {
  const key = new AuthKey();
  const drop = new AbortController();
  const dropped = key.waitForKey(drop.signal);
  const waited = key.waitForKey();
  // Ends only the wait that was given this signal; the other stays pending until `setKey`.
  drop.abort(new Error('dropped'));
  await expect(dropped).rejects.toThrow('dropped');
  key.setKey(makeKey());
  await expect(waited).resolves.toBeUndefined();
});

describe('messages of a session', () => {
  const packet = fromHex(
    '32d1586ea457dfc875da96741c0c015a0ce20e0fac34b6f3a0917789d50ba83be43065d92e4c9e0fe2b13e4ed9eb3a85' +
      'cdcdb6438c8d705503a8c53b61a68514413c06b3679f6d9c27d36f2ab42ddce73e4f2062c46d43f7',
  );

  test('a packet is refused the second time', async () => {
    // A clock at 0 does no harm here: `#checkTime` runs only for updates, and a pong is none.
    const state = makeStateAt(0);
    // Replaces the random id from `reset`, because the packet was made for session 1.
    state.id = 1n;
    const message = await state.decryptMessageData(packet);
    expect(message).toMatchObject({ msgId: 7301444403200000001n, seqNo: 1 });
    expect(message.obj).toEqual(new Api.Pong({ msgId: 4n, pingId: 7n }));
    await expect(state.decryptMessageData(packet)).rejects.toThrow('Duplicate msgIds');
  });

  test('a packet is still refused a second time when a thousand others have come since', async () => {
    const key = makeKey();
    const state = new EncryptionState(key);
    const body = Buffer.from(new Api.Pong({ msgId: 4n, pingId: 7n }).getBytes());
    const packets = Array.from({ length: 1000 }, (_, index) => {
      const message = { salt: 0n, sessionId: state.id, msgId: BigInt(index + 1), seqNo: 1, body };
      return encryptPacket(key.getKey()!, key.keyId!, message, realSurroundings.randomBytes);
    });
    for (const packet of packets) await state.decryptMessageData(packet);
    // Only 500 ids are kept, so 501 to 1000 are still in `msgIds` and `#lastForgottenId` is 500.
    // Index 0 has id 1 and is refused by that limit; 600 and 999 have ids 601 and 1000 and are
    // found in the set.
    for (const index of [0, 600, 999]) {
      await expect(state.decryptMessageData(packets[index])).rejects.toThrow('Duplicate msgIds');
    }
  });

  test('an altered or foreign packet is refused', async () => {
    const state = makeStateAt(0);
    state.id = 2n;
    // The session id is read after the message key has matched, so this error also shows that the
    // packet was decrypted correctly.
    await expect(state.decryptMessageData(packet)).rejects.toThrow('Server replied with a wrong session ID');
    for (let position = 0; position < packet.length; position++) {
      const altered = packet.slice();
      // A change in the first 8 bytes fails the comparison of key ids, a later one the check of
      // the message key.
      altered[position] ^= 1;
      await expect(state.decryptMessageData(altered)).rejects.toThrow(SecurityError);
    }
  });

  test('whatever arrives under the right key id ends in an error of a known kind', async () => {
    const random = new SeededRandom(7);
    const state = makeStateAt(0);
    for (let i = 0; i < 5000; i++) {
      const noise = random.bytes(random.between(0, 200));
      // Without the right key id, all noise of 8 bytes or more would be refused before the later
      // checks.
      if (noise.length >= 8) noise.set(packet.subarray(0, 8));
      // If a packet were accepted, its `TLMessage` would land in `error` and fail the comparison
      // below.
      const error = await state.decryptMessageData(noise).catch((reason) => reason);
      expect([SecurityError, InvalidBufferError]).toContain(error.constructor);
    }
  });

  test('ids follow the server clock and never repeat', () => {
    const state = makeStateAt(1_700_000_000_250);
    // 1700000000 << 32 is 7301444403200000000, and 250 ms add 250000000 * 4 = 1000000000. The next
    // call sees the same time, so it adds 4 to the last id.
    expect(state._getNewMsgId()).toBe(7301444404200000000n);
    expect(state._getNewMsgId()).toBe(7301444404200000004n);
    state.timeOffset = 3600;
    expect(state._getNewMsgId()).toBe(7301459866082265600n);
  });

  test('ids keep rising when the offset varies by rounding, and none repeats when the clock is set back', () => {
    let now = 1_700_000_000_250;
    const state = new EncryptionState(makeKey(), undefined, { ...realSurroundings, now: () => now });
    const correctTo = (seconds: number) => state.updateTimeOffset(BigInt(seconds) << 32n);
    state.timeOffset = 1;
    const first = state._getNewMsgId();
    correctTo(1_700_000_000);
    // The offset falls from 1 to 0, which counts as rounding. `_lastMsgId` is kept, and ids go on
    // from it in steps of 4 although the clock now gives a lower one.
    expect(state._getNewMsgId()).toBeGreaterThan(first);

    state.timeOffset = 2;
    const second = state._getNewMsgId();
    now += 2000;
    // The offset falls from 2 to 0, so `_lastMsgId` is cleared. The clock then gives the same
    // second and fraction as for `second`; only the correction step of 4000 keeps the ids apart.
    correctTo(1_700_000_002);
    const third = state._getNewMsgId();
    expect(third).not.toBe(second);
    expect(third >> 32n).toBe(1_700_000_002n);
  });
});

test("the two sides of a call can read each other's messages, and refuse altered ones", async () => {
  const caller = new CallEncryptionState(makeKey(), true);
  const callee = new CallEncryptionState(makeKey(), false);
  const data = Uint8Array.of(0, 0, 0, 1, 10, 20, 30);
  for (const [from, to] of [
    [caller, callee],
    [callee, caller],
  ]) {
    const packet = await from.encryptMessageData(data);
    // The 7 bytes are padded to 8 and lose their 4-byte sequence number, so one padding byte
    // remains.
    expect([...(await to.decryptMessageData(packet))]).toEqual([10, 20, 30, 0x20]);
    // A side decrypts with the other side's offset, so it can't read its own packet.
    await expect(from.decryptMessageData(packet)).rejects.toThrow(SecurityError);
    // Byte 20 is content byte 4, after the 16-byte message key. The flip would turn 10 into 11,
    // which only the message key reveals.
    packet[20] ^= 1;
    await expect(to.decryptMessageData(packet)).rejects.toThrow(SecurityError);
  }
});
