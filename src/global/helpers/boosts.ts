import type { AppBoostStatus } from '../../shared/types';

/** How far a channel is on its way to the next level. The own boost that has just brought a level can still complete it. */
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
