import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { getIsChatMuted } from '../../global/helpers';
import {
  addUserStatuses,
  clearNewContact,
  removeContactEntry,
  updateChats,
  updateUserEntry,
  updateUsers,
} from '../../global/reducers';
import { selectChat, selectNotifyExceptions, selectTabRecord, selectUser } from '../../global/selectors';
import { indexByKey } from '../../shared/collections';
import { applyEdits } from '../../shared/edits';
import type { AppUser } from '../../shared/types';
import { showRefusal } from '../chats/showRefusal';
import { saveWithProgress } from '../management/saveWithProgress';
import { changeAtOnce, takeAnswer } from '../takeAnswer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadContactList: undefined;
    /** Adds the user to the contacts, or renames a contact. Without `isMuted`, the chat is unmuted. */
    updateContact: {
      userId: string;
      isMuted?: boolean;
      firstName: string;
      lastName?: string;
      shouldSharePhoneNumber?: boolean;
      tabId?: number;
    };
    /** Adds the person with this phone number and opens the chat with them. */
    importContact: { phoneNumber: string; firstName: string; lastName?: string; tabId?: number };
    deleteContact: { userId: string };
    /** Saves what has changed in the list of close friends. */
    saveCloseFriends: { formerIds: string[]; userIds: string[] };
  }
}

/** Sorts the names of contacts in the same order in all languages, as in the other apps of the messenger. */
const nameCollator = new Intl.Collator('en-US');

addActionHandler('loadContactList', () => void loadContacts());

function loadContacts() {
  return takeAnswer(callApi('fetchContactList'), (global, { users, chats, userStatusesById }) => {
    const contacts = users.filter(({ id, isSelf }) => !isSelf && id !== global.currentUserId);
    const userIds = contacts
      .sort((a, b) => nameCollator.compare(getSortingName(a), getSortingName(b)))
      .map(({ id }) => id);
    const formerIds = (global.contactList?.userIds ?? []).filter((id) => !userIds.includes(id));
    const withoutFormer = formerIds.reduce(removeContactEntry, global);
    const withPeers = updateChats(updateUsers(withoutFormer, indexByKey(users, 'id')), indexByKey(chats, 'id'));
    return { ...addUserStatuses(withPeers, userStatusesById), contactList: { userIds } };
  });
}

function getSortingName({ firstName, lastName }: AppUser) {
  return lastName || firstName || '';
}

addActionHandler('updateContact', (global, actions, payload) => {
  const { userId, isMuted = false, firstName, lastName, shouldSharePhoneNumber, tabId } = payload;
  const user = selectUser(global, userId);
  if (!user) return;

  // Only changed if necessary: otherwise, a chat that is muted for some hours would
  // be muted permanently, and one that isn't muted would become an exception.
  const chat = selectChat(global, userId);
  const wasMuted = chat && getIsChatMuted(chat, global.settings.byKey, selectNotifyExceptions(global));
  if (isMuted !== Boolean(wasMuted)) actions.updateChatMutedState({ chatId: userId, isMuted });

  const dialog = selectTabRecord(global, tabId)?.newContact;
  void saveWithProgress(tabId, async () => {
    const { accessHash, isContact, phoneNumber } = user;
    const request =
      !isContact && phoneNumber
        ? callApi('importContact', { phone: phoneNumber, firstName, lastName }).then((answer) => answer?.userId)
        : callApi('updateContact', { id: userId, accessHash, firstName, lastName, shouldSharePhoneNumber });
    const isDone = await takeAnswer<unknown>(request, (current) =>
      updateUserEntry(current, userId, { firstName, lastName }),
    );
    if (!isDone) return false;

    // If the answer is late, the contact may have been deleted again, here or on another device.
    actions.loadContactList();
    actions.loadChatSettings({ chatId: userId });
    actions.loadPeerStories({ peerId: userId });
    // The dialog may show another contact by now.
    if (selectTabRecord(getGlobal(), tabId)?.newContact === dialog) setGlobal(clearNewContact(getGlobal(), tabId));
    return true;
  });
});

addActionHandler('importContact', async (global, actions, { phoneNumber, firstName, lastName, tabId }) => {
  const dialog = selectTabRecord(global, tabId)?.newContact;
  const answer = await callApi('importContact', { phone: phoneNumber, firstName, lastName });
  if (answer) actions.loadContactList();
  // If the user has closed the dialog, the chat is not opened.
  if (selectTabRecord(getGlobal(), tabId)?.newContact !== dialog) return;

  if (!answer) return;
  if (!answer.userId) {
    actions.showNotification({ message: translate('Contacts.PhoneNumber.NotRegistred'), tabId });
    return;
  }

  actions.openChat({ id: answer.userId, tabId });
  setGlobal(clearNewContact(getGlobal(), tabId));
});

addActionHandler('deleteContact', async (global, _actions, { userId }) => {
  const user = selectUser(global, userId);
  if (!user) return;
  await changeAtOnce(
    (current) => removeContactEntry(current, userId),
    () => callApi('deleteContact', { id: userId, accessHash: user.accessHash }),
  );
});

addActionHandler('saveCloseFriends', async (_global, _actions, { formerIds, userIds }) => {
  // The server only takes the whole list, and doesn't tell when another device changes it.
  const answer = await loadContacts();
  if (!answer) {
    showRefusal();
    return;
  }
  const { users } = answer;
  const currentIds = users.filter(({ isCloseFriend }) => isCloseFriend).map(({ id }) => id);
  const newIds = applyEdits(currentIds, formerIds, userIds);
  await takeAnswer(callApi('saveCloseFriends', newIds), (global) => {
    const changes = users.map(({ id }) => [id, { isCloseFriend: newIds.includes(id) || undefined }]);
    return updateUsers(global, Object.fromEntries(changes));
  });
});
