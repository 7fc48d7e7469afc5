import { Api, type TwoFaSettings } from '../../kordex';
import { describeAccountError } from '../accountErrors';
import { getClient, invokeRequest } from '../client';
import { queueUpdate } from '../updates/queue';

const ERROR_TEXTS = {
  EMAIL_UNCONFIRMED: 'Email unconfirmed',
  EMAIL_HASH_EXPIRED: 'Email hash expired',
  NEW_SALT_INVALID: 'The new salt is invalid',
  NEW_SETTINGS_INVALID: 'The new password settings are invalid',
  CODE_INVALID: 'Invalid Code',
  PASSWORD_HASH_INVALID: 'Invalid Password',
};

/** Goes on with the change that waits for the code from the user's e-mail. */
let provideCode: ((code: string) => void) | undefined;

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

export function updateRecoveryEmail(currentPassword: string, email: string) {
  return reportFailure(async () => {
    // The server takes the settings as a whole: without its hint the password would lose it.
    const { hint } = await invokeRequest(new Api.account.GetPassword(), { shouldThrow: true });
    await updateSettings({ currentPassword, newPassword: currentPassword, hint, email });
  });
}

export async function provideRecoveryEmailCode(code: string) {
  provideCode?.(code);
  provideCode = undefined;
}

function applySettings(settings: TwoFaSettings) {
  return reportFailure(() => updateSettings(settings));
}

function updateSettings({ email, ...settings }: TwoFaSettings) {
  return getClient().updateTwoFaSettings({
    ...settings,
    // An empty address would count as a new one.
    ...(email && { email, emailCodeCallback: askForEmailCode, onEmailCodeError: reportError }),
  });
}

function askForEmailCode(length: number) {
  queueUpdate({ '@type': 'updateTwoFaStateWaitCode', length });
  return new Promise<string>((resolve) => {
    provideCode = resolve;
  });
}

async function reportFailure(change: () => Promise<void>) {
  try {
    await change();
    return true;
  } catch (error) {
    reportError(error as Error);
    return false;
  }
}

function reportError(error: Error) {
  queueUpdate({ '@type': 'updateTwoFaError', message: describeAccountError(error, ERROR_TEXTS) });
}
