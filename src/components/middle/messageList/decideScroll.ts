/** At this distance from its end or closer, a list counts as being there, and follows new messages. */
export const END_RANGE_PX = 50;

export type ListSizes = {
  /** Ends with the last message. The ad of a channel is below it. */
  contentHeight: number;
  viewHeight: number;
};

/** An animation in the list. The entries are only compared with each other. */
type Glide = {
  /** The entry that is being scrolled into view. */
  aim?: unknown;
  lastEntry: unknown;
};

export type ListChange = {
  /** Undefined for a list that has just opened, or that was hidden when it changed. */
  before?: Glide & { isAtEnd: boolean };
  after: Glide & { isNewest: boolean };
  /** The scroll positions to choose from. */
  tops: {
    end: number;
    /** Keeps the visible messages in place. Undefined if none of them is left. */
    kept?: number;
    /** Shows the messages that the user has left. Undefined if that was at the end. */
    left?: number;
    /** Shows the first unread message at the top of the view. */
    unread?: number;
  };
  hasNewMessages?: boolean;
  /** The first unread message has just arrived, together with others. */
  areManyNew?: boolean;
  isWindowUnfocused?: boolean;
  noAnimation?: boolean;
};

type Position = keyof ListChange['tops'];

/**
 * Returns the distance from the view to the end of the list, which is negative below the end. If several sizes are
 * given, the smallest distance counts: a list stays at its end if a message has just grown.
 */
export function getDistanceToEnd(scrollTop: number, ...sizes: ListSizes[]) {
  return Math.min(...sizes.map(({ contentHeight, viewHeight }) => contentHeight - scrollTop - viewHeight));
}

/** Decides where a list stands after a change, and whether it glides on from there to new messages. */
export function decideScroll(change: ListChange): { at: Position; glideTo?: 'end' | 'unread' } {
  const { before, after, tops, hasNewMessages, noAnimation } = change;
  if (!before) return { at: findOpening(tops) };

  const kept = tops.kept === undefined ? findOpening(tops) : 'kept';
  const isJumping = [before.aim, after.aim].some((aim) => aim && aim !== before.lastEntry && aim !== after.lastEntry);
  if (!before.isAtEnd || !after.isNewest || isJumping) return { at: kept };

  // The list is already gliding to its last message.
  if (after.aim && after.aim === after.lastEntry) return { at: noAnimation ? 'end' : kept };
  // While the list glides to its end, another message may have become the last one.
  if (!hasNewMessages && !after.aim) return { at: 'end' };
  const glideTo = isUnreadPassedOver(change) ? 'unread' : 'end';
  return { at: noAnimation ? glideTo : kept, glideTo };
}

/** A list opens where the user has left it, or at the first unread message if that is further up. */
function findOpening({ end, left = end, unread = end }: ListChange['tops']): Position {
  if (unread < Math.min(left, end)) return 'unread';
  return left < end ? 'left' : 'end';
}

/**
 * Tells whether a scroll to the end would skip unread messages. After an absence, more may arrive at once than the view
 * can show. A single high message is still followed to its end. Otherwise the list would stay above its end, and follow
 * no further messages.
 */
function isUnreadPassedOver({ tops: { end, unread = end }, areManyNew, isWindowUnfocused }: ListChange) {
  return unread < end && Boolean(areManyNew || isWindowUnfocused);
}
