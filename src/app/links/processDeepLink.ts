import { addGlobalListener, getActions, getGlobal, removeGlobalListener } from '../../global';
import { selectChat } from '../../global/selectors';
import { toChannelId } from '../../shared/peerIds';
import type { NoneToVoid } from '../../shared/schedulers';
import { formatShareText } from './formatShareText';
import { type LinkQuery, type LinkRecord, parseChooseParameter, parseDeepLink, parseVxLink } from './parseDeepLink';

type PrivateMessageLink = Extract<LinkRecord, { type: 'privateMessageLink' }>;

/** Does what the link asks for. False for a link that the page does not follow by itself. */
export function processDeepLink(url: string) {
  const record = parseDeepLink(url);
  if (record?.type === 'privateMessageLink' && !record.isBoost) {
    openPrivateMessage(record);
    return true;
  }

  if (record?.type === 'stickerSetLink') {
    getActions().openStickerSet({ stickerSetInfo: { shortName: record.shortName } });
    return true;
  }

  const link = parseVxLink(url);
  if (!link) return false;
  const { invite: hash, url: sharedUrl, text } = link.query;
  switch (link.method) {
    case 'resolve':
      return openResolvedChat(link.query);
    case 'join':
      if (hash) getActions().openChatByInvite({ hash });
      return true;
    case 'share':
    case 'msg':
    case 'msg_url':
      getActions().openChatWithDraft({ text: formatShareText(sharedUrl, text) });
      return true;
    case 'bg':
    case 'login':
      // Only apps on other devices have a use for these.
      return true;
    default:
      return false;
  }
}

/** For links that come from outside the page, encoded as a whole. They often start it. */
export function followOutsideLink(encodedUrl: string) {
  const url = decode(encodedUrl);
  runWhenSynced(() => processDeepLink(url));
}

/** Before that the page does not know all its chats, and those that are open load anew and lose their place. */
function runWhenSynced(run: NoneToVoid) {
  if (getGlobal().isSynced) {
    run();
    return;
  }
  addGlobalListener(function checkSync({ isSynced }) {
    if (!isSynced) return;
    removeGlobalListener(checkSync);
    run();
  });
}

function openPrivateMessage({ channelId, threadId, messageId }: PrivateMessageLink) {
  const chatId = toChannelId(channelId);
  // Only its members can see it.
  if (selectChat(getGlobal(), chatId)) getActions().focusMessage({ chatId, threadId, messageId });
  else getActions().showNotification({ message: 'Chat does not exist' });
}

function openResolvedChat(query: LinkQuery) {
  const { domain: username, phone: phoneNumber, post, comment, thread, topic, start: startParam } = query;
  if (username === 'parlevoxpassport') return true;
  if (asksForMoreThanChat(query)) return false;

  if (phoneNumber) {
    getActions().openChatByPhoneNumber({ phoneNumber });
  } else if (username) {
    const threadId = toId(thread) ?? toId(topic);
    getActions().openChatByUsername({
      username,
      messageId: toId(post),
      commentId: toId(comment),
      threadId,
      startParam,
    });
  }
  return true;
}

/** A bot's app, a call, a boost or a story. */
function asksForMoreThanChat(query: LinkQuery) {
  if ('startattach' in query && parseChooseParameter(query.choose)) return true;
  return ['appname', 'startapp', 'voicechat', 'livestream', 'boost', 'story'].some((key) => key in query);
}

function toId(text: string | undefined) {
  return Number(text) || undefined;
}

function decode(text: string) {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
