/*
 * Loads, creates, edits and deletes the invite links of a chat, and loads the people who used
 * them. The results go to the management record of the chat in one tab, where valid and revoked
 * links form two lists; edits and deletions take a link out of both with `dropLink` before
 * anything is put back. People are stored in `inviteInfo`, so `setOpenedInviteInfo` has to run
 * before they are loaded. After a request, the handlers work on the current state instead of the
 * one they started with, so changes made in the meantime survive.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addUsers, updateChatFullInfoEntry, updateManagement } from '../../global/reducers';
import { selectChat, selectManagement, selectUser } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { indexByKey } from '../../shared/collections';
import { makeLatestRequests } from '../../shared/requests';
import type { AppInviteLink } from '../../shared/types';
import { takeAnswer } from '../takeAnswer';
import { addPage } from './joinRequests';
import { saveWithProgress } from './saveWithProgress';

type LinkSettings = {
  /** Unix time in seconds. */
  expireDate?: number;
  usageLimit?: number;
  isRequestNeeded?: boolean;
  title?: string;
};
/**
 * These fields are for the client: `tabId` and `onSaved` are split off before the remaining fields
 * are sent to the server.
 */
type SavedLink = { chatId: string; tabId?: number; onSaved?: () => void };
/**
 * The offsets describe the last person already listed. Without `offsetUserId`, the list starts
 * again from the first page.
 */
type PeoplePage = {
  chatId: string;
  link?: string;
  offsetDate?: number;
  offsetUserId?: string;
  limit?: number;
  tabId?: number;
};

/** Invite links of a chat. `adminId` selects the links of another admin. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    setEditingExportedInvite: { chatId: string; invite?: AppInviteLink; tabId?: number };
    /** Without `invite`, the details of the link are closed. */
    setOpenedInviteInfo: { chatId: string; invite?: AppInviteLink; tabId?: number };
    loadExportedChatInvites: {
      chatId: string;
      adminId?: string;
      isRevoked?: boolean;
      limit?: number;
      tabId?: number;
      onRefused?: () => void;
    };
    exportChatInvite: LinkSettings & SavedLink;
    editExportedChatInvite: LinkSettings & SavedLink & { link: string; isRevoked?: boolean };
    deleteExportedChatInvite: { chatId: string; link: string; tabId?: number };
    deleteRevokedExportedChatInvites: { chatId: string; adminId?: string; tabId?: number };
    /** Loads the people who have joined by the link whose details are open. */
    loadChatInviteImporters: PeoplePage;
    /** Loads the people who have requested to join by this link. */
    loadChatInviteRequesters: PeoplePage;
  }
}

addActionHandler('setEditingExportedInvite', (global, _actions, { chatId, invite, tabId }) =>
  updateManagement(global, chatId, { editingInvite: invite }, tabId),
);

// The new `inviteInfo` holds nothing but the link, so people loaded for the link opened before
// disappear with it.
addActionHandler('setOpenedInviteInfo', (global, _actions, { chatId, invite, tabId }) =>
  updateManagement(global, chatId, { inviteInfo: invite && { invite } }, tabId),
);

addActionHandler('loadExportedChatInvites', async (global, _actions, payload) => {
  // Without `adminId`, the links of the current user are loaded, so this needs a logged-in user.
  const { chatId, adminId = global.currentUserId!, isRevoked, limit, tabId } = payload;
  const peer = selectChat(global, chatId);
  const admin = selectUser(global, adminId);
  if (!peer || !admin) return;

  const request = callApi('fetchExportedChatInvites', { peer, admin, isRevoked, limit });
  const answer = await takeAnswer(request, (current, { users, invites }) => {
    // The answer replaces the list that was asked for, so revoked and valid links are loaded by
    // two separate calls.
    const links = isRevoked ? { revokedInvites: invites } : { invites };
    return updateManagement(addUsers(current, indexByKey(users, 'id')), chatId, links, tabId);
  });
  if (!answer) payload.onRefused?.();
});

addActionHandler('exportChatInvite', async (global, _actions, { chatId, tabId, onSaved, ...settings }) => {
  const peer = selectChat(global, chatId);
  if (!peer) return;
  const save = async () => {
    const invite = await callApi('exportChatInvite', { peer, ...settings });
    if (!invite) return false;

    // The list is read after the answer has come, so a link added while the request ran isn't
    // lost. The new link goes to the end.
    const { invites } = selectLinks(getGlobal(), chatId, tabId);
    setGlobal(updateManagement(getGlobal(), chatId, { invites: [...invites, invite] }, tabId));
    return true;
  };
  await saveWithProgress(tabId, save, onSaved);
});

/** The server doesn't tell of changed links, and its answers may overtake each other. */
const edits = makeLatestRequests<string>();

