import { omitAbsentFields } from '../collections';
import { CHAT_MAIN_THREAD_ID } from '../constants';
import { readServerTimeOffset } from '../serverTime';
import type {
  AppAttachment,
  AppChat,
  AppContact,
  AppInputReplyInfo,
  AppMessage,
  AppMessageContent,
  AppMessageEntity,
  AppNewPoll,
  AppPeer,
  AppReplyInfo,
  AppSticker,
  AppStoryData,
  AppVideo,
} from '../types';
import { buildLocalAttachmentContent } from './attachments';
import { emojiOnlyCountOf } from './emojiOnlyCount';

/** Where a message goes, and how. */
export type Destination = {
  chat: AppChat;
  replyInfo?: AppInputReplyInfo;
  isSilent?: boolean;
  /** Seconds. */
  scheduledAt?: number;
  sendAs?: AppPeer;
  /** The text that is being written in the chat does not go with the message. */
  shouldKeepDraft?: boolean;
};

/** Beside the text there is at most one of the other contents. */
export type OutgoingMessage = Destination & {
  text?: string;
  entities?: AppMessageEntity[];
  attachment?: AppAttachment;
  sticker?: AppSticker;
  gif?: AppVideo;
  poll?: AppNewPoll;
  contact?: AppContact;
  story?: Pick<AppStoryData, 'id' | 'peerId'>;
  /** The same for all items of an album. */
  groupedId?: string;
  /** Its file was chosen together with others, and keeps its place among them. */
  isOneOfSeveral?: boolean;
  noWebPage?: boolean;
  shouldUpdateStickerSetOrder?: boolean;
  wasDrafted?: boolean;
  /** The caller gives both when it may ask again: then neither the server nor the page gets the message twice. */
  randomId?: string;
  localId?: number;
  /** The page shows it already. */
  isShown?: boolean;
};

export type ForwardOptions = {
  toChat: AppChat;
  toThreadId?: number;
  scheduledAt?: number;
  noAuthors?: boolean;
  noCaptions?: boolean;
  isCurrentUserPremium?: boolean;
};

/** What the page shows until the server has the message. */
export function buildLocalMessage(outgoing: OutgoingMessage, id: number, ownUserId?: string): AppMessage {
  const { chat, replyInfo, groupedId, scheduledAt, sendAs } = outgoing;
  const content = buildLocalContent(outgoing, id);
  return omitAbsentFields<AppMessage>({
    id,
    chatId: chat.id,
    content,
    date: scheduledAt || serverNow(),
    isOutgoing: chat.type !== 'chatTypeChannel',
    senderId: sendAs?.id ?? ownUserId,
    replyInfo: replyInfo && toLocalReplyInfo(chat, replyInfo),
    // A file takes its time, and the tick of a sent message would contradict its progress.
    sendingState: outgoing.attachment && 'messageSendingStatePending',
    groupedId,
    isInAlbum: (groupedId && Boolean(content.photo ?? content.video)) || undefined,
    isScheduled: scheduledAt ? true : undefined,
    isForwardingAllowed: true,
    emojiOnlyCount: emojiOnlyCountOf(content, groupedId),
  });
}

function serverNow() {
  return Math.round(Date.now() / 1000) + readServerTimeOffset();
}

function buildLocalContent(outgoing: OutgoingMessage, localId: number): AppMessageContent {
  const { text, entities, attachment, sticker, gif, poll, contact, story } = outgoing;
  return omitAbsentFields<AppMessageContent>({
    text: text ? { text, entities } : undefined,
    ...(attachment && buildLocalAttachmentContent(attachment)),
    sticker,
    ...(gif && { video: gif }),
    ...(poll && {
      poll: {
        id: String(localId),
        summary: { question: poll.summary.question, answers: poll.summary.answers },
        results: {},
      },
    }),
    contact,
    storyData: story && { id: story.id, peerId: story.peerId },
  });
}

function toLocalReplyInfo({ isForum }: AppChat, reply: AppInputReplyInfo): AppReplyInfo {
  if (reply.type === 'story') return reply;
  return {
    ...reply,
    ...(isForum && reply.replyToTopId && { isForumTopic: true }),
    ...(reply.quoteText && { isQuote: true }),
  };
}

/** What the page shows of a forwarded message until the server has it. */
export function buildLocalForwardedMessage(
  source: AppMessage,
  options: ForwardOptions,
  id: number,
  ownUserId?: string,
): AppMessage {
  const { toChat, toThreadId, scheduledAt } = options;
  const isInThread = toThreadId && toThreadId !== CHAT_MAIN_THREAD_ID;
  return omitAbsentFields<AppMessage>({
    id,
    chatId: toChat.id,
    content: buildForwardedContent(source.content, options),
    date: scheduledAt || serverNow(),
    isOutgoing: isForwardOutgoing(source, toChat, ownUserId),
    senderId: ownUserId,
    sendingState: 'messageSendingStatePending',
    groupedId: source.groupedId,
    isInAlbum: source.isInAlbum,
    isScheduled: scheduledAt ? true : undefined,
    isForwardingAllowed: true,
    replyInfo: isInThread
      ? {
          type: 'message',
          replyToMsgId: toThreadId,
          replyToTopId: toThreadId,
          ...(toChat.isForum && { isForumTopic: true }),
        }
      : undefined,
    emojiOnlyCount: emojiOnlyCountOf(source.content, source.groupedId),
    forwardInfo: options.noAuthors ? undefined : buildForwardInfo(source, ownUserId),
  });
}

function buildForwardedContent(
  content: AppMessageContent,
  { noCaptions, isCurrentUserPremium }: ForwardOptions,
): AppMessageContent {
  const { text, webPage, ...media } = content;
  if (!text) return content;
  // A link preview belongs to its text, which is no caption.
  if (noCaptions && Object.values(media).some(Boolean)) return media;
  if (isCurrentUserPremium) return content;

  const entities = text.entities?.filter(({ type }) => type !== 'MessageEntityCustomEmoji');
  return { ...content, text: { text: text.text, entities } };
}

/** In the own chat only what the user wrote there stands on the user's side, and music. */
function isForwardOutgoing({ chatId, content, forwardInfo }: AppMessage, toChat: AppChat, ownUserId?: string) {
  if (toChat.type === 'chatTypeChannel') return false;
  const isFromElsewhere = chatId !== toChat.id || Boolean(forwardInfo);
  return toChat.id !== ownUserId || !isFromElsewhere || Boolean(content.audio);
}

function buildForwardInfo({ id, chatId, content, date, forwardInfo, senderId }: AppMessage, ownUserId?: string) {
  if (chatId === ownUserId) return forwardInfo;
  return content.audio
    ? undefined
    : { date, isChannelPost: false, fromChatId: chatId, fromMessageId: id, senderUserId: senderId };
}
