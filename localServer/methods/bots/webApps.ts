import { Api } from '../../schema';
import { userKey } from '../../world/peers';
import { post } from '../../world/posting';
import { badRequest } from '../failure';
import type { On } from '../registry';
import { botOf } from './conversation';

export const WEB_APP_URL = 'https://example.org/web-app';

/** The doors to web apps. */
export function addWebAppMethods(on: On): void {
  on(Api.messages.SendWebViewData, ({ bot, buttonText }, call) => {
    const { world, news, userId } = call;
    const action = new Api.MessageActionWebViewDataSent({ text: buttonText });
    post(world, news, { to: userKey(botOf(call, bot).id), senderId: userId, action });
    return news.answer(userId);
  });

  on(
    Api.messages.RequestWebView,
    ({ url = WEB_APP_URL }, call) => new Api.WebViewResultUrl({ queryId: call.world.randomLong(), url }),
  );

  on(Api.messages.RequestSimpleWebView, ({ url = WEB_APP_URL }) => new Api.SimpleWebViewResultUrl({ url }));

  on(Api.messages.RequestAppWebView, () => new Api.AppWebViewResultUrl({ url: WEB_APP_URL }));

  on(Api.messages.ProlongWebView, () => true);

  on(Api.messages.GetBotApp, () => {
    throw badRequest('BOT_APP_INVALID');
  });

  on(Api.bots.InvokeWebViewCustomMethod, () => new Api.DataJSON({ data: '{}' }));
}
