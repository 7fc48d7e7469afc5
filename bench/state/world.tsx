/*
 * Computes a global state directly from a number of chats, so that a benchmark can start from a
 * large account at once. `makeWorld` lists the chats first, derives the users, last messages and
 * the open chat's history from them, and lays these parts over the default state. Ids, dates and
 * unread counters follow from a chat's index, not from chance. `makeMessage` is exported, so
 * callers can add messages of the same shape.
 */
import { DEFAULT_GLOBAL_STATE } from '../../src/global/initialState';
import type { ChatMessages, GlobalState } from '../../src/global/types';
import { CHAT_MAIN_THREAD_ID } from '../../src/shared/constants';
import type { AppChat, AppChatFolder, AppMessage } from '../../src/shared/types';
import { makeChat, makeTab, makeUser } from '../../test/makers';

const FOLDERS_COUNT = 10;
const OPEN_CHAT_MESSAGES_COUNT = 1000;
const VIEWPORT_SIZE = 60;

/** The open chat, which also has the latest message. */
export const OPEN_CHAT_ID = '-1000000000000';

/** An account with ten folders that contain nearly all chats, so that each message affects all folders. */
export function makeWorld(chatsCount: number): GlobalState {
  const chats = Array.from({ length: chatsCount }, (_, index) => makeListedChat(index));
  // Users exist only for the private chats, and share their ids.
  const people = chats.filter(({ type }) => type === 'chatTypePrivate');
  const users = people.map(({ id }) => makeUser({ id, isContact: true }));
  // These entries hold just the last message of each chat. The one for the open chat is replaced
  // below by its full history, because the later key wins.
  const messages = chats.map(({ id, lastMessage }): [string, ChatMessages] => [id, holdMessages([lastMessage!])]);
  const openMessages = Array.from({ length: OPEN_CHAT_MESSAGES_COUNT }, (_, id) => makeMessage(OPEN_CHAT_ID, id + 1));
  // The last 60 of the ids 1 to 1000, so 941 to 1000.
  const viewportIds = openMessages.slice(-VIEWPORT_SIZE).map(({ id }) => id);
  const tab = makeTab({
    messageLists: [{ chatId: OPEN_CHAT_ID, threadId: CHAT_MAIN_THREAD_ID, type: 'thread' }],
    tabThreads: { [OPEN_CHAT_ID]: { [CHAT_MAIN_THREAD_ID]: { viewportIds } } },
  });

  // `currentUserId` needs a first user, so one chat isn't enough: index 0 is the open chat, and
  // the first private one has index 1.
  return {
    ...DEFAULT_GLOBAL_STATE,
    currentUserId: users[0].id,
    contactList: { userIds: users.map(({ id }) => id) },
    users: { ...DEFAULT_GLOBAL_STATE.users, byId: Object.fromEntries(users.map((user) => [user.id, user])) },
    chats: {
      ...DEFAULT_GLOBAL_STATE.chats,
      listIds: { active: chats.map(({ id }) => id), archived: [] },
      isFullyLoaded: { active: true, archived: true },
      byId: Object.fromEntries(chats.map((chat) => [chat.id, chat])),
    },
    chatFolders: {
      ...DEFAULT_GLOBAL_STATE.chatFolders,
      byId: Object.fromEntries(Array.from({ length: FOLDERS_COUNT }, (_, index) => [index + 2, makeFolder(index + 2)])),
    },
    messages: {
      ...DEFAULT_GLOBAL_STATE.messages,
      byChatId: { ...Object.fromEntries(messages), [OPEN_CHAT_ID]: holdMessages(openMessages, viewportIds) },
    },
    byTabId: { [tab.id]: tab },
  };
}

export function makeMessage(chatId: string, id: number): AppMessage {
  const text = `Message ${id}: shall we meet at the station or at the café?`;
  return { id, chatId, isOutgoing: false, date: 1_700_000_000 + id, content: { text: { text } } };
}

/**
 * Without `lastViewportIds`, the viewport covers the whole list, as in the chats with a single
 * message.
 */
function holdMessages(messages: AppMessage[], lastViewportIds?: number[]): ChatMessages {
  const listedIds = messages.map(({ id }) => id);
  return {
    byId: Object.fromEntries(messages.map((message) => [message.id, message])),
    threadsById: { [CHAT_MAIN_THREAD_ID]: { listedIds, lastViewportIds: lastViewportIds ?? listedIds } },
  };
}

/**
 * Index 0 is the open chat, 1 gets the id 5000000001, and 2 gets -1000000000002. Twenty neighbours
 * share a last message id: index 45 gets 1000 - 2 = 998. The ids stay above zero below index
 * 20,000.
 */
function makeListedChat(index: number): AppChat {
  const isPrivate = index % 2 === 1;
  const id = isPrivate ? String(5_000_000_000 + index) : String(Number(OPEN_CHAT_ID) - index);
  return makeChat({
    id,
    title: `Chat ${index}`,
    unreadCount: index % 3,
    lastReadInboxMessageId: OPEN_CHAT_MESSAGES_COUNT - 5,
    lastMessage: makeMessage(id, OPEN_CHAT_MESSAGES_COUNT - Math.floor(index / 20)),
  });
}

/**
 * The folders differ only in id and title, so each has to consider the same chats.
 */
function makeFolder(id: number): AppChatFolder {
  const pinnedChatIds = [OPEN_CHAT_ID];
  const kinds = { contacts: true, nonContacts: true, groups: true, channels: true };
  return { id, title: `Folder ${id}`, ...kinds, pinnedChatIds, includedChatIds: [], excludedChatIds: [] };
}
