/*
 * Starts the API connector with what it needs to know about the browser, the stored session and
 * the transport settings. Updates come back through the callback as `apiUpdate` actions. The
 * settings are read when `initApi` runs, so a later change needs another call.
 */
import { startApiConnector } from '../../app/apiConnector';
import { loadStoredSession } from '../../app/session/sessionStorage';
import { CAN_PLAY_WEBM_VP9, MAX_BUFFER_BYTES, PLATFORM_NAME } from '../../framework';
import { addActionHandler } from '..';

export interface ConnectionActions {
  /** Starts the worker of the master tab, or starts its client anew. */
  initApi: undefined;
}

addActionHandler('initApi', ({ settings: { byKey } }, actions) => {
  void startApiConnector((update) => actions.apiUpdate(update), {
    userAgent: navigator.userAgent,
    platform: PLATFORM_NAME,
    sessionData: loadStoredSession(),
    isWebmSupported: CAN_PLAY_WEBM_VP9,
    maxBufferSize: MAX_BUFFER_BYTES,
    shouldAllowHttpTransport: byKey.shouldAllowHttpTransport,
    shouldForceHttpTransport: byKey.shouldForceHttpTransport,
    shouldDebugExportedSenders: byKey.shouldDebugExportedSenders,
  });
});
