import './selecting';
import './forwarding';
import './clipboard';
import './downloads';
import type { MessageCopyActions } from './clipboard';
import type { MessageDownloadActions } from './downloads';
import type { ForwardingActions } from './forwarding';
import type { MessageSelectionActions } from './selecting';

/** What people do with the messages that they have chosen. */
export interface ChosenMessageActions
  extends MessageSelectionActions,
    ForwardingActions,
    MessageCopyActions,
    MessageDownloadActions {}
