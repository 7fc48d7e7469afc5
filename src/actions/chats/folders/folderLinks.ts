/*
 * Manages the invite links of shared folders and the screen that shows them. Links are kept per
 * folder in `chatFolders.invites`, and `storeInvites` is the one place here that changes them,
 * after the server has answered. The screen's own state is `shareFolderScreen` of the tab.
 * Creating and editing run inside `loadForShareScreen`, which switches its loading state on and
 * off, and updates to the screen are dropped when it no longer shows the same folder.
 */
import { callApi } from '../../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { addFoundPeers, updateChatFolders, writeTabState } from '../../../global/reducers';
import { selectChatFolder, selectPeer, selectTabRecord } from '../../../global/selectors';
import type { GlobalState, TabState } from '../../../global/types';
import { dedupe, dropFalsy } from '../../../shared/collections';
import { applyEdits } from '../../../shared/edits';
import { SettingsScreens } from '../../../shared/enums';
import type { AppChatFolder, AppChatlistInvite } from '../../../shared/types';
import { showRefusal } from '../showRefusal';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Opens the links of a shared folder. When called from the
     * folder editor, opens the given link, or creates a new one.
     */
    openShareChatFolderModal: { folderId: number; url?: string; noRequestNextScreen?: boolean; tabId?: number };
    closeShareChatFolderModal: { tabId?: number } | undefined;
    loadChatlistInvites: { folderId: number };
    createChatlistInvite: { folderId: number; tabId?: number };
    /** Saves what has changed in the list of shared chats. */
    editChatlistInvite: { folderId: number; formerIds: string[]; peerIds: string[]; url: string; tabId?: number };
    deleteChatlistInvite: { folderId: number; url: string };
  }
}

/**
 * Errors that open the limit dialog when a link is created. Other messages go to `showRefusal`.
 */
const LIMIT_ERRORS = new Set(['FILTERS_TOO_MUCH', 'CHATLISTS_TOO_MUCH', 'INVITES_TOO_MUCH']);

addActionHandler('openShareChatFolderModal', (global, actions, { folderId, url, noRequestNextScreen, tabId }) => {
  // A folder that is already shared has its links listed in the folder editor, so that opens
  // instead and `url` isn't used. With `noRequestNextScreen` the check is skipped, and the share
  // screen's state is set without asking for another screen.
  if (selectChatFolder(global, folderId)?.isChatList && !noRequestNextScreen) {
    actions.openEditChatFolder({ folderId, isOnlyInvites: true, tabId });
    return undefined;
  }

  if (!noRequestNextScreen) actions.requestNextSettingsScreen({ screen: SettingsScreens.FoldersShare, tabId });
  const shareFolderScreen = { folderId, isFromSettings: Boolean(noRequestNextScreen), url };
  return writeTabState(global, { shareFolderScreen }, tabId);
});

addActionHandler('closeShareChatFolderModal', (global, _actions, payload) =>
  writeTabState(global, { shareFolderScreen: undefined }, payload?.tabId),
);

addActionHandler('loadChatlistInvites', (_global, _actions, { folderId }) => void loadInvites(folderId));

/**
 * Replaces the known links of the folder and returns them, or returns undefined and leaves the
 * state alone when there is no answer. The peers are stored before the links that refer to them.
 */
async function loadInvites(folderId: number) {
  const answer = await callApi('fetchChatlistInvites', { folderId });
  if (!answer) return undefined;
  setGlobal(addFoundPeers(getGlobal(), answer));
  storeInvites(folderId, () => answer.invites);
  return answer.invites;
}

addActionHandler('createChatlistInvite', async (global, actions, { folderId, tabId }) => {
  const folder = selectChatFolder(global, folderId);
  if (!folder) return;

  // A pinned chat may be missing from `includedChatIds`, so both lists are joined: included [B]
  // and pinned [A] give [B, A]. A chat in both is sent once.
  const chatIds = dedupe([...folder.includedChatIds, ...(folder.pinnedChatIds ?? [])]);
  // Errors are caught inside the callback, because `loadForShareScreen` only ends the loading
  // state if the callback doesn't reject.
  await loadForShareScreen(folderId, tabId, async () => {
    try {
      const answer = await callApi('createChalistInvite', { folderId, peers: selectPeers(global, chatIds) });
      if (!answer) return;

      const { invite, filter } = answer;
      // The link is added to those known at this moment, not to those from before the request, so
      // links stored in the meantime stay.
      storeInvites(folderId, (known) => [...known, invite], filter);
      // Lets the screen show the new link, if it is still open for this folder.
      updateShareScreen(folderId, { url: invite.url }, tabId);
    } catch (error) {
      const { message } = error as Error;
      if (LIMIT_ERRORS.has(message)) {
        actions.openLimitReachedModal({ limit: 'chatlistInvites', tabId });
        // The user is only sent back to the list of folders from the share screen itself. Someone
        // who has moved on gets the dialog but stays where they are.
        if (isShareScreenOpen(folderId, tabId)) {
          actions.requestNextSettingsScreen({ screen: SettingsScreens.Folders, tabId });
        }
      } else {
        showRefusal(message, tabId);
      }
    }
  });
});

