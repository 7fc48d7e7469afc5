import { Api } from '../../schema';
import { userView } from '../../views/peerViews';
import type { On } from '../registry';
import { WEB_APP_URL } from './webApps';

/** Signing in to a website with a button of a bot. */
export function addUrlAuthMethods(on: On): void {
  on(Api.messages.RequestUrlAuth, ({ url }, call) => {
    const bot = [...call.world.users.values()].find(({ isBot }) => isBot);
    if (!url?.includes('login') || !bot) return new Api.UrlAuthResultDefault();
    return new Api.UrlAuthResultRequest({ domain: new URL(url).host, bot: userView(call.world, call.userId, bot) });
  });

  on(Api.messages.AcceptUrlAuth, ({ url = WEB_APP_URL }) => new Api.UrlAuthResultAccepted({ url }));
}
