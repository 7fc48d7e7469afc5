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
/** Where the client keeps the account while its screen is locked. */
const SEALED_CACHE_NAME = 'pv-passcode';

/** A window without an address bar, and the bridge in its page. */
export class ChromiumWindow extends EventEmitter<WindowEvents> implements HostWindow {
  private url = '';
  private readonly place: WindowPlace;
  private hasFocus = false;
  /** Where the scripts of the top frame run. */
  private contextId?: number;
  /** Its page was told to go, and has nothing to ask the user. */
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

  /** For all pages that follow, before any script of theirs. */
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
  /** Without a dock or a tray no window is ever hidden. */
  isVisible = () => true;

  setBounds = (bounds: Bounds) => this.place.setBounds(bounds);
  maximize = () => this.place.setState('maximized');
  unmaximize = () => this.place.setState('normal');
  minimize = () => this.place.setState('minimized');
  hide = () => this.minimize();
  enterFullScreen = () => this.place.setState('fullscreen');
  show = () => this.focus();

  focus() {
    // A minimized window comes back as it was before.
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

  /** What the browser tells of this window's page. */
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
        // Frames may show pages of anybody.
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
        // The browser would keep back what nobody has pressed for, but it tells of it first.
        if (params.userGesture) this.rules.openOutside(params.url as string);
        break;
      case 'Page.javascriptDialogOpening':
        // An open dialog holds back all answers of the page.
        if (this.isLeaving || !params.hasBrowserHandler) this.tell('Page.handleJavaScriptDialog', { accept: true });
        break;
    }
  }

  end() {
    this.place.ignore();
    this.hasFocus = false;
    this.emit('closed');
  }

  /** An application of one's own doesn't have to ask for them, as web pages have to. Those in frames still do. */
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

  /** Values reach the page as data, never as a part of the script. */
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

  /** For what may come too late, as the window is closed at any time. */
  private tell(method: string, params?: Params) {
    this.call(method, params).catch(() => {});
  }
}
