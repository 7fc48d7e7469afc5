/*
 * Gives clients the addresses of bots' web pages and handles what those pages send back. Pages
 * opened from a chat get a query id that is remembered in `server.apps.queries`, which is what
 * prolonging checks; simple and named apps get an address without one. Named apps are looked up
 * first by short name, and the id from that answer then opens them. Data from a page becomes a
 * service message, followed by a delayed reply of the bot.
 */
import { NAMED_APPS } from '../../bots/appBots';
import { Api } from '../../schema';
import { userKey } from '../../world/peers';
import { post } from '../../world/posting';
import { badRequest } from '../failure';
import { peerOf } from '../inputs';
import { once } from '../messages/delivery';
import type { On } from '../registry';
import { botOf } from './conversation';

const ANSWER_MS = 300;
const SLOW_ANSWER_MS = 2000;

/** Opening the web apps of bots, and taking what their pages send. */
export function addWebAppMethods(on: On): void {
  on(Api.messages.SendWebViewData, ({ bot: input, randomId, buttonText, data }, call) =>
    once(call, randomId, () => {
      const { world, news, userId, server } = call;
      const bot = botOf(call, input);
      const action = new Api.MessageActionWebViewDataSent({ text: buttonText });
      post(world, news, { to: userKey(bot.id), senderId: userId, action });
      const answer = { to: userKey(userId), senderId: bot.id, text: `Noted: ${data}` };
      // The timer fires after this request has been answered, so the reply goes through
      // `server.act` and its own `laterNews` instead of the request's `news`.
      server.options.surroundings.setTimer(() => server.act((laterNews) => post(world, laterNews, answer)), ANSWER_MS);
      return news.answer(userId);
    }),
  );

  on(Api.messages.RequestWebView, ({ bot: input, peer, startParam }, call) => {
    const { userId, server, world } = call;
    const bot = botOf(call, input);
    const queryId = world.randomLong();
    // The id is stored together with the user, bot and chat, and the page's address carries the
    // same id.
    server.apps.queries.set(queryId, { userId, botId: bot.id, peer: peerOf(call, peer) });
    return new Api.WebViewResultUrl({ queryId, url: server.apps.pageOf(bot, { startParam, queryId }) });
  });

  on(Api.messages.RequestSimpleWebView, ({ bot, startParam }, call) => {
    return new Api.SimpleWebViewResultUrl({ url: call.server.apps.pageOf(botOf(call, bot), { startParam }) });
  });

  on(Api.messages.RequestAppWebView, ({ app, startParam }, call) => {
    // An app's id is the id of its bot, as `GetBotApp` hands it out. An input of another class
    // matches no user and ends in the error below.
    const bot = [...call.world.users.values()].find(({ id }) => app instanceof Api.InputBotAppID && id === app.id);
    if (!bot) throw badRequest('BOT_APP_INVALID');
    return new Api.AppWebViewResultUrl({ url: call.server.apps.pageOf(bot, { startParam }) });
  });

  on(Api.messages.ProlongWebView, ({ queryId }, { server }) => {
    // Prolonging changes nothing; it just confirms that the query is known.
    if (!server.apps.queries.get(queryId)) throw badRequest('QUERY_ID_INVALID');
    return true;
  });

  on(Api.messages.GetBotApp, ({ app }, call) => {
    if (!(app instanceof Api.InputBotAppShortName)) throw badRequest('BOT_APP_INVALID');
    const bot = botOf(call, app.botId);
    // The key joins the bot's first username and the short name with a slash, so a plan is found
    // only under that first username.
    const plan = NAMED_APPS[`${bot.usernames[0]?.name}/${app.shortName}`];
    if (!plan) throw badRequest('BOT_APP_INVALID');
    return new Api.messages.BotApp({
      inactive: plan.isInactive,
      requestWriteAccess: plan.isInactive,
      app: new Api.BotApp({
        // A bot has only one such app, so the bot's id is enough.
        id: bot.id,
        accessHash: bot.accessHash,
        shortName: app.shortName,
        title: plan.title,
        description: '',
        photo: new Api.PhotoEmpty({ id: 0n }),
      }),
    });
  });

  on(Api.bots.InvokeWebViewCustomMethod, ({ customMethod, params }, { server }) => {
    if (customMethod !== 'echo' && customMethod !== 'slow') throw badRequest('METHOD_INVALID');
    const className = Api.bots.InvokeWebViewCustomMethod.className;
    // Both methods return their parameters unchanged. The slow one first places an order for this
    // class name with a delay of 2000 ms.
    if (customMethod === 'slow') server.lateAnswers.order({ className, ms: SLOW_ANSWER_MS });
    return params;
  });
}
