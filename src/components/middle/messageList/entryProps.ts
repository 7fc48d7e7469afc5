import type { AppMessage } from '../../../shared/types';
import type { MessageAlbum } from './groupMessages';
import type { ListContext } from './listContext';

/** The props that the list passes to a service row. */
export type ActionMessageEntryProps = {
  message: AppMessage;
  list: ListContext;
  /**
   * The order in which messages of a new list appear: those with a greater value fade in later. With 0 or less, a
   * message is visible at once.
   */
  appearanceOrder: number;
  /** The message has just been sent or received. */
  isJustAdded: boolean;
  isLastInList: boolean;
};

/** The props that the list passes to a message. For an album, `message` is its main one. */
export type MessageEntryProps = ActionMessageEntryProps & {
  album?: MessageAlbum;
  withAvatar: boolean;
  withSenderName: boolean;
  isFirstInGroup: boolean;
  isLastInGroup: boolean;
  isFirstInDocumentGroup: boolean;
  isLastInDocumentGroup: boolean;
};
