import type { AppMessage } from '../../../shared/types';
import type { MessageAlbum } from './groupMessages';
import type { ListContext } from './listContext';

/** What the list tells a row of the service about its place. */
export type ActionMessageEntryProps = {
  message: AppMessage;
  list: ListContext;
  /** The place among messages that appear together: those with a greater one fade in later. At 0 and below all is there at once. */
  appearanceOrder: number;
  /** It has just been sent or received. */
  isJustAdded: boolean;
  isLastInList: boolean;
};

/** What the list tells a message about its place. Of an album the message is the main one. */
export type MessageEntryProps = ActionMessageEntryProps & {
  album?: MessageAlbum;
  withAvatar: boolean;
  withSenderName: boolean;
  isFirstInGroup: boolean;
  isLastInGroup: boolean;
  isFirstInDocumentGroup: boolean;
  isLastInDocumentGroup: boolean;
};
