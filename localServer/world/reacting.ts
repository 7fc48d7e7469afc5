/*
 * Changes the reactions on a message and tells each reader in terms of their own box. The rows lie
 * in the message itself, so both public functions change them first, report the message as changed
 * and then send views made from the new state.
 */
import { Api } from '../schema';
import { reactionsView } from '../views/messageViews';
import { isUser, toPeer, userKey } from './peers';
import type { News } from './sequence';
import type { MessageRow } from './types';
import type { World } from './world';

/** Replaces the user's reactions to a message, and shows them to everybody in the chat. */
export function react(world: World, news: News, message: MessageRow, userId: bigint, chosen: Api.TypeReaction[]): void {
  const own = userKey(userId);
  const former = message.reactions.filter((row) => row.peer === own);
  const isNewsToAuthor = message.senderId !== userId;
  // A reaction that the user keeps retains its old row with its date and unread mark. If A was
  // chosen before and now A and B are, only B gets a new row; an empty choice removes all of the
  // user's rows. Reactions to one's own message don't start as unread.
  const rows = chosen.map((reaction) => {
    const known = former.find((row) => isSame(row.reaction, reaction));
    return known ?? { peer: own, reaction, date: world.now(), isBig: false, isUnread: isNewsToAuthor };
  });
  message.reactions = [...message.reactions.filter((row) => row.peer !== own), ...rows];
  world.messages.changed(message.uid);
  for (const readerId of world.audience(message.to, message.senderId)) tellReactions(world, news, message, readerId);
}

/** Marks reactions to a message as seen, and tells the author's other devices. */
export function noteReactionsSeen(world: World, news: News, message: MessageRow): boolean {
  // Without unread reactions nothing is stored or sent, and the caller learns this from the
  // result.
  if (!message.reactions.some(({ isUnread }) => isUnread)) return false;
  for (const reaction of message.reactions) reaction.isUnread = false;
  world.messages.changed(message.uid);
  tellReactions(world, news, message, message.senderId);
  return true;
}

function tellReactions(world: World, news: News, message: MessageRow, readerId: bigint): void {
  const box = world.boxOf(readerId, message.to);
  const msgId = message.ids.get(box);
  // Someone whose box has no id for this message can't be told about it and is passed over.
  if (msgId === undefined) return;
  // In a private chat the peer is the other person, so it depends on whose box is meant.
  const peer = toPeer(isUser(message.to) ? world.peerOf(message, box) : message.to);
  news.tell(readerId, new Api.UpdateMessageReactions({ peer, msgId, reactions: reactionsView(readerId, message) }));
}

function isSame(one: Api.TypeReaction, other: Api.TypeReaction): boolean {
  // Two objects for the same reaction are different instances, so their binary forms are compared.
  return Buffer.from(one.getBytes()).equals(other.getBytes());
}
