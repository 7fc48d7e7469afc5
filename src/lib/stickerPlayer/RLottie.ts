import { BROWSER_IS_SAFARI, PLATFORM_IS_ANDROID, PLATFORM_IS_IOS, queueMutateTask } from '../../framework';
import { makeUniqueId } from '../../shared/uniqueId';
import { getMediaWorkerPool, type MediaWorkerPoolEntry } from '../../workers/mediaWorkerPool';
import { type SharedCanvasCoords, StickerView } from './stickerView';

export type RLottieParams = {
  /** Width and height of the animation in CSS pixels. */
  size?: number;
  /** Stops after one run instead of starting again. */
  noLoop?: boolean;
  /** How many pixels are drawn for each pixel of the screen, in each direction. */
  quality?: number;
  isLowPriority?: boolean;
  coords?: SharedCanvasCoords;
};

/** Red, green and blue from 0 to 255. */
export type RLottieColor = readonly [number, number, number];

/** The first and the last frame, as numbered in the animation's file. */
export type RLottieSegment = readonly [from: number, to: number];

/** Marks a frame that the worker is drawing. */
const WAITING = Symbol('WAITING');
type CachedFrame = ImageBitmap | typeof WAITING;

const HIGH_PRIORITY_QUALITY = PLATFORM_IS_ANDROID || PLATFORM_IS_IOS ? 0.75 : 1;
const LOW_PRIORITY_QUALITY = PLATFORM_IS_ANDROID ? 0.5 : 0.75;
/** In larger animations, single pixels are too small to be noticed. */
const LOW_PRIORITY_QUALITY_MIN_SIZE = 24;
// One in this many frames isn't kept, but drawn again in each round. This limits the memory of long animations.
const HIGH_PRIORITY_CACHE_MODULO = BROWSER_IS_SAFARI ? 2 : 4;
/** The frames of ten seconds. Without a limit, a tiny file with millions of frames would fill the memory. */
const MAX_KEPT_FRAMES = 600;

const workers = getMediaWorkerPool();
const players = new Map<string, RLottie>();
let playerCount = 0;

/**
 * Plays an animation whose frames a worker draws. Views with the same render id share a player, so an emoji that is on
 * the page several times is only drawn once.
 */
export default class RLottie {
  static init(
    vxsUrl: string,
    container: HTMLElement,
    renderId: string,
    params: RLottieParams,
    viewId = makeUniqueId(),
    customColor?: RLottieColor,
    onLoad?: () => void,
    onEnded?: () => void,
    onLoop?: () => void,
  ) {
    const existing = players.get(renderId);
    if (existing) {
      existing.addView(viewId, container, onLoad, params.coords);
      return existing;
    }

    const player = new RLottie(vxsUrl, renderId, { ...params }, customColor, onEnded, onLoop);
    player.addView(viewId, container, onLoad, params.coords);
    player.#startRenderer();
    players.set(renderId, player);
    return player;
  }

  readonly #worker: MediaWorkerPoolEntry | undefined = workers[playerCount++ % workers.length];

  readonly #connector = this.#worker?.connector;

  readonly #views = new Map<string, StickerView>();

  /** The width and height of a frame in pixels. Set by the first view. */
  #imgSize?: number;

  // An array would be walked through up to its highest index, which can be a billion in a tiny file.
  #frames = new Map<number, CachedFrame>();

  // Counts only the frames that are shown, since the worker may leave some out.
  #framesCount?: number;

  #reduceFactor = 1;

  #msPerFrame = 1000 / 60;

  #isAnimating = false;

  /** Set while the next frame hasn't arrived. The animation continues with it. */
  #isWaiting = true;

  #isEnded = false;

  #isDestroyed = false;

  #isTicking = false;

  #approxFrameIndex = 0;

  #prevFrameIndex = -1;

  // If `play` is never called, the first frame is shown.
  #stopFrameIndex: number | undefined = 0;

  /** A segment that was requested before the number of frames was known. */
  #pendingSegment?: { segment: RLottieSegment; forceRestart: boolean };

  #speed = 1;

  #direction: 1 | -1 = 1;

  #lastRenderAt?: number;

