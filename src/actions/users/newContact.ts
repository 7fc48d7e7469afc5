import { addActionHandler } from '../../global';
import { clearNewContact, writeTabState } from '../../global/reducers';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens the dialog for adding or renaming this user. */
    openAddContactDialog: { userId: string; tabId?: number };
    /** Opens the dialog for adding a person by their phone number. */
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