// `formerIds` is the selection the user started from, `peerIds` the one they ended with. Their
// difference is what the user did, and only this is applied to the server's list.
addActionHandler('editChatlistInvite', async (_global, _actions, { folderId, formerIds, peerIds, url, tabId }) => {
  const slug = getSlug(url);
  if (!slug) return;

  await loadForShareScreen(folderId, tabId, async () => {
    try {
      // The server only takes the whole list, and doesn't tell when another device changes it.
      const current = (await loadInvites(folderId))?.find((one) => one.url === url);
      // If the server has [A, B] and the user went from [A] to [], only B is sent: A was removed
      // here, B was added elsewhere. When the link isn't found, `formerIds` serves as the base.
      const peers = selectPeers(getGlobal(), applyEdits(current?.peerIds ?? formerIds, formerIds, peerIds));
      const invite = await callApi('editChatlistInvite', { folderId, slug, peers });
      // Replaces the link in its place, so the order of the list stays the same.
      if (invite) storeInvites(folderId, (known) => known.map((one) => (one.url === url ? invite : one)));
    } catch (error) {
      showRefusal((error as Error).message, tabId);
    }
  });
});

// The link stays in the list until the server confirms, and also when the url yields no slug.
addActionHandler('deleteChatlistInvite', async (_global, _actions, { folderId, url }) => {
  const slug = getSlug(url);
  const isDeleted = slug && (await callApi('deleteChatlistInvite', { folderId, slug }));
  if (isDeleted) storeInvites(folderId, (known) => known.filter((one) => one.url !== url));
});

/**
 * Takes what follows the last slash: 'a/b/slug' gives 'slug'. A url that ends with a slash gives
 * an empty string, which the callers treat as no slug.
 */
function getSlug(url: string) {
  return url.split('/').at(-1);
}

/**
 * Peers that aren't in the global state are left out, so the result can be shorter than `peerIds`.
 */
function selectPeers(global: GlobalState, peerIds: string[]) {
  return dropFalsy(peerIds.map((peerId) => selectPeer(global, peerId)));
}

/** `folder` is set after the first link was created, which changes the type of the folder. */
function storeInvites(
  folderId: number,
  change: (known: AppChatlistInvite[]) => AppChatlistInvite[],
  folder?: AppChatFolder,
) {
  // Reads the state at the time of the call, as callers come here after waiting for the server.
  // `folder` is merged over the stored one, so fields missing from it are kept.
  const global = getGlobal();
  const { byId, invites } = global.chatFolders;
  setGlobal(
    updateChatFolders(global, {
      byId: folder ? { ...byId, [folderId]: { ...byId[folderId], ...folder } } : byId,
      invites: { ...invites, [folderId]: change(invites[folderId] ?? []) },
    }),
  );
}

/**
 * `load` has to handle its own errors: if it rejected, the last line would be skipped and the
 * screen would stay in its loading state.
 */
async function loadForShareScreen(folderId: number, tabId: number | undefined, load: () => Promise<void>) {
  updateShareScreen(folderId, { isLoading: true }, tabId);
  await load();
  updateShareScreen(folderId, { isLoading: false }, tabId);
}

/** Returns false if the user has left the screen, or opened that of another folder. */
function isShareScreenOpen(folderId: number, tabId?: number) {
  return selectTabRecord(getGlobal(), tabId)?.shareFolderScreen?.folderId === folderId;
}

function updateShareScreen(folderId: number, changes: Partial<TabState['shareFolderScreen']>, tabId?: number) {
  // This check also justifies the `!` below: when it passes, both the tab and its
  // `shareFolderScreen` exist.
  if (!isShareScreenOpen(folderId, tabId)) return;
  const shareFolderScreen = { ...selectTabRecord(getGlobal(), tabId)!.shareFolderScreen!, ...changes };
  setGlobal(writeTabState(getGlobal(), { shareFolderScreen }, tabId));
}
