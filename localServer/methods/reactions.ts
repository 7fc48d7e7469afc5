import { Api } from '../schema';
import { reactionName, reactionsView, reactionView } from '../views/messageViews';
import { withPeers } from '../views/peerViews';
import { isUser, toPeer, userKey } from '../world/peers';
import type { MessageRow } from '../world/types';
import { badRequest, forbidden } from './failure';
import { messageOf, pageOf, peerOf } from './inputs';
import type { Call, On } from './registry';
import { documents } from './stickers/sets';

const REACTION_TITLES: Record<string, string> = {
  '👍': 'Thumbs Up',
  '👎': 'Thumbs Down',
  '❤': 'Red Heart',
  '🔥': 'Fire',
  '🎉': 'Party Popper',
  '😁': 'Beaming Face',
  '🤔': 'Thinking Face',
  '😢': 'Crying Face',
  '👏': 'Clapping Hands',
  '🤩': 'Star-Struck',
};

const MAX_OWN = { free: 1, premium: 3 };
const POPULAR = ['👍', '❤', '🔥', '🎉', '😁', '🤔', '👎', '😢', '👏', '🤩'];
const KEPT_RECENT = 50;

/** Reactions to messages. */
export function addReactionMethods(on: On): void {
  on(Api.messages.GetAvailableReactions, (_request, call) => {
    const set = [...call.world.stickerSets.values()].find(({ purpose }) => purpose === 'Reactions');
    const reactions = (set?.packs ?? []).map(({ emoticon, documents: ids }) => {
      const [animation] = documents(call, ids);
      return new Api.AvailableReaction({
        reaction: emoticon,
        title: REACTION_TITLES[emoticon] ?? emoticon,
        staticIcon: call.world.documents.get(set?.stills?.[emoticon] ?? 0n) ?? animation,
        appearAnimation: animation,
        selectAnimation: animation,
        activateAnimation: animation,
        effectAnimation: animation,
        aroundAnimation: animation,
        centerIcon: animation,
      });
    });
    return new Api.messages.AvailableReactions({ hash: reactions.length, reactions });
  });

  on(Api.messages.SendReaction, ({ peer: input, msgId, reaction = [], addToRecent }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    const message = messageOf(call, peer, msgId);
    const chosen = reaction.filter((one) => !(one instanceof Api.ReactionEmpty));
    checkAllowed(call, message, chosen);

    const own = userKey(userId);
    const isUnread = message.senderId !== userId;
    message.reactions = [
      ...message.reactions.filter((row) => row.peer !== own),
      ...chosen.map((one) => ({ peer: own, reaction: one, date: world.now(), isBig: false, isUnread })),
    ];
    world.messages.changed(message.uid);
    if (addToRecent) rememberRecent(call, chosen);
    tellReactions(call, message);
    return news.answer(userId);
  });

  on(Api.messages.GetMessagesReactions, ({ peer: input, id }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    const updates = id.flatMap((msgId) => {
      const message = world.messageAt(world.boxOf(userId, peer), msgId);
      if (!message) return [];
      return new Api.UpdateMessageReactions({ peer: toPeer(peer), msgId, reactions: reactionsView(userId, message) });
    });
    return new Api.Updates({ updates, ...withPeers(world, userId, updates), date: world.now(), seq: 0 });
  });

  on(Api.messages.GetMessageReactionsList, ({ peer: input, id, reaction, offset, limit }, call) => {
    const { world, userId } = call;
    const message = messageOf(call, peerOf(call, input), id);
    const wanted = reaction && reactionName(reaction);
    const rows = message.reactions.filter((row) => !wanted || reactionName(row.reaction) === wanted);
    const { page, nextOffset } = pageOf(rows, offset, limit);
    const reactions = page.map((row) => reactionView(userId, message, row));
    return new Api.messages.MessageReactionsList({
      count: rows.length,
      reactions,
      nextOffset,
      ...withPeers(world, userId, reactions),
    });
  });

  on(Api.messages.SetDefaultReaction, ({ reaction }, call) => {
    call.world.account(call.userId).defaultReaction = reactionName(reaction);
    call.world.accounts.changed(call.userId);
    return true;
  });

  on(Api.messages.GetTopReactions, ({ limit }) => {
    const reactions = POPULAR.slice(0, limit).map((emoticon) => new Api.ReactionEmoji({ emoticon }));
    return new Api.messages.Reactions({ hash: 1n, reactions });
  });

  on(Api.messages.GetRecentReactions, ({ limit }, call) => {
    const { recentReactions } = call.world.account(call.userId);
    const reactions = recentReactions.slice(0, limit).map((emoticon) => new Api.ReactionEmoji({ emoticon }));
    return new Api.messages.Reactions({ hash: BigInt(recentReactions.length), reactions });
  });

  on(Api.messages.ClearRecentReactions, (_request, call) => {
    call.world.account(call.userId).recentReactions = [];
    call.world.accounts.changed(call.userId);
    return true;
  });
}

function checkAllowed(call: Call, { to }: MessageRow, chosen: Api.TypeReaction[]): void {
  if (chosen.length > (call.user.isPremium ? MAX_OWN.premium : MAX_OWN.free)) throw badRequest('REACTIONS_TOO_MANY');
  const allowed = call.world.group(to)?.reactions;
  if (!allowed || !chosen.length || allowed instanceof Api.ChatReactionsAll) return;
  const names = allowed instanceof Api.ChatReactionsSome ? allowed.reactions.map(reactionName) : [];
  if (chosen.some((one) => !names.includes(reactionName(one)))) throw forbidden('REACTION_INVALID');
}

function rememberRecent({ world, news, userId }: Call, chosen: Api.TypeReaction[]): void {
  const account = world.account(userId);
  const names = chosen.filter((one) => one instanceof Api.ReactionEmoji).map(reactionName);
  account.recentReactions = [...new Set([...names, ...account.recentReactions])].slice(0, KEPT_RECENT);
  world.accounts.changed(userId);
  news.tell(userId, new Api.UpdateRecentReactions());
}

function tellReactions({ world, news }: Call, message: MessageRow): void {
  for (const readerId of world.audience(message.to, message.senderId)) {
    const box = world.boxOf(readerId, message.to);
    const msgId = message.ids.get(box);
    if (msgId === undefined) continue;
    const peer = toPeer(isUser(message.to) ? world.peerOf(message, box) : message.to);
    news.tell(readerId, new Api.UpdateMessageReactions({ peer, msgId, reactions: reactionsView(readerId, message) }));
  }
}
