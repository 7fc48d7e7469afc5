import { type ObserveFn, type Ref, usePersistentRef } from '../../../framework';
import { isChatChannel, isChatGroup, isNonBotServiceUserId } from '../../../global/helpers';
import { selectChat, selectDefaultReaction, selectIsCurrentUser, selectTheme } from '../../../global/selectors';
import type { GlobalState, MessageListType, ThemeKey } from '../../../global/types';
import { objectsShallowEqual } from '../../../shared/equality';
import type { AppAvailableReaction, AppReaction } from '../../../shared/types';
import type { PinnedIntersectionChange } from '../column/usePinnedMessage';

/** The values that a list takes from the chat and the settings. */
export type ListChat = {
  isChannel: boolean;
  isGroup: boolean;
  isForum: boolean;
  isChatWithSelf: boolean;
  /** The chat that collects the replies to the user's comments. */
  isRepliesChat: boolean;
  /** The content of the chat can't be copied or saved. */
  isChatProtected: boolean;
  theme: ThemeKey;
  /** All reactions with their icons. */
  availableReactions?: AppAvailableReaction[];
  /** The reaction that is sent without a choice, for example by a double tap. */
  defaultReaction?: AppReaction;
};

/** The values that all entries of a list have in common. */
export type ListContext = ListChat & {
  threadId: number;
  messageListType: MessageListType;
  noAvatars: boolean;
  noComments: boolean;
  noReplies: boolean;
  /**
   * The id of the first unread message. Changes don't cause a render, so the ref has to be read when the value is
   * needed.
   */
  memoFirstUnreadIdRef: Ref<number | undefined>;
  getIsMessageListReady: () => boolean;
  onPinnedIntersectionChange: (change: PinnedIntersectionChange) => void;
  /** Observes the end of an entry. When it's visible, the entry counts as read. */
  observeIntersectionForReading: ObserveFn;
  /** Lets media load when they come near the view. */
  observeIntersectionForLoading: ObserveFn;
  /** Lets media play while they are visible. */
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

/** Returns the previous object as long as no value has changed. Otherwise every message would render again. */
export function useListContext(context: ListContext) {
  const contextRef = usePersistentRef(context);
  if (!objectsShallowEqual(contextRef.current, context)) contextRef.current = context;
  return contextRef.current;
}
