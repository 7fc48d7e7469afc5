import { EventEmitter } from 'node:events';
import type { DesktopHostEvent, DesktopHostEventArguments } from '../../shared/desktopBridge';
import { type HostMessage, installBridge, type PageMessage } from '../page/installBridge';
import { deliverMessage, writeTitle } from '../page/pageFunctions';
import { type PageStorage, readPageStorage, writePageStorage } from '../page/pageStorage';
import type { Bounds, HostWindow, WindowEvents, WindowRules } from '../platform';
import { REQUEST_NAMES } from '../requests';
import type { DebuggingPipe, Params } from './debuggingPipe';
import { WindowPlace } from './WindowPlace';

type Target = { pipe: DebuggingPipe; sessionId: string; targetId: string };
type Frame = { id: string; url: string; urlFragment?: string; unreachableUrl?: string };
type Context = { id: number; auxData: { frameId: string; isDefault: boolean } };

const BINDING = 'sendToDesktopHost';
const MESSAGE_EVENT = 'desktop-host-message';
/** The cache in which the client keeps the encrypted account while its screen is locked. */
const SEALED_CACHE_NAME = 'pv-passcode';

/** A browser window without an address bar. Its page gets the bridge to the host. */
export class ChromiumWindow extends EventEmitter<WindowEvents> implements HostWindow {
  private url = '';
  private readonly place: WindowPlace;
  private hasFocus = false;
  /** The execution context of the scripts in the top frame. */
  private contextId?: number;
  /** Set when the page has to leave. It then can't ask the user whether to stay. */
  private isLeaving = false;
  private onceShown?: () => void;

  constructor(
    private readonly target: Target,
    private readonly rules: WindowRules,
  ) {
    super();
    this.place = new WindowPlace(target.pipe, target.targetId, this);
  }

  async showBlankPage() {
    const isShown = new Promise<void>((resolve) => {
      this.onceShown = resolve;
    });
    await Promise.all([this.call('Page.enable'), this.call('Runtime.enable')]);
    await this.call('Runtime.runIfWaitingForDebugger');
    await isShown;
  }

  /** Installs the bridge in all pages that the window will load, before their own scripts run. */
  async installBridge() {
    const setup = { binding: BINDING, messageEvent: MESSAGE_EVENT, requests: REQUEST_NAMES };
    await Promise.all([
      this.call('Runtime.addBinding', { name: BINDING }),
      this.call('Page.addScriptToEvaluateOnNewDocument', { source: `(${installBridge})(${JSON.stringify(setup)})` }),
      this.call('Fetch.enable', { patterns: [{ resourceType: 'Document' }] }),
    ]);
    await this.place.look();
  }

  getUrl = () => this.url;
  getShape = () => this.place.shape;
  isFocused = () => this.hasFocus;
  /** Windows are only hidden with a dock or tray icon, which Chromium doesn't offer. */
  isVisible = () => true;

  setBounds = (bounds: Bounds) => this.place.setBounds(bounds);
  maximize = () => this.place.setState('maximized');
  unmaximize = () => this.place.setState('normal');
  minimize = () => this.place.setState('minimized');
  hide = () => this.minimize();
  enterFullScreen = () => this.place.setState('fullscreen');
  show = () => this.focus();

  focus() {
    // A minimized window returns to its state before that.
    if (this.place.shape.isMinimized) this.place.setState('normal');
    this.tell('Page.bringToFront');
  }

  setTitle(title: string) {
    this.run(writeTitle, title).catch(() => {});
  }

  async close() {
    this.isLeaving = true;
    await this.place.look();
    this.tell('Page.close');
  }

  load(url: string) {
    this.isLeaving = true;
    this.allowNotifications(url).catch(console.warn);
    this.tell('Page.navigate', { url });
  }

  send<Event extends DesktopHostEvent>(event: Event, ...args: DesktopHostEventArguments[Event]) {
    this.post({ type: 'event', event, args });
  }

  readStorage = () => this.run(readPageStorage, SEALED_CACHE_NAME);
  writeStorage = (storage: PageStorage) => this.run(writePageStorage, SEALED_CACHE_NAME, storage);

