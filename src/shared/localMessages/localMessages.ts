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

/** The chat to which a message is sent, and the options for sending it. */
export type Destination = {
  chat: AppChat;
  replyInfo?: AppInputReplyInfo;
  isSilent?: boolean;
  /** Unix time in seconds. */
  scheduledAt?: number;
  sendAs?: AppPeer;
  /** Keeps the draft of the chat, which is otherwise cleared. */
  shouldKeepDraft?: boolean;
};

/** A message has at most one of these contents besides its text. */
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
  /** The file was chosen together with others. Such files are sent in their order. */
  isOneOfSeveral?: boolean;
  noWebPage?: boolean;
  shouldUpdateStickerSetOrder?: boolean;
  wasDrafted?: boolean;
  /**
   * The caller sets both ids if it may call again for the same
   * message, so that neither the server nor the page gets it twice.
   */
  randomId?: string;
  localId?: number;
  /** The page shows the local message already. */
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

/** Builds the message that the page shows until the server has accepted it. */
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
    // Messages with files are pending from the start. Otherwise,
    // they would have the tick of a sent message during the upload.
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

/** Builds the forwarded message that the page shows until the server has accepted it. */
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
  // Only texts of media are captions. The text of a link preview stays.
  if (noCaptions && Object.values(media).some(Boolean)) return media;
  if (isCurrentUserPremium) return content;

  const entities = text.entities?.filter(({ type }) => type !== 'MessageEntityCustomEmoji');
  return { ...content, text: { text: text.text, entities } };
}

/** In Saved Messages, forwarded messages are shown as incoming, except for music. */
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
