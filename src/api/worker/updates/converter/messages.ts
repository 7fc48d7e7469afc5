/*
 * Converts updates about existing messages: reactions, polls, read marks, pins, drafts, deletions
 * and late media. Most converters just rename fields and turn peers into the page's ids. Those for
 * extended media and channel deletions also read `localDb`, where messages are kept under
 * `chatId-messageId`, and service notifications get a message built here with a local id. Results
 * go back to `convertUpdate`, except for delayed deletions, which a timer queues directly.
 */
import { dropFalsy, splitByPredicate } from '../../../../shared/collections';
import { SERVICE_NOTIFICATIONS_USER_ID } from '../../../../shared/constants';
import { readServerTimeOffset } from '../../../../shared/serverTime';
import type { AppUpdate } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toStoredMediaMessage } from '../../builders/input/inputPeers';
import { nextLocalMessageId } from '../../builders/messages/localMessages';
import {
  toAppExtendedMediaPreview,
  toAppMessageContent,
  toAppPoll,
  toAppPollResults,
} from '../../builders/messages/messageContent';
import { toAppDraft } from '../../builders/messages/messageHeaders';
import { hasStorableMedia } from '../../builders/messages/messages';
import { toAppReactions } from '../../builders/reactions';
import { bytesToText } from '../../bytes';
import { isDraftBeingSaved } from '../../drafts';
import { addMessageToLocalDb, localDb } from '../../localDb';
import { peerIdOf, peerIdOfPeer } from '../../peerIds';
import { plainFieldsOf } from '../../plainFields';
import { setTimer } from '../../surroundings';
import { queueUpdate } from '../queue';
import type { Converters } from './types';

// When a message is deleted right after it was sent, the page may still know it
// by its local id. The deletion waits for that.
const UNKNOWN_DELETION_DELAY_MS = 1000;

/**
 * Shared by both read converters, so nobody may change this object. Opening a message's contents
 * clears the mention and the unread media mark together.
 */
const CONTENTS_READ = { hasUnreadMention: false, isMediaUnread: false };

