/*
 * Checks that a recording reads the same in pieces as in one go.
 */
import { expect, test } from 'vitest';
import { recordingContents } from './recording';

test('a recording has the same bytes whether it is read as a whole or in odd parts', () => {
  const recording = recordingContents(2);
  const whole = recording.read(0, recording.size);
  expect(whole.length).toBe(recording.size);
  const parts: Uint8Array[] = [];
  // The odd length makes every second part begin in the middle of a two-byte sample.
  for (let offset = 0; offset < recording.size; offset += 4097) parts.push(recording.read(offset, 4097));
  expect(Buffer.concat(parts).equals(whole)).toBe(true);
  expect(recording.read(recording.size, 10)).toHaveLength(0);
});
