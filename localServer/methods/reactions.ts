/*
 * Serves the requests about message reactions: which ones exist, which a user puts on a message,
 * who reacted, and the default and recent choices of an account. A sent choice is checked against
 * the account's limit, the known reactions and the chat's own setting before react may change the
 * message, and only after that can it enter the recent list. Accounts store reactions as names,
 * made by reactionName and turned back by reactionNamed. A handler that changes an account calls
 * accounts.changed and then tells the user through news.
 */
import { Api } from '../schema';
import { reactionName, reactionNamed, reactionsView, reactionView } from '../views/messageViews';
import { withPeers } from '../views/peerViews';
import { toPeer } from '../world/peers';
import { react } from '../world/reacting';
import type { MessageRow } from '../world/types';
import { badRequest, forbidden } from './failure';
import { messageOf, pageOf, peerOf } from './inputs';
import type { Call, On } from './registry';
import { documents } from './stickers/sets';
import { isFreeEmoji } from './stickers/usage';

/**
 * An emoji without an entry here is shown with itself as its title.
 */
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

/**
 * The most reactions that one SendReaction request may carry: a free user is refused at two, a
 * premium user at four. APP_CONFIG in the help methods tells clients the same 1 and 3, so both
 * places have to change together.
 */
const MAX_OWN = { free: 1, premium: 3 };
/**
 * The order counts, as GetTopReactions cuts this list from the front: a limit of 3 gives 👍, ❤ and
 * 🔥 to every user.
 */
const POPULAR = ['👍', '❤', '🔥', '🎉', '😁', '🤔', '👎', '😢', '👏', '🤩'];
const KEPT_RECENT = 50;

export function addReactionMethods(on: On): void {
  on(Api.messages.GetAvailableReactions, (_request, call) => {
    // Without a sticker set for this purpose the answer is an empty list, not a failure.
    const set = [...call.world.stickerSets.values()].find(({ purpose }) => purpose === 'Reactions');
    const reactions = (set?.packs ?? []).map(({ emoticon, documents: ids }) => {
      // The first document of a pack stands in for every animation of the reaction, and for the
      // still icon too if the set has none.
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
    const message = messageOf(call, peerOf(call, input), msgId);
    // Empty reactions are dropped, so a request with nothing else, or with no list, hands an empty
    // choice to react.
    const chosen = reaction.filter((one) => !(one instanceof Api.ReactionEmpty));
    // This has to come before react: it throws on a choice that is not allowed, and the message
    // then stays as it was.
    checkAllowed(call, message, chosen);
    react(call.world, call.news, message, call.userId, chosen);
    if (addToRecent) rememberRecent(call, chosen);
    return call.news.answer(call.userId);
  });

  on(Api.messages.GetMessagesReactions, ({ peer: input, id }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    // Ids that the caller's box does not hold are passed over, so there can be fewer updates than
    // ids.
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
    if (call.world.group(message.to)?.isBroadcast) throw forbidden('BROADCAST_FORBIDDEN');
    // The filter makes a new array, so reverse does not disturb the order stored in the message.
    // The last stored row comes first, and the count below covers all matching rows, not just the
    // page.
    const rows = message.reactions.filter((row) => !wanted || reactionName(row.reaction) === wanted).reverse();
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
    const { world, news, userId } = call;
    // An unknown reaction, or a custom emoji that needs premium, throws here before the account is
    // touched.
    checkKnown(call, [reaction]);
    world.account(userId).defaultReaction = reactionName(reaction);
    world.accounts.changed(userId);
    news.tell(userId, new Api.UpdateConfig());
    return true;
  });

  on(Api.messages.GetTopReactions, ({ limit }) => {
    const reactions = POPULAR.slice(0, limit).map((emoticon) => new Api.ReactionEmoji({ emoticon }));
    return new Api.messages.Reactions({ hash: 1n, reactions });
  });

  on(Api.messages.GetRecentReactions, ({ limit }, call) => {
    const { recentReactions } = call.world.account(call.userId);
    return new Api.messages.Reactions({
      hash: BigInt(recentReactions.length),
      reactions: recentReactions.slice(0, limit).map(reactionNamed),
    });
  });

  on(Api.messages.ClearRecentReactions, (_request, call) => {
    const { world, news, userId } = call;
    world.account(userId).recentReactions = [];
    world.accounts.changed(userId);
    news.tell(userId, new Api.UpdateRecentReactions());
    return true;
  });
}

/**
 * Checks the number first, then whether the reactions exist, then the chat's setting, and throws
 * at the first rule broken.
 */
function checkAllowed(call: Call, { to }: MessageRow, chosen: Api.TypeReaction[]): void {
  if (chosen.length > (call.user.isPremium ? MAX_OWN.premium : MAX_OWN.free)) throw badRequest('REACTIONS_TOO_MANY');
  checkKnown(call, chosen);
  const allowed = call.world.group(to)?.reactions;
  // Chats that are no group and groups without a setting take any known reaction. An empty choice
  // passes as well, even where no reaction is permitted.
  if (!allowed || !chosen.length) return;
  if (allowed instanceof Api.ChatReactionsAll) {
    const hasCustom = chosen.some((one) => one instanceof Api.ReactionCustomEmoji);
    if (hasCustom && !allowed.allowCustom) throw forbidden('REACTION_INVALID');
    return;
  }
  // A setting that is neither "all" nor "some" leaves no names, so every reaction is refused.
  const names = allowed instanceof Api.ChatReactionsSome ? allowed.reactions.map(reactionName) : [];
  if (chosen.some((one) => !names.includes(reactionName(one)))) throw forbidden('REACTION_INVALID');
}

/**
 * Custom emoji are known by their document, others by the packs of the reaction set. If that set
 * is absent, no ordinary reaction counts as known.
 */
function checkKnown(call: Call, reactions: Api.TypeReaction[]): void {
  const { world, user } = call;
  const set = [...world.stickerSets.values()].find(({ purpose }) => purpose === 'Reactions');
  for (const one of reactions) {
    const isKnown =
      one instanceof Api.ReactionCustomEmoji
        ? world.documents.has(one.documentId)
        : set?.packs.some(({ emoticon }) => emoticon === reactionName(one));
    if (!isKnown) throw badRequest('REACTION_INVALID');
    const isPaid = one instanceof Api.ReactionCustomEmoji && !isFreeEmoji(world.documents.get(one.documentId));
    if (isPaid && !user.isPremium) throw forbidden('PREMIUM_ACCOUNT_REQUIRED');
  }
}

function rememberRecent({ world, news, userId }: Call, chosen: Api.TypeReaction[]): void {
  const account = world.account(userId);
  const names = chosen.map(reactionName);
  // The new names go in front, and the Set keeps the first of equal names: 🔥 added to 👍, 🔥 gives
  // 🔥, 👍. Names beyond the fiftieth fall off the end.
  account.recentReactions = [...new Set([...names, ...account.recentReactions])].slice(0, KEPT_RECENT);
  world.accounts.changed(userId);
  news.tell(userId, new Api.UpdateRecentReactions());
}
