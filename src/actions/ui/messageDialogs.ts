import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';

/** Dialogs about the messages of a chat. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Lets the user choose a day to jump to. `selectedAt` is the day that is shown, in milliseconds. */
    openHistoryCalendar: { selectedAt: number; tabId?: number };
    closeHistoryCalendar: { tabId?: number } | undefined;
    /** Shows who has read the message, and when. */
    openSeenByModal: { chatId: string; messageId: number; tabId?: number };
    closeSeenByModal: { tabId?: number } | undefined;
  }
}

addActionHandler('openHistoryCalendar', (global, _actions, { selectedAt, tabId }) =>
  writeTabState(global, { historyCalendarSelectedAt: selectedAt }, tabId),
);

addActionHandler('closeHistoryCalendar', (global, _actions, payload) =>
  writeTabState(global, { historyCalendarSelectedAt: undefined }, payload?.tabId),
);

addActionHandler('openSeenByModal', (global, _actions, { chatId, messageId, tabId }) =>
  writeTabState(global, { seenByModal: { chatId, messageId } }, tabId),
);

addActionHandler('closeSeenByModal', (global, _actions, payload) =>
  writeTabState(global, { seenByModal: undefined }, payload?.tabId),
);
