/*
 * Runs the message modules so that their handlers register, and joins their payload types into one
 * interface. The type imports vanish at build time, so the bare imports alone bring the handlers
 * in; without one of them its actions would still type-check here.
 */
import './updates';
import './updates/content';
import './history';
import './sending';
import './drafts';
import './deleting';
import './readMarks';
import './selection';
import './content';
import './attachmentSettings';
import './serviceNotifications';
import type { AttachmentSettingActions } from './attachmentSettings';
import type { MessageContentActions } from './content';
import type { MessageDeletionActions } from './deleting';
import type { DraftActions } from './drafts';
import type { MessageHistoryActions } from './history';
import type { ReadMarkActions } from './readMarks';
import type { ChosenMessageActions } from './selection';
import type { MessageSendingActions } from './sending';
import type { ServiceNotificationActions } from './serviceNotifications';

/**
 * Two parents that declare the same action with different payloads make this a type error.
 */
export interface MessageActions
  extends MessageHistoryActions,
    AttachmentSettingActions,
    MessageSendingActions,
    DraftActions,
    MessageDeletionActions,
    ReadMarkActions,
    ChosenMessageActions,
    MessageContentActions,
    ServiceNotificationActions {}
