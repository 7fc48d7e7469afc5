import './updates';
import './history';
import './sending';
import './drafts';
import './deleting';
import './readMarks';
import type { MessageDeletionActions } from './deleting';
import type { DraftActions } from './drafts';
import type { MessageHistoryActions } from './history';
import type { ReadMarkActions } from './readMarks';
import type { MessageSendingActions } from './sending';

export interface MessageActions
  extends MessageHistoryActions,
    MessageSendingActions,
    DraftActions,
    MessageDeletionActions,
    ReadMarkActions {}
