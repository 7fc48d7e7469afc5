import type { EventEmitter } from 'node:events';
import type { Bounds, WindowEvents, WindowShape } from '../platform';
import type { DebuggingPipe } from './debuggingPipe';

type Answer = { windowId: number; bounds: ChromiumBounds };
type ChromiumBounds = { left: number; top: number; width: number; height: number; windowState: string };

/**
 * The browser's bounds of a window don't include its title bar. Without this
 * distance, the bar could end up above the screen.
 */
const TITLE_BAR_HEIGHT = 32;
/** The browser sends no event when a window is moved, so its place is read regularly. */
const LOOK_PERIOD_MS = 500;

/** Where a window is on the screen. */
export class WindowPlace {
  shape: WindowShape = {
    bounds: { x: 0, y: 0, width: 0, height: 0 },
    isMaximized: false,
    isMinimized: false,
    isFullScreen: false,
  };
  private timer?: ReturnType<typeof setInterval>;

  constructor(
    private readonly pipe: DebuggingPipe,
    private readonly targetId: string,
    private readonly window: EventEmitter<WindowEvents>,
  ) {}

  setBounds({ x, y, width, height }: Bounds) {
    void this.change({ left: x, top: y || TITLE_BAR_HEIGHT, width, height });
  }

  setState(windowState: 'normal' | 'minimized' | 'maximized' | 'fullscreen') {
    void this.change({ windowState });
  }

  follow() {
    this.ignore();
    this.timer = setInterval(() => void this.look(), LOOK_PERIOD_MS);
  }

  ignore() {
    clearInterval(this.timer);
  }

  async look() {
    try {
      const { bounds } = await this.find();
      const { left: x, top: y, width, height, windowState } = bounds;
      const former = this.shape;
      this.shape = {
        bounds: { x, y, width, height },
        isMaximized: windowState === 'maximized',
        isMinimized: windowState === 'minimized',
        isFullScreen: windowState === 'fullscreen',
      };
      if (JSON.stringify(former) !== JSON.stringify(this.shape)) this.window.emit('change');
      if (former.isFullScreen !== this.shape.isFullScreen) {
        this.window.emit('fullScreenChange', this.shape.isFullScreen);
      }
    } catch {
      // The window has been closed. Its last known place stays.
    }
  }

  private find() {
    return this.pipe.send<Answer>('Browser.getWindowForTarget', { targetId: this.targetId });
  }

  private async change(bounds: Partial<ChromiumBounds>) {
    try {
      const { windowId } = await this.find();
      await this.pipe.send('Browser.setWindowBounds', { windowId, bounds });
      await this.look();
    } catch (error) {
      console.warn(error);
    }
  }
}
