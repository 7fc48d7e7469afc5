import { PAGE_TITLE } from '../shared/constants';
import type { HostWindow, Platform, TrayIcon } from './platform';
import type { Settings } from './settingsFile';

/**
 * When the user clicks the icon, the window loses the focus before the host gets the
 * click. So the window is remembered for this time.
 */
const FORGET_DELAY_MS = 800;

type Application = { hide: () => void; show: () => void; quit: () => void };

/** The icon in the system tray of Windows. While it is shown, closing the last window doesn't end the application. */
export class TrayController {
  private icon?: TrayIcon;
  private lastFocusedWindow?: HostWindow;
  private forgetTimer?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly platform: Platform,
    private readonly settings: Settings,
    private readonly application: Application,
  ) {}

  get isEnabled() {
    return this.settings.get('trayIcon') ?? true;
  }

  create() {
    const { application } = this;
    this.icon ??= this.platform.createTrayIcon?.({
      title: PAGE_TITLE,
      items: [
        { title: `Open ${PAGE_TITLE}`, run: () => application.show() },
        { title: `Quit ${PAGE_TITLE}`, run: () => application.quit() },
      ],
      onClick: () => this.toggleWindows(),
    });
  }

  enable() {
    this.settings.set('trayIcon', true);
    this.create();
  }

  disable() {
    this.settings.set('trayIcon', false);
    this.icon?.destroy();
    this.icon = undefined;
  }

  /** Has to be called for every window, also while there is no icon: it may be switched on later. */
  trackFocus(window: HostWindow) {
    const forget = () => {
      if (this.lastFocusedWindow === window) this.lastFocusedWindow = undefined;
    };
    window.on('focus', () => {
      clearTimeout(this.forgetTimer);
      this.lastFocusedWindow = window;
    });
    window.on('blur', () => {
      clearTimeout(this.forgetTimer);
      this.forgetTimer = setTimeout(forget, FORGET_DELAY_MS);
    });
    window.on('closed', forget);
  }

  private toggleWindows() {
    if (!this.lastFocusedWindow) {
      this.application.show();
      return;
    }
    this.application.hide();
    this.lastFocusedWindow = undefined;
  }
}
