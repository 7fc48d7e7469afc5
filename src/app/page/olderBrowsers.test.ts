/*
 * Splits one text with the built-in segmenter and then with its replacement, and expects equal
 * results.
 */
import { expect, test, vi } from 'vitest';

test('characters are found as by browsers that can do it themselves', async () => {
  const text = 'ае́б👩🏽‍🚀🇩🇪🇫🇷🏴󠁧󠁢󠁥󠁮󠁧󠁿❤️!';
  const split = () => {
    const segments = new Intl.Segmenter(undefined, { granularity: 'grapheme' }).segment(text);
    return [Array.from(segments, ({ segment }) => segment), segments.containing(5)!.index];
  };
  const expected = split();
  // The replacement is only installed where `Segmenter` is missing, so this precedes the import.
  vi.stubGlobal('Intl', { ...Intl, Segmenter: undefined });
  await import('./olderBrowsers');
  expect(split()).toEqual(expected);
  vi.unstubAllGlobals();
});
