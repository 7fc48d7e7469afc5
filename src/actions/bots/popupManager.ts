import { IS_DESKTOP_SHELL, PLATFORM_IS_MOBILE } from '../../framework';
import type { NoneToVoid } from '../../shared/schedulers';

/**
 * Opens pages in new windows. Phones only allow this during a press, so
 * an empty window opens first, before the server has sent the address.
 */
export class PopupManager {
  private preOpened?: Window;

  constructor(
    private features: string,
    private onFail: NoneToVoid,
  ) {}

  preOpenIfNeeded() {
    if (!PLATFORM_IS_MOBILE) return;
    // Closes the window of an earlier press that has not received its address.
    this.cancelPreOpen();
    this.preOpened = this.openBlank();
    this.preOpened?.blur();
  }

  open(url: string) {
    if (IS_DESKTOP_SHELL) {
      // The desktop host opens addresses in the user's browser, and doesn't support empty windows.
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

  /** Removes `opener`, by which the new page could navigate this one. */
  private openBlank() {
    const popup = window.open('about:blank', '_blank', this.features) ?? undefined;
    if (popup) popup.opener = null;
    else this.onFail();
    return popup;
  }
}
