import { Api } from '../../schema';
import { post } from '../../world/posting';
import { badRequest } from '../failure';
import { peerOf } from '../inputs';
import type { On } from '../registry';
import { botOf } from './conversation';

const RESULTS_A_PAGE = 10;

/** Results that a bot offers while somebody writes. */
export function addInlineBotMethods(on: On): void {
  on(Api.messages.GetInlineBotResults, ({ bot, query, offset }, call) => {
    const { world } = call;
    const { id: botId } = botOf(call, bot);
    const animations = [...world.documents.values()].filter((document) =>
      document.attributes.some((attribute) => attribute instanceof Api.DocumentAttributeAnimated),
    );
    // One animation goes a long way: every page shows it again, as real searches do.
    const start = Number(offset || 0);
    const isOver = start >= 3 * RESULTS_A_PAGE || query === 'nothing';
    const results = isOver
      ? []
      : animations.map((document, i) => new Api.BotInlineMediaResult({ id: String(start + i), type: 'gif', document }));
    const queryId = world.randomLong();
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
    const document = found?.documents[Number(id) % found.documents.length];
    if (!document) throw badRequest('QUERY_ID_INVALID');
    const to = peerOf(call, peer);
    const media = new Api.MessageMediaDocument({ document });
    const sent = post(world, news, { to, senderId: userId, viaBotId: found.botId, media });
    return news.answer(userId, new Api.UpdateMessageID({ id: sent.ids.get(world.boxOf(userId, to)), randomId }));
  });
}
