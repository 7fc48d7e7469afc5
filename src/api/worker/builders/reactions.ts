/*
 * Converts reactions on messages, the reactions that can be chosen and those that a chat allows.
 * toAppReaction is the base of the others: it returns undefined for a kind without an emoticon or
 * document, and the lists drop such entries. toAppReactions also sorts the counts, so the app gets
 * them in the order of display.
 */
import { dropFalsy } from '../../../shared/collections';
import type {
  AppAvailableReaction,
  AppChatReactions,
  AppReaction,
  AppReactionCount,
  AppReactions,
  AppRecentReaction,
} from '../../../shared/types';
import { Api } from '../../kordex';
import { peerIdOfPeer } from '../peerIds';
import { toAppDocument } from './media';

export function toAppReaction(reaction: Api.TypeReaction): AppReaction | undefined {
  if (reaction instanceof Api.ReactionEmoji) return { emoticon: reaction.emoticon };
  if (reaction instanceof Api.ReactionCustomEmoji) return { documentId: reaction.documentId.toString() };
  return undefined;
}

export function toAppReactionCount(entry: Api.ReactionCount): AppReactionCount | undefined {
  const reaction = toAppReaction(entry.reaction);
  // A count without a reaction to show is useless, so the whole entry goes.
  if (!reaction) return undefined;

  const { chosenOrder, count } = entry;
  // The order is compared with undefined because 0 is a valid place: the user's first choice.
  return { ...(chosenOrder !== undefined && { chosenOrder }), count, reaction };
}

/**
 * An unknown or empty reaction makes the whole entry undefined, and toAppReactions then drops it.
 */
export function toAppRecentReaction(entry: Api.MessagePeerReaction): AppRecentReaction | undefined {
  const reaction = toAppReaction(entry.reaction);
  return (
    reaction && {
      peerId: peerIdOfPeer(entry.peerId),
      reaction,
      addedDate: entry.date,
      isUnread: entry.unread,
      isBig: entry.big,
      isOwn: entry.my,
    }
  );
}

/**
 * Follows the contract of sort: a negative result puts a first, a positive one b. Counts of 5 and
 * 7 give 2, so the larger count leads.
 */
function compareReactionCounts(a: AppReactionCount, b: AppReactionCount) {
  if (a.count !== b.count) return b.count - a.count;
  // Reactions with the same count: those that the user hasn't chosen come first.
  if (a.chosenOrder === undefined || b.chosenOrder === undefined) {
    // If only a is chosen, this is 1 - 0 and b comes first. If neither is chosen, it is 0, and the
    // stable sort keeps the server's order.
    return Number(a.chosenOrder !== undefined) - Number(b.chosenOrder !== undefined);
  }
  return a.chosenOrder - b.chosenOrder;
}

/**
 * The sort works on a list made here by map, so the protocol object keeps its own order. Recent
 * reactions aren't sorted.
 */
export function toAppReactions({ canSeeList, results, recentReactions }: Api.MessageReactions): AppReactions {
  return {
    canSeeList,
    results: dropFalsy(results.map(toAppReactionCount)).sort(compareReactionCounts),
    recentReactions: recentReactions && dropFalsy(recentReactions.map(toAppRecentReaction)),
  };
}

/**
 * The around animation and the centre icon are optional, so they are converted only when present.
 */
export function toAppAvailableReaction(available: Api.AvailableReaction): AppAvailableReaction {
  const { aroundAnimation, centerIcon } = available;
  return {
    selectAnimation: toAppDocument(available.selectAnimation),
    appearAnimation: toAppDocument(available.appearAnimation),
    activateAnimation: toAppDocument(available.activateAnimation),
    effectAnimation: toAppDocument(available.effectAnimation),
    staticIcon: toAppDocument(available.staticIcon),
    aroundAnimation: aroundAnimation && toAppDocument(aroundAnimation),
    centerIcon: centerIcon && toAppDocument(centerIcon),
    reaction: { emoticon: available.reaction },
    title: available.title,
    isInactive: available.inactive,
    isPremium: available.premium,
  };
}

export function toAppChatReactions(reactions: Api.TypeChatReactions): AppChatReactions | undefined {
  if (reactions instanceof Api.ChatReactionsAll) return { type: 'all', areCustomAllowed: reactions.allowCustom };
  if (reactions instanceof Api.ChatReactionsSome) {
    return { type: 'some', allowed: dropFalsy(reactions.reactions.map(toAppReaction)) };
  }
  // Any other kind, such as a chat without reactions, is undefined.
  return undefined;
}
