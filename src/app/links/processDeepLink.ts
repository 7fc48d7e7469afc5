import { getActions, getGlobal } from '../../global';
import { runActionCall } from '../../global/actionCalls';
import type { ActionCall } from '../../global/actionPayloads';
import { selectChat } from '../../global/selectors';
import { PUBLIC_LINK_PREFIX } from '../../shared/constants';
import { toChannelId } from '../../shared/peerIds';
import { translate } from '../localization';
import { expectLinkQuestion } from '../page/outsideQuestions';
import { runWhenSynced } from '../session/runWhenSynced';
import { formatShareText } from './formatShareText';
import { isDeepLink, parseChooseParameter, parseLinkRequest } from './parseDeepLink';
import { type LinkQuery, toMessageId } from './parsePublicLink';

/** What a link does. True for nothing, false when the page does not follow it by itself. */
type LinkStep = ActionCall | boolean;

/** These steps only show a chat, as long as the link gives them nothing but these values. */
const CHAT_STEPS: Partial<Record<ActionCall['action'], readonly string[]>> = {
  openChat: ['id'],
  openChatByPhoneNumber: ['phoneNumber'],
  openChatByUsername: ['username', 'messageId', 'commentId', 'threadId'],
  openChatWithDraft: ['text'],
  openLinkedMessage: ['chatId', 'messageId', 'threadId'],
  showNotification: ['message'],
};

/** These steps show the user what the link offers, and ask. */
const OFFERING_STEPS: readonly ActionCall['action'][] = [
  'checkChatlistInvite',
  'checkGiftCode',
  'openChatByInvite',
  'openInvoice',
  'openStickerSet',
  'processBoostParameters',
];

/** Does what the link asks for. False for a link that the page does not follow by itself. */
export function processDeepLink(url: string) {
  const step = findStep(url);
  if (typeof step === 'object') runActionCall(getActions(), step);
  return Boolean(step);
}

/** For links that other programs put into the page's address, encoded as a whole. */
export function followOutsideLink(encodedUrl: string) {
  followLink(decode(encodedUrl));
}

/** For a place in this messenger to which a page in a frame wants to lead. */
export function followPageLink(path: string) {
  followLink(`${PUBLIC_LINK_PREFIX}${path.replace(/^\//, '')}`);
}

/** For links that come from outside the page. They often start it, and any page of the web can open one. */
export function followLink(url: string) {
  runWhenSynced('link', () => {
    const step = findStep(url);
    if (typeof step === 'object' && !isChatStep(step)) expectLinkQuestion();
    if (isSeenByOthers(url)) getActions().toggleSafeLinkModal({ url });
    else processDeepLink(url);
  });
}

/**
 * Whether others may notice that somebody follows the link: it writes to a bot, say, or enters a voice chat. Whoever has
 * made it would learn who that was, so the user has to know. Every step that isn't known to be silent counts.
 */
export function isSeenByOthers(url: string) {
  const step = findStep(url);
  return typeof step === 'object' && !isChatStep(step) && !OFFERING_STEPS.includes(step.action);
}

function isChatStep({ action, payload = {} }: ActionCall) {
  const names = CHAT_STEPS[action];
  return Boolean(
    names && Object.entries(payload).every(([name, value]) => value === undefined || names.includes(name)),
  );
}

function findStep(url: string): LinkStep {
  const link = parseLinkRequest(url);
  // Nobody else could make anything of a broken one of ours.
  if (!link) return isDeepLink(url);

  const { invite: hash, set: shortName, slug, url: sharedUrl, text } = link.query;
  switch (link.method) {
    case 'resolve':
      return findChatStep(link.query);
    case 'privatepost':
      return findPrivateMessageStep(link.query);
    case 'join':
      return !hash || { action: 'openChatByInvite', payload: { hash } };
    case 'addstickers':
    case 'addemoji':
      return !shortName || { action: 'openStickerSet', payload: { stickerSetInfo: { shortName } } };
    case 'addlist':
      return !slug || { action: 'checkChatlistInvite', payload: { slug } };
    case 'invoice':
      return !slug || { action: 'openInvoice', payload: { slug } };
    case 'giftcode':
      return !slug || { action: 'checkGiftCode', payload: { slug } };
    case 'boost':
      return findBoostStep(link.query);
    case 'share':
    case 'msg':
    case 'msg_url':
      return { action: 'openChatWithDraft', payload: { text: formatShareText(sharedUrl, text) } };
    default:
      return false;
  }
}

function findPrivateMessageStep({ channel = '', thread, post, boost }: LinkQuery): LinkStep {
  if (boost !== undefined) return findBoostStep({ channel });

  const chatId = toChannelId(channel);
  const messageId = toMessageId(post);
  // Only its members can see it.
  if (!selectChat(getGlobal(), chatId)) {
    return { action: 'showNotification', payload: { message: translate('Chat does not exist') } };
  }
  if (!messageId) return { action: 'openChat', payload: { id: chatId } };
  return { action: 'openLinkedMessage', payload: { chatId, threadId: toMessageId(thread), messageId } };
}

function findBoostStep({ channel, domain }: LinkQuery): LinkStep {
  const usernameOrId = channel || domain;
  return (
    !usernameOrId || {
      action: 'processBoostParameters',
      payload: { usernameOrId, isPrivate: Boolean(channel) },
    }
  );
}

function findChatStep(query: LinkQuery): LinkStep {
  const { domain: username, phone: phoneNumber, post, comment, thread, topic, start: startParam } = query;
  const { appname: appName, startapp: startApp, startattach: startAttach, attach } = query;
  if (username === 'parlevoxpassport') return true;
  if (username && appName) return { action: 'openChatByUsername', payload: { username, appName, startApp } };

  const filter = parseChooseParameter(query.choose);
  if (username && (startApp !== undefined || (startAttach !== undefined && filter))) {
    const payload = { username, filter, startParam: startAttach || startApp };
    return { action: 'processAttachBotParameters', payload };
  }
  const storyId = toMessageId(query.story);
  if (username && storyId) return { action: 'openStoryViewerByUsername', payload: { username, storyId } };

  if (username && ('voicechat' in query || 'livestream' in query)) {
    const inviteHash = query.voicechat || query.livestream || undefined;
    return { action: 'joinVoiceChatByLink', payload: { username, inviteHash } };
  }
  if ('story' in query) return false;
  if (username && 'boost' in query) return findBoostStep({ domain: username });

  if (phoneNumber) return { action: 'openChatByPhoneNumber', payload: { phoneNumber, startAttach, attach } };
  if (!username) return true;

  const messageId = toMessageId(post);
  const commentId = toMessageId(comment);
  const threadId = toMessageId(thread) ?? toMessageId(topic);
  const payload = { username, messageId, commentId, threadId, startParam, startAttach, attach };
  return { action: 'openChatByUsername', payload };
}

function decode(text: string) {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