  private constructor(
    private vxsUrl: string,
    private readonly renderId: string,
    private readonly params: RLottieParams,
    private customColor?: RLottieColor,
    private readonly onEnded?: () => void,
    private readonly onLoop?: () => void,
  ) {}

  addView(viewId: string, container: HTMLElement, onLoad?: () => void, coords?: SharedCanvasCoords) {
    const sharedCanvas = container instanceof HTMLCanvasElement ? container : undefined;
    if (sharedCanvas && !container.isConnected) throw new Error('[RLottie] Shared canvas is not mounted');
    if (!container.parentNode) throw new Error('[RLottie] Container is not mounted');

    const pixelRatio = this.#getPixelRatio();
    const size = this.params.size ?? container.offsetWidth;
    this.#imgSize ??= Math.round(size * pixelRatio);
    const options = { frameSize: this.#imgSize, getFrame: () => this.#getShownFrame(), onLoad };
    const view = sharedCanvas
      ? StickerView.onSharedCanvas(sharedCanvas, pixelRatio, coords, options)
      : StickerView.inContainer(container, size, options);
    this.#views.set(viewId, view);
    this.#start();
  }

  /** Removing the last view also ends the player. */
  removeView(viewId: string) {
    this.#views.get(viewId)!.remove();
    this.#views.delete(viewId);
    if (!this.#views.size) this.destroy();
    else if (this.#areAllPaused()) this.pause();
  }

  isPlaying() {
    return this.#isAnimating || this.#isWaiting;
  }

  play(forceRestart = false, viewId?: string) {
    this.#resumeView(viewId);
    if (this.#isEnded && forceRestart) this.#jumpTo(0);
    this.#pendingSegment = undefined;
    this.#stopFrameIndex = undefined;
    this.#direction = 1;
    this.#start();
  }

  /** With a `viewId`, pauses only that view. The player stops when all views are paused. */
  pause(viewId?: string) {
    if (viewId) {
      this.#views.get(viewId)!.isPaused = true;
      if (!this.#areAllPaused()) return;
    }
    this.#lastRenderAt = undefined;
    this.#pendingSegment = undefined;

    // A frame that is being drawn is still shown, since a new view would otherwise stay empty.
    if (this.#isWaiting) this.#stopFrameIndex = this.#currentFrameIndex;
    else this.#isAnimating = false;

    if (this.params.isLowPriority) return;
    this.#frames.forEach((_frame, index) => {
      const isAwaited = this.#isWaiting && index === this.#currentFrameIndex;
      if (!isAwaited && index !== this.#prevFrameIndex) this.#dropFrame(index);
    });
  }

  playSegment(segment: RLottieSegment, forceRestart = false, viewId?: string) {
    this.#resumeView(viewId);
    if (this.#framesCount === undefined) {
      this.#pendingSegment = { segment, forceRestart };
      return;
    }

    const [from, to] = segment.map((frame) => this.#toShownFrame(frame));
    this.#stopFrameIndex = to;
    if (forceRestart || this.#currentFrameIndex !== to) this.#jumpTo(from);
    this.#direction = from < to ? 1 : -1;
    this.#start();
  }

  setSpeed(speed: number) {
    this.#speed = speed;
  }

  setNoLoop(noLoop?: boolean) {
    this.params.noLoop = noLoop;
  }

  setSharedCanvasCoords(viewId: string, coords: Partial<SharedCanvasCoords>) {
    this.#views.get(viewId)!.move(coords, this.#getPixelRatio());
  }

  setColor(color?: RLottieColor) {
    if (String(color) === String(this.customColor)) return;
    this.customColor = color;
    void this.#connector?.request({ name: 'rlottie:setColor', args: [this.renderId, color] });
    this.#forgetFrames();
    // A player that isn't playing only shows its present frame in the new colour.
    if (!this.isPlaying()) this.#stopFrameIndex = this.#currentFrameIndex;
    this.#start();
  }

  changeData(vxsUrl: string) {
    // All views of the player may ask for the same change. Only the first request has an effect.
    if (vxsUrl === this.vxsUrl) return;
    this.vxsUrl = vxsUrl;
    this.#isAnimating = false;
    this.#isWaiting = true;
    this.#lastRenderAt = undefined;
    this.#framesCount = undefined;
    this.#pendingSegment = undefined;
    this.#stopFrameIndex = 0;
    this.#forgetFrames();
    this.#jumpTo(0);

    const { renderId, params } = this;
    void this.#connector?.request({
      name: 'rlottie:changeData',
      args: [renderId, vxsUrl, Boolean(params.isLowPriority), this.#makeReadyHandler()],
    });
  }

  destroy() {
    this.#isDestroyed = true;
    this.#isAnimating = false;
    this.#isWaiting = false;
    this.#forgetFrames();
    this.#worker?.restartListeners.delete(this.#restart);
    void this.#connector?.request({ name: 'rlottie:destroy', args: [this.renderId] });
    players.delete(this.renderId);
  }

  get #currentFrameIndex() {
    return Math.round(this.#approxFrameIndex);
  }

  #getPixelRatio() {
    const { quality, size, isLowPriority } = this.params;
    const isCoarse = isLowPriority && (!size || size > LOW_PRIORITY_QUALITY_MIN_SIZE);
    return Math.max(
      window.devicePixelRatio * (quality ?? (isCoarse ? LOW_PRIORITY_QUALITY : HIGH_PRIORITY_QUALITY)),
      1,
    );
  }

  /** Continues with a new worker after the old one was replaced. The user only notices a short pause. */
  readonly #restart = () => {
    this.#frames.forEach((frame, index) => {
      if (frame === WAITING) this.#frames.delete(index);
    });
    if (!this.isPlaying()) this.#stopFrameIndex = this.#currentFrameIndex;
    this.#isAnimating = false;
    this.#isWaiting = true;
    this.#framesCount = undefined;
    this.#startRenderer();
  };

  #startRenderer() {
    this.#worker?.restartListeners.add(this.#restart);
    const { renderId, vxsUrl, params, customColor } = this;
    void this.#connector?.request({
      name: 'rlottie:init',
      args: [renderId, vxsUrl, this.#imgSize!, Boolean(params.isLowPriority), customColor, this.#makeReadyHandler()],
    });
  }

