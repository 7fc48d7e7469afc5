/*
 * Handles the password of the second sign-in step with an SRP exchange. `GetPassword` stores a
 * challenge in `server.challenges` and sends its id, and the client returns that id with its
 * proof, which `checkProof` compares with the stored verifier. Signing in, changing an existing
 * password and getting a temporary one all pass through `checkProof`. A change that includes an
 * email address waits in `server.emailChecks` until `ConfirmPasswordEmail` runs it.
 */
import { createChallenge, isProofRight } from '../protocol/passwordProof';
import { Api } from '../schema';
import type { PasswordRow } from '../world/types';
import { badRequest } from './failure';
import type { Call, On } from './registry';
import { passwordAlgorithm, signIn } from './signIn/signIn';

/**
 * The server picks this many bytes for each new salt, and the client has to lengthen the first
 * one.
 */
const SALT_BYTES = 8;
const EMAIL_CODE = '12345';
const LONGEST_PERIOD = 86400;

/** The password for the second step of the sign-in. Clients prove that they know it without sending it. */
export function addPasswordMethods(on: On): void {
  on(Api.account.GetPassword, (_request, call) => {
    const { surroundings } = call.server.options;
    const password = call.world.account(ownerId(call)).password;
    // Sent even when no password exists, because the client needs these salts to set one.
    const newAlgo = passwordAlgorithm(surroundings.randomBytes(SALT_BYTES), surroundings.randomBytes(SALT_BYTES));
    if (!password) return new Api.account.Password({ newAlgo });

    const challenge = createChallenge(password.verifier, surroundings.randomBytes);
    call.server.challenges.set(challenge.id, challenge);
    return new Api.account.Password({
      hasPassword: true,
      currentAlgo: passwordAlgorithm(password.salt1, password.salt2),
      srp_B: challenge.b,
      srpId: challenge.id,
      hint: password.hint || undefined,
      newAlgo,
    });
  });

  on(Api.auth.CheckPassword, ({ password }, call) => {
    const userId = ownerId(call);
    checkProof(call, password);
    return signIn(call, call.world.user(userId)!);
  });

  on(Api.account.UpdatePasswordSettings, ({ password, newSettings }, call) => {
    const { userId, world } = call;
    const account = world.account(userId);
    if (account.password) checkProof(call, password);

    const { newAlgo, newPasswordHash, hint = '', email } = newSettings;
    // There are three cases: no hash keeps the present password, a hash of zero length removes it,
    // and a longer one replaces it.
    let changed: PasswordRow | undefined = account.password;
    if (newPasswordHash) {
      changed = undefined;
      if (newPasswordHash.length) {
        // The first salt must have at least 8 + 32 = 40 bytes, so the 8 bytes from the server
        // alone are refused.
        if (!newAlgo || !('salt1' in newAlgo) || newAlgo.salt1.length < SALT_BYTES + 32)
          throw badRequest('NEW_SALT_INVALID');
        changed = { salt1: newAlgo.salt1, salt2: newAlgo.salt2, verifier: newPasswordHash, hint };
      }
    }
    // The change is wrapped in a function so that it can run at once or after the email is
    // confirmed. If `changed` is undefined, the password is removed.
    const store = () => {
      account.password = changed && { ...changed, hint, email: email || changed.email };
      world.accounts.changed(userId);
    };
    if (email) {
      call.server.emailChecks.set(userId, store);
      call.server.options.log(`Confirmation code for ${email}: ${EMAIL_CODE}`);
      // This error is the expected answer here and not a failure. It ends with the length of the
      // code, so the client knows how many digits to ask for.
      throw badRequest(`EMAIL_UNCONFIRMED_${EMAIL_CODE.length}`);
    }
    store();
    return true;
  });

  on(Api.account.ConfirmPasswordEmail, ({ code }, call) => {
    const store = call.server.emailChecks.get(call.userId);
    if (!store) throw badRequest('EMAIL_HASH_EXPIRED');
    // A wrong code leaves the waiting change in place, so the user can try again.
    if (code !== EMAIL_CODE) throw badRequest('CODE_INVALID');
    call.server.emailChecks.delete(call.userId);
    store();
    return true;
  });

  on(Api.account.GetTmpPassword, ({ password, period }, call) => {
    if (!call.world.account(call.userId).password) throw badRequest('PASSWORD_HASH_INVALID');
    checkProof(call, password);
    const tmpPassword = call.server.options.surroundings.randomBytes(16);
    const validUntil = call.world.now() + Math.min(period, LONGEST_PERIOD);
    // The bytes are turned into hex because a map compares byte arrays by identity, and the same
    // bytes in a later request would not be found.
    call.server.payments.passwords.set(Buffer.from(tmpPassword).toString('hex'), validUntil);
    return new Api.account.TmpPassword({ tmpPassword, validUntil });
  });
}

/** During a sign-in, the user is known, but not signed in with this key yet. */
function ownerId(call: Call): bigint {
  return call.caller.key.pendingUserId ?? call.userId;
}

function checkProof(call: Call, input: Api.TypeInputCheckPasswordSRP): void {
  const password = call.world.account(ownerId(call)).password;
  const isGiven = input instanceof Api.InputCheckPasswordSRP;
  const challenge = isGiven ? call.server.challenges.get(input.srpId) : undefined;
  if (!password || !isGiven || !challenge || !isProofRight(challenge, password, input.A, input.M1)) {
    // A failed proof uses up its challenge, so the client has to call `GetPassword` before the
    // next try.
    if (isGiven) call.server.challenges.delete(input.srpId);
    throw badRequest('PASSWORD_HASH_INVALID');
  }
}
