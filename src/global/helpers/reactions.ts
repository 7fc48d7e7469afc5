import type { AppReaction, AppReactionCount } from '../../shared/types';

/** An emoticon or the id of a custom emoji. */
export function getReactionKey(reaction: AppReaction) {
  return reaction.emoticon ?? reaction.documentId;
}

export function isSameReaction(first?: AppReaction, second?: AppReaction) {
  if (!first || !second) return false;
  return first === second || getReactionKey(first) === getReactionKey(second);
}

export function isReactionChosen({ chosenOrder }: AppReactionCount) {
  return chosenOrder !== undefined;
}

/** Counts anew after the current user has replaced the chosen reactions. */
export function applyChosenReactions(
  results: readonly AppReactionCount[],
  chosen: readonly AppReaction[],
): AppReactionCount[] {
  const counted = results
    .map((result) =>
      isReactionChosen(result) ? { ...result, chosenOrder: undefined, count: result.count - 1 } : { ...result },
    )
    .filter(({ count }) => count > 0);

  chosen.forEach((reaction, chosenOrder) => {
    const result = counted.find((current) => isSameReaction(current.reaction, reaction));
    if (result) {
      result.chosenOrder = chosenOrder;
      result.count++;
    } else {
      counted.push({ reaction, chosenOrder, count: 1 });
    }
  });

  return counted;
}
