/*
 * Writes into the global what the worker tells about the connection, the sign-in and the session.
 * The handler is registered directly, not through `addUpdateHandler`, so it also runs while the
 * screen is locked. Cases that return undefined leave the state as it is.
 */
import type { AppUpdate, AppUpdateOf } from '../../../shared/types';
import { addActionHandler } from '../..';
import type { GlobalState } from '../../types';

export interface ApiUpdateActions {
  /** What the worker tells. Each module follows the updates of its topic. */
  apiUpdate: AppUpdate;
}

addActionHandler('apiUpdate', (global, actions, update) => {
  switch (update['@type']) {
    case 'updateAuthorizationState':
      return applyAuthorizationState(global, update);
    case 'updateAuthorizationError':
      return { ...global, authError: update.message, authIsLoading: false };
    case 'updateConnectionState':
      return { ...global, connectionState: update.connectionState };
    case 'updateSession':
      // A session is saved when the user wants to be remembered, the sign-in is complete and the
      // data names a main DC. Session updates during the sign-in are passed over.
      if (global.authRememberMe && global.authState === 'authorizationStateReady' && update.sessionData?.mainDcId) {
        actions.saveSession({ sessionData: update.sessionData });
      }
      return undefined;
    default:
      return undefined;
  }
});

function applyAuthorizationState(global: GlobalState, update: AppUpdateOf<'updateAuthorizationState'>): GlobalState {
  const { authorizationState: authState, isCodeViaApp, hint, qrCode } = update;
  // Each new state ends the loading. A password step with the hint "cat", for example, also sets
  // `authHint` to "cat".
  const signIn = { ...global, authState, authIsLoading: false };
  switch (authState) {
    case 'authorizationStateWaitCode':
      return { ...signIn, authIsCodeViaApp: isCodeViaApp };
    case 'authorizationStateWaitPassword':
      return { ...signIn, authHint: hint };
    case 'authorizationStateWaitQrCode':
      return { ...signIn, authIsLoadingQrCode: false, authQrCode: qrCode };
    default:
      return signIn;
  }
}
