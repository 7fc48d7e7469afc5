import { Api } from '../../../kordex';
import { getClient, invokeRequest } from '../../client';

const WEB_PUSH_TOKEN_TYPE = 10;

/** The server seals what it pushes with the session's key, so that the push service can't read along. */
export async function registerDevice(token: string) {
  const secret = getClient().session.getAuthKey()?.getKey();
  return (
    secret &&
    invokeRequest(
      new Api.account.RegisterDevice({
        tokenType: WEB_PUSH_TOKEN_TYPE,
        secret,
        appSandbox: false,
        otherUids: [],
        token,
      }),
      { shouldIgnoreErrors: true },
    )
  );
}

export function unregisterDevice(token: string) {
  const request = new Api.account.UnregisterDevice({ tokenType: WEB_PUSH_TOKEN_TYPE, otherUids: [], token });
  return invokeRequest(request, { shouldIgnoreErrors: true });
}
