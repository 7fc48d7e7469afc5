import type RLottie from './RLottie';

export type { RLottieColor, RLottieParams, RLottieSegment } from './RLottie';
export type { SharedCanvasCoords } from './stickerView';
export type { RLottie };

type RLottieClass = typeof RLottie;

/** The first screen should be there before anything is loaded ahead. */
const LOAD_AHEAD_DELAY_MS = 3000;

let load: Promise<RLottieClass> | undefined;
let LoadedPlayer: RLottieClass | undefined;

setTimeout(() => {
  // Whoever needs the player tries again.
  ensureLottiePlayer().catch(() => {});
}, LOAD_AHEAD_DELAY_MS);

/** Loads the player of animated stickers once. */
export function ensureLottiePlayer() {
  load ??= import('./RLottie').then(
    (module) => {
      LoadedPlayer = module.default;
      return LoadedPlayer;
    },
    (error) => {
      load = undefined;
      throw error;
    },
  );
  return load;
}

export function getLottiePlayer() {
  return LoadedPlayer;
}