  #makeReadyHandler() {
    const { vxsUrl } = this;
    return (reduceFactor: number, msPerFrame: number, framesCount: number) => {
      if (this.#isDestroyed || vxsUrl !== this.vxsUrl) return;
      this.#reduceFactor = reduceFactor;
      this.#msPerFrame = msPerFrame;
      this.#framesCount = framesCount;
      const pending = this.#pendingSegment;
      this.#pendingSegment = undefined;
      if (pending) this.playSegment(pending.segment, pending.forceRestart);
      else this.#start();
    };
  }

  #toShownFrame(sourceFrame: number) {
    return Math.min(Math.floor(sourceFrame / this.#reduceFactor), this.#framesCount! - 1);
  }

  #areAllPaused() {
    return Array.from(this.#views.values()).every(({ isPaused }) => isPaused);
  }

  #resumeView(viewId?: string) {
    if (viewId) this.#views.get(viewId)!.isPaused = false;
  }

  #jumpTo(frameIndex: number) {
    this.#approxFrameIndex = frameIndex;
    this.#isEnded = false;
  }

  #start() {
    if (this.#framesCount === undefined || this.#isDestroyed || this.#isAnimating) return;
    // Time that was spent waiting for a frame counts as playing time, a pause doesn't.
    if (!this.#isWaiting) this.#lastRenderAt = undefined;
    this.#isAnimating = true;
    this.#isWaiting = false;
    this.#scheduleTick();
  }

  #scheduleTick() {
    if (this.#isTicking) return;
    this.#isTicking = true;
    queueMutateTask(() => {
      this.#isTicking = false;
      if (this.#tick()) this.#scheduleTick();
    });
  }

  /** Shows the present frame if it has arrived. Returns whether the next frame can follow. */
  #tick() {
    if (this.#isDestroyed) return false;

    const index = this.#currentFrameIndex;
    if (!this.#isAnimating) {
      // A view that was added right before the pause still has to get its frame.
      if (this.#isWaiting || !Array.from(this.#views.values()).some(({ isOutdated }) => isOutdated)) return false;
      this.#stopFrameIndex = index;
    }
    const frame = this.#takeFrame(index);
    if (!frame) return false;

    if (!this.params.isLowPriority && index % HIGH_PRIORITY_CACHE_MODULO === 0 && this.#framesCount! >= 3) {
      this.#dropFrame((index || this.#framesCount!) - 1);
    }
    if (this.#prevFrameIndex >= MAX_KEPT_FRAMES && this.#prevFrameIndex !== index)
      this.#dropFrame(this.#prevFrameIndex);
    this.#draw(index, frame);
    // Listeners may have paused or ended the player while the frame was drawn.
    if (this.#isAnimating) this.#advance(index);
    return this.#isAnimating && Boolean(this.#takeFrame(this.#currentFrameIndex));
  }

  #draw(index: number, frame: ImageBitmap) {
    const isNew = index !== this.#prevFrameIndex;
    this.#prevFrameIndex = index;
    for (const view of Array.from(this.#views.values())) {
      if (view.isOutdated || (isNew && !view.isPaused)) view.draw(frame);
    }
  }

  #advance(index: number) {
    const now = performance.now();
    const elapsed = this.#lastRenderAt === undefined ? this.#msPerFrame : now - this.#lastRenderAt;
    this.#lastRenderAt = now;

    const { noLoop } = this.params;
    const lastIndex = this.#framesCount! - 1;
    const [start, end] = this.#direction === 1 ? [0, lastIndex] : [lastIndex, 0];
    if (noLoop && index === end) {
      this.#finish();
      return;
    }
    if (index === this.#stopFrameIndex || !lastIndex) {
      this.#stopFrameIndex = undefined;
      this.#isAnimating = false;
      return;
    }

    const next = this.#approxFrameIndex + (this.#direction * this.#speed * elapsed) / this.#msPerFrame;
    const isPassing = (target: number) =>
      (target - index) * this.#direction > 0 && (Math.round(next) - target) * this.#direction > 0;

    // When frames come late, the animation must not skip the one at which it has to stop.
    if (this.#stopFrameIndex !== undefined && isPassing(this.#stopFrameIndex)) {
      this.#approxFrameIndex = this.#stopFrameIndex;
    } else if (noLoop && isPassing(end)) {
      this.#approxFrameIndex = end;
    } else if (index === end || isPassing(end)) {
      this.#jumpTo(start);
      this.onLoop?.();
    } else {
      this.#approxFrameIndex = next;
    }
  }

  #finish() {
    const wasEnded = this.#isEnded;
    this.#isAnimating = false;
    this.#isEnded = true;
    if (!wasEnded) this.onEnded?.();
  }

  /** Returns a frame if it has been drawn. Otherwise it asks the worker for it, and the animation waits. */
  #takeFrame(index: number) {
    const frame = this.#frames.get(index);
    if (frame && frame !== WAITING) return frame;

    this.#isWaiting = true;
    this.#isAnimating = false;
    if (!frame) this.#requestFrame(index);
    return undefined;
  }

  #getShownFrame() {
    const frame = this.#frames.get(this.#prevFrameIndex) ?? this.#frames.get(this.#currentFrameIndex);
    return frame === WAITING ? undefined : frame;
  }

  #requestFrame(index: number) {
    const frames = this.#frames;
    frames.set(index, WAITING);
    const handleFrame = (_index: number, bitmap: ImageBitmap) => {
      if (frames !== this.#frames || frames.get(index) !== WAITING) {
        bitmap.close();
        return;
      }
      frames.set(index, bitmap);
      if (this.#isWaiting) this.#start();
    };
    void this.#connector?.request({ name: 'rlottie:renderFrames', args: [this.renderId, index, handleFrame] });
  }

  #dropFrame(index: number) {
    const frame = this.#frames.get(index);
    if (frame && frame !== WAITING) frame.close();
    this.#frames.delete(index);
  }

  #forgetFrames() {
    for (const frame of this.#frames.values()) {
      if (frame !== WAITING) frame.close();
    }
    // Frames that are still being drawn belong to the old map and are ignored.
    this.#frames = new Map();
    this.#prevFrameIndex = -1;
    for (const view of this.#views.values()) view.isOutdated = true;
  }
}
