/*
 * Loads the reactions that can be used, sends the account's own, and finds out who reacted to a
 * message. Each function builds a request, hands it to `invokeRequest` and converts the answer to
 * the app's types. Documents and peers are stored on the way. The reactions of many messages are
 * the exception: they are requested here, but their answers are not returned.
 */
import { dropFalsy, splitIntoChunks } from '../../../shared/collections';
import type { AppReaction } from '../../../shared/types';
import { Api } from '../../kordex';
import { toProtocolReaction } from '../builders/input/inputObjects';
import { type PeerReference, toInputPeer } from '../builders/input/inputPeers';
import { toAppAvailableReaction, toAppReaction, toAppRecentReaction } from '../builders/reactions';
import { invokeRequest } from '../client';
import { addDocumentToLocalDb } from '../localDb';
import { takePeers } from './answeredPeers';

const MESSAGES_PER_REQUEST = 100;
const REACTORS_PAGE = 100;
const TOP_REACTIONS_LIMIT = 100;
const RECENT_REACTIONS_LIMIT = 50;

export async function getAvailableReactions() {
  const answer = await invokeRequest(new Api.messages.GetAvailableReactions({ hash: 0 }));
  // Covers both a failed request and an answer without a list. The caller gets `undefined` in
  // either case.
  if (!(answer instanceof Api.messages.AvailableReactions)) return undefined;

  return answer.reactions.map((reaction) => {
    // The app's reaction is built from the same object, so the files of its animations are stored
    // first, one by one.
    for (const animation of [
      reaction.staticIcon,
      reaction.selectAnimation,
      reaction.appearAnimation,
      reaction.activateAnimation,
      reaction.effectAnimation,
      reaction.aroundAnimation,
      reaction.centerIcon,
    ]) {
      addDocumentToLocalDb(animation);
    }
    return toAppAvailableReaction(reaction);
  });
}

/** Replaces the account's reactions to a message. Without `reactions`, they are removed. */
export function sendReaction({
  chat,
  messageId,
  reactions,
  shouldAddToRecent,
}: {
  chat: PeerReference;
  messageId: number;
  reactions?: AppReaction[];
  shouldAddToRecent?: boolean;
}) {
  // `undefined` and an empty list are passed on as they are. Only a list that was given is
  // converted.
  const request = new Api.messages.SendReaction({
    peer: toInputPeer(chat),
    msgId: messageId,
    reaction: reactions?.map(toProtocolReaction),
    addToRecent: shouldAddToRecent,
  });
  return invokeRequest(request, { shouldReturnTrue: true });
}

/** Doesn't wait for the answers, since the reactions come as updates. */
export async function fetchMessageReactions({ ids, chat }: { ids: number[]; chat: PeerReference }) {
  // The peer is built once and shared by all portions.
  const peer = toInputPeer(chat);
  // For 250 ids, this sends three requests with 100, 100 and 50 ids.
  for (const id of splitIntoChunks(ids, MESSAGES_PER_REQUEST)) {
    // The requests are tied to the chat's id, so they can be aborted together. `void` marks that
    // their promises are left alone on purpose.
    void invokeRequest(new Api.messages.GetMessagesReactions({ peer, id }), { abortControllerChatId: chat.id });
  }
}

/** Loads the people who reacted to a message, or only those with the given reaction. */
export async function fetchMessageReactionsList({
  chat,
  messageId,
  reaction,
  offset,
}: {
  chat: PeerReference;
  messageId: number;
  reaction?: AppReaction;
  /**
   * For the next page, this is the `nextOffset` of the previous answer. Without it, the list
   * starts from the beginning.
   */
  offset?: string;
}) {
  const answer = await invokeRequest(
    new Api.messages.GetMessageReactionsList({
      peer: toInputPeer(chat),
      id: messageId,
      reaction: reaction && toProtocolReaction(reaction),
      limit: REACTORS_PAGE,
      offset,
    }),
  );
  // Reactions that can't be converted are dropped, while `count` is the server's number. The list
  // can therefore be shorter than `count` even on the last page, so `nextOffset` is the better
  // sign of whether more follows.
  return (
    answer && {
      ...takePeers(answer),
      nextOffset: answer.nextOffset,
      reactions: dropFalsy(answer.reactions.map(toAppRecentReaction)),
      count: answer.count,
    }
  );
}

export function setDefaultReaction({ reaction }: { reaction: AppReaction }) {
  return invokeRequest(new Api.messages.SetDefaultReaction({ reaction: toProtocolReaction(reaction) }));
}

/**
 * The hash is a 64-bit number on the wire and a string in the app, since a plain number would lose
 * digits. Callers can pass back the hash of an earlier answer.
 */
export async function fetchTopReactions({ hash = '0' }: { hash?: string } = {}) {
  const request = new Api.messages.GetTopReactions({ hash: BigInt(hash), limit: TOP_REACTIONS_LIMIT });
  return toReactionList(await invokeRequest(request));
}

export async function fetchRecentReactions({ hash = '0' }: { hash?: string } = {}) {
  const request = new Api.messages.GetRecentReactions({ hash: BigInt(hash), limit: RECENT_REACTIONS_LIMIT });
  return toReactionList(await invokeRequest(request));
}

/**
 * Shared by the top and the recent reactions. An answer of another class has no list, so it gives
 * `undefined`, just like a failed request. Callers should keep what they have then, and not take
 * it for an empty list.
 */
function toReactionList(answer: Api.messages.TypeReactions | undefined) {
  return answer instanceof Api.messages.Reactions
    ? { hash: answer.hash.toString(), reactions: dropFalsy(answer.reactions.map(toAppReaction)) }
    : undefined;
}

export function clearRecentReactions() {
  return invokeRequest(new Api.messages.ClearRecentReactions());
}
