import type { EventEmitter } from 'node:events';
import type { DesktopHostEvent, DesktopHostEventArguments, TrafficLightPosition } from '../shared/desktopBridge';
import type { PageStorage } from './page/pageStorage';

// What the rules of the desktop host need of the system and its windows. They know nothing else of either.

export type Bounds = { x: number; y: number; width: number; height: number };

export type WindowShape = { bounds: Bounds; isMaximized: boolean; isMinimized: boolean; isFullScreen: boolean };

export type WindowEvents = {
  /** Moved, resized, or shown another way. */
  change: [];
  focus: [];
  blur: [];
  fullScreenChange: [isFullScreen: boolean];
  /** A document of the client is there. */
  ready: [];
  loadFailed: [];
  /** The page began or ceased to listen to an event of the host. */
  listen: [event: DesktopHostEvent, isListening: boolean];
  closed: [];
};

export type HostWindow = EventEmitter<WindowEvents> & {
  /** The address of its page. */
  getUrl: () => string;
  /** Also of a closed window: then the last that was known. */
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
  /** Brings it back from the task bar, too. */
  focus: () => void;
  /** As if the user did it: the page can do its last steps. */
  close: () => void;
  load: (url: string) => void;
  send: <Event extends DesktopHostEvent>(event: Event, ...args: DesktopHostEventArguments[Event]) => void;
  readStorage: () => Promise<PageStorage>;
  /** Takes the place of all that was there. */
  writeStorage: (storage: PageStorage) => Promise<void>;
};

/** What a window asks before it does something. */
export type WindowRules = {
  minWidth: number;
  answer: (request: string, args: unknown[]) => unknown;
  canLoad: (url: string) => boolean;
  openOutside: (url: string) => void;
  /** Asked by systems on which an application lives on without a window in sight. */
  shouldHideOnClose: () => boolean;
};

export type ApplicationEvents = {
  /** The user started the application again while this one runs. */
  secondLaunch: [args: string[]];
  /** macOS brings links this way. */
  openUrl: [url: string];
  /** A click on the dock icon. */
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

/** It downloads what it finds by itself, and installs that when the application quits. */
export type Updater = EventEmitter<UpdaterEvents> & {
  check: () => void;
  /** And starts the new version then. */
  installOnExit: () => void;
};

export type Platform = EventEmitter<ApplicationEvents> & {
  system: 'macOS' | 'Windows' | 'Linux';
  /** False where the application runs already: that one then hears of this launch. */
  takeLock: (args: string[]) => Promise<boolean>;
  /** Has the system bring links of this scheme here. */
  registerScheme: (scheme: string) => void;
  openWindow: (rules: WindowRules) => Promise<HostWindow>;
  /** The primary one first. They are known once a window is there. */
  getDisplays: () => Bounds[];
  openOutside: (url: string) => void;
  /** Forgets everything that pages of this address have stored. */
  clearStorage: (url: string) => Promise<void>;
  /** Once all windows are closed. */
  exit: () => Promise<void>;
  updater?: Updater;
  createTrayIcon?: (options: TrayOptions) => TrayIcon;
  setDockIcon?: () => void;
  setApplicationName?: (name: string) => void;
  /** What a double click on a title bar does on macOS. */
  getDoubleClickAction?: () => string;
};
