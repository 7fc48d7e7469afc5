import { hexToRgb } from '../../shared/colors';
import { memoizeLoad } from '../../shared/memoize';
import type RLottie from './RLottie';
import type { RLottieColor } from './RLottie';

export type { RLottieColor, RLottieParams, RLottieSegment } from './RLottie';
export type { SharedCanvasCoords } from './stickerView';
export type { RLottie };

type RLottieClass = typeof RLottie;

/** The first screen should be there before anything is loaded ahead. */
const LOAD_AHEAD_DELAY_MS = 3000;

let LoadedPlayer: RLottieClass | undefined;

/** Loads the player of animated stickers. */
export const ensureLottiePlayer = memoizeLoad(async () => {
  LoadedPlayer = (await import('./RLottie')).default;
  return LoadedPlayer;
});

setTimeout(() => {
  // Whoever needs the player tries again.
  ensureLottiePlayer().catch(() => {});
}, LOAD_AHEAD_DELAY_MS);

export function getLottiePlayer() {
  return LoadedPlayer;
}

/** Takes the colour as #rrggbb. */
export function toPlayerColor(color: string): RLottieColor {
  const { r, g, b } = hexToRgb(color);
  return [r, g, b];
}
