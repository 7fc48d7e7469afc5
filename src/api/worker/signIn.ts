/*
 * Turns each question of the client's sign-in into a state update for the page and a promise that
 * the page settles. A step reports its state and leaves its promise functions in
 * `pendingAuthStep`; the `provide…` functions resolve that promise, and the restart functions
 * reject it with a message that names the restart. One step waits at a time, as the next one
 * overwrites the stored functions. Until a first step has stored a `reject`, a restart is only
 * remembered, together with the number that the page may send meanwhile.
 */
import type { AppAuthorizationState, AppUpdateOf } from '../../shared/types';
import type { SignInParameters } from '../kordex';
import { describeAccountError } from './accountErrors';
import { toDataUrl } from './bytes';
import { storeOwnUserId } from './ownUser';
import { peerIdOf } from './peerIds';
import { queueUpdate } from './updates/queue';

const AUTH_ERROR_LANG_KEYS: Record<string, string> = {
  PHONE_NUMBER_INVALID: 'Invalid phone number.',
  PHONE_CODE_INVALID: 'Invalid code.',
  PASSWORD_HASH_INVALID: 'Incorrect password.',
  PHONE_PASSWORD_FLOOD: 'Limit exceeded. Please try again later.',
  PHONE_NUMBER_BANNED: 'This phone number is banned.',
};

/**
 * The parameter type `never` lets the resolver of any step be stored here, whatever its answer is.
 * `provideAnswer` needs its cast for the same reason.
 */
type PendingAuthStep = { resolve?: (answer: never) => void; reject?: (error: Error) => void };

/**
 * Settles the promise of the step that waits for the user's answer. For a step that can't be restarted, `reject` is
 * still that of the previous step, and calling it has no effect.
 */
const pendingAuthStep: PendingAuthStep = {};

/** The user is already entering the phone number, although the client isn't connected yet. */
let isNumberWanted = false;

/** The number that was entered before the client could ask for it. */
let earlyNumber: string | undefined;

type StateFields = Omit<AppUpdateOf<'updateAuthorizationState'>, '@type' | 'authorizationState'>;

function reportState(authorizationState: AppAuthorizationState, fields?: StateFields) {
  queueUpdate({ '@type': 'updateAuthorizationState', authorizationState, ...fields });
}

/**
 * The promise runs its callback at once, so the functions are stored before the step returns. A
 * function that isn't asked for keeps its earlier value.
 */
function waitForAnswer<Answer>(functions: 'resolve' | 'reject' | 'both') {
  return new Promise<Answer>((resolve, reject) => {
    if (functions !== 'reject') pendingAuthStep.resolve = resolve;
    if (functions !== 'resolve') pendingAuthStep.reject = reject;
  });
}

/** Each step asks the page for something that only the user knows. */
export const signInSteps = {
  phoneNumber() {
    if (earlyNumber !== undefined) {
      // The early number is used up by the first request. If the client asks again, for example
      // after an invalid number, the page is asked too.
      const number = earlyNumber;
      earlyNumber = undefined;
      return Promise.resolve(number);
    }
    reportState('authorizationStateWaitPhoneNumber');
    return waitForAnswer<string>('both');
  },
  phoneCode(isCodeViaApp = false) {
    reportState('authorizationStateWaitCode', { isCodeViaApp });
    return waitForAnswer<string>('both');
  },
  password(hint, noReset) {
    reportState('authorizationStateWaitPassword', { hint, noReset });
    return waitForAnswer<string>('resolve');
  },
  firstAndLastNames() {
    reportState('authorizationStateWaitRegistration');
    return waitForAnswer<[string, string?]>('resolve');
  },
  qrCode({ token, expires }) {
    // Rejecting at once makes the client ask for the phone number without showing a QR code first.
    // The flag is cleared so that later numbers go straight to the waiting step.
    if (isNumberWanted) {
      isNumberWanted = false;
      return Promise.reject(new Error('RESTART_AUTH'));
    }
    reportState('authorizationStateWaitQrCode', { qrCode: { token: toUrlSafeBase64(token), expires } });
    // No answer of the page completes this step, so only a restart settles the promise.
    return waitForAnswer<void>('reject');
  },
  // Runs before the session is reported, so that the session update can carry this id.
  signedIn(user) {
    storeOwnUserId(peerIdOf(user.id, 'user'));
  },
  onError(error) {
    queueUpdate({ '@type': 'updateAuthorizationError', message: describeAccountError(error, AUTH_ERROR_LANG_KEYS) });
  },
  webAuthTokenFailed() {
    queueUpdate({ '@type': 'updateWebAuthTokenFailed' });
  },
} satisfies Partial<SignInParameters>;

export function reportSignedIn() {
  reportState('authorizationStateReady');
}

/**
 * `+` and `/` have meanings of their own in URLs, and the padding carries no data. The bytes fb ef
 * ff ff give `++///w==`, which becomes `--___w`.
 */
function toUrlSafeBase64(bytes: Uint8Array) {
  return toDataUrl(bytes, true).replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, '');
}

/**
 * Does nothing if no step has waited yet. A second answer to the same step has no effect either,
 * since a promise settles once.
 */
function provideAnswer(answer: unknown) {
  pendingAuthStep.resolve?.(answer as never);
}

export function provideAuthPhoneNumber(phoneNumber: string) {
  if (isNumberWanted) earlyNumber = phoneNumber;
  else provideAnswer(phoneNumber);
}

export function provideAuthCode(code: string) {
  provideAnswer(code);
}

export function provideAuthPassword(password: string) {
  provideAnswer(password);
}

/**
 * The order has to match the pair that `firstAndLastNames` promises.
 */
export function provideAuthRegistration({ firstName, lastName }: { firstName: string; lastName: string }) {
  provideAnswer([firstName, lastName]);
}

/**
 * A stored `reject` is never removed, so the flag can only be set before the first restartable
 * step.
 */
export function restartAuth() {
  if (pendingAuthStep.reject) pendingAuthStep.reject(new Error('RESTART_AUTH'));
  else isNumberWanted = true;
}

export function restartAuthWithQr() {
  pendingAuthStep.reject?.(new Error('RESTART_AUTH_WITH_QR'));
}
