/*
 * Finds chats by username, phone number, invite link or their relation to another chat, and passes
 * them on to the actions that show them. Records that are already stored save a request where they
 * suffice, and found ones are stored before they are opened. Some lookups show a placeholder chat
 * in the meantime and go back if nothing is found, while hidden ones keep the current list until
 * the answer is there. As the user may go elsewhere during a request, `isWanted` is asked before
 * the result takes over the tab.
 */
import { callApi } from '../../../app/callApi';
import { translate } from '../../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import type { AppActions } from '../../../global/actionPayloads';
import { readCurrentTabId } from '../../../global/currentTabId';
import { updateChatEntry, updateUserEntry, writeTabState } from '../../../global/reducers';
import {
  selectChat,
  selectChatByUsername,
  selectCurrentChat,
  selectSupportChat,
  selectUserByPhoneNumber,
} from '../../../global/selectors';
import { CHAT_MAIN_THREAD_ID, PLACEHOLDER_CHAT_ID } from '../../../shared/constants';
import type { AppChat, AppUser } from '../../../shared/types';
import { beginWaiting } from '../../ui/beginWaiting';
import { fetchTopic } from '../topics/loading';
import { beginHiddenLookup, beginLookup } from './pendingOpenings';

/**
 * With a phone number, `startAttach` has no effect unless `attach` is set.
 */
type AttachBotOpening = {
  /** The username of a bot. Its web app opens in the chat. */
  attach?: string;
  /**
   * The parameter for the bot's web app. Without `attach`, the app
   * belongs to the username itself, and opens in the current chat.
   */
  startAttach?: string;
};

/** Opening chats that have to be looked up first. */
declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens the discussion group of a channel, or the channel of a discussion group. */
    openLinkedChat: { id: string; tabId?: number };
    openSupportChat: { tabId?: number } | undefined;
    /** If the user is no member yet, they are asked first. */
    openChatByInvite: { hash: string; tabId?: number };
    openChatByPhoneNumber: AttachBotOpening & { phoneNumber: string; tabId?: number };
    openChatByUsername: AttachBotOpening & {
      username: string;
      messageId?: number;
      threadId?: number;
      /** The id of a comment on the message. */
      commentId?: number;
      /** The parameter for starting the bot with this username. */
      startParam?: string;
      /** The short name of the bot's web app, which opens in place of the chat. */
      appName?: string;
      startApp?: string;
      tabId?: number;
    };
    /** Opens a message by its link. Links to topics are the same as those to their first message. */
    openLinkedMessage: { chatId: string; threadId?: number; messageId: number; tabId?: number };
    resetOpenChatWithDraft: { tabId?: number } | undefined;
  }
}

addActionHandler('openLinkedChat', async (global, actions, { id, tabId = readCurrentTabId() }) => {
  const chat = selectChat(global, id);
  if (!chat) return;

  const isWanted = beginHiddenLookup(tabId);
  const linkedChatId = (await callApi('fetchFullChat', chat))?.fullInfo.linkedChatId;
  // Without a linked chat, the current one simply stays open.
  if (linkedChatId && (await isWanted())) actions.openChat({ id: linkedChatId, tabId });
});

addActionHandler('openSupportChat', async (global, actions, payload) => {
  const { tabId = readCurrentTabId() } = payload ?? {};
  const supportChat = selectSupportChat(global);
  if (supportChat) {
    actions.openChat({ id: supportChat.id, shouldReplaceHistory: true, tabId });
    return;
  }

  const isWanted = beginLookup(tabId);
  actions.openChat({ id: PLACEHOLDER_CHAT_ID, shouldReplaceHistory: true, tabId });
  // The found chat is stored even if the user has left the placeholder by now.
  const chat = takeFoundChat(await callApi('fetchChat', { type: 'support' }));
  // This has to come before both branches. Leaving the placeholder closes the list on top, which
  // would now be one that the user has chosen.
  if (!isWanted()) return;
  if (chat) actions.openChat({ id: chat.id, shouldReplaceHistory: true, tabId });
  else leavePlaceholder(actions, translate('User does not exist'), tabId);
});

addActionHandler('openChatByInvite', async (_global, actions, { hash, tabId = readCurrentTabId() }) => {
  const isWanted = beginHiddenLookup(tabId);
  const answer = await callApi('openChatByInvite', hash);
  if (!answer || !(await isWanted())) return;
  // The answer holds either a preview to confirm or the id of a chat that can be opened at once.
  if (answer.invite) actions.showDialog({ data: answer.invite, tabId });
  else actions.openChat({ id: answer.chatId, tabId });
});

addActionHandler('openChatByPhoneNumber', async (global, actions, payload) => {
  const { phoneNumber, attach, startAttach, tabId = readCurrentTabId() } = payload;
  const isWanted = beginLookup(tabId);
  actions.openChat({ id: PLACEHOLDER_CHAT_ID, tabId });

  const user = selectUserByPhoneNumber(global, phoneNumber);
  // A private chat has the same id as its user. A reduced user record isn't enough, so the server
  // is asked in that case.
  const stored = user && !user.isMin ? selectChat(global, user.id) : undefined;
  const chat = stored ?? takeFoundChat(await callApi('getChatByPhoneNumber', phoneNumber));
  if (!isWanted()) return;
  if (chat) {
    actions.openChat({ id: chat.id, tabId });
    if (attach) {
      actions.openAttachBotInChat({ chatId: chat.id, botUsername: attach, startParam: startAttach, tabId });
    }
  } else {
    // The replacement is a function because `$` has a special meaning in a replacement string.
    const message = translate('lng_username_by_phone_not_found').replace('{phone}', () => phoneNumber);
    leavePlaceholder(actions, message, tabId);
  }
});

