import { canSendReaction, isReactionChosen, isSameReaction, sortReactions } from '../../../global/helpers';
import type { AppAvailableReaction, AppChatReactions, AppReaction, AppReactionCount } from '../../../shared/types';

type Options = {
  availableReactions?: readonly AppAvailableReaction[];
  topReactions: readonly AppReaction[];
  /** Missing in private chats, which have no rules. */
  enabledReactions?: AppChatReactions;
  current?: readonly AppReactionCount[];
  /** How many different ones a message can have. */
  maxUniqueReactions?: number;
};

/** More of them don't fit beside each other. */
const MAX_SHOWN = 7;

/** What can be said of a message, with the usual reactions first. */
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

/** The last place may be that of the button which leads to the others. */
export function takeFirstReactions(offered: readonly AppReaction[]) {
  return offered.length <= MAX_SHOWN ? offered : offered.slice(0, MAX_SHOWN - 1);
}

export function isChosenAmong(current: readonly AppReactionCount[] | undefined, reaction: AppReaction) {
  return Boolean(current?.some((result) => isReactionChosen(result) && isSameReaction(result.reaction, reaction)));
}
