/*
 * Opens the web apps of bots and carries what they exchange with the server. Three functions
 * return a url to open, and requestWebView also returns a query id, which prolongWebView needs
 * while the app stays open. Other functions look up an app by its short name, send an app's data
 * to the bot and call custom methods. The fields that several requests share are built by two
 * helpers.
 */
import type { AppBotApp, AppInputReplyInfo } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppBotApp } from '../../builders/bots';
import { toDataJson, toInputBotApp } from '../../builders/input/inputObjects';
import { type PeerReference, toInputPeer, toInputUser } from '../../builders/input/inputPeers';
import { toInputReplyTo } from '../../builders/input/inputText';
import { invokeRequest } from '../../client';
import { WEB_VIEW_PLATFORM } from '../../constants';
import { randomLong } from '../../randomIds';
import { sendNewMessage } from '../newMessages';

type Opening = {
  startParam?: string;
  /** The client's colours by their names. */
  theme?: object;
};

/**
 * Without a theme, themeParams stays undefined and no empty JSON is sent.
 */
function toOpeningFields({ startParam, theme }: Opening) {
  return { startParam, themeParams: theme && toDataJson(theme), platform: WEB_VIEW_PLATFORM };
}

/** The chat in which a web app was opened, and the options of the messages that it sends there. */
type ChatSession = {
  peer: PeerReference;
  bot: PeerReference;
  isSilent?: boolean;
  replyInfo?: AppInputReplyInfo;
  sendAs?: PeerReference;
};

/**
 * Used for opening and for prolonging, so that both describe the session with the same fields. The
 * optional reply and sender are converted only if present.
 */
function toSessionFields({ peer, bot, isSilent, replyInfo, sendAs }: ChatSession) {
  return {
    peer: toInputPeer(peer),
    bot: toInputUser(bot),
    silent: isSilent,
    replyTo: replyInfo && toInputReplyTo(replyInfo),
    sendAs: sendAs && toInputPeer(sendAs),
  };
}

export async function requestWebView({
  url,
  isFromBotMenu,
  ...options
}: ChatSession & Opening & { url?: string; isFromBotMenu?: boolean }) {
  // The options hold the fields of both helpers. Each picks its own by name, so neither lets the
  // other's fields into the request.
  const answer = await invokeRequest(
    new Api.messages.RequestWebView({
      ...toSessionFields(options),
      ...toOpeningFields(options),
      url,
      fromBotMenu: isFromBotMenu,
    }),
  );
  // The query id becomes a string here, and prolongWebView turns it back into a bigint. The caller
  // has to keep it for as long as the app is open.
  return answer && { url: answer.url, queryId: answer.queryId.toString() };
}

/** Has to be called regularly while the web app is open. Otherwise the server forgets its query. */
export function prolongWebView({ queryId, ...session }: ChatSession & { queryId: string }) {
  const request = new Api.messages.ProlongWebView({ ...toSessionFields(session), queryId: BigInt(queryId) });
  return invokeRequest(request, { shouldIgnoreErrors: true });
}

/**
 * Takes no chat, so unlike requestWebView it gives the caller only a url and nothing to prolong.
 */
export async function requestSimpleWebView({
  bot,
  url,
  isFromSwitchWebView,
  isFromSideMenu,
  ...opening
}: Opening & { bot: PeerReference; url?: string; isFromSwitchWebView?: boolean; isFromSideMenu?: boolean }) {
  const answer = await invokeRequest(
    new Api.messages.RequestSimpleWebView({
      ...toOpeningFields(opening),
      bot: toInputUser(bot),
      url,
      fromSwitchWebview: isFromSwitchWebView,
      fromSideMenu: isFromSideMenu,
    }),
  );
  return answer?.url;
}

export async function fetchBotApp({ bot, appName }: { bot: PeerReference; appName: string }) {
  const app = new Api.InputBotAppShortName({ botId: toInputUser(bot), shortName: appName });
  // The caller tells the user if the app doesn't exist.
  const answer = await invokeRequest(new Api.messages.GetBotApp({ app, hash: 0n }), { shouldIgnoreErrors: true });
  // Stays undefined if there is no answer or if toAppBotApp makes no record of it. The two flags
  // below therefore never come without an app.
  const record = answer && toAppBotApp(answer.app);
  return (
    record && {
      ...record,
      isInactive: answer.inactive,
      shouldRequestWriteAccess: answer.requestWriteAccess,
    }
  );
}

/**
 * The app is named by the id and access hash of a record such as fetchBotApp returns. If that
 * record has shouldRequestWriteAccess, the user's decision belongs in isWriteAllowed.
 */
export async function requestAppWebView({
  peer,
  app,
  isWriteAllowed,
  ...opening
}: Opening & { peer: PeerReference; app: Pick<AppBotApp, 'id' | 'accessHash'>; isWriteAllowed?: boolean }) {
  const answer = await invokeRequest(
    new Api.messages.RequestAppWebView({
      ...toOpeningFields(opening),
      peer: toInputPeer(peer),
      app: toInputBotApp(app),
      writeAllowed: isWriteAllowed,
    }),
  );
  return answer?.url;
}

export async function sendWebViewData({
  bot,
  buttonText,
  data,
}: {
  bot: PeerReference;
  buttonText: string;
  data: string;
}) {
  // The outcome is awaited but not returned, so the caller can't tell from the result whether the
  // server took the data.
  await sendNewMessage(
    new Api.messages.SendWebViewData({
      bot: toInputUser(bot),
      randomId: randomLong(),
      buttonText,
      data,
    }),
  );
}

/** Errors are passed to the web app and not shown to the user. */
export async function invokeWebViewCustomMethod({
  bot,
  customMethod,
  parameters,
}: {
  bot: PeerReference;
  customMethod: string;
  /** As JSON. */
  parameters: string;
}): Promise<{ result: unknown; error?: undefined } | { error: string; result?: undefined }> {
  const request = new Api.bots.InvokeWebViewCustomMethod({
    bot: toInputUser(bot),
    customMethod,
    params: new Api.DataJSON({ data: parameters }),
  });
  // The block covers the parsing as well as the request: data such as "{" makes JSON.parse throw,
  // and its message is returned like a refusal by the server. The option shouldThrow is needed for
  // the server's error to reach the catch, and it lets the answer be destructured without a check
  // for undefined.
  try {
    const { data } = await invokeRequest(request, { shouldThrow: true });
    return { result: JSON.parse(data) };
  } catch (error) {
    return { error: (error as Error).message };
  }
}
