/*
 * Keeps a chat's `unreadReactions` and `unreadReactionsCount` in step with the server and with
 * what the user looks at. Pages from the server are merged into both, and messages that become
 * visible are counted as seen and can start effects. The list holds just the loaded ids, so the
 * count can be higher, and the next page is requested when the list runs empty first. Ids seen
 * while a request is running are left out of its answer.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { getMessageKey, sortIdsAsc } from '../../global/helpers';
import { addChatMessagesById, addFoundPeers, updateEachChatMessage, writeTabState } from '../../global/reducers';
import { patch } from '../../global/reducers/patch';
import {
  selectChat,
  selectChatMessage,
  selectCurrentChat,
  selectPerformanceSetting,
  selectTabRecord,
} from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { dedupe, indexByKey } from '../../shared/collections';
import type { AppReaction } from '../../shared/types';
import { clearUnreadReactions, countAsSeen } from '../chats/countAsSeen';
import { focusNextUnread, noteSeen, requestUnread } from '../messages/unreadRequests';
import { updateChatKeepingUnreadReactions } from '../messages/updates/reactions';

/** Reactions to the user's messages that the user hasn't seen yet. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    fetchUnreadReactions: { chatId: string; offsetId?: number };
    /** The messages are visible now. Plays the effects of their new reactions and marks these as seen. */
    animateUnreadReaction: { messageIds: number[]; tabId?: number };
    focusNextReaction: { tabId?: number } | undefined;
    readAllReactions: { tabId?: number } | undefined;
  }
}

addActionHandler('fetchUnreadReactions', (_global, _actions, { chatId, offsetId }) =>
  loadUnreadReactions(chatId, offsetId),
);

async function loadUnreadReactions(chatId: string, offsetId?: number) {
  const chat = selectChat(getGlobal(), chatId);
  if (!chat) return;

  const { result, seenIds } = await requestUnread(
    callApi('fetchUnreadReactions', { chat, offsetId, addOffset: offsetId ? -1 : undefined }),
  );
  if (!result) return;

  const { messages, totalCount } = result;
  // An empty page clears the unread state, even if it was requested with an offset.
  if (!messages.length) {
    setGlobal(clearUnreadReactions(getGlobal(), chatId));
    return;
  }

  // The message at the offset was just seen, but the server may not know that yet.
  const news = messages.filter(({ id }) => id !== offsetId && !seenIds.has(id));
  // The state is read again, because other actions may have changed it during the request.
  let newGlobal = addChatMessagesById(getGlobal(), chatId, indexByKey(messages, 'id'));
  newGlobal = updateEachChatMessage(newGlobal, chatId, new Map(news.map(({ id, reactions }) => [id, { reactions }])));
  const { unreadReactions = [], unreadReactionsCount } = selectChat(newGlobal, chatId) ?? {};
  // `chat` is from before the request. If its count was 3 then and is 0 now, everything was seen
  // in the meantime, and the ids of this page would bring it back.
  const areAllSeen = chat.unreadReactionsCount && !unreadReactionsCount;
  if (!areAllSeen) {
    // The first page has all ids, so older ones are removed. Those that arrived during the request stay.
    const knownIds = offsetId ? unreadReactions : unreadReactions.filter((id) => !chat.unreadReactions?.includes(id));
    const ids = sortIdsAsc(dedupe([...knownIds, ...news.map(({ id }) => id)]));
    // Example for a first page: the server counts 12 and returns 10, one of these was seen and two
    // others arrived meanwhile. `ids` has 9 + 2 = 11 entries, so the count is 12 + 11 - 10 = 13.
    newGlobal = updateChatKeepingUnreadReactions(newGlobal, chatId, {
      unreadReactions: ids,
      unreadReactionsCount: offsetId ? unreadReactionsCount : totalCount + ids.length - messages.length,
    });
  }
  setGlobal(addFoundPeers(newGlobal, result));
}

addActionHandler('animateUnreadReaction', (global, actions, { messageIds, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  if (!chat) return undefined;

  noteSeen(messageIds);
  actions.markMessagesRead({ messageIds, tabId });

  // The effects are collected first, since they are picked by the `isUnread` marks.
  const newGlobal = countAsSeen(playUnreadReactions(global, chat.id, messageIds, tabId), chat.id, messageIds);
  const { unreadReactions, unreadReactionsCount } = selectChat(newGlobal, chat.id)!;
  // With 12 unread and 10 loaded, the list is empty after these 10, but the count is still 2. The
  // lowest id just seen is the offset of the next page.
  if (unreadReactionsCount && !unreadReactions?.length) {
    actions.fetchUnreadReactions({ chatId: chat.id, offsetId: Math.min(...messageIds) });
  }
  return newGlobal;
});

function playUnreadReactions(global: GlobalState, chatId: string, messageIds: readonly number[], tabId?: number) {
  const tab = selectTabRecord(global, tabId);
  if (!tab || !selectPerformanceSetting(global, 'reactionEffects')) return global;

  const started: Record<string, AppReaction[]> = {};
  for (const id of messageIds) {
    const message = selectChatMessage(global, chatId, id);
    // Messages that aren't loaded or have no unread entry here get no key in `started`.
    const unread = message?.reactions?.recentReactions?.filter(({ isUnread }) => isUnread);
    if (message && unread?.length) started[getMessageKey(message)] = unread.map(({ reaction }) => reaction);
  }
  return writeTabState(global, { activeReactions: patch(tab.activeReactions, started) }, tabId);
}

addActionHandler('focusNextReaction', (_global, _actions, payload) =>
  focusNextUnread('unreadReactions', loadUnreadReactions, payload?.tabId),
);

addActionHandler('readAllReactions', (global, _actions, payload) => {
  const chat = selectCurrentChat(global, payload?.tabId);
  if (!chat) return undefined;

  // The answer isn't awaited, so the unread state is cleared at once.
  void callApi('readAllReactions', { chat });
  return clearUnreadReactions(global, chat.id);
});
