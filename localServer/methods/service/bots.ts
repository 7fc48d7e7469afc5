/*
 * Answers button presses, inline searches, bot starts, web app requests and sponsored messages,
 * many of them with fixed replies. An inline search leaves its bot and documents in
 * server.inlineResults under a random query id, and sending a result needs that entry to find the
 * document again. Handlers that write to a bot resolve it with botOf, post a message from the
 * caller and return the collected news as the answer.
 */
import { Api } from '../../schema';
import { userView } from '../../views/peerViews';
import { userKey } from '../../world/peers';
import { post } from '../../world/posting';
import type { UserRow } from '../../world/types';
import { badRequest } from '../failure';
import { messageOf, peerOf, userOf } from '../inputs';
import type { Call, On } from '../registry';

/**
 * The step between two offsets, not a cap on results: a page holds one result for each animation.
 */
const RESULTS_A_PAGE = 10;
const WEB_APP_URL = 'https://example.org/web-app';

/** What the two bots of the small world can do, and the doors to web apps. */
export function addBotMethods(on: On): void {
  on(Api.messages.GetBotCallbackAnswer, ({ peer, msgId, data }, call) => {
    messageOf(call, peerOf(call, peer), msgId);
    // A button without data gives an empty text between the quotes.
    const message = `You pressed "${Buffer.from(data ?? []).toString('utf8')}".`;
    return new Api.messages.BotCallbackAnswer({ message, cacheTime: 0 });
  });

  on(Api.messages.GetInlineBotResults, ({ bot, query, offset }, call) => {
    const { world } = call;
    const { id: botId } = botOf(call, bot);
    const animations = [...world.documents.values()].filter((document) =>
      document.attributes.some((attribute) => attribute instanceof Api.DocumentAttributeAnimated),
    );
    // One animation goes a long way: every page shows it again, as real searches do.
    const start = Number(offset || 0);
    // Pages start at 0, 10 and 20. The offset 30 is past the end and gets no results and no next
    // offset, which ends the paging. The query "nothing" ends it at once; other queries do not
    // narrow the results.
    const isOver = start >= 3 * RESULTS_A_PAGE || query === 'nothing';
    const results = isOver
      ? []
      : animations.map((document, i) => new Api.BotInlineMediaResult({ id: String(start + i), type: 'gif', document }));
    const queryId = world.randomLong();
    // Kept for SendInlineBotResult, which gets only the query id and a result id from the client.
    call.server.inlineResults.set(queryId, { botId, documents: animations });
    return new Api.messages.BotResults({
      gallery: true,
      queryId,
      nextOffset: isOver ? undefined : String(start + RESULTS_A_PAGE),
      results,
      cacheTime: 300,
      users: [],
    });
  });

  on(Api.messages.SendInlineBotResult, ({ peer, randomId, queryId, id }, call) => {
    const { world, news, userId } = call;
    const found = call.server.inlineResults.get(queryId);
    // For an unknown query the optional chain stops before the index is worked out. With an empty
    // document list the remainder is NaN, which finds nothing either, so both cases end in the
    // same error.
    const document = found?.documents[Number(id) % found.documents.length];
    if (!document) throw badRequest('QUERY_ID_INVALID');
    const to = peerOf(call, peer);
    const media = new Api.MessageMediaDocument({ document });
    const sent = post(world, news, { to, senderId: userId, viaBotId: found.botId, media });
    // A message has a number of its own in each box. The sender's number is returned beside
    // randomId, so that the client can match the message to its request.
    return news.answer(userId, new Api.UpdateMessageID({ id: sent.ids.get(world.boxOf(userId, to)), randomId }));
  });

  on(Api.messages.StartBot, ({ bot, randomId, startParam }, call) => {
    const { world, news, userId } = call;
    const to = userKey(botOf(call, bot).id);
    // Without a parameter, trim removes the space left at the end, and the text is just "/start".
    const sent = post(world, news, { to, senderId: userId, text: `/start ${startParam}`.trim() });
    call.server.noteSent([sent]);
    return news.answer(userId, new Api.UpdateMessageID({ id: sent.ids.get(userKey(userId)), randomId }));
  });

  on(Api.messages.SendWebViewData, ({ bot, buttonText }, call) => {
    const { world, news, userId } = call;
    const action = new Api.MessageActionWebViewDataSent({ text: buttonText });
    post(world, news, { to: userKey(botOf(call, bot).id), senderId: userId, action });
    return news.answer(userId);
  });

  // The fallback address is used only when the request has no url at all.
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

  on(Api.messages.GetAttachMenuBots, () => new Api.AttachMenuBots({ hash: 1n, bots: [], users: [] }));
  on(Api.messages.GetAttachMenuBot, () => {
    throw badRequest('BOT_INVALID');
  });
  on(Api.messages.ToggleBotInAttachMenu, () => true);

  on(Api.messages.RequestUrlAuth, ({ url }, call) => {
    // The bot shown is the first one among the users and does not depend on the url.
    const bot = [...call.world.users.values()].find(({ isBot }) => isBot);
    // Only an address that contains "login" leads to a question to the user. It has to be a
    // complete URL, as new URL throws on anything else.
    if (!url?.includes('login') || !bot) return new Api.UrlAuthResultDefault();
    return new Api.UrlAuthResultRequest({ domain: new URL(url).host, bot: userView(call.world, call.userId, bot) });
  });
  on(Api.messages.AcceptUrlAuth, ({ url = WEB_APP_URL }) => new Api.UrlAuthResultAccepted({ url }));

  // No separate permission is stored: any message in the history between the user and the bot
  // counts as consent.
  on(Api.bots.CanSendMessage, ({ bot }, call) => {
    const { id } = botOf(call, bot);
    return call.world.histories.idsOf(userKey(call.userId), userKey(id)).length > 0;
  });
  on(Api.bots.AllowSendMessage, ({ bot }, call) => {
    const action = new Api.MessageActionBotAllowed({ fromRequest: true });
    post(call.world, call.news, { to: userKey(botOf(call, bot).id), senderId: call.userId, action });
    return call.news.answer(call.userId);
  });
  on(Api.bots.InvokeWebViewCustomMethod, () => new Api.DataJSON({ data: '{}' }));

  on(Api.channels.GetSponsoredMessages, () => new Api.messages.SponsoredMessagesEmpty());
  on(Api.channels.ViewSponsoredMessage, () => true);
  on(Api.channels.ClickSponsoredMessage, () => true);
}

/**
 * Resolves the user and refuses those who are not bots, so callers can use the id without a check
 * of their own.
 */
function botOf(call: Call, input: Api.TypeInputUser): UserRow {
  const bot = userOf(call, input);
  if (!bot.isBot) throw badRequest('BOT_INVALID');
  return bot;
}
