import { isSameReaction } from '../../global/helpers';
import type { AppReaction } from '../../shared/types';

/** What the like button sends. It is shown as an icon. */
export const HEART_REACTION: AppReaction = { emoticon: '❤' };

export function isHeart(reaction: AppReaction) {
  return isSameReaction(reaction, HEART_REACTION);
}
