import { DotLottie } from '@lottiefiles/dotlottie-web';
import wasmUrl from '@lottiefiles/dotlottie-web/dotlottie-player.wasm?url';
import type { AnimationData } from './animationFile';

/** The functions of the drawing library that stickers use. */
export type AnimationRenderer = {
  frameCount: number;
  /** Draws one frame and writes its pixels as red, green, blue and alpha, not multiplied by alpha. */
  render(frame: number, pixels: Uint8ClampedArray): void;
  destroy(): void;
};

// By default, the library loads its WebAssembly file from a public server.
DotLottie.setWasmUrl(new URL(wasmUrl, import.meta.url).href);
// Starts loading early, so that the first sticker appears sooner.
prepareRenderer().catch(() => {});

/** Loads the WebAssembly file of the drawing library. After a failure, the next call tries again. */
export function prepareRenderer() {
  return DotLottie.preload();
}

/** Calls `onStart` directly before the library reads the animation, which blocks the worker. */
export async function createAnimationRenderer(
  animation: AnimationData,
  size: number,
  onStart: () => void,
): Promise<AnimationRenderer> {
  const player = new DotLottie({
    canvas: { width: size, height: size } as OffscreenCanvas,
    // Written from the parsed data: in the original text, a second key of the same name could hide an expression.
    data: JSON.stringify(animation),
    autoplay: false,
    useFrameInterpolation: false,
  });
  player.addEventListener('ready', onStart);
  await new Promise<void>((resolve, reject) => {
    player.addEventListener('load', () => resolve());
    player.addEventListener('loadError', ({ error }) => reject(error));
  });

  // The count is negative if the animation runs backwards.
  const frameCount = Math.ceil(player.totalFrames);
  if (!(frameCount >= 1)) {
    player.destroy();
    throw new Error('The animation has no frames');
  }

  return {
    frameCount,
    render(frame, pixels) {
      player.setFrame(frame);
      // The buffer moves whenever the library needs more memory.
      pixels.set(player.buffer!);
    },
    destroy: () => player.destroy(),
  };
}
