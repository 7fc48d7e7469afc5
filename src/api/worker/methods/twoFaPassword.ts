import { Api, type TwoFaSettings } from '../../kordex';
import { describeAccountError } from '../accountErrors';
import { getClient, invokeRequest } from '../client';
import { queueUpdate } from '../updates/queue';

const ERROR_LANG_KEYS = {
  EMAIL_UNCONFIRMED: 'Email unconfirmed',
  EMAIL_HASH_EXPIRED: 'Email hash expired',
  NEW_SALT_INVALID: 'The new salt is invalid',
  NEW_SETTINGS_INVALID: 'The new password settings are invalid',
  CODE_INVALID: 'Invalid Code',
  PASSWORD_HASH_INVALID: 'Invalid Password',
};

/** Passes the code from the user's e-mail to the change that waits for it. */
let provideCode: ((code: string) => void) | undefined;
let latestChange = 0;

export async function getPasswordInfo() {
  const answer = await invokeRequest(new Api.account.GetPassword());
  return answer && { hint: answer.hint, hasPassword: Boolean(answer.hasPassword) };
}

export function checkPassword(currentPassword: string) {
  return applySettings({ isCheckPassword: true, currentPassword });
}

export function clearPassword(currentPassword: string) {
  return applySettings({ currentPassword });
}

/** Resolves when the password is changed. If an e-mail address is given, this waits until the user has confirmed it. */
export function updatePassword(currentPassword: string, newPassword: string, hint?: string, email?: string) {
  return applySettings({ currentPassword, newPassword, hint, email });
}

export async function updateRecoveryEmail(currentPassword: string, email: string) {
  // The server replaces all settings at once, so without this the password would lose its hint.
  const info = await getPasswordInfo();
  return info ? applySettings({ currentPassword, newPassword: currentPassword, hint: info.hint, email }) : false;
}

export async function provideRecoveryEmailCode(code: string) {
  provideCode?.(code);
  provideCode = undefined;
}

/** Applies a change. If several run at once, the page only gets errors of the last one. */
async function applySettings({ email, ...settings }: TwoFaSettings) {
  const changeId = ++latestChange;
  const reportError = (error: Error) => {
    if (changeId !== latestChange) return;
    queueUpdate({ '@type': 'updateTwoFaError', message: describeAccountError(error, ERROR_LANG_KEYS) });
  };

  try {
    await getClient().updateTwoFaSettings({
      ...settings,
      // The server would take an empty address for a new one.
      ...(email && {
        email,
        emailCodeCallback: (length) => askForEmailCode(length, changeId),
        onEmailCodeError: reportError,
      }),
    });
    return true;
  } catch (error) {
    reportError(error as Error);
    return false;
  }
}

function askForEmailCode(length: number, changeId: number) {
  return new Promise<string>((resolve) => {
    if (changeId !== latestChange) return;
    provideCode = resolve;
    queueUpdate({ '@type': 'updateTwoFaStateWaitCode', length });
  });
}
