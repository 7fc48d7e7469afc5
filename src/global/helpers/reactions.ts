/*
 * Compares, counts, sorts and filters reactions. Emoticons and custom emojis are reduced to one
 * key, on which both comparison and sorting rest. The current user's own reactions are those with
 * a `chosenOrder`, which also gives their sequence. The functions return new arrays and leave the
 * given ones as they are, so they can be used on stored state.
 */
import type {
  AppChatReactions,
  AppMessage,
  AppPollResults,
  AppReaction,
  AppReactionCount,
  AppReactions,
} from '../../shared/types';
import type { GlobalState } from '../types';

/** Returns the emoticon, or the id of the custom emoji. */
export function getReactionKey(reaction: AppReaction) {
  return reaction.emoticon ?? reaction.documentId;
}

export function isSameReaction(first?: AppReaction, second?: AppReaction) {
  // Two missing reactions don't count as the same.
  if (!first || !second) return false;
  return first === second || getReactionKey(first) === getReactionKey(second);
}

export function isReactionChosen({ chosenOrder }: AppReactionCount) {
  // The first chosen reaction has the order 0, so a check for truthiness would miss it.
  return chosenOrder !== undefined;
}

/** Returns the new counts after the current user has replaced the chosen reactions. */
export function applyChosenReactions(
  results: readonly AppReactionCount[],
  chosen: readonly AppReaction[],
): AppReactionCount[] {
  // First takes back the user's old choice: a chosen reaction counted 3 times drops to 2. Each
  // entry is copied, since the loop below changes them in place.
  const counted = results.map((result) =>
    isReactionChosen(result) ? { ...result, chosenOrder: undefined, count: result.count - 1 } : { ...result },
  );

  // The place in `chosen` becomes the new order. A reaction should occur there once, as each
  // occurrence adds one to the count.
  chosen.forEach((reaction, chosenOrder) => {
    const result = counted.find((current) => isSameReaction(current.reaction, reaction));
    if (result) {
      result.chosenOrder = chosenOrder;
      result.count++;
    } else {
      counted.push({ reaction, chosenOrder, count: 1 });
    }
  });

  // Only removed at the end, so that a reaction that is chosen again keeps its place.
  return counted.filter(({ count }) => count > 0);
}

export function canSendReaction(reaction: AppReaction, enabledReactions: AppChatReactions) {
  return enabledReactions.type === 'all'
    ? Boolean(reaction.emoticon || enabledReactions.areCustomAllowed)
    : enabledReactions.allowed.some((allowed) => isSameReaction(allowed, reaction));
}

/** Sorts by the given order. Reactions that are missing in it come last. */
export function sortReactions<Item extends AppReaction | { reaction: AppReaction }>(
  reactions: readonly Item[],
  order: readonly AppReaction[] = [],
): Item[] {
  // Reactions missing in the map get the place `order.length`, one after the last. Sorting is
  // stable, so they keep their sequence among themselves.
  const places = new Map(order.map((reaction, index) => [getReactionKey(reaction), index]));
  const getPlace = (item: Item) =>
    places.get(getReactionKey('reaction' in item ? item.reaction : item)) ?? order.length;
  return [...reactions].sort((a, b) => getPlace(a) - getPlace(b));
}

export function getChosenReactions({ reactions }: Pick<AppMessage, 'reactions'>): AppReaction[] {
  // `filter` creates a new array, so `sort` doesn't reorder the message's results.
  return (reactions?.results ?? [])
    .filter(isReactionChosen)
    .sort((a, b) => a.chosenOrder! - b.chosenOrder!)
    .map(({ reaction }) => reaction);
}

export function getMessageRecentReaction({ isOutgoing, reactions }: Pick<AppMessage, 'isOutgoing' | 'reactions'>) {
  return isOutgoing ? reactions?.recentReactions?.[0] : undefined;
}

export function hasUnreadReactions({ currentUserId }: GlobalState, reactions: AppReactions | undefined) {
  return Boolean(
    reactions?.recentReactions?.some(({ isUnread, isOwn, peerId }) => isUnread && !isOwn && peerId !== currentUserId),
  );
}

export function isPollWithoutVotes({ results }: AppPollResults) {
  // Missing results count as no votes too.
  return !results?.some(({ votersCount }) => votersCount > 0);
}
