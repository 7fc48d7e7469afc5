/*
 * Keeps the list of join requests in the chat entry in step with the server: pages are added as
 * they load, and requests leave the list once the server has accepted an answer to them. The
 * handlers look up the chat again after waiting, since it may have changed or gone. `addPage`
 * joins pages without repeating people and also serves the lists of people of an invite link.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addUsers, updateChatEntry, updateChatFullInfoEntry } from '../../global/reducers';
import { selectChat, selectUser } from '../../global/selectors';
import type { AppInviteImporter } from '../../shared/types';
import { takeAnswer } from '../takeAnswer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Loads the first page, or the one after the given user. */
    loadChatJoinRequests: {
      chatId: string;
      offsetDate?: number;
      offsetUserId?: string;
      limit?: number;
      onRefused?: () => void;
    };
    /**
     * Approved and declined requests leave the list alike.
     */
    hideChatJoinRequest: { chatId: string; userId: string; isApproved: boolean; onRefused?: () => void };
    /** With `link`, only applies to requests that were made by this link. */
    hideAllChatJoinRequests: { chatId: string; isApproved: boolean; link?: string };
  }
}

addActionHandler('loadChatJoinRequests', async (global, _actions, payload) => {
  const { chatId, offsetDate = 0, offsetUserId, limit = 0 } = payload;
  const peer = selectChat(global, chatId);
  const offsetUser = offsetUserId ? selectUser(global, offsetUserId) : undefined;
  // An offset user who isn't in the state stops the action, because the request would otherwise
  // lack the place to go on from.
  if (!peer || (offsetUserId && !offsetUser)) return;

  const page = { peer, offsetDate, offsetUser, limit, isRequested: true };
  const answer = await takeAnswer(callApi('fetchChatInviteImporters', page), (current, { users, importers }) => {
    // Without an offset, the earlier list is dropped and the page starts a new one.
    const earlierRequests = offsetUserId ? selectChat(current, chatId)?.joinRequests : undefined;
    return updateChatEntry(addUsers(current, users), chatId, { joinRequests: addPage(earlierRequests, importers) });
  });
  if (!answer) payload.onRefused?.();
});

addActionHandler('hideChatJoinRequest', async (global, _actions, { chatId, userId, isApproved, onRefused }) => {
  const peer = selectChat(global, chatId);
  const user = selectUser(global, userId);
  // An unknown chat or user ends up like a refusal by the server, so `onRefused` is called for it
  // too.
  const isDone = peer && user && (await callApi('hideChatJoinRequest', { peer, user, isApproved }));
  if (!isDone) {
    onRefused?.();
    return;
  }
  const newGlobal = getGlobal();
  const joinRequests = selectChat(newGlobal, chatId)?.joinRequests?.filter((request) => request.userId !== userId);
  // If the list hasn't been loaded, it stays undefined rather than becoming an empty list, which
  // would look like a loaded one.
  if (joinRequests) setGlobal(updateChatEntry(newGlobal, chatId, { joinRequests }));
});

addActionHandler('hideAllChatJoinRequests', async (global, _actions, { chatId, isApproved, link }) => {
  const peer = selectChat(global, chatId);
  if (!peer) return;
  if (!(await callApi('hideAllChatJoinRequests', { peer, isApproved, link }))) return;
  const newGlobal = getGlobal();
  // The chat may have left the state while the request ran.
  if (!selectChat(newGlobal, chatId)) return;
  const withoutRequests = updateChatEntry(newGlobal, chatId, { joinRequests: [] });
  // The count and the recent requesters lie in the full info, apart from the list, so both places
  // are changed in one step.
  setGlobal(updateChatFullInfoEntry(withoutRequests, chatId, { recentRequesterIds: [], requestsPending: 0 }));
});

/** Returns the same list if the page has no new people, so that no further page is requested. */
export function addPage(people: AppInviteImporter[] = [], page: AppInviteImporter[]) {
  // Pages may overlap: with '2' listed and a page of '2' and '3', only '3' is appended. People are
  // compared by id, so a repeated person keeps the earlier entry.
  const userIds = new Set(people.map(({ userId }) => userId));
  const others = page.filter(({ userId }) => !userIds.has(userId));
  return others.length ? [...people, ...others] : people;
}
