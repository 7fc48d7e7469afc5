/*
 * Answers a client that wants to sign in to a website with the account. The first request decides
 * whether the address needs a confirmation and names the bot to show; accepting returns the
 * address with the user's data added. Both apply the same test to the host.
 */
import { Api } from '../../schema';
import { userView } from '../../views/peerViews';
import { LOGIN_DOMAIN } from '../../webApps/appDesk';
import { idOf } from '../../world/peers';
import { badRequest } from '../failure';
import type { Call, On } from '../registry';

/** Signing in to a website with the account, by a bot's button or a link. */
export function addUrlAuthMethods(on: On): void {
  on(Api.messages.RequestUrlAuth, ({ url }, call) => {
    // A request without an address skips the test and gets the confirmation as well.
    if (url && !isLoginSite(url)) return new Api.UrlAuthResultDefault();
    const bot = call.world.user(idOf(call.world.findByUsername('ferrybot')!))!;
    return new Api.UrlAuthResultRequest({
      domain: LOGIN_DOMAIN,
      bot: userView(call.world, call.userId, bot),
      requestWriteAccess: true,
    });
  });

  on(Api.messages.AcceptUrlAuth, ({ url }, call) => {
    if (url && !isLoginSite(url)) throw badRequest('URL_INVALID');
    return new Api.UrlAuthResultAccepted({ url: signedAddress(url ?? call.server.apps.siteUrl, call) });
  });
}

/**
 * `canParse` comes first because `new URL` throws on malformed text. The host must match exactly,
 * so a subdomain fails, while a port makes no difference.
 */
const isLoginSite = (url: string) => URL.canParse(url) && new URL(url).hostname === LOGIN_DOMAIN;

function signedAddress(address: string, { user, world }: Call): string {
  const url = new URL(address);
  // `set` replaces a parameter of the same name and leaves the others in the address.
  url.searchParams.set('id', String(user.id));
  url.searchParams.set('first_name', user.firstName);
  url.searchParams.set('hash', world.randomText(16));
  return url.href;
}
