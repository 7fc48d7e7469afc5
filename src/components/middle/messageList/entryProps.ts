import type { ObserveFn, Ref } from '../../../framework';
import type { MessageListType } from '../../../global/types';
import type { AppMessage } from '../../../shared/types';
import type { PinnedIntersectionChange } from '../column/usePinnedMessage';
import type { MessageAlbum } from './groupMessages';

type CommonProps = {
  threadId: number;
  messageListType: MessageListType;
  /** The place among messages that appear together: those with a greater one fade in later. At 0 and below all is there at once. */
  appearanceOrder: number;
  /** It has just been sent or received. */
  isJustAdded: boolean;
  isLastInList: boolean;
  /** The first message that the user has not seen, as it stands. Read it when it matters: no render follows it. */
  memoFirstUnreadIdRef: Ref<number | undefined>;
  onPinnedIntersectionChange: (change: PinnedIntersectionChange) => void;
  /** Loads media when they come near. */
  observeIntersectionForLoading: ObserveFn;
  /** Plays what can be seen. */
  observeIntersectionForPlaying: ObserveFn;
};

/** What the list tells a message about its place. */
export type MessageEntryProps = CommonProps & {
  /** Of an album the main one. */
  message: AppMessage;
  album?: MessageAlbum;
  /** Watches the marker at the end of the entry, which tells that it has been read. */
  observeIntersectionForBottom: ObserveFn;
  noAvatars: boolean;
  withAvatar: boolean;
  withSenderName: boolean;
  noComments: boolean;
  noReplies: boolean;
  isFirstInGroup: boolean;
  isLastInGroup: boolean;
  isFirstInDocumentGroup: boolean;
  isLastInDocumentGroup: boolean;
  getIsMessageListReady: () => boolean;
};

/** What the list tells a row of the service about its place. */
export type ActionMessageEntryProps = CommonProps & {
  message: AppMessage;
  isInsideTopic: boolean;
  observeIntersectionForReading: ObserveFn;
};
