import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { mergeTwoFaSettings, replaceSettings } from '../../global/reducers';
import { makeLatestRequests } from '../../shared/requests';

/** The password of the account, which new devices have to enter after the code. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadPasswordInfo: undefined;
    checkPassword: { currentPassword: string; onSuccess: VoidFunction };
    clearPassword: { currentPassword: string; onSuccess: VoidFunction };
    /** With `email`, the request only continues when the user has entered the code from the e-mail. */
    updatePassword: {
      currentPassword: string;
      password: string;
      hint?: string;
      email?: string;
      onSuccess: VoidFunction;
    };
    updateRecoveryEmail: { currentPassword: string; email: string; onSuccess: VoidFunction };
    provideTwoFaEmailCode: { code: string };
    clearTwoFaError: undefined;
  }
}

const requests = makeLatestRequests();

addActionHandler('loadPasswordInfo', loadPassword);

addActionHandler('checkPassword', async (_global, _actions, { currentPassword, onSuccess }) => {
  if (await ask(() => callApi('checkPassword', currentPassword))) onSuccess();
});

addActionHandler('clearPassword', async (_global, _actions, { currentPassword, onSuccess }) => {
  if (!(await ask(() => callApi('clearPassword', currentPassword)))) return;
  storePassword({ hasPassword: false });
  onSuccess();
});

addActionHandler('updatePassword', async (_global, actions, payload) => {
  const { currentPassword, password, hint, email, onSuccess } = payload;
  if (!(await ask(() => callApi('updatePassword', currentPassword, password, hint, email)))) {
    // The screen now shows the password of the other device in place of the error.
    if (!currentPassword && getGlobal().settings.byKey.hasPassword) {
      actions.showNotification({ message: translate('Another device has set a password first. Yours was not saved.') });
    }
    return;
  }
  storePassword({ hasPassword: true, hint });
  onSuccess();
});

addActionHandler('updateRecoveryEmail', async (_global, _actions, { currentPassword, email, onSuccess }) => {
  const isDone = await ask(() => callApi('updateRecoveryEmail', currentPassword, email));
  setGlobal(mergeTwoFaSettings(getGlobal(), { waitingEmailCodeLength: undefined }));
  if (isDone) onSuccess();
});

addActionHandler('provideTwoFaEmailCode', (global, _actions, { code }) => {
  void callApi('provideRecoveryEmailCode', code);
  // A wrong code also ends the loading state. The worker then waits for the next code.
  return mergeTwoFaSettings(global, { isLoading: true, error: undefined });
});

addActionHandler('clearTwoFaError', (global) => mergeTwoFaSettings(global, { error: undefined }));

/** Returns whether the request was successful. The reason for a failure arrives as an update before. */
async function ask(request: () => Promise<boolean | undefined>) {
  const isLatest = requests.begin();
  setGlobal(mergeTwoFaSettings(getGlobal(), { isLoading: true, error: undefined, waitingEmailCodeLength: undefined }));
  const isDone = await request();
  if (isLatest()) setGlobal(mergeTwoFaSettings(getGlobal(), { isLoading: false }));
  // The password may have been set or removed on another device.
  if (!isDone) await loadPassword();
  return isDone;
}

async function loadPassword() {
  const info = await callApi('getPasswordInfo');
  if (info) storePassword(info);
}

function storePassword({ hasPassword, hint }: { hasPassword: boolean; hint?: string }) {
  setGlobal(mergeTwoFaSettings(replaceSettings(getGlobal(), { hasPassword }), { hint }));
}
