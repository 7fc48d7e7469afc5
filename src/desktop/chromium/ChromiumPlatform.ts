import { type ChildProcess, execFile, spawn } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { EventEmitter, once } from 'node:events';
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Readable, Writable } from 'node:stream';
import { finished } from 'node:stream/promises';
import { pathToFileURL } from 'node:url';
import { PAGE_TITLE } from '../../shared/constants';
import { readDisplays } from '../page/pageFunctions';
import type { ApplicationEvents, Bounds, Platform, WindowRules } from '../platform';
import { ChromiumWindow } from './ChromiumWindow';
import { type DebuggingPipe, openDebuggingPipe, type Params } from './debuggingPipe';
import { registerLinkHandler } from './linkHandler';
import { takeLock } from './singleInstance';

type ChromiumOptions = {
  executable: string;
  dataFolder: string;
  /** The command that starts this application. A link is added as its last argument. */
  command: string[];
  browserArgs?: string[];
};

type Target = { targetId: string; url: string };
type Attachment = { sessionId: string; targetInfo: Target };

/** The commands that open a URL in the user's browser or mail program. */
const OPENERS: Partial<Record<NodeJS.Platform, string[]>> = {
  darwin: ['open'],
  win32: ['rundll32', 'url.dll,FileProtocolHandler'],
};
/** How long the browser may take to write the storage of its pages to the disk. */
const EXIT_PATIENCE_MS = 10_000;
const MAX_COMPLAINTS_LENGTH = 2000;
/** Shown until the client's page is loaded. Follows the system's dark mode. */
const BLANK_PAGE = `<!doctype html><meta name="color-scheme" content="light dark"><title>${PAGE_TITLE}</title>`;

/** Why the application can't start, in a sentence for the user. */
export class StartError extends Error {}

/** Opens the application's windows with an installed Chromium, which has a profile of its own for this. */
export class ChromiumPlatform extends EventEmitter<ApplicationEvents> implements Platform {
  /** The host uses the rules of Linux everywhere, since Chromium offers neither a dock icon nor a tray icon. */
  readonly system = 'Linux';
  private readonly blankPage: string;
  private readonly windows = new Map<string, ChromiumWindow>();
  /** Frames with pages of other sites, by their sessions. The browser runs these frames in other processes. */
  private readonly frames = new Map<string, ChromiumWindow>();
  private readonly awaited = new Map<string, (attachment: Attachment) => void>();
  private browser?: ChildProcess;
  private pipe?: DebuggingPipe;
  private displays: Bounds[] = [];
  private releaseLock?: () => void;

  constructor(private readonly options: ChromiumOptions) {
    super();
    this.blankPage = join(options.dataFolder, 'blank.html');
  }

  registerScheme(scheme: string) {
    if (process.platform === 'linux') registerLinkHandler(scheme, this.options.command).catch(console.warn);
  }

  async takeLock(args: string[]) {
    const { dataFolder } = this.options;
    try {
      await mkdir(dataFolder, { recursive: true, mode: 0o700 });
      await writeFile(this.blankPage, BLANK_PAGE);
    } catch (error) {
      const { code } = error as NodeJS.ErrnoException;
      throw new StartError(`${PAGE_TITLE} can't start, since it can't write to its folder ${dataFolder} (${code}).`);
    }
    // On Windows, the lock is a named pipe, whose name can't contain folders.
    const isPipe = process.platform === 'win32';
    const path = isPipe ? `\\\\.\\pipe\\${dataFolder.replaceAll('\\', '/')}` : join(dataFolder, 'running.sock');
    this.releaseLock = await takeLock(path, args, (secondArgs) => this.emit('secondLaunch', secondArgs));
    return Boolean(this.releaseLock);
  }

  getDisplays = () => this.displays;

  async openWindow(rules: WindowRules) {
    const pipe = this.pipe ?? (await this.startBrowser());
    // While the browser runs, starting it again only opens a window in it.
    const url = `${pathToFileURL(this.blankPage)}#${randomUUID()}`;
    const attached = new Promise<Attachment>((resolve) => this.awaited.set(url, resolve));
    const starter = spawn(this.options.executable, [...this.listArguments(), `--app=${url}`], { stdio: 'ignore' });
    starter.once('error', console.error);
    const { sessionId, targetInfo } = await attached;

    const window = new ChromiumWindow({ pipe, sessionId, targetId: targetInfo.targetId }, rules);
    this.windows.set(sessionId, window);
    await Promise.all([window.showBlankPage(), this.watchFrames(sessionId)]);
    this.displays = await window.run(readDisplays);
    await window.installBridge();
    return window;
  }

  openOutside(url: string) {
    const [program, ...args] = OPENERS[process.platform] ?? ['xdg-open'];
    execFile(program, [...args, url], (error) => void (error && console.warn(error)));
  }

  async clearStorage(url: string) {
    const { protocol, origin } = new URL(url);
    const isOnDisk = protocol === 'file:';
    const [sessionId] = this.windows.keys();
    const run = (method: string, params = {}) => this.pipe?.send(method, params, sessionId);
    const clear = (storageTypes: string) =>
      run('Storage.clearDataForOrigin', { origin: isOnDisk ? 'file://' : origin, storageTypes });

    if (!isOnDisk) {
      // A service worker that still loads files would store them after the storage was cleared.
      await clear('service_workers');
      await run('ServiceWorker.enable');
      await run('ServiceWorker.stopAllWorkers');
      await run('ServiceWorker.disable');
    }
    await clear('all');
  }

