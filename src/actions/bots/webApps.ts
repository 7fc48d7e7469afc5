import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { extractCurrentThemeParams } from '../../app/theme/themeParams';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { writeTabState } from '../../global/reducers';
import {
  selectChat,
  selectCurrentChat,
  selectDraft,
  selectIsTrustedBot,
  selectSendAsPeer,
  selectTabRecord,
  selectThreadReplyInfo,
  selectUser,
} from '../../global/selectors';
import type { OpenWebApp } from '../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import type { AppInputReplyInfo, AppUser } from '../../shared/types';
import { beginWaiting } from '../ui/beginWaiting';
import { askForTrust } from './trust';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens a page of the bot that isn't connected to a chat. */
    requestSimpleWebView: {
      botId: string;
      url?: string;
      /** The text of the button that has opened the page. Without it, the page can't send data to the bot. */
      buttonText?: string;
      isFromSideMenu?: boolean;
      isFromSwitchWebView?: boolean;
      startParam?: string;
      tabId?: number;
    };
    /** Opens a page of the bot that can send messages to the chat. */
    requestWebView: {
      botId: string;
      peerId: string;
      threadId?: number;
      url?: string;
      buttonText?: string;
      isSilent?: boolean;
      isFromBotMenu?: boolean;
      startParam?: string;
      tabId?: number;
    };
    /** Opens a web app that has a short name of its own. */
    requestAppWebView: {
      botId: string;
      appName: string;
      startApp?: string;
      isWriteAllowed?: boolean;
      tabId?: number;
    };
    /** Tells the server that the page is still open. */
    prolongWebView: {
      botId: string;
      peerId: string;
      queryId: string;
      isSilent?: boolean;
      replyInfo?: AppInputReplyInfo;
      tabId?: number;
    };
    sendWebViewData: { bot: AppUser; data: string; buttonText: string };
    closeWebApp: { tabId?: number } | undefined;
    /**
     * Stores the slug of the invoice that the page has asked to
     * open. It is removed after the page has received the result.
     */
    setWebAppPaymentSlug: { slug?: string; tabId?: number };
  }
}

/**
 * Only the page that was requested last is opened. An earlier one could
 * otherwise arrive later and replace a form that the user is filling in.
 */
let latestOpeningId = 0;

function beginOpening(tabId?: number) {
  const openingId = ++latestOpeningId;
  const isWanted = beginWaiting(tabId, () => openingId === latestOpeningId);

  async function open(webApp: Omit<OpenWebApp, 'openingId'>) {
    if (await isWanted()) setGlobal(writeTabState(getGlobal(), { webApp: { ...webApp, openingId } }, tabId));
  }
  return { isWanted, open };
}

addActionHandler('requestSimpleWebView', async (global, _actions, payload) => {
  const { botId, buttonText = '', tabId, ...options } = payload;
  const bot = selectUser(global, botId);
  if (!bot) return;
  if (!selectIsTrustedBot(global, botId)) {
    askForTrust({ botId, type: 'webApp', onConfirm: { action: 'requestSimpleWebView', payload } }, tabId);
    return;
  }

  const opening = beginOpening(tabId);
  const url = await callApi('requestSimpleWebView', { ...options, bot, theme: extractCurrentThemeParams() });
  if (url) await opening.open({ url, botId, buttonText });
});

addActionHandler('requestWebView', async (global, _actions, payload) => {
  const { botId, peerId, threadId = CHAT_MAIN_THREAD_ID, buttonText = '', tabId, ...options } = payload;
  const bot = selectUser(global, botId);
  const peer = selectChat(global, peerId);
  if (!bot || !peer) return;
  if (!selectIsTrustedBot(global, botId)) {
    askForTrust({ botId, type: 'webApp', onConfirm: { action: 'requestWebView', payload } }, tabId);
    return;
  }

  const opening = beginOpening(tabId);
  const replyInfo = selectThreadReplyInfo(global, peerId, threadId, selectDraft(global, peerId, threadId)?.replyInfo);
  const answer = await callApi('requestWebView', {
    ...options,
    bot,
    peer,
    replyInfo,
    sendAs: selectSendAsPeer(global, peerId),
    theme: extractCurrentThemeParams(),
  });
  if (answer) await opening.open({ ...answer, botId, buttonText, peerId, threadId, replyInfo });
});

addActionHandler('requestAppWebView', async (global, actions, payload) => {
  const { botId, appName, startApp, isWriteAllowed, tabId } = payload;
  const bot = selectUser(global, botId);
  if (!bot) return;

  const opening = beginOpening(tabId);
  const peer = selectCurrentChat(global, tabId) ?? bot;
  const app = await callApi('fetchBotApp', { bot, appName });
  if (!(await opening.isWanted())) return;
  if (!app) {
    actions.showNotification({ message: translate('lng_username_app_not_found'), tabId });
    return;
  }

  const { isInactive, shouldRequestWriteAccess } = app;
  if (isInactive && !selectIsTrustedBot(getGlobal(), botId)) {
    const onConfirm = { action: 'requestAppWebView' as const, payload };
    askForTrust({ botId, type: 'botApp', shouldRequestWriteAccess, onConfirm }, tabId);
    return;
  }

  const theme = extractCurrentThemeParams();
  const url = await callApi('requestAppWebView', { peer, app, startParam: startApp, isWriteAllowed, theme });
  if (url) await opening.open({ url, botId, buttonText: '' });
});

addActionHandler('prolongWebView', async (global, actions, { botId, peerId, tabId, ...session }) => {
  const bot = selectUser(global, botId);
  const peer = selectChat(global, peerId);
  if (!bot || !peer) return;

  const isProlonged = await callApi('prolongWebView', {
    ...session,
    bot,
    peer,
    sendAs: selectSendAsPeer(global, peerId),
  });
  // Another page may have been opened in the meantime.
  const isStillOpen = selectTabRecord(getGlobal(), tabId)?.webApp?.queryId === session.queryId;
  if (!isProlonged && isStillOpen) actions.closeWebApp({ tabId });
});

addActionHandler('sendWebViewData', (_global, _actions, { bot, data, buttonText }) => {
  void callApi('sendWebViewData', { bot, data, buttonText });
});

addActionHandler('closeWebApp', (global, _actions, payload) =>
  writeTabState(global, { webApp: undefined }, payload?.tabId),
);

addActionHandler('setWebAppPaymentSlug', (global, _actions, { slug, tabId }) => {
  const webApp = selectTabRecord(global, tabId)?.webApp;
  return webApp && writeTabState(global, { webApp: { ...webApp, slug } }, tabId);
});