addActionHandler('editExportedChatInvite', async (global, _actions, { chatId, tabId, onSaved, ...changes }) => {
  const peer = selectChat(global, chatId);
  if (!peer) return;
  // Has to be called before the request starts, so that a later edit of the same link outdates
  // this one. The link is the key, so edits of different links don't affect each other.
  const isLatest = edits.begin(changes.link);
  const save = async () => {
    const answer = await callApi('editExportedChatInvite', { peer, ...changes });
    if (!answer) return false;
    // The server has accepted this edit, so it counts as saved, but the lists are left to the
    // later edit.
    if (!isLatest()) return true;

    const { oldInvite, newInvite, users } = answer;
    const newGlobal = addUsers(getGlobal(), indexByKey(users, 'id'));
    // The old link leaves both lists first, so it can't appear twice. An edited link therefore
    // moves to the end: editing 'a' in [a, b] gives [b, a].
    const { invites, revokedInvites } = dropLink(selectLinks(newGlobal, chatId, tabId), oldInvite.link);
    // If the main link is revoked, the server creates a new one.
    const isReplaced = newInvite.link !== oldInvite.link;
    // For an ordinary link 'b' that is revoked, both invites are the revoked 'b', which goes to
    // the revoked list. For a main link 'a' replaced by 'b', `newInvite` is valid, so the search
    // goes on to the old 'a', while 'b' joins the valid links. After a mere change of title,
    // nothing is found and the revoked list stays as it is.
    const revoked = [newInvite, oldInvite].find(({ isRevoked }) => isRevoked);
    const links = {
      invites: newInvite.isRevoked ? invites : [...invites, newInvite],
      revokedInvites: revoked ? [revoked, ...revokedInvites] : revokedInvites,
    };
    const withLinks = updateManagement(newGlobal, chatId, links, tabId);
    // The full info holds the main link separately, so it has to follow the replacement, or the
    // old link would still be shown there.
    setGlobal(isReplaced ? updateChatFullInfoEntry(withLinks, chatId, { inviteLink: newInvite.link }) : withLinks);
    return true;
  };
  await saveWithProgress(tabId, save, onSaved);
});

addActionHandler('deleteExportedChatInvite', async (global, _actions, { chatId, link, tabId }) => {
  const peer = selectChat(global, chatId);
  if (!peer) return;
  if (!(await callApi('deleteExportedChatInvite', { peer, link }))) return;
  const newGlobal = getGlobal();
  // The action doesn't tell which list holds the link, so it is removed from both.
  setGlobal(updateManagement(newGlobal, chatId, dropLink(selectLinks(newGlobal, chatId, tabId), link), tabId));
});

addActionHandler('deleteRevokedExportedChatInvites', async (global, _actions, payload) => {
  const { chatId, adminId = global.currentUserId!, tabId } = payload;
  const peer = selectChat(global, chatId);
  const admin = selectUser(global, adminId);
  if (!peer || !admin) return;

  const isDone = await callApi('deleteRevokedExportedChatInvites', { peer, admin });
  // Valid links aren't passed on, as the request concerns revoked ones alone.
  if (isDone) setGlobal(updateManagement(getGlobal(), chatId, { revokedInvites: [] }, tabId));
});

addActionHandler('loadChatInviteImporters', (global, _actions, page) => loadPeople(global, page, 'importers'));

addActionHandler('loadChatInviteRequesters', (global, _actions, page) => loadPeople(global, page, 'requesters'));

/**
 * Loads a page of people for the open link. `kind` decides what the server is asked for and also
 * names the field of `inviteInfo` that receives the people.
 */
async function loadPeople(global: GlobalState, page: PeoplePage, kind: 'importers' | 'requesters') {
  const { chatId, link, offsetDate, offsetUserId, limit, tabId } = page;
  const peer = selectChat(global, chatId);
  const offsetUser = offsetUserId ? selectUser(global, offsetUserId) : undefined;
  // If the offset user isn't in the state, nothing is loaded: a request without this user would
  // ask for the wrong page.
  if (!peer || (offsetUserId && !offsetUser)) return;

  const isRequested = kind === 'requesters';
  const answer = await callApi('fetchChatInviteImporters', { peer, link, offsetDate, offsetUser, limit, isRequested });
  const newGlobal = getGlobal();
  const inviteInfo = selectManagement(newGlobal, chatId, tabId)?.inviteInfo;
  // The user may have closed the details, or opened those of another link.
  if (!inviteInfo || inviteInfo.invite.link !== link) return;

  // If the request fails, the list is shown as empty.
  const { users, importers } = answer ?? { users: {}, importers: [] };
  // In this answer the users are already keyed by id, so they aren't indexed as those of the link
  // requests are.
  const withUsers = addUsers(newGlobal, users);
  // Without an offset, the page replaces the list. With one, it is appended, and a failed request,
  // which counts as an empty page, leaves the earlier people in place.
  const people = addPage(offsetUserId ? inviteInfo[kind] : undefined, importers);
  setGlobal(updateManagement(withUsers, chatId, { inviteInfo: { ...inviteInfo, [kind]: people } }, tabId));
}

/**
 * Lists that haven't been loaded count as empty, so callers can spread and filter them without
 * checks.
 */
function selectLinks(global: GlobalState, chatId: string, tabId?: number) {
  const { invites = [], revokedInvites = [] } = selectManagement(global, chatId, tabId) ?? {};
  return { invites, revokedInvites };
}

function dropLink({ invites, revokedInvites }: ReturnType<typeof selectLinks>, link: string) {
  const isOther = (invite: AppInviteLink) => invite.link !== link;
  return { invites: invites.filter(isOther), revokedInvites: revokedInvites.filter(isOther) };
}
