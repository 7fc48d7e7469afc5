/*
 * Opens, follows and closes the application's windows through a `Platform` and decides when the
 * application ends. A new window gets its rules, its place, a spot in `windows` and its listeners,
 * and only then loads a page, so that no event of that page is missed. All ways to end lead to
 * `quit`, which closes the windows, finishes the page switch, exits the platform and then resolves
 * `ended`.
 */
import { DesktopHostEvent } from '../shared/desktopBridge';
import { makeDeepLinks } from './deepLinks';
import { makePageSwitch } from './pageSwitch';
import { canOpenOutside, getPageUrl, isTrustedUrl, type Pages } from './pages';
import type { HostWindow, Platform } from './platform';
import { answerRequest } from './requests';
import type { Settings } from './settingsFile';
import { TrayController } from './TrayController';
import { startUpdateMachinery } from './updates';
import { WindowStateKeeper } from './WindowStateKeeper';

const DEFAULT_SIZE = { width: 1088, height: 700 };
const MIN_WIDTH = 360;
const NEW_WINDOW_SHIFT = 24;
const VERSION_FILE = 'version.txt';
const RELOAD_DELAY_MS = 5000;
const QUIT_PATIENCE_MS = 2000;
/** The application ends after this time without a window: while it runs, starting it again couldn't open one either. */
const OPENING_PATIENCE_MS = 60_000;

/** The running application with its windows. */
export class DesktopHost {
  readonly deepLinks;
  readonly pageSwitch;
  readonly tray;
  /** Resolves when the application has ended. */
  readonly ended: Promise<void>;

  /** Sorted by when they were opened. */
  private readonly windows: HostWindow[] = [];
  /**
   * Belongs to the first window whose page got ready. An update stores the URL hash of that
   * window.
   */
  private firstKeeper?: WindowStateKeeper;
  private stopUpdates?: () => void;
  /**
   * Never set back. From then on windows really close instead of hiding, and one that opens late
   * is closed at once.
   */
  private isQuitting = false;
  private end!: () => void;

  constructor(
    readonly platform: Platform,
    readonly settings: Settings,
    private readonly pages: Pages,
    private readonly version: string,
  ) {
    // This and the page switch get the array itself, so the host changes it only in place, with
    // `push` and `splice`.
    this.deepLinks = makeDeepLinks(this.windows);
    this.pageSwitch = makePageSwitch({ platform, settings, pages, windows: this.windows });
    this.tray = new TrayController(platform, settings, this);
    this.ended = new Promise((resolve) => {
      this.end = resolve;
    });
  }

  async createWindow(url?: string) {
    const timer = setTimeout(() => {
      if (!this.windows.length) this.quit();
    }, OPENING_PATIENCE_MS);
    try {
      // `ended` also settles the wait if the application quits while the platform is still opening
      // the window. A failure to open reaches the caller.
      await Promise.race([this.openWindow(url), this.ended]);
    } finally {
      clearTimeout(timer);
    }
  }

  receiveLink(link: string | undefined) {
    this.deepLinks.receive(link);
    this.show();
  }

  activate() {
    const lastWindow = this.windows.at(-1);
    if (lastWindow) lastWindow.show();
    else void this.createWindow();
  }

  show() {
    // One visible window is enough to only focus the newest. Otherwise all are shown in the order
    // of opening, the newest last.
    if (this.windows.some((window) => window.isVisible())) this.windows.at(-1)!.focus();
    else for (const window of this.windows) window.show();
  }

  hide() {
    for (const window of this.windows) window.hide();
  }

  installUpdate() {
    const { updater } = this.platform;
    if (!updater) return;
    // Has to come before `quit`: once its window is closed, the keeper has no URL to read.
    this.firstKeeper?.saveLastUrlHash();
    updater.installOnExit();
    this.quit();
  }

  quit() {
    if (this.isQuitting) return;
    this.isQuitting = true;
    this.stopUpdates?.();
    // The `catch` stands before the last step, so `ended` resolves even if the page switch or the
    // exit fails.
    void this.closeWindows()
      .then(() => {
        this.pageSwitch.finish();
        return this.platform.exit();
      })
      .catch(console.error)
      .then(this.end);
  }

  private async openWindow(url?: string) {
    // Looked up before the wait, because the new window may take the focus.
    const focused = this.windows.find((window) => window.isFocused());
    const window: HostWindow = await this.platform.openWindow({
      minWidth: MIN_WIDTH,
      // `window` has no value until the platform's promise resolves, so a platform may not call
      // `answer` earlier.
      answer: (request, args) => this.answer(window, request, args),
      canLoad: (address) => isTrustedUrl(this.pages, address),
      openOutside: (address) => {
        if (canOpenOutside(address)) this.platform.openOutside(address);
      },
      shouldHideOnClose: () => !this.isQuitting && this.windows.length === 1 && this.livesWithoutWindows(),
    });
    // `quit` may have run during the wait. `closeWindows` couldn't know this window, which wasn't
    // in the list yet.
    if (this.isQuitting) {
      window.close();
      return;
    }

    const keeper = new WindowStateKeeper(this.settings, this.platform, DEFAULT_SIZE);
    const bounds = focused ? shift(focused) : keeper.bounds;
    if (bounds) window.setBounds(bounds);
    keeper.manage(window);
    // Has to precede `follow`, whose `closed` listener looks the window up: for a missing one,
    // `indexOf` gives -1 and `splice` would remove the last window instead.
    this.windows.push(window);
    this.follow(window, keeper);

    // Read before it is cleared, so that only one window opens the stored chat. It is used up even
    // if `url` decides the page.
    const { urlHash } = keeper;
    keeper.clearLastUrlHash();
    window.load(url && isTrustedUrl(this.pages, url) ? url : this.choosePage(urlHash));
  }

