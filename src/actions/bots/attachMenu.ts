import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import { runActionCall } from '../../global/actionCalls';
import { addUsers, writeTabState } from '../../global/reducers';
import { selectBot, selectCurrentChat, selectTabRecord, selectUser } from '../../global/selectors';
import { indexByKey } from '../../shared/collections';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import type { AppAttachBot, AppAttachMenuPeerType, AppUser } from '../../shared/types';
import { resolveChatByUsername } from '../chats/opening/lookups';
import { beginWaiting } from '../ui/beginWaiting';

type Launch = {
  /** Without `bot`, the page belongs to the bot of this chat, and is opened by the button next to the message input. */
  bot?: AppAttachBot;
  startParam?: string;
  /** The user has just agreed to add the bot to the menu. */
  isFromConfirm?: boolean;
  isFromSideMenu?: boolean;
  /** The chat in which the page is opened. */
  chatId?: string;
  threadId?: number;
  url?: string;
  tabId?: number;
};

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Adds the bot to the menus, or removes it. */
    toggleAttachBot: { botId: string; isEnabled: boolean; isWriteAllowed?: boolean; tabId?: number };
    callAttachBot: Launch;
    confirmAttachBotInstall: { isWriteAllowed?: boolean; tabId?: number };
    cancelAttachBotInstall: { tabId?: number } | undefined;
    /** Asks in which chat the bot should be opened. It supports the types of chats in `filter`. */
    requestAttachBotInChat: {
      bot: AppAttachBot;
      filter: AppAttachMenuPeerType[];
      startParam?: string;
      tabId?: number;
    };
    cancelAttachBotInChat: { tabId?: number } | undefined;
    /** For links. Opens the bot in a chat that the user chooses, or on its own. */
    processAttachBotParameters: {
      username: string;
      filter?: AppAttachMenuPeerType[];
      startParam?: string;
      tabId?: number;
    };
    /** For links that contain both the bot and the chat. */
    openAttachBotInChat: { chatId: string; botUsername: string; startParam?: string; tabId?: number };
  }
}

addActionHandler('toggleAttachBot', async (global, _actions, { botId, isEnabled, isWriteAllowed }) => {
  const bot = selectUser(global, botId);
  if (bot) await toggleInMenus(bot, isEnabled, isWriteAllowed);
});

addActionHandler('callAttachBot', (global, actions, launch) => {
  const { bot, startParam, isFromConfirm, isFromSideMenu, chatId, threadId = CHAT_MAIN_THREAD_ID, url, tabId } = launch;
  const isInstallNeeded = bot && (!global.attachMenu.bots[bot.id] || bot.isInactive || bot.isDisclaimerNeeded);
  if (isInstallNeeded && !isFromConfirm) {
    const onConfirm = { action: 'callAttachBot' as const, payload: { ...launch, isFromConfirm: true } };
    return writeTabState(global, { requestedAttachBotInstall: { bot, onConfirm } }, tabId);
  }

  if (isFromSideMenu) {
    if (bot) actions.requestSimpleWebView({ botId: bot.id, isFromSideMenu, startParam, tabId });
  } else if (chatId) {
    actions.openThread({ chatId, threadId, tabId });
    const botId = bot?.id ?? chatId;
    actions.requestWebView({ url, peerId: chatId, threadId, botId, isFromBotMenu: !bot, startParam, tabId });
  }
  return undefined;
});

addActionHandler('confirmAttachBotInstall', async (global, actions, { isWriteAllowed, tabId }) => {
  const request = selectTabRecord(global, tabId)?.requestedAttachBotInstall;
  if (!request) return;

  setGlobal(writeTabState(global, { requestedAttachBotInstall: undefined }, tabId));
  const bot = selectUser(global, request.bot.id);
  if (!bot) return;

  actions.markBotTrusted({ botId: bot.id, isWriteAllowed, tabId });
  const isWanted = beginWaiting(tabId);
  await toggleInMenus(bot, true, isWriteAllowed);
  if (request.onConfirm && (await isWanted())) runActionCall(actions, request.onConfirm);
});

addActionHandler('cancelAttachBotInstall', (global, _actions, payload) =>
  writeTabState(global, { requestedAttachBotInstall: undefined }, payload?.tabId),
);

addActionHandler('requestAttachBotInChat', (global, actions, { bot, filter, startParam, tabId }) => {
  const supported = filter.filter((type) => type !== 'self' && bot.attachMenuPeerTypes?.includes(type));
  if (supported.length) {
    return writeTabState(global, { requestedAttachBotInChat: { bot, filter: supported, startParam } }, tabId);
  }
  actions.callAttachBot({ chatId: selectCurrentChat(global, tabId)?.id ?? bot.id, bot, startParam, tabId });
  return undefined;
});

addActionHandler('cancelAttachBotInChat', (global, _actions, payload) =>
  writeTabState(global, { requestedAttachBotInChat: undefined }, payload?.tabId),
);

addActionHandler('processAttachBotParameters', async (_global, actions, { username, filter, startParam, tabId }) => {
  const bot = await resolveAttachBot(username, tabId);
  if (!bot) return;
  if (!filter) {
    actions.callAttachBot({ isFromSideMenu: true, bot, startParam, tabId });
    return;
  }

  const payload = { bot, filter, startParam, tabId };
  const global = getGlobal();
  if (global.attachMenu.bots[bot.id]) {
    actions.requestAttachBotInChat(payload);
  } else {
    const onConfirm = { action: 'requestAttachBotInChat' as const, payload };
    setGlobal(writeTabState(global, { requestedAttachBotInstall: { bot, onConfirm } }, tabId));
  }
});

addActionHandler('openAttachBotInChat', async (_global, actions, { chatId, botUsername, startParam, tabId }) => {
  const bot = await resolveAttachBot(botUsername, tabId);
  if (bot) actions.callAttachBot({ bot, chatId, startParam, tabId });
});

/** The server only reports the change to the user's other devices, so the list is loaded again. */
async function toggleInMenus(bot: AppUser, isEnabled: boolean, isWriteAllowed?: boolean) {
  const isDone = await callApi('toggleAttachBot', { bot, isWriteAllowed, isEnabled });
  if (isDone) getActions().loadAttachBots({ hash: getGlobal().attachMenu.hash });
}

/**
 * Returns nothing if the bot can't be added to the menu, of which the user is told, or if they no longer want to open it.
 */
async function resolveAttachBot(username: string, tabId?: number) {
  const isWanted = beginWaiting(tabId);
  const chat = await resolveChatByUsername(username);
  const bot = chat && selectBot(getGlobal(), chat.id);
  if (!bot) return undefined;

  const answer = await callApi('loadAttachBot', { bot });
  if (!answer) {
    getActions().showNotification({ message: translate('WebApp.AddToAttachmentUnavailableError'), tabId });
    return undefined;
  }
  setGlobal(addUsers(getGlobal(), indexByKey(answer.users, 'id')));
  return (await isWanted()) ? answer.bot : undefined;
}
