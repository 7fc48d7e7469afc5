import { getReactionKey, isSameReaction } from '../../../../global/helpers';
import { dropFalsy } from '../../../../shared/collections';
import type { AppAvailableReaction, AppReaction, AppSticker } from '../../../../shared/types';

const TOP_COUNT = 16;
const RECENT_COUNT = 32;

type Lists = {
  topReactions: readonly AppReaction[];
  recentReactions: readonly AppReaction[];
  availableReactions?: readonly AppAvailableReaction[];
};

/**
 * Sorts the reactions of the picker: the most popular ones, then those that the user has sent recently, then all
 * others.
 */
export function arrangeReactions({ topReactions, recentReactions, availableReactions = [] }: Lists) {
  const usable = availableReactions.filter(({ isInactive }) => !isInactive).map(({ reaction }) => reaction);
  const isIn = (list: readonly AppReaction[], reaction: AppReaction) =>
    list.some((current) => isSameReaction(current, reaction));

  const top = topReactions.slice(0, TOP_COUNT);
  const recent = recentReactions.filter((reaction) => !isIn(top, reaction)).slice(0, RECENT_COUNT);
  const others = usable.filter((reaction) => !isIn(top, reaction) && !isIn(recent, reaction));
  return { top, others: [...recent, ...others], hasRecent: recent.length > 0 };
}

/** Returns the stickers that pickers show for reactions. Custom emoji that aren't loaded yet are left out. */
export function toReactionStickers(
  reactions: readonly AppReaction[],
  availableReactions: readonly AppAvailableReaction[] = [],
  customEmojisById: Record<string, AppSticker | undefined>,
): AppSticker[] {
  return dropFalsy(
    reactions.map((reaction) => {
      if (reaction.documentId) return customEmojisById[reaction.documentId];
      const available = availableReactions.find((current) => isSameReaction(current.reaction, reaction));
      return available && toReactionSticker(available);
    }),
  );
}

function toReactionSticker({ reaction, selectAnimation, staticIcon }: AppAvailableReaction): AppSticker | undefined {
  // After a start, only the static icon is known until the reactions are loaded.
  const document = selectAnimation ?? staticIcon;
  return (
    document && {
      id: document.id,
      emoji: reaction.emoticon,
      thumbnail: staticIcon?.thumbnail,
      stickerSetInfo: { isMissing: true },
      isLottie: Boolean(selectAnimation),
      isVideo: false,
      isCustomEmoji: false,
      isFree: true,
      shouldUseTextColor: false,
    }
  );
}

export function toReaction({ id, emoji, isCustomEmoji }: AppSticker): AppReaction {
  return isCustomEmoji ? { documentId: id } : { emoticon: emoji! };
}

/** Returns the ids of the stickers that belong to the given reactions. */
export function findStickerIds(stickers: readonly AppSticker[], reactions: readonly AppReaction[]) {
  const keys = new Set(reactions.map(getReactionKey));
  return stickers.filter((sticker) => keys.has(getReactionKey(toReaction(sticker)))).map(({ id }) => id);
}
