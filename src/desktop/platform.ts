import type { EventEmitter } from 'node:events';
import type { DesktopHostEvent, DesktopHostEventArguments, TrafficLightPosition } from '../shared/desktopBridge';
import type { PageStorage } from './page/pageStorage';

// What the desktop host needs from the system and its windows. It uses them only through these types.

export type Bounds = { x: number; y: number; width: number; height: number };

export type WindowShape = { bounds: Bounds; isMaximized: boolean; isMinimized: boolean; isFullScreen: boolean };

export type WindowEvents = {
  /** The window was moved or resized, or has changed between normal, maximized, minimized and full screen. */
  change: [];
  focus: [];
  blur: [];
  fullScreenChange: [isFullScreen: boolean];
  /** A page of the client has loaded. */
  ready: [];
  loadFailed: [];
  /** The page has started or stopped listening to an event of the host. */
  listen: [event: DesktopHostEvent, isListening: boolean];
  closed: [];
};

export type HostWindow = EventEmitter<WindowEvents> & {
  /** The URL of the window's page. */
  getUrl: () => string;
  /** For a closed window, returns its last known shape. */
  getShape: () => WindowShape;
  isFocused: () => boolean;
  isVisible: () => boolean;
  setBounds: (bounds: Bounds) => void;
  setTitle: (title: string) => void;
  setTrafficLightPosition?: (position: TrafficLightPosition) => void;
  maximize: () => void;
  unmaximize: () => void;
  minimize: () => void;
  enterFullScreen: () => void;
  show: () => void;
  hide: () => void;
  /** Also restores a minimized window. */
  focus: () => void;
  /** Closes the window like the user does, so that the page can finish its work. */
  close: () => void;
  load: (url: string) => void;
  send: <Event extends DesktopHostEvent>(event: Event, ...args: DesktopHostEventArguments[Event]) => void;
  readStorage: () => Promise<PageStorage>;
  /** Replaces everything that the page has stored. */
  writeStorage: (storage: PageStorage) => Promise<void>;
};

/** The host's decisions about what a window may do. */
export type WindowRules = {
  minWidth: number;
  answer: (request: string, args: unknown[]) => unknown;
  canLoad: (url: string) => boolean;
  openOutside: (url: string) => void;
  /**
   * Whether closing the window only hides it. Asked on systems where
   * applications keep running without a visible window.
   */
  shouldHideOnClose: () => boolean;
};

export type ApplicationEvents = {
  /** The user has started the application again while it runs. */
  secondLaunch: [args: string[]];
  /** A link was opened. Only macOS uses this event. */
  openUrl: [url: string];
  /** The user has clicked the dock icon. */
  activate: [];
  quit: [];
};

export type TrayIcon = { destroy: () => void };

export type TrayOptions = {
  title: string;
  items: { title: string; run: () => void }[];
  onClick: () => void;
};

export type UpdaterEvents = { error: [error: unknown]; downloaded: [info: unknown] };

/** Downloads new versions by itself and installs them when the application quits. */
export type Updater = EventEmitter<UpdaterEvents> & {
  check: () => void;
  /** Also starts the new version after the installation. */
  installOnExit: () => void;
};

export type Platform = EventEmitter<ApplicationEvents> & {
  system: 'macOS' | 'Windows' | 'Linux';
  /** Resolves to false if the application runs already. That one then gets `secondLaunch`. */
  takeLock: (args: string[]) => Promise<boolean>;
  /** Makes the system open links of this scheme with the application. */
  registerScheme: (scheme: string) => void;
  openWindow: (rules: WindowRules) => Promise<HostWindow>;
  /** The primary display comes first. Only known once a window is open. */
  getDisplays: () => Bounds[];
  openOutside: (url: string) => void;
  /** Deletes everything that pages at this address have stored. */
  clearStorage: (url: string) => Promise<void>;
  /** Called when all windows are closed. */
  exit: () => Promise<void>;
  updater?: Updater;
  createTrayIcon?: (options: TrayOptions) => TrayIcon;
  setDockIcon?: () => void;
  setApplicationName?: (name: string) => void;
  /** The action that the user has set for a double click on a title bar in macOS. */
  getDoubleClickAction?: () => string;
};