  /** Handles events of the browser about this window's page. */
  receive(method: string, params: Params) {
    switch (method) {
      case 'Runtime.executionContextCreated': {
        const { id, auxData } = params.context as Context;
        if (auxData.isDefault && auxData.frameId === this.target.targetId) this.contextId = id;
        break;
      }
      case 'Runtime.executionContextsCleared':
        this.contextId = undefined;
        break;
      case 'Runtime.bindingCalled':
        // Calls from frames are ignored, because frames may show any site.
        if (params.executionContextId === this.contextId) void this.hear(JSON.parse(params.payload as string));
        break;
      case 'Page.frameNavigated':
        this.followNavigation(params.frame as Frame);
        break;
      case 'Page.domContentEventFired':
        this.onceShown?.();
        break;
      case 'Page.navigatedWithinDocument':
        if (params.frameId === this.target.targetId) this.url = params.url as string;
        break;
      case 'Fetch.requestPaused':
        this.judgeNavigation(params as { requestId: string; frameId: string; request: { url: string } });
        break;
      case 'Page.windowOpen':
        // Without a click of the user, the browser blocks the new window, but still sends this event.
        if (params.userGesture) this.rules.openOutside(params.url as string);
        break;
      case 'Page.javascriptDialogOpening':
        // The page answers no calls while a dialog is open.
        if (this.isLeaving || !params.hasBrowserHandler) this.tell('Page.handleJavaScriptDialog', { accept: true });
        break;
    }
  }

  end() {
    this.place.ignore();
    this.hasFocus = false;
    this.emit('closed');
  }

  /** Allows notifications for the client's own page, as for other applications. Pages in frames still have to ask. */
  private allowNotifications(url: string) {
    const { protocol, origin } = new URL(url);
    return this.target.pipe.send('Browser.setPermission', {
      origin: protocol === 'file:' ? 'file://' : origin,
      permission: { name: 'notifications' },
      setting: 'granted',
    });
  }

  private followNavigation({ id, url, urlFragment = '', unreachableUrl }: Frame) {
    if (id !== this.target.targetId) return;
    this.isLeaving = false;
    this.url = unreachableUrl ?? `${url}${urlFragment}`;
    if (unreachableUrl) this.emit('loadFailed');
  }

  private judgeNavigation({
    requestId,
    frameId,
    request,
  }: {
    requestId: string;
    frameId: string;
    request: { url: string };
  }) {
    const isAllowed = frameId !== this.target.targetId || this.rules.canLoad(request.url);
    if (isAllowed) this.tell('Fetch.continueRequest', { requestId });
    else this.tell('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
  }

  private async hear({ id, name, args }: PageMessage) {
    if (id === undefined) {
      this.handleNotice(name, args);
      return;
    }
    try {
      this.post({ type: 'answer', id, value: await this.rules.answer(name, args) });
    } catch (error) {
      this.post({ type: 'answer', id, error: String(error) });
    }
  }

  private handleNotice(name: string, args: unknown[]) {
    switch (name) {
      case 'ready':
        this.emit('ready');
        break;
      case 'listen':
        this.emit('listen', ...(args as [DesktopHostEvent, boolean]));
        break;
      case 'focusChange':
        this.setFocus(args[0] === true);
        break;
      case 'change':
        void this.place.look();
        break;
    }
  }

  private setFocus(hasFocus: boolean) {
    if (hasFocus === this.hasFocus) return;
    this.hasFocus = hasFocus;
    this.emit(hasFocus ? 'focus' : 'blur');
    if (hasFocus) this.place.follow();
    else this.place.ignore();
  }

  private post(message: HostMessage) {
    this.run(deliverMessage, MESSAGE_EVENT, message).catch(() => {});
  }

  /** Runs a function in the page. The arguments are passed as data, so they can't be run as code. */
  async run<Args extends unknown[], Result>(
    script: (...args: Args) => Result,
    ...args: Args
  ): Promise<Awaited<Result>> {
    const { result, exceptionDetails } = await this.call<{
      result: { value: Awaited<Result> };
      exceptionDetails?: { text: string; exception?: { description?: string } };
    }>('Runtime.callFunctionOn', {
      functionDeclaration: String(script),
      arguments: args.map((value) => ({ value })),
      executionContextId: this.contextId,
      awaitPromise: true,
      returnByValue: true,
    });
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    return result.value;
  }

  private call<Result>(method: string, params?: Params) {
    return this.target.pipe.send<Result>(method, params, this.target.sessionId);
  }

  /** For calls that may fail because the window is closing. */
  private tell(method: string, params?: Params) {
    this.call(method, params).catch(() => {});
  }
}