// The special cases come first and return early: a comment in a known channel, a web app by name,
// an attached app without a bot of its own, and a message in the open chat. Whatever remains needs
// the lookup at the end.
addActionHandler('openChatByUsername', async (global, actions, payload) => {
  const { username, messageId, commentId, startParam, appName, startApp, startAttach, attach } = payload;
  const { threadId, tabId = readCurrentTabId() } = payload;
  const openComments = (originChannelId: string, originMessageId: number) =>
    actions.openThread({ isComments: true, originChannelId, originMessageId, focusMessageId: commentId, tabId });

  const stored = selectChatByUsername(global, username);
  // A reduced record will do here, since only its id is used.
  if (commentId && messageId && stored) {
    openComments(stored.id, messageId);
    return;
  }

  if (appName) {
    // The web app doesn't need the bot's chat, so no placeholder is opened and the current list
    // stays.
    const isWanted = beginWaiting(tabId);
    const bot = await resolveChatByUsername(username);
    if (!bot) actions.showNotification({ message: translate('User does not exist'), tabId });
    else if (await isWanted()) actions.requestAppWebView({ botId: bot.id, appName, startApp, tabId });
    return;
  }

  const current = selectCurrentChat(global, tabId);
  if (startAttach !== undefined && !attach) {
    // The app opens in the current chat. The chat of the username is only looked up if no chat is
    // open.
    const chatId = current?.id ?? (await resolveChatByUsername(username))?.id;
    if (chatId) actions.openAttachBotInChat({ chatId, botUsername: username, startParam: startAttach, tabId });
    return;
  }

  const isOpen = current?.usernames?.some((entry) => entry.username === username);
  // A comment or a start parameter needs the steps further down, even if the chat is open already.
  if (isOpen && messageId && !commentId && startParam === undefined) {
    actions.openLinkedMessage({ chatId: current!.id, threadId, messageId, tabId });
    return;
  }

  const isWanted = beginLookup(tabId);
  // If the chat is already open, it stays visible during the lookup, and there is no placeholder
  // to leave later.
  if (!isOpen) actions.openChat({ id: PLACEHOLDER_CHAT_ID, tabId });
  const chat = await resolveChatByUsername(username);
  if (!isWanted()) return;

  if (!chat) {
    if (!isOpen) leavePlaceholder(actions, translate('User does not exist'), tabId);
  } else if (commentId && messageId) {
    openComments(chat.id, messageId);
  } else if (messageId) {
    actions.openLinkedMessage({ chatId: chat.id, threadId, messageId, tabId });
  } else if (!isOpen || threadId) {
    // An open chat without a given thread is left as it is.
    actions.openThread({ chatId: chat.id, threadId: threadId ?? CHAT_MAIN_THREAD_ID, tabId });
  }
  // Compared with undefined, so that an empty parameter starts the bot too.
  if (chat && startParam !== undefined) actions.startBot({ botId: chat.id, param: startParam });
  if (chat && attach) {
    actions.openAttachBotInChat({ chatId: chat.id, botUsername: attach, startParam: startAttach, tabId });
  }
});

addActionHandler('openLinkedMessage', async (global, actions, payload) => {
  const { chatId, threadId, messageId, tabId = readCurrentTabId() } = payload;
  const chat = selectChat(global, chatId);
  // A topic has the id of its first message. For message 40 without a thread, topic 40 opens if
  // there is one, and otherwise message 40 is focused like in other chats.
  if (chat?.isForum && !threadId) {
    const isWanted = beginHiddenLookup(tabId);
    const topic = chat.topics?.[messageId] ?? (await fetchTopic(chat, messageId));
    if (!(await isWanted())) return;
    if (topic) {
      actions.openThread({ chatId, threadId: messageId, tabId });
      return;
    }
  }
  actions.focusMessage({ chatId, threadId, messageId, tabId });
});

/** Loads the whole record, since a reduced one isn't enough for opening the chat. */
export async function resolveChatByUsername(username: string) {
  const stored = selectChatByUsername(getGlobal(), username);
  // Callers get undefined if the server finds nothing, and a chat from the server is in the state
  // before they get it.
  return stored && !stored.isMin ? stored : takeFoundChat(await callApi('getChatByUsername', username));
}

function takeFoundChat(answer: { chat: AppChat; user?: AppUser } | undefined) {
  if (!answer) return undefined;
  const { chat, user } = answer;
  // Reads the state after the request, and writes the chat and its user in one step, so that
  // neither is seen without the other.
  const withChat = updateChatEntry(getGlobal(), chat.id, chat);
  setGlobal(user ? updateUserEntry(withChat, user.id, user) : withChat);
  return chat;
}

/**
 * Callers must be sure that the placeholder is still the current list, because the tab goes back
 * by one list, whichever that is.
 */
function leavePlaceholder(actions: AppActions, message: string, tabId: number) {
  actions.openPreviousChat({ tabId });
  actions.showNotification({ message, tabId });
}

// Discards the draft that `openChatWithDraft` has put into the tab.
addActionHandler('resetOpenChatWithDraft', (global, _actions, payload) =>
  writeTabState(global, { requestedDraft: undefined }, payload?.tabId),
);