  /** Shows a text when the application itself can't start. Resolves once the user has closed it. */
  async showMessage(text: string) {
    const folder = await mkdtemp(join(tmpdir(), 'parlevox-'));
    const page = join(folder, 'message.html');
    const escaped = text.replace(/[<&]/g, (character) => `&#${character.charCodeAt(0)};`);
    await writeFile(
      page,
      `${BLANK_PAGE}<meta charset="utf-8"><p style="font: 1rem system-ui; margin: 2rem">${escaped}`,
    );
    const args = [...this.listArguments(folder), '--window-size=560,240', `--app=${pathToFileURL(page)}`];
    const browser = spawn(this.options.executable, args, { stdio: 'ignore' });
    await once(browser, 'exit').catch(console.error);
    // The browser's last processes may still write there.
    await rm(folder, { recursive: true, force: true, maxRetries: 5 });
  }

  private async startBrowser() {
    const browser = spawn(
      this.options.executable,
      [...this.listArguments(), '--no-startup-window', '--remote-debugging-pipe'],
      { stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'] },
    );
    const [, , , input, output] = browser.stdio;
    let complaints = '';
    browser.stderr!.setEncoding('utf8').on('data', (text: string) => {
      complaints = (complaints + text).slice(-MAX_COMPLAINTS_LENGTH);
    });
    const pipe = openDebuggingPipe(input as Writable, output as Readable, (event) =>
      this.receive(event.method, event.params, event.sessionId),
    );
    browser.once('error', console.error);
    this.pipe = pipe;

    const attaching = pipe.send('Target.setAutoAttach', {
      autoAttach: true,
      waitForDebuggerOnStart: true,
      flatten: true,
      filter: [{ type: 'page' }],
    });
    await attaching.catch(async () => {
      // Chromium gives its reason in the terminal, for example that there is no display.
      await finished(browser.stderr!).catch(() => {});
      throw new StartError(`${PAGE_TITLE} can't start, since Chromium has ended:\n${complaints.trim()}`);
    });
    browser.once('exit', () => {
      this.browser = undefined;
      for (const window of [...this.windows.values()]) window.end();
      this.windows.clear();
      this.emit('quit');
    });
    this.browser = browser;
    // Lets the host read where the displays are, in order to place windows.
    await pipe.send('Browser.setPermission', { permission: { name: 'window-management' }, setting: 'granted' });
    return pipe;
  }

  private listArguments(dataFolder = this.options.dataFolder) {
    const { browserArgs = [] } = this.options;
    return [
      `--user-data-dir=${join(dataFolder, 'browser')}`,
      // Pages from disk need this flag for modules and workers. It also lets them read other files, so `canLoad` admits
      // no other pages from disk.
      '--allow-file-access-from-files',
      '--no-first-run',
      '--no-default-browser-check',
      // Otherwise the browser may ask for the password of the system's keyring, which the client doesn't need.
      '--password-store=basic',
      ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
      ...browserArgs,
    ];
  }

  private receive(method: string, params: Params, sessionId = '') {
    const frameOwner = this.frames.get(sessionId);
    const window = this.windows.get(sessionId) ?? frameOwner;
    if (method === 'Target.attachedToTarget') {
      if (window) this.addFrame(window, params.sessionId as string);
      else this.welcome(params as Attachment);
    } else if (method === 'Target.detachedFromTarget') {
      const closedId = params.sessionId as string;
      const closedWindow = this.windows.get(closedId);
      this.frames.delete(closedId);
      this.windows.delete(closedId);
      closedWindow?.end();
    } else if (!frameOwner || method === 'Page.windowOpen') {
      window?.receive(method, params);
    }
  }

  private watchFrames(sessionId: string) {
    const params = { autoAttach: true, waitForDebuggerOnStart: false, flatten: true, filter: [{ type: 'iframe' }] };
    return this.pipe!.send('Target.setAutoAttach', params, sessionId);
  }

  /** Makes links in a frame that ask for a new window open outside, as those of the client do. */
  private addFrame(window: ChromiumWindow, sessionId: string) {
    this.frames.set(sessionId, window);
    // Fails if the frame has already been removed.
    Promise.all([this.pipe!.send('Page.enable', {}, sessionId), this.watchFrames(sessionId)]).catch(() => {});
  }

  private welcome(attachment: Attachment) {
    const { url } = attachment.targetInfo;
    const resolve = this.awaited.get(url);
    this.awaited.delete(url);
    if (resolve) resolve(attachment);
    else this.turnAway(attachment);
  }

  /**
   * Closes a new window that a page has tried to open, since its URL was already opened outside. The page is paused
   * until the new window runs, so this must start before it is closed. It loads nothing: some links work only once.
   * Nobody waits for the answers, since windows that don't know their opener give none.
   */
  private turnAway({ sessionId, targetInfo: { targetId } }: Attachment) {
    const tell = (method: string, params: Params, session?: string) =>
      this.pipe!.send(method, params, session).catch(() => {});
    void tell('Fetch.enable', {}, sessionId);
    void tell('Runtime.runIfWaitingForDebugger', {}, sessionId);
    void tell('Target.closeTarget', { targetId });
  }

  async exit() {
    const { browser } = this;
    if (browser) {
      const ended = new Promise((resolve) => void browser.once('exit', resolve));
      this.pipe?.send('Browser.close').catch(() => {});
      const timer = setTimeout(() => browser.kill('SIGKILL'), EXIT_PATIENCE_MS);
      await ended;
      clearTimeout(timer);
    }
    this.releaseLock?.();
  }
}
