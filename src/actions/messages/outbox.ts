import { callApi, cancelApiProgress, readWorkerRunId } from '../../app/callApi';
import { addReloadGuard } from '../../app/page/newRelease';
import { PLATFORM_IS_IOS, runWhenIdle } from '../../framework';
import { addActionHandler, addGlobalListener, getActions, getGlobal, setGlobal } from '../../global';
import { saveGlobalIfAllowed } from '../../global/cache';
import { addToOutbox, nameOwnWindow, replaceEditedMessage, startSlowModeWait } from '../../global/reducers';
import { omitEntry, patch } from '../../global/reducers/patch';
import {
  selectChat,
  selectChatMessage,
  selectChatMessages,
  selectChatScheduledMessages,
  selectDraft,
  selectEditingMessage,
  selectScheduledMessage,
  selectTabRecord,
  selectThreadIdFromMessage,
} from '../../global/selectors';
import type { GlobalState, MessageListEntry, OutboxEntry } from '../../global/types';
import { splitIntoChunks } from '../../shared/collections';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import { buildLocalForwardedMessage, buildLocalMessage } from '../../shared/localMessages/localMessages';
import { isLocalMessageId } from '../../shared/messageIds';
import { pauseBeforeSend, sleep } from '../../shared/schedulers';
import { serverNowSeconds, toServerSeconds } from '../../shared/serverTime';
import type { AppChat, AppMessage } from '../../shared/types';
import { bringFilesBack, dropFilesThatArrived, hasUnkeptFiles, keepFiles } from './filesOnTheirWay';
import { MESSAGE_ANIMATION_DELAY } from './updates/twoPhaseDeletion';

// What the user writes, edits or deletes is kept in the global until the server has accepted or rejected it. So it isn't
// lost if the page or the master tab is closed: the next master sends it again. Random ids prevent duplicate messages.

/** The parameters of the worker's method for a single message. */
export type OutgoingMessage = SendArguments[0];
type SendArguments = Parameters<typeof import('../../api/worker/methods').sendMessage>;
type UploadProgressCallback = NonNullable<SendArguments[1]>;
type Forwarding = Parameters<typeof import('../../api/worker/methods').forwardMessages>[0];
type MessageEdit = Parameters<typeof import('../../api/worker/methods').editMessage>[0];

type QueuedEdit = Omit<MessageEdit, 'chat'>;
type QueuedDeletion = NonNullable<OutboxEntry['deletion']>;

/** Servers refuse to forward or delete more at once. */
const MAX_MESSAGES_PER_REQUEST = 100;
const LOCAL_IDS_PER_MESSAGE = 1_000_000;

/**
 * If an entry is older, this tab was probably suspended. Other windows
 * wait a little longer before they replace a suspended master.
 */
const SIGN_OF_SLEEP_MS = 1500;
const WAKE_UP_MS = 200;

/** The progress callbacks of running uploads, by the keys of their entries. */
const uploads = new Map<string, UploadProgressCallback>();
let isHandingOver = false;

addReloadGuard(() => uploads.size > 0 || hasUnkeptFiles());

export function queueMessages(messages: readonly Omit<OutgoingMessage, 'randomId' | 'localId'>[]) {
  queue(
    messages.map(({ chat, attachment, gif, ...rest }) => {
      const message = {
        ...rest,
        ...(attachment && { attachment: nameOwnWindow(attachment) }),
        ...(gif && { gif: nameOwnWindow(gif) }),
      };
      return { chatId: chat.id, randomIds: [makeRandomLong()], message };
    }),
  );
}

export function queueForwarding({ toChat, ...forwarding }: Omit<Forwarding, 'randomIds' | 'localIds'>) {
  queue(
    splitIntoChunks(forwarding.messages, MAX_MESSAGES_PER_REQUEST).map((messages) => ({
      chatId: toChat.id,
      randomIds: messages.map(makeRandomLong),
      forwarding: { ...forwarding, messages },
    })),
  );
}

