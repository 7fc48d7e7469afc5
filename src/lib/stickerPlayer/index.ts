/*
 * Loads the sticker player's code on demand and hands out its class. Otherwise `./RLottie` is
 * imported for its types only, which keeps its code out of this module. `getLottiePlayer` returns
 * `undefined` until `ensureLottiePlayer` has finished loading.
 */
import { hexToRgb } from '../../shared/colors';
import { memoizeLoad } from '../../shared/memoize';
import type RLottie from './RLottie';
import type { RLottieColor } from './RLottie';

export type { RLottieColor, RLottieParams, RLottieSegment } from './RLottie';
export type { SharedCanvasCoords } from './stickerView';
export type { RLottie };

type RLottieClass = typeof RLottie;

let LoadedPlayer: RLottieClass | undefined;

/** Loads the player of animated stickers. */
export const ensureLottiePlayer = memoizeLoad(async () => {
  LoadedPlayer = (await import('./RLottie')).default;
  return LoadedPlayer;
});

export function getLottiePlayer() {
  return LoadedPlayer;
}

/** The colour must have the form #rrggbb. */
export function toPlayerColor(color: string): RLottieColor {
  const { r, g, b } = hexToRgb(color);
  return [r, g, b];
}
