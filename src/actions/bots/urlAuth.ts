import { callApi } from '../../app/callApi';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectChat, selectTabRecord } from '../../global/selectors';
import type { TabState } from '../../global/types';
import { ensureProtocol } from '../../text/links/urls';
import { beginWaiting } from '../ui/beginWaiting';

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
  const request = callApi('requestBotUrlAuth', { chat, messageId, buttonId });
  await followResult(request, { url, button: { chatId, messageId, buttonId } }, tabId);
});

addActionHandler('requestLinkUrlAuth', async (_global, _actions, { url, tabId }) => {
  await followResult(callApi('requestLinkUrlAuth', { url }), { url }, tabId);
});

// Reads the request before waiting for the server, because the dialog closes as soon as the user has answered.
addActionHandler('acceptBotUrlAuth', async (global, _actions, { isWriteAllowed, tabId }) => {
  const { url, button } = selectTabRecord(global, tabId)?.urlAuth ?? {};
  const chat = button && selectChat(global, button.chatId);
  if (!url || !chat) return;
  const { messageId, buttonId } = button;
  await followResult(
    callApi('acceptBotUrlAuth', { chat, messageId, buttonId, isWriteAllowed }),
    { url, button },
    tabId,
  );
});

addActionHandler('acceptLinkUrlAuth', async (global, _actions, { isWriteAllowed, tabId }) => {
  const url = selectTabRecord(global, tabId)?.urlAuth?.url;
  if (url) await followResult(callApi('acceptLinkUrlAuth', { url, isWriteAllowed }), { url }, tabId);
});

addActionHandler('closeUrlAuthModal', (global, _actions, payload) =>
  writeTabState(global, { urlAuth: undefined }, payload?.tabId),
);

/** Opens nothing if signing in has failed. */
async function followResult(request: Promise<Result>, login: Login, tabId?: number) {
  const isWanted = beginWaiting(tabId);
  const result = await request;
  if (!result || !(await isWanted())) return;

  if (result.type === 'request') {
    const { domain, bot, shouldRequestWriteAccess } = result;
    const urlAuth = { ...login, request: { domain, botId: bot.id, shouldRequestWriteAccess } };
    setGlobal(writeTabState(getGlobal(), { urlAuth }, tabId));
    return;
  }

  const url = ensureProtocol(result.type === 'accepted' ? result.url : login.url);
  if (!/^https?:/i.test(url)) return;
  // Browsers only allow new windows for a few seconds after a press.
  // If the server took longer, the user is asked to press again.
  if (navigator.userActivation?.isActive ?? true) window.open(url, '_blank', 'noopener');
  else getActions().toggleSafeLinkModal({ url, tabId });
}
