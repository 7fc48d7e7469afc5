/*
 * Starts the real desktop host on a platform that keeps everything in memory, so tests can read
 * what the host did and play the part of the user and the system. Windows don't load anything by
 * themselves: the host's load call only notes the address, and a test then calls arrive or
 * failToLoad. All windows share their platform's storages and its window list, which decides who
 * loses the focus.
 */
import { EventEmitter } from 'node:events';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished, vi } from 'vitest';
import { startHost } from '../../src/desktop/host';
import type { PageStorage } from '../../src/desktop/page/pageStorage';
import type { Pages } from '../../src/desktop/pages';
import type {
  ApplicationEvents,
  Bounds,
  HostWindow,
  Platform,
  TrayOptions,
  Updater,
  UpdaterEvents,
  WindowEvents,
  WindowRules,
  WindowShape,
} from '../../src/desktop/platform';

/**
 * The two addresses differ in their protocol, https: and file:, which is the key for storages. So
 * the hosted and the local page each have their own storage.
 */
export const PAGES: Pages = { hosted: 'https://web.example/a/', local: 'file:///opt/client/index.html' };
export const DISPLAY: Bounds = { x: 0, y: 0, width: 1920, height: 1080 };

type Options = {
  system?: Platform['system'];
  displays?: Bounds[];
  args?: string[];
  /** The contents of the settings file. Without it, the application starts for the first time. */
  settings?: object | string;
  /** Whether windows never finish opening. */
  isStuck?: boolean;
};

/** Runs the desktop application for any operating system, without real windows. */
export async function openSimulatedDesktop({ settings, args = [], ...options }: Options = {}) {
  const dataFolder = mkdtempSync(join(tmpdir(), 'desktop-host-'));
  onTestFinished(() => rmSync(dataFolder, { recursive: true, force: true }));
  // A string is written as it is, so a test can also supply a file that isn't valid JSON. An empty
  // string counts as no settings, and no file is written.
  if (settings) {
    const text = typeof settings === 'string' ? settings : JSON.stringify(settings);
    writeFileSync(join(dataFolder, 'config.json'), text);
  }
  const platform = new SimulatedPlatform(options);
  const host = (await startHost({ platform, dataFolder, args, version: '10.4.2', getPages: () => PAGES }))!;
  return { host, platform, windows: platform.windows, dataFolder };
}

class SimulatedPlatform extends EventEmitter<ApplicationEvents> implements Platform {
  readonly system;
  readonly windows: SimulatedWindow[] = [];
  readonly storages = new Map<string, PageStorage>();
  readonly openedOutside: string[] = [];
  hasEnded = false;
  tray?: TrayOptions;
  readonly updater: Updater = Object.assign(new EventEmitter<UpdaterEvents>(), {
    check: vi.fn(),
    installOnExit: vi.fn(),
  });
  private readonly displays;
  private readonly isStuck;

  constructor({ system = 'Linux', displays = [DISPLAY], isStuck }: Options) {
    super();
    this.system = system;
    this.displays = displays;
    this.isStuck = isStuck;
  }

  takeLock = async () => true;
  registerScheme() {}
  getDisplays = () => this.displays;
  openOutside = (url: string) => void this.openedOutside.push(url);
  clearStorage = async (url: string) => void this.storages.delete(new URL(url).protocol);

  async openWindow(rules: WindowRules) {
    // This promise never settles, so the host waits forever and no window is added to the list.
    if (this.isStuck) await new Promise(() => {});
    const window = new SimulatedWindow(this, rules);
    this.windows.push(window);
    return window;
  }

  async exit() {
    this.hasEnded = true;
  }

  createTrayIcon(options: TrayOptions) {
    this.tray = options;
    return {
      destroy: () => {
        this.tray = undefined;
      },
    };
  }
}

/**
 * A window that only keeps its state and reports changes as events. Messages from the host collect
 * in heard, in the order in which they were sent.
 */
export class SimulatedWindow extends EventEmitter<WindowEvents> implements HostWindow {
  /** The address that the window is loading. */
  destination = '';
  title = '';
  readonly heard: unknown[][] = [];
  isClosed = false;
  private url = 'about:blank';
  private isShown = false;
  private hasFocus = false;
  private shape: WindowShape = {
    bounds: { x: 5, y: 5, width: 800, height: 600 },
    isMaximized: false,
    isMinimized: false,
    isFullScreen: false,
  };

  constructor(
    private readonly platform: SimulatedPlatform,
    readonly rules: WindowRules,
  ) {
    super();
  }

  getUrl = () => this.url;
  getShape = () => this.shape;
  isFocused = () => this.hasFocus;
  isVisible = () => this.isShown;
  setBounds = (bounds: Bounds) => this.change({ bounds });
  maximize = () => this.change({ isMaximized: true });
  unmaximize = () => this.change({ isMaximized: false });
  minimize = () => this.change({ isMinimized: true });
  enterFullScreen = () => this.change({ isFullScreen: true });
  send = (...message: unknown[]) => void this.heard.push(message);

  setTitle(title: string) {
    this.title = title;
  }

  load(url: string) {
    this.destination = url;
  }

  /**
   * Builds a new object, so a shape that getShape returned earlier keeps its values. Maximizing a
   * window of 800 by 600 sets only the flag and leaves these bounds. The event follows even if
   * nothing differs.
   */
  change(change: Partial<WindowShape>) {
    this.shape = { ...this.shape, ...change };
    this.emit('change');
  }

  show() {
    this.isShown = true;
    this.focus();
  }

  focus() {
    // The other windows lose the focus first, so at most one window has it, and listeners hear
    // blur before focus.
    for (const other of this.platform.windows) if (other !== this) other.blur();
    this.hasFocus = true;
    this.emit('focus');
  }

  blur() {
    // Without this check, each focus call would make every other window report a blur, even those
    // that had no focus.
    if (!this.hasFocus) return;
    this.hasFocus = false;
    this.emit('blur');
  }

  hide() {
    this.isShown = false;
    this.blur();
  }

  /** Does the same as a click on the window's close button. */
  close() {
    if (this.rules.shouldHideOnClose()) {
      this.hide();
      return;
    }
    // The window stays in the platform's list after closing, so its final state can still be read
    // there.
    this.isClosed = true;
    this.emit('closed');
  }

  /** Finishes loading the page, which first asks for its storage. */
  async arrive() {
    // The address has to change before the event and the request, because storage is looked up by
    // the protocol of the current address.
    this.url = this.destination;
    this.emit('ready');
    await this.ask('restoreLocalStorage');
  }

  failToLoad() {
    // A failed page also becomes the current address, so getUrl returns it from here on.
    this.url = this.destination;
    this.emit('loadFailed');
  }

  ask = async (request: string, ...args: unknown[]) => this.rules.answer(request, args);

  get storage() {
    // Before the first page arrives, the address is about:blank. Nothing is stored under about:
    // then, so the result is an empty storage.
    return this.platform.storages.get(new URL(this.url).protocol) ?? { entries: [], sealed: [] };
  }

  readStorage = async () => this.storage;
  writeStorage = async (storage: PageStorage) => {
    this.platform.storages.set(new URL(this.url).protocol, storage);
  };
}