export const messageConverters: Converters = {
  UpdateMessageReactions: ({ peer, msgId, reactions }) => ({
    '@type': 'updateMessageReactions',
    id: msgId,
    chatId: peerIdOfPeer(peer),
    reactions: toAppReactions(reactions),
  }),

  UpdateMessageExtendedMedia: ({ peer, msgId, extendedMedia }) =>
    toExtendedMediaUpdate(peerIdOfPeer(peer), msgId, extendedMedia),

  // The server names no chat here. Outside of channels, message ids are unique for the whole
  // account, so the ids are enough.
  UpdateDeleteMessages: ({ messages }) => ({ '@type': 'deleteMessages', ids: messages }),

  UpdateDeleteScheduledMessages: ({ peer, messages }) => ({
    '@type': 'deleteScheduledMessages',
    ids: messages,
    chatId: peerIdOfPeer(peer),
  }),

  // Channels count their messages separately. The same id can exist in several of them, so the
  // chat id must go along.
  UpdateDeleteChannelMessages: ({ channelId, messages }) =>
    toChannelDeletionUpdates(peerIdOf(channelId, 'channel'), messages),

  UpdateServiceNotification: toServiceNotificationUpdate,

  UpdateReadMessagesContents: ({ messages }) => ({
    '@type': 'updateCommonBoxMessages',
    ids: messages,
    messageUpdate: CONTENTS_READ,
  }),

  UpdateChannelReadMessagesContents: ({ channelId, messages }) => ({
    '@type': 'updateChannelMessages',
    channelId: peerIdOf(channelId, 'channel'),
    ids: messages,
    messageUpdate: CONTENTS_READ,
  }),

  // The server may leave out the poll and send just new results. The update then has `results`
  // alone, so the question and answers are not overwritten.
  UpdateMessagePoll: ({ pollId, poll, results }) => ({
    '@type': 'updateMessagePoll',
    pollId: pollId.toString(),
    pollUpdate: poll ? toAppPoll(poll, results) : { results: toAppPollResults(results) },
  }),

  // Options are byte arrays. They must go through `bytesToText` to be comparable with the options
  // in the page's polls.
  UpdateMessagePollVote: ({ pollId, peer, options }) => ({
    '@type': 'updateMessagePollVote',
    pollId: pollId.toString(),
    peerId: peerIdOfPeer(peer),
    options: options.map(bytesToText),
  }),

  UpdateChannelMessageViews: ({ channelId, id, views }) => ({
    '@type': 'updateMessage',
    chatId: peerIdOf(channelId, 'channel'),
    id,
    message: { viewsCount: views },
  }),

  // Both read position and unread count come from the server; nothing is counted here. Channels
  // use `updateChat` for the same fields, while this one has its own update type.
  UpdateReadHistoryInbox: ({ peer, maxId, stillUnreadCount }) => ({
    '@type': 'updateChatInbox',
    id: peerIdOfPeer(peer),
    chat: { lastReadInboxMessageId: maxId, unreadCount: stillUnreadCount },
  }),

  UpdateReadHistoryOutbox: ({ peer, maxId }) => toOutboxUpdate(peerIdOfPeer(peer), maxId),

  UpdateReadChannelInbox: ({ channelId, maxId, stillUnreadCount }) => ({
    '@type': 'updateChat',
    id: peerIdOf(channelId, 'channel'),
    chat: { lastReadInboxMessageId: maxId, unreadCount: stillUnreadCount },
  }),

  UpdateReadChannelOutbox: ({ channelId, maxId }) => toOutboxUpdate(peerIdOf(channelId, 'channel'), maxId),

  // The read position belongs to the thread that starts at `topMsgId`, so the chat's own read
  // position stays as it is.
  UpdateReadChannelDiscussionInbox: ({ channelId, topMsgId, readMaxId }) => ({
    '@type': 'updateThreadInfos',
    threadInfoUpdates: [
      { chatId: peerIdOf(channelId, 'channel'), threadId: topMsgId, lastReadInboxMessageId: readMaxId },
    ],
  }),

  // In other threads, messages with lower ids may still be unread.
  UpdateReadChannelDiscussionOutbox: ({ channelId, topMsgId, readMaxId }) => ({
    '@type': 'updateThreadInfos',
    threadInfoUpdates: [
      { chatId: peerIdOf(channelId, 'channel'), threadId: topMsgId, lastReadOutboxMessageId: readMaxId },
    ],
  }),

  UpdatePinnedMessages: ({ peer, messages, pinned }) => ({
    '@type': 'updatePinnedIds',
    chatId: peerIdOfPeer(peer),
    messageIds: messages,
    isPinned: pinned,
  }),

  UpdatePinnedChannelMessages: ({ channelId, messages, pinned }) => ({
    '@type': 'updatePinnedIds',
    chatId: peerIdOf(channelId, 'channel'),
    messageIds: messages,
    isPinned: pinned,
  }),

  UpdateDraftMessage({ peer, topMsgId, draft }) {
    const chatId = peerIdOfPeer(peer);
    // While this client is saving a draft of the same chat and thread, the server's version is
    // dropped, since it could overwrite newer text on the page.
    if (isDraftBeingSaved(chatId, topMsgId)) return undefined;
    return { '@type': 'draftMessage', chatId, threadId: topMsgId, draft: toAppDraft(draft) };
  },

  UpdateTranscribedAudio: ({ transcriptionId, text, pending }) => ({
    '@type': 'updateTranscribedAudio',
    transcriptionId: transcriptionId.toString(),
    text,
    isPending: pending,
  }),
};

const toOutboxUpdate = (id: string, lastReadOutboxMessageId: number): AppUpdate => ({
  '@type': 'updateChat',
  id,
  chat: { lastReadOutboxMessageId },
});

/**
 * Handles paid media in both states. A preview is put inside the stored invoice, which stays the
 * message's media. The real media replaces the stored media entirely, so that later downloads find
 * it. The page is told in both cases, even if the message isn't stored.
 */
