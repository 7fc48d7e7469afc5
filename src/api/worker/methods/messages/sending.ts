/*
 * Sends new and forwarded messages for the page. Each one is first built as a local message and
 * queued as an update, unless the caller says that it is already shown. Then the protocol request
 * goes out, and the handlers from `sendResults` get the server's answer together with the local
 * message. Failures take two ways: a refused single or forward request becomes an
 * `updateMessageSendFailed` update, while an upload or other preparation that throws reaches the
 * caller of `sendMessage` as a result with the local id.
 */
import {
  buildLocalForwardedMessage,
  buildLocalMessage,
  type ForwardOptions,
  type OutgoingMessage,
} from '../../../../shared/localMessages/localMessages';
import type { AppChat, AppMessage, AppPeer } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toInputDocument, toInputMediaDocument } from '../../builders/input/inputObjects';
import { toInputPeer, toInputPeerFromStore } from '../../builders/input/inputPeers';
import { toProtocolEntity, toProtocolPoll } from '../../builders/input/inputText';
import { nextLocalMessageId } from '../../builders/messages/localMessages';
import { textToBytes } from '../../bytes';
import { invokeRequest } from '../../client';
import { isDraftNewer, noteDraftSent, saveDraftAgain } from '../../drafts';
import { isOffline } from '../../lateChanges';
import { isDebugLogEnabled } from '../../log';
import { getOwnUserId } from '../../ownUser';
import { toRandomId } from '../../randomIds';
import { setTimer } from '../../surroundings';
import { flushUpdates, queueUpdate } from '../../updates/queue';
import { saveDraft } from '../chats/drafts';
import { fetchSavedGifs } from '../stickers/gifs';
import { fetchStickers } from '../stickers/sets';
import { sendGroupedMedia } from './album';
import { type UploadProgressCallback, uploadAttachment } from './attachments';
import { toDestinationFields } from './destination';
import { handleMessageSendResult, handleMultiSendResult, SENDING_OPTIONS } from './sendResults';
import { takeTurn } from './turns';

/** A message that is sent faster than this never gets the sign for a waiting one. */
const PENDING_SIGN_DELAY_MS = 1000;

/**
 * Sends a message. The page gets it at once and hears by updates whether it was sent. The result is only set when the
 * message's file could not be sent.
 */
export async function sendMessage(
  outgoing: OutgoingMessage,
  onProgress?: UploadProgressCallback,
): Promise<{ localId: number; error: string } | undefined> {
  const { attachment, chat, groupedId, isShown, wasDrafted, shouldKeepDraft } = outgoing;
  if (wasDrafted && !shouldKeepDraft) noteDraftSent(outgoing);
  // An id given by the caller is kept, so that later updates and the error result name the message
  // by the id under which the page already knows it.
  const localId = outgoing.localId ?? nextLocalMessageId(chat.lastMessage?.id);
  const localMessage = buildLocalMessage(outgoing, localId, getOwnUserId());
  if (!isShown) queueNewMessage(localMessage, wasDrafted);
  const cancelPendingSign = setTimer(() => showAsPending(localMessage), PENDING_SIGN_DELAY_MS);

  try {
    if (groupedId && attachment) {
      await sendGroupedMedia(localMessage, { ...outgoing, groupedId, attachment }, onProgress);
    } else if (outgoing.isOneOfSeveral) {
      // `takeTurn` calls the function at once and only hands it the promise of the previous
      // message. The uploads therefore overlap, and just the request waits.
      await takeTurn(outgoing.chat.id, (predecessor) =>
        sendSingleMessage(localMessage, outgoing, onProgress, predecessor),
      );
    } else {
      await sendSingleMessage(localMessage, outgoing, onProgress);
    }
    return undefined;
  } catch (error) {
    // A canceled upload isn't a failure. The caller gets the same result as for a message that was
    // sent.
    if (onProgress?.isCanceled) return undefined;
    if (isDebugLogEnabled()) console.error(error);
    // The sign for a waiting message may still be in the queue. It must not replace that of the failure.
    flushUpdates();
    // Only errors from before the request get here for a single message, because `invokeSending`
    // catches those of the request itself and reports them by update.
    return { localId, error: (error as Error).message };
  } finally {
    // Runs after success, failure and cancellation alike. Otherwise the timer could fire once the
    // outcome is known and turn the message back into a waiting one.
    cancelPendingSign();
  }
}

