/*
 * Searches messages in one chat or in all chats, by text, kind of content and date. Both functions
 * turn the kind into a filter, send one request and return what was found with a total and the
 * point where the next page starts. They return undefined if the answer holds no messages.
 */
import { CHAT_MAIN_THREAD_ID } from '../../../../shared/constants';
import type { AppChat } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';
import { hasMessages, takeMessages } from './answers';

const GLOBAL_FILTERS = {
  media: Api.InputMessagesFilterPhotoVideo,
  documents: Api.InputMessagesFilterDocument,
  links: Api.InputMessagesFilterUrl,
  audio: Api.InputMessagesFilterMusic,
  voice: Api.InputMessagesFilterRoundVoice,
};
/**
 * Chat photos can be filtered only within a chat. The global search treats `profilePhoto` like
 * `text`.
 */
const CHAT_FILTERS = { ...GLOBAL_FILTERS, profilePhoto: Api.InputMessagesFilterChatPhotos };

type ContentType = keyof typeof CHAT_FILTERS | 'text';

export async function searchMessagesLocal({
  chat,
  type = 'text',
  query = '',
  threadId,
  ...page
}: {
  chat: Pick<AppChat, 'id' | 'accessHash'>;
  type?: ContentType;
  query?: string;
  threadId?: number;
  minDate?: number;
  maxDate?: number;
  limit?: number;
  offsetId?: number;
  addOffset?: number;
  maxId?: number;
  minId?: number;
}) {
  const Filter = type === 'text' ? Api.InputMessagesFilterEmpty : CHAT_FILTERS[type];
  // The main thread is the chat itself, so it is searched without a `topMsgId`.
  const answer = await invokeRequest(
    new Api.messages.Search({
      ...page,
      peer: toInputPeer(chat),
      topMsgId: threadId === CHAT_MAIN_THREAD_ID ? undefined : threadId,
      filter: new Filter(),
      q: query,
    }),
    { abortControllerChatId: chat.id, abortControllerThreadId: threadId },
  );
  if (!hasMessages(answer)) return undefined;

  const found = takeMessages(answer);
  // An answer without `count` is complete: its length is the total, and no page follows. Otherwise
  // the next page starts at the last message found, or nowhere if the list is empty.
  return {
    ...found,
    totalCount: 'count' in answer ? answer.count : found.messages.length,
    nextOffsetId: 'count' in answer ? found.messages.at(-1)?.id : undefined,
  };
}

export async function searchMessagesGlobal({
  query = '',
  offsetRate = 0,
  offsetPeer,
  offsetId,
  limit,
  type = 'text',
  minDate,
  maxDate,
}: {
  query?: string;
  /** The end of the previous page: the rate that the server gave, and the last message with its chat. */
  offsetRate?: number;
  offsetPeer?: PeerReference;
  offsetId?: number;
  limit?: number;
  type?: ContentType;
  minDate?: number;
  maxDate?: number;
}) {
  // Keeping this check in a constant also narrows `type` to the keys of `GLOBAL_FILTERS` further
  // down. For the other types, one date alone is not enough: `minDate` without `maxDate` or a
  // query returns undefined without a request.
  const isForContent = type !== 'text' && type !== 'profilePhoto';
  // Without any condition, the search would find every message.
  if (!isForContent && !query && !(minDate && maxDate)) return undefined;

  const Filter = isForContent ? GLOBAL_FILTERS[type] : Api.InputMessagesFilterEmpty;
  const answer = await invokeRequest(
    new Api.messages.SearchGlobal({
      q: query,
      offsetRate,
      offsetPeer: offsetPeer ? toInputPeer(offsetPeer) : new Api.InputPeerEmpty(),
      offsetId,
      limit,
      filter: new Filter(),
      minDate,
      maxDate,
    }),
  );
  if (!hasMessages(answer)) return undefined;

  const found = takeMessages(answer);
  // A missing rate and a rate of 0 both become undefined. The id of the last message then takes
  // its place, but only if the answer has a `count` and so may be continued.
  const nextRate = ('nextRate' in answer && answer.nextRate) || undefined;
  return {
    ...found,
    totalCount: 'count' in answer ? answer.count : found.messages.length,
    nextRate: nextRate ?? ('count' in answer ? found.messages.at(-1)?.id : undefined),
  };
}
