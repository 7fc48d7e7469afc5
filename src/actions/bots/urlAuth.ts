import { callApi } from '../../app/callApi';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectChat, selectTabRecord } from '../../global/selectors';
import type { TabState } from '../../global/types';
import { ensureProtocol } from '../../text/links/urls';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens the site to which a bot's button signs in. The server may want to have the user asked first. */
    requestBotUrlAuth: { chatId: string; messageId: number; buttonId: number; url: string; tabId?: number };
    acceptBotUrlAuth: { isWriteAllowed?: boolean; tabId?: number };
    /** The same for a link to a site that takes such logins. */
    requestLinkUrlAuth: { url: string; tabId?: number };
    acceptLinkUrlAuth: { isWriteAllowed?: boolean; tabId?: number };
    closeUrlAuthModal: { tabId?: number } | undefined;
  }
}

type Login = Omit<NonNullable<TabState['urlAuth']>, 'request'>;
type Result = Awaited<ReturnType<typeof callApi<'requestLinkUrlAuth'>>>;

addActionHandler('requestBotUrlAuth', async (global, _actions, { chatId, messageId, buttonId, url, tabId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  const result = await callApi('requestBotUrlAuth', { chat, messageId, buttonId });
  followResult(result, { url, button: { chatId, messageId, buttonId } }, tabId);
});

addActionHandler('requestLinkUrlAuth', async (_global, _actions, { url, tabId }) => {
  followResult(await callApi('requestLinkUrlAuth', { url }), { url }, tabId);
});

// The question closes as soon as it is answered, so what it was about is read before the wait.
addActionHandler('acceptBotUrlAuth', async (global, _actions, { isWriteAllowed, tabId }) => {
  const { url, button } = selectTabRecord(global, tabId)?.urlAuth ?? {};
  const chat = button && selectChat(global, button.chatId);
  if (!url || !chat) return;
  const { messageId, buttonId } = button;
  openSite(await callApi('acceptBotUrlAuth', { chat, messageId, buttonId, isWriteAllowed }), url, tabId);
});

addActionHandler('acceptLinkUrlAuth', async (global, _actions, { isWriteAllowed, tabId }) => {
  const url = selectTabRecord(global, tabId)?.urlAuth?.url;
  if (url) openSite(await callApi('acceptLinkUrlAuth', { url, isWriteAllowed }), url, tabId);
});

addActionHandler('closeUrlAuthModal', (global, _actions, payload) =>
  writeTabState(global, { urlAuth: undefined }, payload?.tabId),
);

function followResult(result: Result, login: Login, tabId?: number) {
  if (result?.type !== 'request') {
    openSite(result, login.url, tabId);
    return;
  }
  const { domain, bot, shouldRequestWriteAccess } = result;
  const urlAuth = { ...login, request: { domain, botId: bot.id, shouldRequestWriteAccess } };
  setGlobal(writeTabState(getGlobal(), { urlAuth }, tabId));
}

/** A login that has failed opens nothing. */
function openSite(result: Result, wantedUrl: string, tabId?: number) {
  if (!result || result.type === 'request') return;

  const url = ensureProtocol(result.type === 'accepted' ? result.url : wantedUrl);
  if (!/^https?:/i.test(url)) return;
  // Browsers open windows only for a few seconds after a press, and the server may have taken longer.
  if (navigator.userActivation?.isActive ?? true) window.open(url, '_blank', 'noopener');
  else getActions().toggleSafeLinkModal({ url, tabId });
}
