/*
 * Finds messages by text, kind and date, in one chat or across the user's listed dialogs. The
 * search in one chat filters ids and leaves the paging to `answerPage`. The global search joins
 * the messages of the dialogs, sorts them by place and takes the page that follows the client's
 * offset.
 */
import { Api } from '../../schema';
import type { MessageRow } from '../../world/types';
import { isListed } from '../chats/list';
import { peerOf } from '../inputs';
import { comparePlaces, pageAfter } from '../places';
import type { On } from '../registry';
import { matchesFilter } from './messageFilters';
import { answerPage, boxOf, contentsOf, idsIn, MAX_PAGE, thread } from './pages';

/** Searching messages by their words and kinds. */
export function addMessageSearchMethods(on: On): void {
  on(Api.messages.Search, (request, call) => {
    const { peer: input, q, filter, topMsgId, minDate, maxDate } = request;
    const peer = peerOf(call, input);
    const hasThread = topMsgId !== undefined && topMsgId > 0;
    // A thread may be in another box than the peer asked for, as with comments on a channel post,
    // so `thread` returns the box together with its ids.
    const { box, ids } = hasThread ? thread(call, peer, topMsgId) : { box: boxOf(call, peer), ids: idsIn(call, peer) };
    const found = ids.filter((id) => {
      const message = call.world.messageAt(box, id);
      if (!message || !matchesText(message, q) || !matchesFilter(call.userId, message, filter)) return false;
      return (!minDate || message.date >= minDate) && (!maxDate || message.date <= maxDate);
    });
    // The ids of a thread belong to its box, so that box is passed in place of the peer.
    return answerPage(call, hasThread ? box : peer, found, request);
  });

  on(Api.messages.SearchGlobal, (request, call) => {
    const { q, filter, offsetRate, offsetPeer, offsetId, limit, minDate, maxDate, folderId } = request;
    const { world, userId } = call;
    const found = world
      .dialogsOf(userId)
      .filter((dialog) => isListed(call, dialog) && (folderId === undefined || dialog.folderId === folderId))
      .flatMap(({ peer }) => {
        // Ids from different boxes can't be compared by themselves, so each match carries a place
        // made of date, id and peer.
        const box = boxOf(call, peer);
        return world
          .messagesAt(box, idsIn(call, peer))
          .map((message) => ({ message, place: { date: message.date, id: message.ids.get(box) ?? 0, peer } }));
      })
      .filter(({ message }) => matchesText(message, q) && matchesFilter(userId, message, filter))
      .filter(({ place: { date } }) => (!minDate || date >= minDate) && (!maxDate || date <= maxDate))
      .sort((a, b) => comparePlaces(a.place, b.place));
    const offset = { date: offsetRate, id: offsetId, peer: offsetPeer };
    const page = pageAfter(call, found, offset, Math.min(limit, MAX_PAGE));
    // If this is the final match, or the page is empty, `nextRate` stays undefined. Otherwise the
    // client sends the date back as `offsetRate`.
    const last = page.at(-1);
    return new Api.messages.MessagesSlice({
      count: found.length,
      nextRate: last === found.at(-1) ? undefined : last?.place.date,
      ...contentsOf(
        call,
        page.map(({ message }) => message),
      ),
    });
  });
}

function matchesText({ text }: MessageRow, query: string): boolean {
  // An empty query matches every message, so a search can go by kind or date alone.
  return !query || text.toLowerCase().includes(query.toLowerCase());
}
