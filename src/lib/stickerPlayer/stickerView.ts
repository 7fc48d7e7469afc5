import { queueMutateTask } from '../../framework';
import { fitSharedCanvas, joinSharedCanvas, repaintSharedCanvas } from './sharedCanvases';

/** A position on a canvas as fractions of its size, which stay the same when the size changes. */
export type SharedCanvasCoords = { x: number; y: number };

type ViewOptions = {
  /** The width and height of a frame in pixels. */
  frameSize: number;
  /** Returns the player's present frame. */
  getFrame: () => ImageBitmap | undefined;
  onLoad?: () => void;
};

/** A place on the page in which a player shows its frames. */
export class StickerView {
  readonly #context: CanvasRenderingContext2D;

  readonly #leaveSharedCanvas?: () => void;

  #coords: SharedCanvasCoords = { x: 0, y: 0 };

  #hasLoaded = false;

  isPaused = false;

  /** Whether the view hasn't shown any frame of the present animation yet. */
  isOutdated = true;

  private constructor(
    private readonly canvas: HTMLCanvasElement,
    private readonly options: ViewOptions,
    isShared: boolean,
  ) {
    this.#context = canvas.getContext('2d')!;
    if (isShared) this.#leaveSharedCanvas = joinSharedCanvas(canvas, () => this.#paint(options.getFrame()));
  }

  /** Creates a view with its own canvas in the container. */
  static inContainer(container: HTMLElement, size: number, options: ViewOptions) {
    const canvas = document.createElement('canvas');
    canvas.width = options.frameSize;
    canvas.height = options.frameSize;
    Object.assign(canvas.style, { display: 'block', width: `${size}px`, height: `${size}px` });
    queueMutateTask(() => container.appendChild(canvas));
    return new StickerView(canvas, options, false);
  }

  static onSharedCanvas(
    canvas: HTMLCanvasElement,
    pixelRatio: number,
    coords: Partial<SharedCanvasCoords> | undefined,
    options: ViewOptions,
  ) {
    const view = new StickerView(canvas, options, true);
    view.#setCoords(coords);
    fitSharedCanvas(canvas, pixelRatio);
    return view;
  }

  draw(frame: ImageBitmap) {
    this.#clear();
    this.#paint(frame);
    this.isOutdated = false;
    if (this.#hasLoaded) return;
    this.#hasLoaded = true;
    this.options.onLoad?.();
  }

  move(coords: Partial<SharedCanvasCoords>, pixelRatio: number) {
    this.#setCoords(coords);
    fitSharedCanvas(this.canvas, pixelRatio);
    repaintSharedCanvas(this.canvas);
  }

  remove() {
    if (this.#leaveSharedCanvas) {
      this.#clear();
      this.#leaveSharedCanvas();
    } else {
      queueMutateTask(() => this.canvas.remove());
    }
  }

  #setCoords({ x = 0, y = 0 }: Partial<SharedCanvasCoords> = {}) {
    this.#coords = { x, y };
  }

  #getPosition(): [x: number, y: number] {
    const { width, height } = this.canvas;
    return [Math.round(this.#coords.x * width), Math.round(this.#coords.y * height)];
  }

  #clear() {
    this.#context.clearRect(...this.#getPosition(), this.options.frameSize, this.options.frameSize);
  }

  #paint(frame: ImageBitmap | undefined) {
    if (frame) this.#context.drawImage(frame, ...this.#getPosition());
  }
}
