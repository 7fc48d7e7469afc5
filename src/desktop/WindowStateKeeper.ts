/*
 * Loads a window's last place from the settings, applies it to a new window and writes it back
 * when that window closes. The caller sets `bounds` first and then calls `manage`, which restores
 * the maximized or full screen state and starts to listen. Changes only update `state` in memory.
 * All keepers share the entry `window-state`, so the window closed last decides where the next one
 * opens.
 */
import type { Bounds, HostWindow, Platform } from './platform';
import type { Settings } from './settingsFile';

/**
 * The bounds are those of the normal window, even while it is maximized or in full screen.
 */
export type WindowState = Bounds & {
  displayBounds: Bounds;
  isMaximized: boolean;
  isFullScreen: boolean;
  /** The URL hash of the chat that opens again after an update. */
  urlHash: string;
};

type Options = { width: number; height: number };

const REFRESH_DELAY_MS = 100;

/** Remembers the place of a window, so that the next one opens there. */
export class WindowStateKeeper {
  private window?: HostWindow;
  private state: Omit<WindowState, 'urlHash'>;
  private refreshTimer?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly settings: Settings,
    private readonly platform: Pick<Platform, 'getDisplays'>,
    options: Options,
  ) {
    const stored = settings.get('window-state');
    this.state = stored && this.isUsable(stored) ? stored : this.getDefaultState(options);
  }

  get bounds(): Bounds | undefined {
    const { x, y, width, height } = this.state;
    // Undefined if only the maximized or full screen state was usable.
    return hasValidBounds(this.state) ? { x, y, width, height } : undefined;
  }

  /** Read from the settings, because the keeper of another window may have written it. */
  get urlHash() {
    return this.settings.get('window-state')?.urlHash ?? '';
  }

  manage(window: HostWindow) {
    this.window = window;
    if (this.state.isMaximized) window.maximize();
    if (this.state.isFullScreen) window.enterFullScreen();
    window.on('change', this.scheduleRefresh);
    window.on('closed', this.finish);
  }

  unmanage() {
    clearTimeout(this.refreshTimer);
    this.window?.off('change', this.scheduleRefresh);
    this.window?.off('closed', this.finish);
    this.window = undefined;
  }

  saveLastUrlHash() {
    if (this.window) this.store(new URL(this.window.getUrl()).hash);
  }

  clearLastUrlHash() {
    if (this.urlHash) this.store('');
  }

  /**
   * An arrow function, so that `on` and `off` get the same reference. Changes at 0 and 60 ms lead
   * to one refresh at 160 ms.
   */
  private readonly scheduleRefresh = () => {
    clearTimeout(this.refreshTimer);
    this.refreshTimer = setTimeout(() => this.refresh(), REFRESH_DELAY_MS);
  };

  private readonly finish = () => {
    // Needs `this.window`, which `unmanage` clears.
    this.refresh();
    this.unmanage();
    this.store();
  };

  private refresh() {
    if (!this.window) return;
    const { bounds, isMaximized, isMinimized, isFullScreen } = this.window.getShape();
    const isNormal = !isMaximized && !isMinimized && !isFullScreen;
    const displayBounds = findDisplay(this.platform.getDisplays(), bounds);
    // Spreading `false` adds nothing, so a window of 1000 × 700 that fills the screen keeps these
    // numbers for later.
    this.state = { ...this.state, ...(isNormal && bounds), isMaximized, isFullScreen, displayBounds };
  }

  /**
   * By default the stored hash is kept, so closing a window doesn't erase one saved for an update.
   * An empty string does erase it.
   */
  private store(urlHash = this.urlHash) {
    // `urlHash` comes last, because a state taken from the settings still carries its old one.
    this.settings.set('window-state', { ...this.state, urlHash });
  }

  private isUsable(state: WindowState) {
    // Without valid bounds, a state is still good for filling a display.
    if (!hasValidBounds(state)) return state.isMaximized || state.isFullScreen;
    // The window has to fit completely into one present display, so a place on a display that is
    // gone is dropped.
    return !state.displayBounds || this.platform.getDisplays().some((display) => contains(display, state));
  }

  private getDefaultState({ width, height }: Options) {
    const [displayBounds] = this.platform.getDisplays();
    return { x: 0, y: 0, width, height, displayBounds, isMaximized: false, isFullScreen: false };
  }
}

function hasValidBounds({ x, y, width, height }: Bounds) {
  // Refuses missing and fractional numbers, but allows negative positions, as on a display left of
  // the main one.
  return [x, y, width, height].every(Number.isInteger) && width > 0 && height > 0;
}

function contains(outer: Bounds, inner: Bounds) {
  return (
    inner.x >= outer.x &&
    inner.y >= outer.y &&
    inner.x + inner.width <= outer.x + outer.width &&
    inner.y + inner.height <= outer.y + outer.height
  );
}

/** Returns the display that shows the largest part of the window. */
function findDisplay(displays: Bounds[], window: Bounds) {
  const getOverlap = (display: Bounds) =>
    getCommonLength(display.x, display.width, window.x, window.width) *
    getCommonLength(display.y, display.height, window.y, window.height);
  // Needs at least one display, since `reduce` throws on an empty list. With equal overlaps, the
  // earlier display wins.
  return displays.reduce((best, display) => (getOverlap(display) > getOverlap(best) ? display : best));
}

function getCommonLength(start: number, length: number, otherStart: number, otherLength: number) {
  // A display from 0 to 1920 and a window from 1800 to 2200 share 120. Without the 0, two negative
  // lengths would multiply to a positive area.
  return Math.max(0, Math.min(start + length, otherStart + otherLength) - Math.max(start, otherStart));
}