function queueNewMessage(message: AppMessage, wasDrafted?: boolean) {
  const { id, chatId, isScheduled } = message;
  queueUpdate({ '@type': isScheduled ? 'newScheduledMessage' : 'newMessage', id, chatId, message, wasDrafted });
}

function showAsPending({ id, chatId, isScheduled }: AppMessage) {
  queueUpdate({
    '@type': isScheduled ? 'updateScheduledMessage' : 'updateMessage',
    id,
    chatId,
    message: { sendingState: 'messageSendingStatePending' },
  });
}

/**
 * Does the slow preparation before it waits for `predecessor`, and sends the request after that.
 * If the second of two files is uploaded first, it still leaves second.
 */
async function sendSingleMessage(
  localMessage: AppMessage,
  outgoing: OutgoingMessage,
  onProgress?: UploadProgressCallback,
  predecessor?: Promise<unknown>,
) {
  await loadMissingDocument(outgoing);
  // The same id goes into the request and, for a poll, into the poll object that `toInputMedia`
  // builds. The server uses it to recognize a repeated request, so a message that is sent again
  // has to bring its old `randomId`.
  const randomId = toRandomId(outgoing.randomId);
  const media = outgoing.attachment
    ? await uploadAttachment(outgoing.attachment, localMessage.id, onProgress)
    : toInputMedia(outgoing, randomId);
  // This promise comes from `Promise.allSettled` and never rejects, so a message whose predecessor
  // failed is still sent. The first message in a chat has none and goes on directly.
  await predecessor;
  // The user may have canceled during the upload or the wait. This is the last check before the
  // request leaves.
  if (onProgress?.isCanceled) return;

  // A message that leaves later must not delete a draft that another device has written in the meantime.
  const isLate = isOffline();
  const destination = toDestinationFields(outgoing);
  const fields = {
    ...destination,
    clearDraft: destination.clearDraft && !isLate,
    message: outgoing.text ?? '',
    entities: outgoing.entities?.map(toProtocolEntity),
    randomId,
    noWebpage: outgoing.noWebPage,
    updateStickersetsOrder: outgoing.shouldUpdateStickerSetOrder,
  };
  const request = media ? new Api.messages.SendMedia({ ...fields, media }) : new Api.messages.SendMessage(fields);
  const answer = await invokeSending(request, [localMessage]);
  if (answer) handleMessageSendResult(localMessage, answer);
  // A late message went out without `clearDraft`, so its draft is removed by a separate call. That
  // happens only if the server accepted the message, the message came from a draft and no newer
  // draft is known.
  if (fields.clearDraft) saveDraftAgain(outgoing);
  else if (answer && isLate && outgoing.wasDrafted && !isDraftNewer(outgoing)) removeDraft(outgoing, localMessage.date);
}

/**
 * Saves a draft that has no text, dated like the message and not like this call. In a topic it
 * must name the thread: a `replyToTopId` of 40 gives 40 for both `replyToMsgId` and
 * `replyToTopId`. Without a topic, `thread` is undefined and adds nothing.
 */
function removeDraft({ chat, replyInfo }: OutgoingMessage, date: number) {
  const topicId = replyInfo?.type === 'message' ? replyInfo.replyToTopId : undefined;
  const thread = topicId && { replyInfo: { type: 'message' as const, replyToMsgId: topicId, replyToTopId: topicId } };
  void saveDraft({ chat, draft: { date, ...thread } });
}

/** Messages that waited during a restart may contain a sticker or GIF that this worker hasn't loaded yet. */
async function loadMissingDocument({ sticker, gif }: OutgoingMessage) {
  // An empty result of `toInputDocument` serves as the test for a document that the worker doesn't
  // know. This has to finish before `toInputMedia` converts the same document.
  if (sticker && !toInputDocument(sticker)) await fetchStickers(sticker);
  if (gif && !toInputDocument(gif)) await fetchSavedGifs();
}

