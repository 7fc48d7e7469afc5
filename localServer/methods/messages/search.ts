import { Api } from '../../schema';
import type { MessageRow } from '../../world/types';
import { peerOf } from '../inputs';
import type { On } from '../registry';
import { matchesFilter } from './messageFilters';
import { answerPage, boxOf, contentsOf, idsIn, MAX_PAGE, thread } from './pages';

/** Messages by their words and kinds. */
export function addMessageSearchMethods(on: On): void {
  on(Api.messages.Search, (request, call) => {
    const { peer: input, q, filter, topMsgId, minDate, maxDate } = request;
    const peer = peerOf(call, input);
    const hasThread = topMsgId !== undefined && topMsgId > 0;
    const { box, ids } = hasThread ? thread(call, peer, topMsgId) : { box: boxOf(call, peer), ids: idsIn(call, peer) };
    const found = ids.filter((id) => {
      const message = call.world.messageAt(box, id);
      if (!message || !matchesText(message, q) || !matchesFilter(call.userId, message, filter)) return false;
      return (!minDate || message.date >= minDate) && (!maxDate || message.date <= maxDate);
    });
    return answerPage(call, hasThread ? box : peer, found, request);
  });

  on(Api.messages.SearchGlobal, ({ q, filter, offsetRate, limit, minDate, maxDate, folderId }, call) => {
    const { world, userId } = call;
    const found = world
      .dialogsOf(userId)
      .filter((dialog) => folderId === undefined || dialog.folderId === folderId)
      .flatMap(({ peer }) => world.messagesAt(boxOf(call, peer), idsIn(call, peer)))
      .filter((message) => matchesText(message, q) && matchesFilter(userId, message, filter))
      .filter(({ date }) => (!minDate || date >= minDate) && (!maxDate || date <= maxDate))
      .sort((a, b) => b.date - a.date || b.uid - a.uid);
    // The rate is a position in this order: dates repeat.
    const page = found.slice(offsetRate, offsetRate + Math.min(limit, MAX_PAGE));
    const next = offsetRate + page.length;
    return new Api.messages.MessagesSlice({
      count: found.length,
      nextRate: next < found.length ? next : undefined,
      ...contentsOf(call, page),
    });
  });
}

function matchesText({ text }: MessageRow, query: string): boolean {
  return !query || text.toLowerCase().includes(query.toLowerCase());
}
