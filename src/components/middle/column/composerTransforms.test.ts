/*
 * Checks the scales and shifts for a wide window, with and without a send button.
 */
import { expect, test } from 'vitest';
import { getComposerTransforms } from './composerTransforms';

test('the composer and the toolbar scale exactly to the size of each other', () => {
  // The composer is 720 - 32 - 64 = 624px wide, the toolbar 512px. 624 / 512 = 1.21875, and 32 *
  // 1.21875 = 39.
  const transforms = getComposerTransforms(1440, true, 16);
  expect(transforms.composerHiddenScale).toBeCloseTo(0.8205, 4);
  expect(transforms.toolbarHiddenScale).toBe(1.21875);
  expect(transforms.composerTranslateX).toBe(39);
  expect(transforms.toolbarTranslateX).toBeCloseTo(-26.256, 3);
  expect(getComposerTransforms(1440, false, 16).composerTranslateX).toBe(0);
});
