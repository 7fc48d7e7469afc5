import { callApi } from '../../app/callApi';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectChat, selectTabRecord } from '../../global/selectors';
import type { TabState } from '../../global/types';
import { ensureProtocol } from '../../text/links/urls';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens a website on which the button of a bot signs the user in. The server may require a confirmation first. */
    requestBotUrlAuth: { chatId: string; messageId: number; buttonId: number; url: string; tabId?: number };
    acceptBotUrlAuth: { isWriteAllowed?: boolean; tabId?: number };
    /** Like `requestBotUrlAuth`, for links to websites that support this sign-in. */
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

// Reads the request before waiting for the server, because the dialog closes as soon as the user has answered.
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

/** Opens nothing if signing in has failed. */
function openSite(result: Result, wantedUrl: string, tabId?: number) {
  if (!result || result.type === 'request') return;

  const url = ensureProtocol(result.type === 'accepted' ? result.url : wantedUrl);
  if (!/^https?:/i.test(url)) return;
  // Browsers only allow new windows for a few seconds after a press.
  // If the server took longer, the user is asked to press again.
  if (navigator.userActivation?.isActive ?? true) window.open(url, '_blank', 'noopener');
  else getActions().toggleSafeLinkModal({ url, tabId });
}
