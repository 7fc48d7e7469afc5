import { IS_DESKTOP_SHELL, PLATFORM_IS_MOBILE } from '../../framework';
import type { NoneToVoid } from '../../shared/schedulers';

/**
 * Opens pages in windows of their own. Phones open one only during a press, so there it opens before the server has said
 * which page it is.
 */
export class PopupManager {
  private preOpened?: Window;

  constructor(
    private features: string,
    private onFail: NoneToVoid,
  ) {}

  preOpenIfNeeded() {
    if (!PLATFORM_IS_MOBILE) return;
    // Of a press that has no answer yet.
    this.cancelPreOpen();
    this.preOpened = this.openBlank();
    this.preOpened?.blur();
  }

  open(url: string) {
    if (IS_DESKTOP_SHELL) {
      // Its host hands addresses on to the user's browser, and leaves out blank pages.
      window.open(url, '_blank', 'noopener');
      return;
    }

    const popup = this.preOpened ?? (PLATFORM_IS_MOBILE ? undefined : this.openBlank());
    this.preOpened = undefined;
    if (!popup) return;
    popup.location.href = url;
    popup.focus();
  }

  cancelPreOpen() {
    this.preOpened?.close();
    this.preOpened = undefined;
  }

  /** Its page could lead ours elsewhere if it knew who had opened it. */
  private openBlank() {
    const popup = window.open('about:blank', '_blank', this.features) ?? undefined;
    if (popup) popup.opener = null;
    else this.onFail();
    return popup;
  }
}
