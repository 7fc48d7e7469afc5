/*
 * Creates groups and channels, and tracks the progress in the `chatCreation` field of the tab.
 * Both create actions go through `createChat` and differ only in the request they hand to it. It
 * marks the tab as in progress, waits for the server, stores the new chat and then opens it,
 * offers invite links and uploads the photo. Because the user can go on using the tab during the
 * request, the state is read again after the wait.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { updateChatEntry, writeTabState } from '../../global/reducers';
import { selectTabRecord, selectUser } from '../../global/selectors';
import type { TabState } from '../../global/types';
import { dropFalsy } from '../../shared/collections';
import { ChatCreationProgress } from '../../shared/enums';
import type { AppChat, AppUser } from '../../shared/types';
import { beginLookup } from './opening/pendingOpenings';
import { offerInviteLink, showRefusal } from './showRefusal';

type NewChat = { title: string; memberIds: string[]; photo?: File; tabId?: number };

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    createChannel: NewChat & { about?: string };
    createGroupChat: NewChat;
    resetChatCreation: { tabId?: number } | undefined;
    /** Closes the list of people who could not be added to the chat, without sending them an invite link. */
    closeInviteViaLinkModal: { tabId?: number } | undefined;
  }
}

// `about` is split off because `createChat` has no use for it; only the request needs it.
addActionHandler('createChannel', (_global, _actions, { about, ...newChat }) =>
  createChat(newChat, async (users) => {
    const answer = await callApi('createChannel', { title: newChat.title, about, users });
    // The channel is renamed to `chat` to fit `CreatedChat`. An empty answer is passed on as it is
    // and ends as an error in `createChat`.
    return answer && { chat: answer.channel, restrictedUserIds: answer.restrictedUserIds };
  }),
);

addActionHandler('createGroupChat', (_global, _actions, newChat) =>
  createChat(newChat, (users) => callApi('createGroupChat', { title: newChat.title, users })),
);

type CreatedChat = { chat: AppChat; restrictedUserIds?: string[] };

async function createChat(
  { memberIds, photo, tabId = readCurrentTabId() }: NewChat,
  request: (users: AppUser[]) => Promise<CreatedChat | undefined>,
) {
  const actions = getActions();
  // Ids of users that aren't in the state are dropped, so the request may hold fewer users than
  // `memberIds`.
  const users = dropFalsy(memberIds.map((id) => selectUser(getGlobal(), id)));
  // Has to be taken before the request, since it is asked afterwards whether the new chat should
  // still be opened.
  const isWanted = beginLookup(tabId);
  // A new object for each call, which also serves as its token: `finish` compares by identity, so
  // an equal object from another creation doesn't match.
  const begun = { progress: ChatCreationProgress.InProgress };
  setGlobal(writeTabState(getGlobal(), { chatCreation: begun }, tabId));

  // The user may have closed the form and started to create another chat.
  const finish = (chatCreation: TabState['chatCreation']) => {
    const global = getGlobal();
    if (selectTabRecord(global, tabId)?.chatCreation === begun)
      setGlobal(writeTabState(global, { chatCreation }, tabId));
  };

  let created: CreatedChat | undefined;
  try {
    created = await request(users);
  } catch (error) {
    const { message } = error as Error;
    const isTooSmall = message === 'USERS_TOO_FEW';
    finish({ progress: ChatCreationProgress.Error, error: isTooSmall ? 'CreateGroupError' : undefined });
    // The form shows this error next to the members.
    if (!isTooSmall) showRefusal(message, tabId);
    return;
  }
  // An empty answer comes without a message, so the form gets the error state with no text.
  if (!created) {
    finish({ progress: ChatCreationProgress.Error });
    return;
  }

  const { chat, restrictedUserIds } = created;
  // The chat is stored even if the form was closed meanwhile, because it now exists on the server.
  // It also has to be there before `openChat` is called.
  setGlobal(updateChatEntry(getGlobal(), chat.id, chat));
  finish({ progress: ChatCreationProgress.Complete });
  if (isWanted()) actions.openChat({ id: chat.id, shouldReplaceHistory: true, tabId });
  if (restrictedUserIds?.length) offerInviteLink(chat.id, restrictedUserIds, tabId);
  // The photo needs the id and access hash of the created chat, so it comes last, when the form
  // already shows completion.
  if (photo) await callApi('editChatPhoto', { chatId: chat.id, accessHash: chat.accessHash, photo });
}

// Also detaches a creation that is still running: its `finish` no longer finds its own object and
// writes nothing.
addActionHandler('resetChatCreation', (global, _actions, payload) =>
  writeTabState(global, { chatCreation: undefined }, payload?.tabId),
);

addActionHandler('closeInviteViaLinkModal', (global, _actions, payload) =>
  writeTabState(global, { inviteViaLinkModal: undefined }, payload?.tabId),
);