export function queueEdit({ chat, ...edit }: MessageEdit, threadId: number) {
  queue([{ chatId: chat.id, randomIds: [makeRandomLong()], edit, threadId }]);
}

export function queueDeletion(chatId: string, deletion: QueuedDeletion) {
  queue(
    splitIntoChunks(deletion.messageIds, MAX_MESSAGES_PER_REQUEST).map((messageIds) => ({
      chatId,
      randomIds: [makeRandomLong()],
      deletion: { ...deletion, messageIds },
    })),
  );
}

export function queueHistoryDeletion(chatId: string, shouldDeleteForAll?: boolean) {
  const deletion = { messageIds: [], shouldDeleteForAll, isWholeHistory: true };
  const key = makeRandomLong();
  queue([{ chatId, randomIds: [key], deletion }]);
  // Needs no turn after the messages that are waiting.
  if (readWorkerRunId()) handOver(key);
}

function queue(newEntries: readonly OutboxEntry[]) {
  const queuedAt = Date.now();
  const entries = newEntries.map((entry) => ({ ...entry, queuedAt }));
  let global = getGlobal();
  for (const { chatId, message, forwarding } of entries) {
    const isSentNow = !(message ?? forwarding ?? { scheduledAt: true }).scheduledAt;
    if (isSentNow) global = startSlowModeWait(global, chatId);
  }
  // If this tab isn't the master or crashes, another tab sends the entries. It gets them through
  // the global, so with several tabs, this change doesn't wait for the end of an animation.
  const forceOnHeavyAnimation = Object.keys(global.byTabId).length > 1;
  setGlobal(addToOutbox(global, entries), { forceOnHeavyAnimation });
  keepFiles(entries);
  // Encrypting takes too long for a page that is being closed, so the global is saved now.
  if (global.passcode.hasPasscode) runWhenIdle(saveGlobalIfAllowed);
  followOutbox();
}

const makeRandomLong = () => String(crypto.getRandomValues(new BigInt64Array(1))[0]);

/** Has to be called after each change of the outbox, including those of other tabs. */
export function followOutbox() {
  const { outbox } = getGlobal();
  for (const [key, onProgress] of uploads) {
    if (key in outbox) continue;
    uploads.delete(key);
    cancelApiProgress(onProgress);
  }
  dropFilesThatArrived();
  if (!isHandingOver) void handOverWaiting();
}

addGlobalListener(followOutbox);

/** Sends the entries one after another, to keep their order. */
async function handOverWaiting() {
  isHandingOver = true;
  let albumId: string | undefined;
  try {
    const firstKey = findWaiting();
    if (firstKey) {
      const { queuedAt = 0 } = getGlobal().outbox[firstKey];
      await bringFilesBack();
      // A tab that was suspended may not know yet that another master has already sent the entry.
      if (Date.now() - queuedAt > SIGN_OF_SLEEP_MS) await sleep(WAKE_UP_MS);
    }
    for (let key = findWaiting(); key; key = findWaiting()) {
      const { forwarding, message } = getGlobal().outbox[key];
      // The messages of an album are passed to the worker without a pause, because
      // the album is sent as soon as no upload of its known files is running.
      const isSameAlbum = Boolean(albumId) && message?.groupedId === albumId;
      if (!isSameAlbum && (forwarding || message?.replyInfo || PLATFORM_IS_IOS)) await pauseBeforeSend();
      albumId = message?.groupedId;
      handOver(key);
    }
  } finally {
    isHandingOver = false;
  }
}

function findWaiting(): string | undefined {
  const global = getGlobal();
  const workerRunId = readWorkerRunId();
  if (!workerRunId || !selectTabRecord(global)?.isMasterTab) return undefined;
  return Object.keys(global.outbox).find((key) => {
    const entry = global.outbox[key];
    return entry.workerRunId !== workerRunId && selectChat(global, entry.chatId);
  });
}

