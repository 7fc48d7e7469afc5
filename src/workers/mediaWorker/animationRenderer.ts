import { DotLottie } from '@lottiefiles/dotlottie-web';
import wasmUrl from '@lottiefiles/dotlottie-web/dotlottie-player.wasm?url';
import type { AnimationData } from './animationFile';

/** All that the stickers need of the library that draws them. */
export type AnimationRenderer = {
  frameCount: number;
  /** Draws one frame and writes its pixels as red, green, blue and alpha, not multiplied by alpha. */
  render(frame: number, pixels: Uint8ClampedArray): void;
  destroy(): void;
};

// Left to itself the library asks a public host for its program.
DotLottie.setWasmUrl(new URL(wasmUrl, import.meta.url).href);
// The first sticker need not wait for it.
prepareRenderer().catch(() => {});

/** Loads the program that draws. After a failure the next one who asks tries again. */
export function prepareRenderer() {
  return DotLottie.preload();
}

export async function createAnimationRenderer(animation: AnimationData, size: number): Promise<AnimationRenderer> {
  const player = new DotLottie({
    canvas: { width: size, height: size } as OffscreenCanvas,
    // Always written anew: in the original text a second key of the same name could hide an expression.
    data: JSON.stringify(animation),
    autoplay: false,
    useFrameInterpolation: false,
  });
  await new Promise<void>((resolve, reject) => {
    player.addEventListener('load', () => resolve());
    player.addEventListener('loadError', ({ error }) => reject(error));
  });

  // An animation that runs backwards has a negative count.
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
