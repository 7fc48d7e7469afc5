import { addActionHandler } from '../../global';
import { clearNewContact, writeTabState } from '../../global/reducers';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Adds the user, or gives them another name. */
    openAddContactDialog: { userId: string; tabId?: number };
    /** Adds whoever has the phone number that the user types. */
    openNewContactDialog: { tabId?: number } | undefined;
    closeNewContactDialog: { tabId?: number } | undefined;
  }
}

addActionHandler('openAddContactDialog', (global, _actions, { userId, tabId }) =>
  writeTabState(global, { newContact: { userId } }, tabId),
);

addActionHandler('openNewContactDialog', (global, _actions, payload) =>
  writeTabState(global, { newContact: { isByPhoneNumber: true } }, payload?.tabId),
);

addActionHandler('closeNewContactDialog', (global, _actions, payload) => clearNewContact(global, payload?.tabId));
