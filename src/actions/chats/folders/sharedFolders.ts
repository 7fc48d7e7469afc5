/*
 * Lets the user preview, join and leave folders shared through links, and delete folders. Previews
 * and suggestions are fetched first and shown in `chatlistModal`, but only if `beginWaiting` says
 * they are still wanted. Joining and leaving send just the chats that are known here and report
 * the outcome in a notification. Leaving and deleting go through `queueFolderRequest` with the id
 * of the folder, and the handlers don't remove the folder from the state themselves.
 */
import { callApi } from '../../../app/callApi';
import { translate } from '../../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { addFoundPeers, writeTabState } from '../../../global/reducers';
import { selectChat, selectChatFolder } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { dropFalsy } from '../../../shared/collections';
import type { AppChatlistPreview } from '../../../shared/types';
import { beginWaiting } from '../../ui/beginWaiting';
import { showRefusal } from '../showRefusal';
import { queueFolderRequest } from './changeChatFolder';

/** Folders that other people have shared, and deleting folders. */
declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows the folder of a link. */
    checkChatlistInvite: { slug: string; tabId?: number };
    joinChatlistInvite: { invite: AppChatlistPreview; peerIds: string[]; tabId?: number };
    /**
     * Without `peerIds`, the folder is left but no chats are.
     */
    leaveChatlist: { folderId: number; peerIds?: string[]; tabId?: number };
    closeChatlistModal: { tabId?: number } | undefined;
    /** Asks for a confirmation. For shared folders of other people, the user can also leave the chats. */
    openDeleteChatFolderModal: { folderId: number; isConfirmedForChatlist?: boolean; tabId?: number };
    closeDeleteChatFolderModal: { tabId?: number } | undefined;
    deleteChatFolder: { id: number };
  }
}

addActionHandler('checkChatlistInvite', async (_global, actions, { slug, tabId }) => {
  // Has to start before the request, so that `isWanted` can judge what happened during the wait.
  const isWanted = beginWaiting(tabId);
  const answer = await callApi('checkChatlistInvite', { slug });
  if (!answer) {
    // A link without an answer is reported even if the preview is no longer wanted.
    actions.showNotification({ message: translate('lng_group_invite_bad_link'), tabId });
    return;
  }
  if (!(await isWanted())) return;
  // The peers of the preview are added to the state before the modal that refers to them.
  // `getGlobal` is called after the wait, so changes made during it aren't lost.
  const global = addFoundPeers(getGlobal(), answer);
  setGlobal(writeTabState(global, { chatlistModal: { invite: answer.invite } }, tabId));
});

addActionHandler('joinChatlistInvite', async (global, actions, { invite, peerIds, tabId }) => {
  const peers = selectChats(global, peerIds);
  // Counts only the chats that the user would newly join: of three chosen chats with one already
  // joined, the notification says 2.
  const newChatsCount = peers.filter(({ isNotJoined }) => isNotJoined).length;
  // The comparison is with undefined, so an id of 0 would still be looked up. If a folder is
  // found, the link updates it, which also decides the wording of the notification.
  const folder = invite.folderId === undefined ? undefined : selectChatFolder(global, invite.folderId);
  // Some previews have no title of their own. The stored folder then provides it.
  const title = 'title' in invite ? invite.title : folder?.title;

  try {
    const isJoined = await callApi('joinChatlistInvite', { slug: invite.slug, peers });
    if (!isJoined) return;
    actions.showNotification({
      title: translate(folder ? 'FolderLinkUpdatedTitle' : 'FolderLinkAddedTitle', title),
      message: translate('FolderLinkAddedSubtitle', newChatsCount, 'i'),
      tabId,
    });
  } catch (error) {
    const { message } = error as Error;
    // Too many shared folders is a limit and gets its own dialog. Other refusals show the server's
    // message.
    if (message === 'CHATLISTS_TOO_MUCH') actions.openLimitReachedModal({ limit: 'chatlistJoined', tabId });
    else showRefusal(message, tabId);
  }
});

addActionHandler('leaveChatlist', async (global, actions, { folderId, peerIds = [], tabId }) => {
  // Kept from before the request, since its title is needed for the notification afterwards.
  const folder = selectChatFolder(global, folderId);
  if (!folder) return;

  const peers = selectChats(global, peerIds);
  const isLeft = await queueFolderRequest(folderId, () => callApi('leaveChatlist', { folderId, peers }));
  if (!isLeft) return;
  actions.showNotification({
    title: translate('FolderLinkDeletedTitle', folder.title),
    message: translate('FolderLinkDeletedSubtitle', peers.length, 'i'),
    tabId,
  });
});

addActionHandler('closeChatlistModal', (global, _actions, payload) =>
  writeTabState(global, { chatlistModal: undefined }, payload?.tabId),
);

// Shows either the plain confirmation or the choice of chats to leave. An ordinary folder and a
// shared one with the user's own links get the confirmation first. A shared folder without own
// links goes straight to the choice, as does any call with `isConfirmedForChatlist`.
addActionHandler('openDeleteChatFolderModal', async (global, _actions, { folderId, isConfirmedForChatlist, tabId }) => {
  const folder = selectChatFolder(global, folderId);
  if (!folder) return;
  if (!isConfirmedForChatlist && (!folder.isChatList || folder.hasMyInvites)) {
    setGlobal(writeTabState(global, { deleteFolderDialogModal: folderId }, tabId));
    return;
  }
  const isWanted = beginWaiting(tabId);
  // No answer counts as no suggestions, so the modal still opens and the folder can be removed.
  const suggestedPeerIds = (await callApi('fetchLeaveChatlistSuggestions', { folderId })) ?? [];
  if (!(await isWanted())) return;
  setGlobal(writeTabState(getGlobal(), { chatlistModal: { removal: { folderId, suggestedPeerIds } } }, tabId));
});

addActionHandler('closeDeleteChatFolderModal', (global, _actions, payload) =>
  writeTabState(global, { deleteFolderDialogModal: undefined }, payload?.tabId),
);

addActionHandler('deleteChatFolder', async (global, _actions, { id }) => {
  // A folder that is already gone from the state causes no request.
  if (selectChatFolder(global, id)) await queueFolderRequest(id, () => callApi('deleteChatFolder', id));
});

/**
 * Chats that aren't in the global state are dropped, so callers count the result and not
 * `peerIds`.
 */
function selectChats(global: GlobalState, peerIds: string[]) {
  return dropFalsy(peerIds.map((peerId) => selectChat(global, peerId)));
}
