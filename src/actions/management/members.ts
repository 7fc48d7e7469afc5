import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { isChatBasicGroup } from '../../global/helpers';
import { addChatMemberEntries, addUserStatuses, addUsers } from '../../global/reducers';
import { selectChat, selectChatFullInfo, selectCurrentChat, selectTabRecord, selectUser } from '../../global/selectors';
import { dropFalsy, indexByKey } from '../../shared/collections';
import { NewChatMembersProgress } from '../../shared/enums';
import { loadFullChatInfo } from '../chats/fullChat';
import { offerInviteLink } from '../chats/showRefusal';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Loads the next members of the open group or channel. */
    loadMoreMembers: { tabId?: number } | undefined;
    /** People whose privacy settings prevent adding them can get an invite link. */
    addChatMembers: { chatId: string; memberIds: string[]; tabId?: number };
  }
}

addActionHandler('loadMoreMembers', async (global, actions, payload) => {
  const chat = selectCurrentChat(global, payload?.tabId);
  if (!chat) return;

  const loadedCount = selectChatFullInfo(global, chat.id)?.members?.length;
  if (isChatBasicGroup(chat)) {
    // The members of a basic group are part of its details, and load all at once.
    if (loadedCount === undefined) actions.loadFullChat({ chatId: chat.id });
    return;
  }
  if (loadedCount !== undefined && chat.membersCount !== undefined && loadedCount >= chat.membersCount) return;

  const answer = await callApi('fetchMembers', chat.id, chat.accessHash, 'recent', loadedCount);
  if (!answer?.members.length) return;

  const withUsers = addUserStatuses(addUsers(getGlobal(), indexByKey(answer.users, 'id')), answer.userStatusesById);
  setGlobal(addChatMemberEntries(withUsers, chat, answer.members));
});

addActionHandler('addChatMembers', async (global, actions, { chatId, memberIds, tabId }) => {
  const chat = selectChat(global, chatId);
  const users = dropFalsy(memberIds.map((id) => selectUser(global, id)));
  if (!chat || !users.length) return;

  actions.setNewChatMembersDialogState({ newChatMembersProgress: NewChatMembersProgress.Loading, tabId });
  const refusedIds = await callApi('addChatMembers', chat, users);
  if (refusedIds?.length) offerInviteLink(chatId, refusedIds, tabId);

  const { Closed, InProgress, Loading } = NewChatMembersProgress;
  if (selectTabRecord(getGlobal(), tabId)?.newChatMembersProgress === Loading) {
    // If the server has refused everybody, they stay selected in the dialog.
    actions.setNewChatMembersDialogState({ newChatMembersProgress: refusedIds ? Closed : InProgress, tabId });
  }
  await loadFullChatInfo(chat);
});
