import { addActionHandler } from '../..';
import { writeTabState } from '../../reducers';

/** What the user wants to know about a message. */
export interface MessageDialogActions {
  /** Who has read it, and when. */
  openSeenByModal: { chatId: string; messageId: number; tabId?: number };
  closeSeenByModal: { tabId?: number } | undefined;
}

addActionHandler('openSeenByModal', (global, _actions, { chatId, messageId, tabId }) =>
  writeTabState(global, { seenByModal: { chatId, messageId } }, tabId),
);

addActionHandler('closeSeenByModal', (global, _actions, payload) =>
  writeTabState(global, { seenByModal: undefined }, payload?.tabId),
);
