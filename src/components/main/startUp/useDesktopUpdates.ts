/*
 * Passes the update events of the desktop host on to one action: a ready update sets its flag, and
 * an update error clears it.
 */
import { useMountEffect } from '../../../framework';
import { getActions } from '../../../global';
import { DesktopHostEvent } from '../../../shared/desktopBridge';

/** The desktop host downloads its updates itself, and reports when one is ready. */
export function useDesktopUpdates() {
  useMountEffect(() => {
    const { desktopBridge } = window;
    // In a browser there is no bridge, so there is nothing to listen to or clean up.
    if (!desktopBridge) return undefined;

    const { setIsElectronUpdateAvailable } = getActions();
    const removeUpdateListener = desktopBridge.on(DesktopHostEvent.UPDATE_AVAILABLE, () =>
      setIsElectronUpdateAvailable(true),
    );
    const removeErrorListener = desktopBridge.on(DesktopHostEvent.UPDATE_ERROR, () =>
      setIsElectronUpdateAvailable(false),
    );

    return () => {
      removeUpdateListener();
      removeErrorListener();
    };
  });
}
