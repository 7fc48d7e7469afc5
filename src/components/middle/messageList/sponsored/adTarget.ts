import { getActions } from '../../../../global';
import type { AppSponsoredMessage } from '../../../../shared/types';

/** Returns the key of the text for the button of an ad that has no text of its own. */
export function getAdButtonKey({ webPage, botApp, isBot, channelPostId }: AppSponsoredMessage) {
  if (webPage) return 'OpenLink';
  if (botApp) return 'BotWebAppInstantViewOpen';
  if (isBot) return 'Conversation.ViewBot';
  return channelPostId ? 'Conversation.ViewPost' : 'Conversation.ViewChannel';
}

/** Opens what the ad promotes, and reports the click to the server. */
export function followAd(chatId: string, ad: AppSponsoredMessage) {
  const { webPage, botApp, chatInviteHash, channelPostId, startParam, chatId: targetId } = ad;
  const actions = getActions();
  actions.clickSponsoredMessage({ chatId });

  if (webPage) {
    actions.openUrl({ url: webPage.url, shouldSkipModal: true });
  } else if (targetId && botApp) {
    actions.requestAppWebView({ botId: targetId, appName: botApp.shortName, startApp: startParam });
  } else if (chatInviteHash) {
    actions.openChatByInvite({ hash: chatInviteHash });
  } else if (targetId && channelPostId) {
    actions.focusMessage({ chatId: targetId, messageId: channelPostId });
  } else if (targetId) {
    actions.openChat({ id: targetId });
    if (startParam) actions.startBot({ botId: targetId, param: startParam });
  }
}
