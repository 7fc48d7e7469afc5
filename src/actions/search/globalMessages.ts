/*
 * Loads the next page of messages for the search above the chat list, either in one chat or
 * everywhere. Both ways return the same shape, so one handler can store the results, although
 * their offsets differ: a message id in a chat, a rate everywhere else. In a forum, matching
 * topics are stored too, and a link to a message in the search field adds that message to the
 * results. An answer is used only if the query, date, chat and offset are still the same.
 */
import { callApi } from '../../app/callApi';
import { isDeepLink, parseDeepLink } from '../../app/links/parseDeepLink';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { isChatChannel, isChatGroup, isSearchComplete, parseFoundId } from '../../global/helpers';
import {
  addFoundPeers,
  addMessages,
  updateGlobalSearch,
  updateGlobalSearchFetchingStatus,
  updateGlobalSearchResults,
  updateTopicEntries,
} from '../../global/reducers';
import { selectChat, selectChatMessage, selectGlobalSearch, selectPeer } from '../../global/selectors';
import type { GlobalSearch, GlobalSearchType } from '../../global/types';
import { compareNumbersDescending, EMPTY_LIST } from '../../shared/collections';
import { GLOBAL_SEARCH_SLICE, GLOBAL_TOPIC_SEARCH_SLICE } from '../../shared/constants';
import { addOneDay } from '../../shared/formats/dateFormats';
import { toChannelId } from '../../shared/peerIds';
import type { AppMessage } from '../../shared/types';
import { resolveChatByUsername } from '../chats/opening/lookups';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Loads the next page of messages for the search above the chat list. */
    searchMessagesGlobal: { type: GlobalSearchType; tabId?: number };
  }
}

addActionHandler('searchMessagesGlobal', async (global, _actions, { type, tabId }) => {
  const search = selectGlobalSearch(global, tabId);
  const stored = search?.resultsByType?.[type];
  if (!search || isSearchComplete(stored)) return;

  const { query, date, chatId, isClosing } = search;
  // Without a query, date or chat, all messages would match.
  if (isClosing || (type === 'text' && !query && !date && !chatId)) return;

  // Just the first page shows the loading state.
  if (!stored) setGlobal(updateGlobalSearchFetchingStatus(global, { messages: true }, tabId));

  // The link is looked up at the same time as the search, and the results wait for both.
  const [page, linkedMessage] = await Promise.all([
    chatId ? searchInChat(chatId, search, type) : searchEverywhere(search, type),
    type === 'text' && !chatId && query && isDeepLink(query) ? findLinkedMessage(query) : undefined,
  ]);

  const newGlobal = getGlobal();
  const current = selectGlobalSearch(newGlobal, tabId);
  const isWanted = current?.query === query && current?.date === date && current?.chatId === chatId;
  if (!current || !isWanted || current.resultsByType?.[type]?.nextOffsetId !== stored?.nextOffsetId) return;

  // The old offset stays in `stored`, so the repeated request asks for the same page.
  if (!page) {
    // Ends the loading state. The request is repeated when the end of the list is visible.
    const results = { ...stored, foundIds: stored?.foundIds ?? EMPTY_LIST };
    const resultsByType = { ...current.resultsByType, [type]: results };
    const fetchingStatus = { ...current.fetchingStatus, messages: false };
    setGlobal(updateGlobalSearch(newGlobal, { resultsByType, fetchingStatus }, tabId));
    return;
  }

  const messages = linkedMessage ? [linkedMessage, ...page.messages] : page.messages;
  // With a linked message, the total is the number of messages at hand: a link without other
  // matches gives 1.
  const totalCount = linkedMessage ? messages.length : page.totalCount;
  const withMessages = addMessages(addFoundPeers(newGlobal, page), messages);
  const withResults = updateGlobalSearchResults(withMessages, messages, totalCount, type, page.nextOffsetId, tabId);
  if (!page.topics || !chatId) {
    setGlobal(withResults);
    return;
  }

  // `map` has made a new array, so sorting in place doesn't change the answer.
  const foundTopicIds = page.topics.map(({ id }) => id).sort(compareNumbersDescending);
  // Keeps the total number of topics, since these are only the matching ones.
  const topicsCount = selectChat(withResults, chatId)?.topicsCount;
  const withTopics = updateTopicEntries(withResults, chatId, topicsCount, page.topics);
  setGlobal(updateGlobalSearch(withTopics, { foundTopicIds }, tabId));
});

async function searchEverywhere({ query, date, resultsByType }: GlobalSearch, type: GlobalSearchType) {
  const { nextOffsetId: offsetRate, foundIds } = resultsByType?.[type] ?? {};
  // Several messages can have the same date, so the offset also contains the last message.
  const last = foundIds?.length && offsetRate ? parseFoundId(foundIds[foundIds.length - 1]) : undefined;
  // Rate, chat and message together describe the place to continue. On the first page all three
  // are undefined.
  const found = await callApi('searchMessagesGlobal', {
    query,
    offsetRate,
    offsetPeer: last && selectPeer(getGlobal(), last.chatId),
    offsetId: last?.messageId,
    limit: GLOBAL_SEARCH_SLICE,
    type,
    ...getDay(date),
  });
  // The rate is stored as `nextOffsetId`, from where the next call reads it as `offsetRate`.
  return found && { ...found, nextOffsetId: found.nextRate, topics: undefined };
}

/** In a forum, also searches for topics. */
async function searchInChat(chatId: string, { query, date, resultsByType }: GlobalSearch, type: GlobalSearchType) {
  const chat = selectChat(getGlobal(), chatId);
  // The handler treats this like a failed request and ends the loading state.
  if (!chat) return undefined;

  const offsetId = resultsByType?.[type]?.nextOffsetId;
  const [found, foundTopics] = await Promise.all([
    callApi('searchMessagesLocal', { chat, query, type, limit: GLOBAL_SEARCH_SLICE, offsetId, ...getDay(date) }),
    chat.isForum ? callApi('fetchTopics', { chat, query, limit: GLOBAL_TOPIC_SEARCH_SLICE }) : undefined,
  ]);
  // If just the topics fail, the messages are still returned. If the messages fail, the topics are
  // dropped too.
  return found && { ...found, topics: foundTopics?.topics };
}

function getDay(date: number | undefined) {
  // Without a date the result is undefined, and spreading it adds no limits to the request.
  return date ? { minDate: date, maxDate: addOneDay(date) } : undefined;
}

/** Returns the message of a link in the search field. Only links to messages of groups and channels are supported. */
async function findLinkedMessage(url: string): Promise<AppMessage | undefined> {
  const link = parseDeepLink(url);
  if (link?.type !== 'publicMessageLink' && link?.type !== 'privateMessageLink') return undefined;

  // A public link has a username, which may have to be resolved first. A private one has just the
  // id of a channel, so its chat is found only if it is already in the state.
  const chat =
    link.type === 'publicMessageLink'
      ? await resolveChatByUsername(link.username)
      : selectChat(getGlobal(), toChannelId(link.channelId));
  // A username can also belong to a person, whose messages aren't supported here.
  if (!chat || !(isChatGroup(chat) || isChatChannel(chat))) return undefined;

  const { messageId } = link;
  const stored = selectChatMessage(getGlobal(), chat.id, messageId);
  // A message that is already loaded needs no request.
  if (stored) return stored;
  const answer = await callApi('fetchMessage', { chat, messageId });
  return typeof answer === 'object' ? answer.message : undefined;
}