function handOver(key: string) {
  const global = getGlobal();
  const entry = global.outbox[key] as OutboxEntry | undefined;
  const chat = entry && selectChat(global, entry.chatId);
  if (!chat) return; // the user has deleted the message during the pause

  const accept = (localIds?: number[]) => {
    const accepted: OutboxEntry = { ...entry, localIds, workerRunId: readWorkerRunId() };
    setGlobal(patch(global, { outbox: { ...global.outbox, [key]: accepted } }));
  };
  if (entry.deletion) {
    accept();
    void (entry.deletion.isWholeHistory ? deleteHistory(key, chat, entry) : deleteMessages(key, chat, entry.deletion));
    return;
  }
  if (entry.edit) {
    accept();
    void editMessage(key, chat, entry);
    return;
  }

  const { randomIds, localIds = makeLocalIds(global, entry) } = entry;
  accept(localIds);
  if (entry.forwarding) {
    const { currentUserId } = global;
    const forwarding = { ...entry.forwarding, toChat: chat };
    const localMessages = forwarding.messages.map((message, index) =>
      buildLocalForwardedMessage(message, forwarding, localIds[index], currentUserId),
    );
    show(localMessages, forwarding.wasDrafted);
    void callApi('forwardMessages', { ...forwarding, randomIds, localIds, isShown: true });
    return;
  }
  const message = { ...entry.message, chat, randomId: randomIds[0], localId: localIds[0], isShown: true };
  const localMessage = buildLocalMessage(message, message.localId, global.currentUserId);
  // An earlier worker had the message already. A draft that is there now was written after it.
  if (entry.localIds && selectDraft(global, chat.id, selectThreadIdFromMessage(global, localMessage))) {
    message.shouldKeepDraft = true;
  }
  show([localMessage], message.wasDrafted);
  void sendMessage(key, message);
}

/**
 * The page adds the messages itself, so that they appear in the same frame in which
 * the input is cleared. Browsers delay messages from workers after a key press.
 */
function show(localMessages: readonly AppMessage[], wasDrafted?: boolean) {
  const { apiUpdate } = getActions();
  const news = localMessages.map((message) => ({ id: message.id, chatId: message.chatId, message, wasDrafted }));
  if (localMessages[0].isScheduled) for (const each of news) apiUpdate({ '@type': 'newScheduledMessage', ...each });
  else apiUpdate({ '@type': 'newMessages', messages: news.map((each) => ({ '@type': 'newMessage', ...each })) });
}

async function editMessage(key: string, chat: AppChat, entry: Extract<OutboxEntry, { edit: QueuedEdit }>) {
  const { edit, queuedAt = Date.now(), threadId = CHAT_MAIN_THREAD_ID } = entry;
  const { id, date, isScheduled, content } = edit.message;
  // After the scheduled time, the same id may belong to another message of the chat.
  const isTooLate = isScheduled && date <= serverNowSeconds();
  const stored = (isScheduled ? selectScheduledMessage : selectChatMessage)(getGlobal(), chat.id, id);
  // The addresses of the media in the entry may be from an earlier page.
  const message = stored ? { ...edit.message, content: { ...stored.content, text: content.text } } : edit.message;
  const editedAt = toServerSeconds(queuedAt);
  const decision = isTooLate ? 'gone' : await callApi('editMessage', { ...edit, chat, message, editedAt });
  if (!decision) return;

  const global = getGlobal();
  const decided = patch(global, { outbox: omitEntry(global.outbox, key) });
  if (decision !== 'refused') {
    setGlobal(decided);
    return;
  }
  const list: MessageListEntry = { chatId: chat.id, threadId, type: isScheduled ? 'scheduled' : 'thread' };
  setGlobal(bringEditBack(decided, list, edit), { forceOnHeavyAnimation: true });
}

/**
 * Returns a rejected edit to the input, unless the user is already editing another message or has sent a newer text.
 */
