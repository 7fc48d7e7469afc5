/*
 * Runs inline bots in two steps: a query fetches the offers, and a later request sends one of
 * them. The two are linked by `server.inlineResults`, where the query's random id leads to the bot
 * and its contents. The client sees the shown part of an offer and sends back just ids.
 */
import { behaviourOf } from '../../bots';
import { Api } from '../../schema';
import { badRequest } from '../failure';
import { addressing, answer, once, sendAll } from '../messages/delivery';
import { rightFor } from '../messages/writingRights';
import type { On } from '../registry';
import { botOf } from './conversation';

const CACHE_SECONDS = 300;

/** Results that a bot offers while the user writes its name and some words. */
export function addInlineBotMethods(on: On): void {
  on(Api.messages.GetInlineBotResults, ({ bot: input, query, offset }, call) => {
    const bot = botOf(call, input);
    const page = behaviourOf(bot)?.offer?.(call.server, query, offset);
    if (!page) throw badRequest('BOT_INLINE_DISABLED');
    const { offers, ...fields } = page;
    const queryId = call.world.randomLong();
    // If two offers share an id, the later content replaces the earlier one.
    const contents = new Map(offers.map(({ shown, content }) => [shown.id, content]));
    call.server.inlineResults.set(queryId, { botId: bot.id, contents });
    const results = offers.map(({ shown }) => shown);
    return new Api.messages.BotResults({ ...fields, queryId, results, cacheTime: CACHE_SECONDS, users: [] });
  });

  on(Api.messages.SendInlineBotResult, (request, call) =>
    once(call, request.randomId, () => {
      // The entry stays after sending, so one query can serve several messages.
      const found = call.server.inlineResults.get(request.queryId);
      if (!found) throw badRequest('QUERY_ID_INVALID');
      const content = found.contents.get(request.id);
      if (!content) throw badRequest('RESULT_ID_INVALID');
      // The right to be checked depends on the media of the chosen content.
      const place = addressing(call, request, 'sendInline', rightFor(content.media));
      // Later spreads win: fields of the content override those of the place.
      const draft = { ...place, ...content, viaBotId: found.botId };
      return answer(call, sendAll(call, request, [{ draft, randomId: request.randomId }]));
    }),
  );
}
