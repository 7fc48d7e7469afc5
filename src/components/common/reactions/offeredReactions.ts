import { canSendReaction, isReactionChosen, isSameReaction, sortReactions } from '../../../global/helpers';
import type { AppAvailableReaction, AppChatReactions, AppReaction, AppReactionCount } from '../../../shared/types';

type Options = {
  availableReactions?: readonly AppAvailableReaction[];
  topReactions: readonly AppReaction[];
  /** Undefined in private chats, which have no restrictions. */
  enabledReactions?: AppChatReactions;
  current?: readonly AppReactionCount[];
  /** The maximum number of different reactions to a message. */
  maxUniqueReactions?: number;
};

/** The row has no room for more reactions. */
const MAX_SHOWN = 7;

/** Returns the reactions that the user can choose for a message, starting with the most popular ones. */
export function getOfferedReactions({
  availableReactions = [],
  topReactions,
  enabledReactions,
  current = [],
  maxUniqueReactions = Infinity,
}: Options): AppReaction[] {
  const candidates =
    enabledReactions?.type === 'some'
      ? enabledReactions.allowed
      : availableReactions.map((available) => available.reaction);

  const isOffered = (reaction: AppReaction) => {
    if (enabledReactions && !canSendReaction(reaction, enabledReactions)) return false;
    if (reaction.emoticon) {
      const available = availableReactions.find((one) => isSameReaction(one.reaction, reaction));
      if (!available || available.isInactive) return false;
    }
    return current.length < maxUniqueReactions || current.some((result) => isSameReaction(result.reaction, reaction));
  };
  return sortReactions(candidates.filter(isOffered), topReactions);
}

/**
 * Returns the reactions for the row. If there are too many, the last place is left for the button that opens the full
 * picker.
 */
export function takeFirstReactions(offered: readonly AppReaction[]) {
  return offered.length <= MAX_SHOWN ? offered : offered.slice(0, MAX_SHOWN - 1);
}

export function isChosenAmong(current: readonly AppReactionCount[] | undefined, reaction: AppReaction) {
  return Boolean(current?.some((result) => isReactionChosen(result) && isSameReaction(result.reaction, reaction)));
}