function bringEditBack(global: GlobalState, list: MessageListEntry, { message, text = '', entities }: QueuedEdit) {
  const { chatId, threadId, type } = list;
  const isOutdated = Object.values(global.outbox).some(
    (entry) => entry.chatId === chatId && entry.edit?.message.id === message.id,
  );
  if (isOutdated || selectEditingMessage(global, chatId, threadId, type)) return global;
  return replaceEditedMessage(global, list, message.id, { text, entities });
}

async function deleteHistory(key: string, chat: AppChat, { deletion, queuedAt = Date.now() }: OutboxEntry) {
  const { shouldDeleteForAll } = deletion!;
  const isDone = await callApi('deleteHistory', { chat, shouldDeleteForAll, askedAt: toServerSeconds(queuedAt) });
  if (isDone === undefined) return;

  const global = getGlobal();
  setGlobal(patch(global, { outbox: omitEntry(global.outbox, key) }));
  if (isDone) getActions().leaveDeletedChat({ chatId: chat.id });
}

/** The page has already removed the messages. If the server refuses to delete them, they are loaded again. */
async function deleteMessages(
  key: string,
  chat: AppChat,
  { isScheduled, isWholeHistory: _, ...deletion }: QueuedDeletion,
) {
  const isDone = await callApi(isScheduled ? 'deleteScheduledMessages' : 'deleteMessages', { chat, ...deletion });
  if (isDone === undefined) return;

  // At the end of their animation, the messages would disappear again.
  if (!isDone) await sleep(MESSAGE_ANIMATION_DELAY);
  const global = getGlobal();
  setGlobal(patch(global, { outbox: omitEntry(global.outbox, key) }));
  const actions = getActions();
  if (isScheduled) actions.loadScheduledHistory({ chatId: chat.id });
  else if (isDone) actions.requestChatUpdate({ chatId: chat.id });
  else actions.sync();
}

async function sendMessage(key: string, message: OutgoingMessage) {
  const localId = message.localId!;
  const onProgress: UploadProgressCallback = (progress) => {
    if (uploads.has(key)) setGlobal(updateUpload(getGlobal(), localId, { progress }));
  };
  if (message.attachment) uploads.set(key, onProgress);

  const failure = await callApi('sendMessage', message, message.attachment && onProgress);
  uploads.delete(key);
  setGlobal(updateUpload(getGlobal(), localId));
  if (failure) getActions().apiUpdate({ '@type': 'updateMessageSendFailed', chatId: message.chat.id, ...failure });
}

/** Returns local ids after the last message and after all that are waiting in the chat. */
function makeLocalIds(global: GlobalState, { chatId, randomIds }: OutboxEntry) {
  let lastId = selectChat(global, chatId)?.lastMessage?.id ?? 0;
  const noteId = (id: number) => {
    if (isLocalMessageId(id) && id > lastId) lastId = id;
  };
  for (const entry of Object.values(global.outbox)) if (entry.chatId === chatId) entry.localIds?.forEach(noteId);
  for (const messages of [selectChatMessages(global, chatId), selectChatScheduledMessages(global, chatId)]) {
    // Lists use the first id of a sent message as long as they show it, so this id can't be used again.
    for (const { id, previousLocalId = id } of Object.values(messages ?? {})) noteId(previousLocalId);
  }
  return randomIds.map((_, index) => Math.round(lastId * LOCAL_IDS_PER_MESSAGE + index + 1) / LOCAL_IDS_PER_MESSAGE);
}

/** Without `upload`, the upload has ended. */
export function updateUpload(global: GlobalState, localId: number, upload?: { progress: number }): GlobalState {
  const stored = global.fileUploads.byMessageLocalId;
  const byMessageLocalId = upload ? patch(stored, { [localId]: upload }) : omitEntry(stored, localId);
  return patch(global, { fileUploads: patch(global.fileUploads, { byMessageLocalId }) });
}

addActionHandler('reset', () => uploads.clear());
