import { type ObserveFn, type Ref, usePersistentRef } from '../../../framework';
import { isChatChannel, isChatGroup, isNonBotServiceUserId } from '../../../global/helpers';
import { selectChat, selectDefaultReaction, selectIsCurrentUser, selectTheme } from '../../../global/selectors';
import type { GlobalState, MessageListType, ThemeKey } from '../../../global/types';
import { objectsShallowEqual } from '../../../shared/equality';
import type { AppAvailableReaction, AppReaction } from '../../../shared/types';
import type { PinnedIntersectionChange } from '../column/usePinnedMessage';

/** What the state says about the chat of a list. */
export type ListChat = {
  isChannel: boolean;
  isGroup: boolean;
  isForum: boolean;
  isChatWithSelf: boolean;
  /** Answers to the user's comments are collected there. */
  isRepliesChat: boolean;
  /** Nothing in it may be copied or saved. */
  isChatProtected: boolean;
  theme: ThemeKey;
  /** Each with its icons. */
  availableReactions?: AppAvailableReaction[];
  /** What the user sends without choosing. */
  defaultReaction?: AppReaction;
};

/** What all entries of a list have in common. */
export type ListContext = ListChat & {
  threadId: number;
  messageListType: MessageListType;
  noAvatars: boolean;
  noComments: boolean;
  noReplies: boolean;
  /** The first message that the user has not seen, as it stands. Read it when it matters: no render follows it. */
  memoFirstUnreadIdRef: Ref<number | undefined>;
  getIsMessageListReady: () => boolean;
  onPinnedIntersectionChange: (change: PinnedIntersectionChange) => void;
  /** Watches the end of an entry, which tells that it has been read. */
  observeIntersectionForReading: ObserveFn;
  /** Loads media when they come near. */
  observeIntersectionForLoading: ObserveFn;
  /** Plays what can be seen. */
  observeIntersectionForPlaying: ObserveFn;
};

export function selectListChat(global: GlobalState, chatId: string): ListChat {
  const chat = selectChat(global, chatId);
  return {
    isChannel: Boolean(chat && isChatChannel(chat)),
    isGroup: Boolean(chat && isChatGroup(chat)),
    isForum: Boolean(chat?.isForum),
    isChatWithSelf: selectIsCurrentUser(global, chatId),
    isRepliesChat: isNonBotServiceUserId(chatId),
    isChatProtected: Boolean(chat?.isProtected),
    theme: selectTheme(global),
    availableReactions: global.availableReactions,
    defaultReaction: selectDefaultReaction(global, chatId),
  };
}

/** The same record as before while nothing in it changes, or every message would be drawn anew. */
export function useListContext(context: ListContext) {
  const contextRef = usePersistentRef(context);
  if (!objectsShallowEqual(contextRef.current, context)) contextRef.current = context;
  return contextRef.current;
}
