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

/** Goes on with the change that waits for the code from the user's e-mail. */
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

/** Stays open until the e-mail address, if one is given, has been confirmed. */
export function updatePassword(currentPassword: string, newPassword: string, hint?: string, email?: string) {
  return applySettings({ currentPassword, newPassword, hint, email });
}

export async function updateRecoveryEmail(currentPassword: string, email: string) {
  // The server takes the settings as a whole: without its hint the password would lose it.
  const info = await getPasswordInfo();
  return info ? applySettings({ currentPassword, newPassword: currentPassword, hint: info.hint, email }) : false;
}

export async function provideRecoveryEmailCode(code: string) {
  provideCode?.(code);
  provideCode = undefined;
}

/** Of several changes at once, only the last one still tells how it goes. */
async function applySettings({ email, ...settings }: TwoFaSettings) {
  const changeId = ++latestChange;
  const reportError = (error: Error) => {
    if (changeId !== latestChange) return;
    queueUpdate({ '@type': 'updateTwoFaError', message: describeAccountError(error, ERROR_LANG_KEYS) });
  };

  try {
    await getClient().updateTwoFaSettings({
      ...settings,
      // An empty address would count as a new one.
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
