/*
 * Tells whether a reaction is the heart, by comparing it with `HEART_REACTION`.
 */
import { isSameReaction } from '../../global/helpers';
import { HEART_REACTION } from '../../shared/constants';
import type { AppReaction } from '../../shared/types';

export function isHeart(reaction: AppReaction) {
  return isSameReaction(reaction, HEART_REACTION);
}
