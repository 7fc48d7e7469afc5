/*
 * Runs the requests that pages send to the desktop host. `answerRequest` looks up the name in a
 * table and calls the handler with the host, the sending window and the page's arguments. The
 * handler's result goes back as it is, so it may be a promise that the caller has to await.
 */
import { PAGE_TITLE } from '../shared/constants';
import type { DesktopBridge } from '../shared/desktopBridge';
import type { DesktopHost } from './DesktopHost';
import type { HostWindow } from './platform';

type RequestName = Exclude<keyof DesktopBridge, 'on'>;

/**
 * Derived from the bridge, so a method added there doesn't compile until it has a handler here. A
 * handler may answer directly or with a promise.
 */
type Requests = {
  [Name in RequestName]: (
    host: DesktopHost,
    window: HostWindow,
    ...args: Parameters<DesktopBridge[Name]>
  ) => Awaited<ReturnType<DesktopBridge[Name]>> | ReturnType<DesktopBridge[Name]>;
};

/** The requests that pages can make. They apply to the window that sends them, even if another one has the focus. */
const REQUESTS: Requests = {
  isFullscreen: (_host, window) => window.getShape().isFullScreen,
  installUpdate: (host) => host.installUpdate(),
  // Without `getDoubleClickAction`, or with an action other than these two, nothing happens.
  // "Maximize" works as a toggle.
  handleDoubleClick({ platform }, window) {
    const action = platform.getDoubleClickAction?.();
    if (action === 'Minimize') window.minimize();
    else if (action === 'Maximize' && window.getShape().isMaximized) window.unmaximize();
    else if (action === 'Maximize') window.maximize();
  },
  openNewWindow: (host, _window, url) => host.createWindow(url),
  setWindowTitle: (_host, window, title) => window.setTitle(title ? `${title} · ${PAGE_TITLE}` : PAGE_TITLE),
  setTrafficLightPosition: (_host, window, position) => window.setTrafficLightPosition?.(position),
  setIsAutoUpdateEnabled: ({ pageSwitch }, _window, isEnabled) => pageSwitch.setIsAutoUpdateEnabled(isEnabled),
  getIsAutoUpdateEnabled: ({ settings }) => settings.get('autoUpdate'),
  setIsTrayIconEnabled: ({ tray }, _window, isEnabled) => (isEnabled ? tray.enable() : tray.disable()),
  getIsTrayIconEnabled: ({ tray }) => tray.isEnabled,
  restoreLocalStorage: ({ pageSwitch }, window) => pageSwitch.restoreLocalStorage(window),
};

export const REQUEST_NAMES = Object.keys(REQUESTS);

export function answerRequest(host: DesktopHost, window: HostWindow, name: string, args: unknown[]) {
  // `Object.hasOwn` keeps inherited names such as "toString" from counting as requests, which `in`
  // would accept.
  if (!Object.hasOwn(REQUESTS, name)) throw new Error(`The desktop host knows no request "${name}".`);
  // The cast is needed because the compiler can't match `unknown` arguments with the differing
  // parameters of the handlers.
  const run = REQUESTS[name as RequestName] as (host: DesktopHost, window: HostWindow, ...args: unknown[]) => unknown;
  return run(host, window, ...args);
}
