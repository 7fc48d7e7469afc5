import { REM } from '../../framework';
import { BIG_EMOJI_MAX_COUNT } from '../../shared/constants';

const SINGLE_SIZE = 7;
const MAX_SIZE_OF_SEVERAL = 5.625;
const MIN_SIZE = 2.25;

/** Returns the size (px) of the emoji in a message without other text. The fewer there are, the larger they get. */
export function getEmojiOnlySize(count: number) {
  if (!count) return undefined;
  if (count === 1) return SINGLE_SIZE * REM;
  return (count > BIG_EMOJI_MAX_COUNT ? MIN_SIZE : Math.min(7.5 - 0.75 * count, MAX_SIZE_OF_SEVERAL)) * REM;
}
