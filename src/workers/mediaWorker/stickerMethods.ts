import { fetchAnimation, parseAnimation } from './animationFile';
import { type AnimationRenderer, createAnimationRenderer, prepareRenderer } from './animationRenderer';
import { announceWork, assertNotRefused, fingerprintOf } from './filesInWork';
import { planFrames } from './planFrames';

/** Red, green and blue from 0 to 255. */
export type TintColor = readonly [number, number, number];

/** Only every `reduceFactor`-th frame of the file is shown. The other values refer to the shown frames. */
export type OnAnimationReady = (reduceFactor: number, msPerFrame: number, framesCount: number) => void;

type Sticker = {
  imageData: ImageData;
  customColor?: TintColor;
  reduceFactor: number;
  renderer?: AnimationRenderer;
  /** The fingerprint of the file that the renderer draws. */
  fingerprint: string;
  /** The URL of the latest requested animation. Earlier ones may still be loading. */
  url?: string;
};

const stickers = new Map<string, Sticker>();

export const stickerMethods = {
  async 'rlottie:init'(
    renderId: string,
    url: string,
    imgSize: number,
    isLowPriority: boolean,
    customColor: TintColor | undefined,
    onInit: OnAnimationReady,
  ) {
    const sticker: Sticker = {
      imageData: new ImageData(imgSize, imgSize),
      customColor,
      reduceFactor: 1,
      fingerprint: '',
    };
    stickers.set(renderId, sticker);
    await loadInto(renderId, sticker, url, isLowPriority, onInit);
  },

  async 'rlottie:changeData'(renderId: string, url: string, isLowPriority: boolean, onChange: OnAnimationReady) {
    await loadInto(renderId, getSticker(renderId), url, isLowPriority, onChange);
  },

  'rlottie:setColor'(renderId: string, customColor: TintColor | undefined) {
    getSticker(renderId).customColor = customColor;
  },

  async 'rlottie:renderFrames'(
    renderId: string,
    frameIndex: number,
    onFrame: (frameIndex: number, bitmap: ImageBitmap) => void,
  ) {
    const { renderer, fingerprint, reduceFactor, imageData, customColor } = getSticker(renderId);
    if (!renderer) throw new Error('The animation is still loading');

    announceWork(fingerprint);
    renderer.render(frameIndex * reduceFactor, imageData.data);
    if (customColor) tint(imageData.data, customColor);
    // `createImageBitmap` copies the pixels at once, so the next frame can use the same memory.
    onFrame(frameIndex, await createImageBitmap(imageData));
  },

  'rlottie:destroy'(renderId: string) {
    // A renderer that is still being created is destroyed by `loadInto`.
    stickers.get(renderId)?.renderer?.destroy();
    stickers.delete(renderId);
  },
};

function getSticker(renderId: string) {
  const sticker = stickers.get(renderId);
  if (!sticker) throw new Error('There is no such animation');
  return sticker;
}

async function loadInto(
  renderId: string,
  sticker: Sticker,
  url: string,
  isLowPriority: boolean,
  onReady: OnAnimationReady,
) {
  sticker.url = url;
  const file = await fetchAnimation(url);
  const fingerprint = fingerprintOf(file);
  await Promise.all([assertNotRefused(fingerprint), prepareRenderer()]);

  announceWork(fingerprint);
  const animation = parseAnimation(file);
  // In the meantime, other stickers may have announced their files.
  const renderer = await createAnimationRenderer(animation, sticker.imageData.width, () => announceWork(fingerprint));
  // By now, the id may belong to another sticker, or the sticker may have got another animation.
  if (stickers.get(renderId) !== sticker || sticker.url !== url) {
    renderer.destroy();
    return;
  }

  sticker.renderer?.destroy();
  sticker.renderer = renderer;
  sticker.fingerprint = fingerprint;
  const { reduceFactor, msPerFrame, framesCount } = planFrames(animation, renderer.frameCount, isLowPriority);
  sticker.reduceFactor = reduceFactor;
  onReady(reduceFactor, msPerFrame, framesCount);
}

function tint(pixels: Uint8ClampedArray, [red, green, blue]: TintColor) {
  for (let index = 0; index < pixels.length; index += 4) {
    pixels[index] = red;
    pixels[index + 1] = green;
    pixels[index + 2] = blue;
  }
}
