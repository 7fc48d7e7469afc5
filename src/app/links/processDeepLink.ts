import { getActions, getGlobal } from '../../global';
import { selectChat } from '../../global/selectors';
import { toChannelId } from '../../shared/peerIds';
import { runWhenSynced } from '../session/runWhenSynced';
import { formatShareText } from './formatShareText';
import { isDeepLink, parseChooseParameter, parseLinkRequest } from './parseDeepLink';
import { type LinkQuery, toMessageId } from './parsePublicLink';

/** Does what the link asks for. False for a link that the page does not follow by itself. */
export function processDeepLink(url: string) {
  const link = parseLinkRequest(url);
  // Nobody else could make anything of a broken one of ours.
  if (!link) return isDeepLink(url);

  const actions = getActions();
  const { invite: hash, set: shortName, slug, url: sharedUrl, text } = link.query;
  switch (link.method) {
    case 'resolve':
      return openResolvedChat(link.query);
    case 'privatepost':
      return openPrivateMessage(link.query);
    case 'join':
      if (hash) actions.openChatByInvite({ hash });
      return true;
    case 'addstickers':
    case 'addemoji':
      if (shortName) actions.openStickerSet({ stickerSetInfo: { shortName } });
      return true;
    case 'addlist':
      if (slug) actions.checkChatlistInvite({ slug });
      return true;
    case 'invoice':
      if (slug) actions.openInvoice({ slug });
      return true;
    case 'giftcode':
      if (slug) actions.checkGiftCode({ slug });
      return true;
    case 'boost':
      return askForBoost(link.query);
    case 'share':
    case 'msg':
    case 'msg_url':
      actions.openChatWithDraft({ text: formatShareText(sharedUrl, text) });
      return true;
    default:
      return false;
  }
}

/** For links that other programs put into the page's address, encoded as a whole. */
export function followOutsideLink(encodedUrl: string) {
  followLink(decode(encodedUrl));
}

/** For links that come from outside the page. They often start it, and any page of the web can open one. */
export function followLink(url: string) {
  runWhenSynced('link', () => {
    if (isSeenByOthers(url)) getActions().toggleSafeLinkModal({ url });
    else processDeepLink(url);
  });
}

/** It writes to a bot, enters a voice chat or looks at a story: whoever made the link would learn who has followed it. */
function isSeenByOthers(url: string) {
  const { query = {} } = parseLinkRequest(url) ?? {};
  return ['start', 'voicechat', 'livestream', 'story'].some((name) => name in query);
}

function openPrivateMessage({ channel = '', thread, post, boost }: LinkQuery) {
  if (boost !== undefined) return askForBoost({ channel });

  const chatId = toChannelId(channel);
  const messageId = toMessageId(post);
  // Only its members can see it.
  if (!selectChat(getGlobal(), chatId)) getActions().showNotification({ message: 'Chat does not exist' });
  else if (messageId) getActions().openLinkedMessage({ chatId, threadId: toMessageId(thread), messageId });
  else getActions().openChat({ id: chatId });
  return true;
}

function askForBoost({ channel, domain }: LinkQuery) {
  const usernameOrId = channel || domain;
  if (usernameOrId) getActions().processBoostParameters({ usernameOrId, isPrivate: Boolean(channel) });
  return true;
}

function openResolvedChat(query: LinkQuery) {
  const { domain: username, phone: phoneNumber, post, comment, thread, topic, start: startParam } = query;
  const { appname: appName, startapp: startApp, startattach: startAttach, attach } = query;
  if (username === 'parlevoxpassport') return true;
  if (username && appName) {
    getActions().openChatByUsername({ username, appName, startApp });
    return true;
  }
  const filter = parseChooseParameter(query.choose);
  if (username && (startApp !== undefined || (startAttach !== undefined && filter))) {
    getActions().processAttachBotParameters({ username, filter, startParam: startAttach || startApp });
    return true;
  }
  const storyId = toMessageId(query.story);
  if (username && storyId) {
    getActions().openStoryViewerByUsername({ username, storyId });
    return true;
  }
  if (username && ('voicechat' in query || 'livestream' in query)) {
    getActions().joinVoiceChatByLink({ username, inviteHash: query.voicechat || query.livestream || undefined });
    return true;
  }
  if ('story' in query) return false;
  if (username && 'boost' in query) return askForBoost({ domain: username });

  if (phoneNumber) {
    getActions().openChatByPhoneNumber({ phoneNumber, startAttach, attach });
  } else if (username) {
    const threadId = toMessageId(thread) ?? toMessageId(topic);
    getActions().openChatByUsername({
      username,
      messageId: toMessageId(post),
      commentId: toMessageId(comment),
      threadId,
      startParam,
      startAttach,
      attach,
    });
  }
  return true;
}

function decode(text: string) {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