type SendingRequest = Api.messages.SendMessage | Api.messages.SendMedia | Api.messages.ForwardMessages;

/**
 * Returns undefined after a failure, which has then already been reported, so callers only handle
 * an answer. `shouldThrow` stands after the spread options to make sure that the error arrives
 * here with its message.
 */
async function invokeSending(request: SendingRequest, localMessages: readonly AppMessage[]) {
  try {
    return await invokeRequest(request, { ...SENDING_OPTIONS, shouldThrow: true });
  } catch (error) {
    // A forwarding request fails as a whole, so each of its messages gets the sign of the failure.
    for (const { id: localId, chatId } of localMessages) {
      queueUpdate({ '@type': 'updateMessageSendFailed', chatId, localId, error: (error as Error).message });
    }
    return undefined;
  }
}

function toInputMedia(
  { sticker, gif, poll, story, contact }: OutgoingMessage,
  randomId: bigint,
): Api.TypeInputMedia | undefined {
  const document = sticker ?? gif;
  if (document) return toInputMediaDocument(document);

  if (poll) {
    const { quiz, summary } = poll;
    // The solution and its entities are sent together or not at all. A solution without formatting
    // gets an empty list of entities.
    return new Api.InputMediaPoll({
      poll: toProtocolPoll(randomId, summary),
      correctAnswers: quiz?.correctAnswers.map(textToBytes),
      ...(quiz?.solution && {
        solution: quiz.solution,
        solutionEntities: (quiz.solutionEntities ?? []).map(toProtocolEntity),
      }),
    });
  }
  if (story) {
    const peer = toInputPeerFromStore(story.peerId);
    return peer && new Api.InputMediaStory({ peer, id: story.id });
  }
  if (contact) {
    const { phoneNumber, firstName, lastName } = contact;
    return new Api.InputMediaContact({ phoneNumber, firstName, lastName, vcard: '' });
  }
  return undefined;
}

export type Forwarding = ForwardOptions & {
  fromChat: AppChat;
  /** The messages are sent in this order. */
  messages: AppMessage[];
  isSilent?: boolean;
  sendAs?: AppPeer;
  withMyScore?: boolean;
  wasDrafted?: boolean;
  /** One id for each of `messages`. They have the same purpose as in `OutgoingMessage`. */
  randomIds?: readonly string[];
  localIds?: readonly number[];
  isShown?: boolean;
};

export async function forwardMessages({
  fromChat,
  messages,
  isSilent,
  sendAs,
  withMyScore,
  wasDrafted,
  randomIds,
  localIds,
  isShown,
  ...options
}: Forwarding) {
  const { toChat, toThreadId, scheduledAt, noAuthors, noCaptions } = options;
  // A `Map` keeps the order of insertion, so its keys line up with the `id` list of the request:
  // messages 7 and 9 give the ids [7, 9] and their random ids in the same order.
  const localMessages = new Map<bigint, AppMessage>();
  for (const [index, message] of messages.entries()) {
    const localId = localIds?.[index] ?? nextLocalMessageId(toChat.lastMessage?.id);
    const localMessage = buildLocalForwardedMessage(message, options, localId, getOwnUserId());
    localMessages.set(toRandomId(randomIds?.[index]), localMessage);
    if (!isShown) queueNewMessage(localMessage, wasDrafted);
  }

  // A `toThreadId` or `scheduledAt` of 0 is left out of the request, just like a missing one.
  const request = new Api.messages.ForwardMessages({
    fromPeer: toInputPeer(fromChat),
    toPeer: toInputPeer(toChat),
    randomId: [...localMessages.keys()],
    id: messages.map(({ id }) => id),
    withMyScore,
    silent: isSilent,
    dropAuthor: noAuthors,
    dropMediaCaptions: noCaptions,
    topMsgId: toThreadId || undefined,
    scheduleDate: scheduledAt || undefined,
    sendAs: sendAs && toInputPeer(sendAs),
  });
  const answer = await invokeSending(request, [...localMessages.values()]);
  if (answer) handleMultiSendResult(localMessages, answer);
}
