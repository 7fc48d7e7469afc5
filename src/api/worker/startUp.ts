/*
 * Puts the state that the page sent into the worker's modules, creates the client, connects it to
 * the handlers of requests and updates, and signs in without blocking the caller. The handlers are
 * set before `run` connects, so that no early update or answer is lost. From then on the page
 * hears everything through the update queue: session changes, questions of the sign-in, and either
 * a broken connection or `updateApiReady`.
 */
import { APP_EDITION } from '../../shared/constants';
import { storeServerTimeOffset } from '../../shared/serverTime';
import type { SessionData } from '../../shared/types';
import {
  CallbackSession,
  type FirstState,
  getServerProfile,
  ParlevoxClient,
  type Surroundings,
  setMaxBufferSize,
} from '../kordex';
import { invokeRequest, setAnsweredChangeHandler, setClient, setReferenceRenewer } from './client';
import { type LocalDb, refillLocalDb, storeHashesOfPage } from './localDb';
import { isDebugLogEnabled, logTagged } from './log';
import { fetchCurrentUser } from './methods/connection';
import { renewReferenceIn } from './methods/media/fileReferences';
import { getOwnUserId, storeOwnUserId } from './ownUser';
import type { ApiInitialArgs } from './pageCalls';
import { storeIsWebmSupported } from './platform';
import { reportSignedIn, signInSteps } from './signIn';
import { setWorkerTimers } from './surroundings';
import { replaceUnmutes } from './updates/converter';
import { getDifference, handleClientUpdate, processAnswer, startUpdatesManager } from './updates/manager';
import { queueUpdate } from './updates/queue';

/** Starts the client and doesn't wait for it. `updateApiReady` tells the page when it is signed in. */
export function startClient(initialArgs: ApiInitialArgs, localDb?: Partial<LocalDb>, surroundings?: Surroundings) {
  // The stored state comes before the client, whose callbacks read it: `emitSessionUpdate`, for
  // example, needs the user's id.
  if (localDb) refillLocalDb(localDb);
  storeHashesOfPage(initialArgs.accessHashes);
  storeOwnUserId(initialArgs.currentUserId);
  // Without an offset it becomes 0, and without surroundings the real timers return, so an earlier
  // start in this worker leaves neither behind.
  storeServerTimeOffset(initialArgs.serverTimeOffset ?? 0);
  setWorkerTimers(surroundings);
  replaceUnmutes(initialArgs.timedMutes);
  storeIsWebmSupported(Boolean(initialArgs.isWebmSupported));
  // Unlike the offset, a missing size leaves the current limit as it is.
  if (initialArgs.maxBufferSize) setMaxBufferSize(initialArgs.maxBufferSize);

  const client = makeClient(initialArgs, surroundings);
  setClient(client);
  setAnsweredChangeHandler(processAnswer);
  setReferenceRenewer(renewReferenceIn);
  // `build` returns the update unchanged, so the handler gets the raw object and not a wrapper of
  // the library.
  client.addEventHandler(handleClientUpdate, { build: (update) => update });
  // The server stops sending updates to clients that send no requests for a while.
  client.setPingCallback(getDifference);

  // Signing in may wait for the user for any length of time, so the caller goes on. `run` itself
  // catches a failed start.
  void run(client, initialArgs);
}

function makeClient(initialArgs: ApiInitialArgs, surroundings?: Surroundings) {
  const { userAgent = 'Unknown UserAgent', platform = 'Unknown platform', isTest, sessionData } = initialArgs;
  const { dcId, shouldDebugExportedSenders, shouldForceHttpTransport, shouldAllowHttpTransport } = initialArgs;
  const { apiId, apiHash } = getServerProfile();
  const session = new CallbackSession(sessionData, (data) => emitSessionUpdate(data, isTest));
  // The worker's own user agent goes first. The one from the page is used where there is no
  // `navigator` or its user agent is empty.
  return new ParlevoxClient(session, apiId, apiHash, {
    surroundings,
    deviceModel: globalThis.navigator?.userAgent || userAgent,
    systemVersion: platform,
    appVersion: `${__APP_VERSION__} ${APP_EDITION}`,
    testServers: isTest,
    dcId,
    shouldDebugExportedSenders,
    shouldForceHttpTransport,
    shouldAllowHttpTransport,
    // At the level `debug` the library logs every packet, which takes longer than processing it.
    baseLogger: isDebugLogEnabled() ? 'debug' : 'warn',
  });
}

/**
 * A missing session stays `undefined` instead of becoming an object that holds only `isTest`. The
 * user's id is read at the time of the call, so it is absent until the sign-in has stored it.
 */
function emitSessionUpdate(sessionData: SessionData | undefined, isTest?: boolean) {
  queueUpdate({
    '@type': 'updateSession',
    sessionData: sessionData && { ...sessionData, isTest },
    userId: getOwnUserId(),
  });
}

async function run(client: ParlevoxClient, { platform, sessionData, isTest, webAuthToken }: ApiInitialArgs) {
  logTagged('CONNECTING');
  let firstState: FirstState | undefined;
  try {
    // Phones begin with the number, and other platforms, or an unknown one, with the QR code. With
    // a stored session nobody is asked: if the server no longer accepts it, the start fails and
    // the page hears of a broken connection.
    firstState = await client.start({
      ...signInSteps,
      initialMethod: platform === 'iOS' || platform === 'Android' ? 'phoneNumber' : 'qrCode',
      shouldThrowIfUnauthorized: Boolean(sessionData),
      webAuthToken,
    });
  } catch (error) {
    logTagged('CONNECTING ERROR');
    console.error(error);
    queueUpdate({ '@type': 'updateConnectionState', connectionState: 'connectionStateBroken' });
    return;
  }
  logTagged('CONNECTED');

  // The session is sent again here because the user's id is known by now. It goes before
  // `updateApiReady`, so the page has both when it begins to send requests.
  reportSignedIn();
  emitSessionUpdate(client.session.getSessionData(), isTest);
  queueUpdate({ '@type': 'updateApiReady' });

  // Neither this nor the request for the user is awaited, as the page can already work.
  void startUpdatesManager(invokeRequest, firstState?.state);
  // The page loaded its chats before the server had told this state, so it may have missed updates in between.
  if (firstState?.isLate) queueUpdate({ '@type': 'requestSync' });
  void fetchCurrentUser();
}
