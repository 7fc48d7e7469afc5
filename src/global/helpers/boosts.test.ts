/*
 * Checks which level, progress and remaining number of boosts are shown, above all at the moment
 * when a level has just been completed.
 */
import { expect, test } from 'vitest';
import type { AppBoostStatus } from '../../shared/types';
import { boostLevelProgress } from './boosts';

/**
 * Level 1 starts at 10 boosts and the next at 20, so this status is exactly on the border.
 */
const reached = { level: 1, boosts: 10, currentLevelBoosts: 10, nextLevelBoosts: 20, hasMyBoost: true };

// Half way is (15 - 10) / (20 - 10) = 0.5, with 20 - 15 = 5 boosts remaining.
test.each<[string, Omit<AppBoostStatus, 'boostUrl'>, boolean, [level: number, progress: number, remaining: number]]>([
  ["the user's own boost shows the level that it has completed as full", reached, true, [0, 1, 10]],
  ['for other people, the next level starts', reached, false, [1, 0, 10]],
  ['the level was completed by somebody else', { ...reached, hasMyBoost: false }, true, [1, 0, 10]],
  ['half way', { ...reached, boosts: 15 }, true, [1, 0.5, 5]],
  ['the top level', { ...reached, boosts: 15, nextLevelBoosts: undefined }, false, [1, 1, 0]],
])('%s', (_what, status, isCompletedByOwnBoost, numbers) => {
  const progress = boostLevelProgress({ ...status, boostUrl: '' }, isCompletedByOwnBoost);
  expect([progress.currentLevel, progress.levelProgress, progress.remainingBoosts]).toEqual(numbers);
  expect(progress.hasNextLevel).toBe(Boolean(status.nextLevelBoosts));
});