function toExtendedMediaUpdate(
  chatId: string,
  id: number,
  extendedMedia: Api.TypeMessageExtendedMedia,
): AppUpdate | undefined {
  const stored = localDb.messages[`${chatId}-${id}`];
  const storedMedia = stored instanceof Api.Message ? stored.media : undefined;

  if (extendedMedia instanceof Api.MessageExtendedMediaPreview) {
    // The cast below holds because `storedMedia` is set only for an `Api.Message`.
    if (storedMedia instanceof Api.MessageMediaInvoice) {
      replaceStoredMedia(stored as Api.Message, Object.assign(storedMedia, { extendedMedia }));
    }
    const preview = toAppExtendedMediaPreview(extendedMedia);
    return { '@type': 'updateMessageExtendedMedia', id, chatId, preview };
  }

  const { media } = extendedMedia;
  if (storedMedia) replaceStoredMedia(stored as Api.Message, media);
  return { '@type': 'updateMessageExtendedMedia', id, chatId, media: toAppMessageContent({ media }) };
}

/**
 * Builds a new message instead of changing the old one, and stores it through
 * `addMessageToLocalDb` as for any other message.
 */
function replaceStoredMedia(message: Api.Message, media: Api.TypeMessageMedia) {
  addMessageToLocalDb(new Api.Message({ ...plainFieldsOf(message), media }));
}

/**
 * Splits the ids by whether `localDb` has the message. `takeMessage` stores just messages with
 * storable media, so an id can be unknown here although the page shows it. For ids 10 and 11 with
 * 10 stored, the deletion of 10 is returned now and that of 11 is queued a second later.
 */
function toChannelDeletionUpdates(chatId: string, ids: number[]): (AppUpdate | undefined)[] {
  const findStored = (id: number) => localDb.messages[`${chatId}-${id}`];
  const [knownIds, unknownIds] = splitByPredicate(ids, findStored);
  // Must be read from the stored messages, since the update has nothing but ids. A deleted message
  // that announced a photo also removes that photo from the profile.
  const photoIds = dropFalsy(knownIds.map((id) => photoIdOf(findStored(id))));

  if (unknownIds.length) {
    setTimer(() => queueUpdate({ '@type': 'deleteMessages', ids: unknownIds, chatId }), UNKNOWN_DELETION_DELAY_MS);
  }
  // Empty lists become `undefined`, which `convertUpdate` skips.
  return [
    knownIds.length ? { '@type': 'deleteMessages', ids: knownIds, chatId } : undefined,
    photoIds.length ? { '@type': 'deleteProfilePhotos', ids: photoIds, chatId } : undefined,
  ];
}

/**
 * Several kinds of actions can carry a photo, so the field is looked for instead of one class.
 */
function photoIdOf(message: Api.Message | Api.MessageService) {
  const action = message instanceof Api.MessageService ? message.action : undefined;
  return action && 'photo' in action ? action.photo.id.toString() : undefined;
}

function toServiceNotificationUpdate(notification: Api.UpdateServiceNotification): AppUpdate {
  const { popup, message, media, inboxDate } = notification;
  // A popup is shown as an error and never becomes a message.
  if (popup) return { '@type': 'error', error: { message } };

  const chatId = SERVICE_NOTIFICATIONS_USER_ID;
  // Server time in seconds with a fraction. The local id is made from the exact value, while the
  // message date is rounded down: 1000.7 gives the date 1000.
  const now = Date.now() / 1000 + readServerTimeOffset();
  const id = nextLocalMessageId(now);
  const stored = toStoredMediaMessage(id, chatId, { media });
  // The media is stored under the same local id and chat that the page gets, or a later download
  // couldn't find it.
  if (hasStorableMedia(stored)) addMessageToLocalDb(stored);
  return {
    '@type': 'updateServiceNotification',
    message: {
      id,
      chatId,
      date: inboxDate ?? Math.floor(now),
      content: toAppMessageContent(notification),
      isOutgoing: false,
    },
  };
}
