/*
 * Builds the context that message components expect from their list, so that they can be rendered
 * without one; given fields replace the defaults.
 */
import type { ListContext } from '../src/components/middle/messageList/listContext';

/** What a list of messages tells its entries. Here, no entry is ever in view. */
export function makeListContext(fields: Partial<ListContext> = {}): ListContext {
  return {
    isChannel: false,
    isGroup: false,
    isForum: false,
    isChatWithSelf: false,
    isRepliesChat: false,
    isChatProtected: false,
    theme: 'light',
    threadId: -1,
    messageListType: 'thread',
    noAvatars: false,
    noComments: true,
    noReplies: true,
    memoFirstUnreadIdRef: { current: undefined },
    getIsMessageListReady: () => true,
    onPinnedIntersectionChange: () => {},
    observeIntersectionForReading: observeNothing,
    observeIntersectionForLoading: observeNothing,
    observeIntersectionForPlaying: observeNothing,
    ...fields,
  };
}

/**
 * Observing returns a function that stops it, so this must return a function too. The callback is
 * never called.
 */
const observeNothing = () => () => {};
