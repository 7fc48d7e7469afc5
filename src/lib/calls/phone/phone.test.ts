/*
 * Tests the parts of a phone call that need no browser: the emoji table of the key, the choice of
 * video codecs and the list of relays.
 */
import { expect, test } from 'vitest';
import { makeIceServers } from './iceServers';
import { callKeyEmojiOffsets, callKeyEmojiTable } from './keyEmojis';
import { keepVp8 } from './signalling';

test('each of the 333 key emoji is another one', () => {
  // Two neighbouring offsets enclose one emoji, so `end` at index `i` belongs to the start at the
  // same index of the full list.
  const emojis = callKeyEmojiOffsets
    .slice(1)
    .map((end, i) => String.fromCharCode(...callKeyEmojiTable.slice(callKeyEmojiOffsets[i], end)));
  expect(new Set(emojis).size).toBe(333);
  // The offsets count UTF-16 units: 8 emoji take one and 325 take two, which makes 658.
  expect(callKeyEmojiOffsets.at(-1)).toBe(658);
  for (const emoji of emojis) expect(emoji).toMatch(/^\p{Emoji_Presentation}$/u);
});

const VP8 = { id: 100, name: 'VP8', clockrate: 90000 };
/**
 * `apt` names the codec that is retransmitted, here VP8 with the id 100, so this entry stays with
 * it.
 */
const RTX = { id: 101, name: 'rtx', clockrate: 90000, parameters: { apt: '100' } };
const VP9 = { id: 98, name: 'VP9', clockrate: 90000 };

test.each([
  [
    [VP9, RTX, VP8],
    [VP8, RTX],
  ],
  [[VP9, VP8], [VP8]],
  [[VP9], [VP9]],
])('the callee answers %j with what every client can show', (offered, answered) => {
  expect(keepVp8(offered)).toEqual(answered);
});

test('the list of relays contains nothing that a browser would refuse', () => {
  const login = { username: 'me', password: 'secret', ipv6: '' };
  // The second server is neither TURN nor STUN and has to vanish. The third has only an IPv6
  // address, which needs brackets.
  const connections = [
    { ...login, ip: '10.0.0.1', port: 1, isTurn: true, isStun: true },
    { ...login, ip: '10.0.0.2', port: 2 },
    { ...login, ip: '', ipv6: '::1', port: 3, isTurn: true },
  ];
  expect(makeIceServers(connections)).toEqual([
    { urls: ['turn:10.0.0.1:1', 'stun:10.0.0.1:1'], username: 'me', credential: 'secret' },
    { urls: ['turn:[::1]:3'], username: 'me', credential: 'secret' },
  ]);
});
