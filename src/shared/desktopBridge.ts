/** Events that the desktop host sends to its pages. */
export enum DesktopHostEvent {
  FULLSCREEN_CHANGE = 'fullscreen-change',
  UPDATE_ERROR = 'update-error',
  UPDATE_AVAILABLE = 'update-available',
  DEEPLINK = 'deeplink',
}

export type DesktopHostEventArguments = {
  [DesktopHostEvent.FULLSCREEN_CHANGE]: [isFullscreen: boolean];
  [DesktopHostEvent.UPDATE_ERROR]: [error: unknown];
  [DesktopHostEvent.UPDATE_AVAILABLE]: [info?: unknown];
  [DesktopHostEvent.DEEPLINK]: [link: string];
};

export type TrafficLightPosition = 'standard' | 'lowered';

/** What the desktop host offers to a page as `window.desktopBridge`; a page in a browser has none. */
export type DesktopBridge = {
  isFullscreen: () => Promise<boolean>;
  installUpdate: () => Promise<void>;
  handleDoubleClick: () => Promise<void>;
  openNewWindow: (url: string) => Promise<void>;
  setWindowTitle: (title?: string) => Promise<void>;
  setTrafficLightPosition: (position: TrafficLightPosition) => Promise<void>;
  setIsAutoUpdateEnabled: (isEnabled: boolean) => Promise<void>;
  getIsAutoUpdateEnabled: () => Promise<boolean | undefined>;
  setIsTrayIconEnabled: (isEnabled: boolean) => Promise<void>;
  getIsTrayIconEnabled: () => Promise<boolean>;
  restoreLocalStorage: () => Promise<void>;
  /** Returns a function that removes the callback. */
  on: <Event extends DesktopHostEvent>(
    event: Event,
    callback: (...args: DesktopHostEventArguments[Event]) => void,
  ) => () => void;
};
