import type { AppBoostStatus } from '../../shared/types';

/**
 * Returns the progress of a channel towards its next level. If the user's
 * own boost has just completed a level, that level is shown as full.
 */
export function boostLevelProgress(status: AppBoostStatus, isCompletedByOwnBoost = false) {
  const { level, boosts, currentLevelBoosts, nextLevelBoosts, hasMyBoost } = status;
  const isJustReached = isCompletedByOwnBoost && boosts === currentLevelBoosts && Boolean(hasMyBoost);
  const progress = {
    currentLevel: isJustReached ? level - 1 : level,
    hasNextLevel: Boolean(nextLevelBoosts),
    boosts,
    levelProgress: 1,
    remainingBoosts: nextLevelBoosts ? nextLevelBoosts - boosts : 0,
  };
  if (!nextLevelBoosts || isJustReached) return progress;
  return { ...progress, levelProgress: (boosts - currentLevelBoosts) / (nextLevelBoosts - currentLevelBoosts) };
}
