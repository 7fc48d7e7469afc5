import './updates';
import './history';
import './sending';
import './drafts';
import './deleting';
import './readMarks';
import './forwarding';
import './selection';
import './clipboard';
import './downloads';
import './links';
import './content';
import './attachmentSettings';
import type { AttachmentSettingActions } from './attachmentSettings';
import type { MessageCopyActions } from './clipboard';
import type { MessageContentActions } from './content';
import type { MessageDeletionActions } from './deleting';
import type { MessageDownloadActions } from './downloads';
import type { DraftActions } from './drafts';
import type { ForwardingActions } from './forwarding';
import type { MessageHistoryActions } from './history';
import type { LinkActions } from './links';
import type { ReadMarkActions } from './readMarks';
import type { MessageSelectionActions } from './selection';
import type { MessageSendingActions } from './sending';

export interface MessageActions
  extends MessageHistoryActions,
    AttachmentSettingActions,
    MessageSendingActions,
    DraftActions,
    MessageDeletionActions,
    ReadMarkActions,
    ForwardingActions,
    MessageSelectionActions,
    MessageCopyActions,
    MessageDownloadActions,
    LinkActions,
    MessageContentActions {}
