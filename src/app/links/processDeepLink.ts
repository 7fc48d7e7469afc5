import { getActions, getGlobal } from '../../global';
import { runActionCall } from '../../global/actionCalls';
import type { ActionCall } from '../../global/actionPayloads';
import { selectChat } from '../../global/selectors';
import { PUBLIC_LINK_PREFIX } from '../../shared/constants';
import { toChannelId } from '../../shared/peerIds';
import { translate } from '../localization';
import { expectLinkQuestion, expectOutsideChat } from '../page/outsideQuestions';
import { runWhenSynced } from '../session/runWhenSynced';
import { formatShareText } from './formatShareText';
import { isDeepLink, parseChooseParameter, parseLinkRequest } from './parseDeepLink';
import { type LinkQuery, toMessageId } from './parsePublicLink';

/** The action for a link. True if there is nothing to do, false if the browser has to open the link. */
type LinkStep = ActionCall | boolean;

/** These actions only open a chat, as long as they have no other parameters than these. */
const CHAT_STEPS: Partial<Record<ActionCall['action'], readonly string[]>> = {
  openChat: ['id'],
  openChatByPhoneNumber: ['phoneNumber'],
  openChatByUsername: ['username', 'messageId', 'commentId', 'threadId'],
  openChatWithDraft: ['text'],
  openLinkedMessage: ['chatId', 'messageId', 'threadId'],
  showNotification: ['message'],
};

/** These actions only show an offer, and ask the user for a confirmation. */
const OFFERING_STEPS: readonly ActionCall['action'][] = [
  'checkChatlistInvite',
  'checkGiftCode',
  'openChatByInvite',
  'openInvoice',
  'openStickerSet',
  'processBoostParameters',
];

/** Runs the action of a link. Returns false if the browser has to open it. */
export function processDeepLink(url: string) {
  const step = findStep(url);
  if (typeof step === 'object') runActionCall(getActions(), step);
  return Boolean(step);
}

/** For links that other programs pass to the page in its address, fully encoded. */
export function followOutsideLink(encodedUrl: string) {
  followLink(decode(encodedUrl));
}

/** For links to chats and other places of the messenger that a page in a frame wants to open. */
export function followPageLink(path: string) {
  followLink(`${PUBLIC_LINK_PREFIX}${path.replace(/^\//, '')}`);
}

/** For links from outside of the page. Any web page can open such a link, and it often starts the app. */
export function followLink(url: string) {
  runWhenSynced('link', () => {
    const step = findStep(url);
    if (typeof step === 'object') {
      // The picker for a shared text opens like a question, and so does the dialog before it is sent.
      if (step.action === 'openChatWithDraft') {
        getActions().openChatWithDraft({ ...step.payload, isFromOutside: true });
        return;
      }
      if (isChatStep(step)) expectOutsideChat();
      else expectLinkQuestion();
    }
    if (isSeenByOthers(url)) getActions().toggleSafeLinkModal({ url });
    else processDeepLink(url);
  });
}

/**
 * Tells whether the action of the link can be noticed by others, for example because it
 * writes to a bot or joins a voice chat. The author of the link could find out in this way
 * who the user is, so the user has to confirm it first. Unknown actions count as noticeable.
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
  // A broken link to the messenger is ignored, since the browser couldn't open it either.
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
  // The link is to a private channel that the user hasn't joined.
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