  private follow(window: HostWindow, keeper: WindowStateKeeper) {
    this.deepLinks.follow(window);
    this.tray.trackFocus(window);
    if (this.platform.system === 'Windows' && this.tray.isEnabled) this.tray.create();

    // Runs for the first load of each window, but `??=` lets only the first window set the keeper
    // and start the updates.
    window.once('ready', () => {
      this.firstKeeper ??= keeper;
      this.stopUpdates ??= this.startUpdates();
    });
    window.on('ready', () => {
      this.pageSwitch.noteArrival(window);
      // Abandoned storage is cleared only after the migration has succeeded; a failure skips that
      // step.
      this.pageSwitch.runFirstRunMigration().then(this.pageSwitch.clearAbandonedStorage).catch(console.error);
    });
    window.on('fullScreenChange', (isFullScreen) => window.send(DesktopHostEvent.FULLSCREEN_CHANGE, isFullScreen));
    window.on('closed', () => {
      this.windows.splice(this.windows.indexOf(window), 1);
      if (!this.windows.length && this.platform.system !== 'macOS') this.quit();
    });
    showWhenLoaded(window);
    reloadWhenFailed(window, this.pageSwitch.leaveUnreachableSite);
  }

  private answer(window: HostWindow, request: string, args: unknown[]) {
    // Checked for each request, since the window may have moved to another page since the last
    // one.
    if (!isTrustedUrl(this.pages, window.getUrl())) throw new Error('Only pages of the client can talk to the host.');
    return answerRequest(this, window, request, args);
  }

  private choosePage(hash: string) {
    const { settings, pages } = this;
    // Only a missing value is filled in, so a stored `false` stays and leads to the local page.
    if (settings.isFirstRun && settings.get('autoUpdate') === undefined) settings.set('autoUpdate', true);
    return getPageUrl(pages, settings.get('autoUpdate') ? 'hosted' : 'local', hash);
  }

  private livesWithoutWindows() {
    const { system } = this.platform;
    return system === 'macOS' || (system === 'Windows' && this.tray.isEnabled);
  }

  private startUpdates() {
    const { platform, settings, windows, version, pages } = this;
    // The name replaces what follows the last slash: `/app/` gives `/app/version.txt`, but `/app`
    // gives `/version.txt`.
    const versionUrl = new URL(VERSION_FILE, pages.hosted).href;
    return startUpdateMachinery({ platform, settings, windows, version, versionUrl });
  }

  /**
   * Closes all windows and waits for their pages, which may have to end calls or store keys. A page that hangs is not
   * waited for any longer than `QUIT_PATIENCE_MS`.
   */
  private async closeWindows() {
    // The listeners are added before any window is asked to close, so that none can close
    // unnoticed.
    const closed = this.windows.map((window) => new Promise<void>((resolve) => void window.once('closed', resolve)));
    // Goes through a copy, because each closed window is removed from the list. In the list
    // itself, removing the first of two would move the second to index 0 and the loop would skip
    // it.
    for (const window of [...this.windows]) window.close();
    let timer: ReturnType<typeof setTimeout> | undefined;
    const patience = new Promise((resolve) => {
      timer = setTimeout(resolve, QUIT_PATIENCE_MS);
    });
    await Promise.race([Promise.all(closed), patience]);
    clearTimeout(timer);
  }
}

/**
 * Shows the window once its page is loaded or has failed to load, so that the user sees that the application runs.
 * Later loads don't bring it to the front.
 */
function showWhenLoaded(window: HostWindow) {
  function show() {
    window.off('ready', show);
    window.off('loadFailed', show);
    window.show();
  }
  window.on('ready', show);
  window.on('loadFailed', show);
}

/**
 * Tries a failed page again after `RELOAD_DELAY_MS`, unless `leaveSite` returns true. Each failure
 * replaces the timer, and a page that gets ready or a closed window cancels it.
 */
function reloadWhenFailed(window: HostWindow, leaveSite: (window: HostWindow) => boolean) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stop = () => clearTimeout(timer);
  window.on('loadFailed', () => {
    stop();
    if (!leaveSite(window)) timer = setTimeout(() => window.load(window.getUrl()), RELOAD_DELAY_MS);
  });
  window.on('ready', stop);
  window.on('closed', stop);
}

/**
 * Keeps a new window from covering the focused one exactly: one at 100, 80 leads to 124, 104 with
 * the same size.
 */
function shift(window: HostWindow) {
  const { x, y, width, height } = window.getShape().bounds;
  return { x: x + NEW_WINDOW_SHIFT, y: y + NEW_WINDOW_SHIFT, width, height };
}
