/*
 * Starts and stops the connection to the worker. For a start, the session, settings, url
 * parameters and account data are gathered and handed over in one call, and updates come back
 * through actions.apiUpdate. The other actions pass on a single command without waiting for its
 * result.
 */
import { callWorkerDirect, startApiConnector, toggleWorkerDebugMode } from '../../app/apiConnector';
import { callApi } from '../../app/callApi';
import { parseInitialLocationHash } from '../../app/page/locationHash';
import { importLegacySession } from '../../app/session/legacySession';
import { loadStoredSession } from '../../app/session/sessionStorage';
import { CAN_PLAY_WEBM_VP9, MAX_BUFFER_BYTES, PLATFORM_NAME } from '../../framework';
import { addActionHandler, getGlobal } from '../../global';
import { IS_TEST } from '../../shared/constants';
import { describeAccount } from './describeAccount';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Starts the worker of the master tab, or starts its client again. */
    initApi: undefined;
    disconnect: undefined;
    /** Ends the connection because another tab becomes the master. The account stays signed in. */
    destroyConnection: undefined;
    requestChannelDifference: { chatId: string };
  }
}

addActionHandler('initApi', async (_global, actions) => {
  const legacySession = IS_TEST ? undefined : await importLegacySession();
  // Read after the await, because the global passed to the handler may be outdated by then.
  const { shouldAllowHttpTransport, shouldForceHttpTransport, shouldDebugExportedSenders, shouldCollectDebugLogs } =
    getGlobal().settings.byKey;
  // An imported session only counts if none is stored.
  const sessionData = loadStoredSession() ?? legacySession;
  const { vxWebAuthToken, vxWebAuthTest, vxWebAuthDcId, mockScenario } = parseInitialLocationHash() ?? {};

  // The session's own isTest comes first: if it is false, an address with "?test" changes nothing.
  // The url decides only where the session doesn't say. The token from the url is passed on only
  // while the global says that the user is signing in by link.
  void startApiConnector(actions.apiUpdate, {
    userAgent: navigator.userAgent,
    platform: PLATFORM_NAME,
    sessionData,
    ...describeAccount(getGlobal()),
    isTest: sessionData?.isTest ?? (window.location.search.includes('test') || vxWebAuthTest === '1'),
    isWebmSupported: CAN_PLAY_WEBM_VP9,
    maxBufferSize: MAX_BUFFER_BYTES,
    webAuthToken: getGlobal().isSigningInByLink ? vxWebAuthToken : undefined,
    dcId: vxWebAuthDcId ? Number(vxWebAuthDcId) : undefined,
    mockScenario,
    shouldAllowHttpTransport,
    shouldForceHttpTransport,
    shouldDebugExportedSenders,
  });
  toggleWorkerDebugMode(Boolean(shouldCollectDebugLogs));
});

addActionHandler('disconnect', () => {
  void callWorkerDirect('disconnect');
});

addActionHandler('destroyConnection', () => {
  void callWorkerDirect('destroy', true, true);
});

addActionHandler('requestChannelDifference', (_global, _actions, { chatId }) => {
  void callApi('requestChannelDifference', chatId);
});
