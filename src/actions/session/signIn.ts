/*
 * Turns what the user enters while signing in into calls to the API and updates the global state
 * to match. The handlers that submit a number, code, password or name start their call without
 * awaiting it, then return a state with `authIsLoading` set and the former error removed. They
 * neither read the call's result nor reset that flag.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** The text that the user has typed, including spaces. */
    setAuthPhoneNumber: { phoneNumber: string };
    setAuthCode: { code: string };
    setAuthPassword: { password: string };
    signUp: { firstName: string; lastName: string };
    returnToAuthPhoneNumber: undefined;
    goToAuthQrCode: undefined;
    /** Sets whether the user stays signed in after closing the page. */
    setAuthRememberMe: boolean;
    clearAuthError: undefined;
    /** Uses the token of the link that has opened the page. */
    signInByLink: undefined;
    loadNearestCountry: undefined;
  }
}

addActionHandler('setAuthPhoneNumber', (global, _actions, { phoneNumber }) => {
  // Only digits are sent, so "+1 (23) 45" becomes "12345", while `authPhoneNumber` keeps the text
  // as typed.
  void callApi('provideAuthPhoneNumber', phoneNumber.replace(/\D/g, ''));
  return { ...global, authPhoneNumber: phoneNumber, authIsLoading: true, authError: undefined };
});

addActionHandler('setAuthCode', (global, _actions, { code }) => {
  void callApi('provideAuthCode', code);
  return { ...global, authIsLoading: true, authError: undefined };
});

addActionHandler('setAuthPassword', (global, _actions, { password }) => {
  void callApi('provideAuthPassword', password);
  return { ...global, authIsLoading: true, authError: undefined };
});

addActionHandler('signUp', (global, _actions, { firstName, lastName }) => {
  void callApi('provideAuthRegistration', { firstName, lastName });
  return { ...global, authIsLoading: true, authError: undefined };
});

addActionHandler('returnToAuthPhoneNumber', (global) => {
  void callApi('restartAuth');
  // Without a connection, there is no state yet, but the user can already enter the number.
  return { ...global, authState: global.authState ?? 'authorizationStateWaitPhoneNumber', authError: undefined };
});

addActionHandler('goToAuthQrCode', (global) => {
  void callApi('restartAuthWithQr');
  // Sets its own loading flag and leaves `authIsLoading` as it was.
  return { ...global, authIsLoadingQrCode: true, authError: undefined };
});

addActionHandler('setAuthRememberMe', (global, _actions, authRememberMe) => ({ ...global, authRememberMe }));

addActionHandler('clearAuthError', (global) => ({ ...global, authError: undefined }));

addActionHandler('signInByLink', (global, actions) => {
  // Set directly instead of being returned, so that the flag is already in the global state when
  // `initApi` is called.
  setGlobal({ ...global, isSigningInByLink: true });
  actions.initApi();
});

addActionHandler('loadNearestCountry', async ({ connectionState }) => {
  if (connectionState !== 'connectionStateReady') return;

  const authNearestCountry = await callApi('fetchNearestCountry');
  // Reads the global state again, because it may have changed during the request, and spreading an
  // older copy would undo those changes.
  setGlobal({ ...getGlobal(), authNearestCountry });
});
