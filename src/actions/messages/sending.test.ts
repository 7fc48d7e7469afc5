/*
 * Follows messages and edits from the action through the outbox to a mocked worker, and back
 * through the updates that confirm or reject them. Each test fills the state, triggers an action,
 * lets fake time pass and then compares the recorded calls or the state. `answerCalls` sets the
 * worker's answers and starts a new record of calls, and `startNextWorker` stands for a worker
 * that knows nothing of earlier calls. Time has to be moved by hand, because the queue does its
 * work asynchronously.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, cancelApiProgress, getCalls, startNextWorker } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeSticker, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { orderByWriting } from '../../global/helpers';
import {
  addMessages,
  replaceScheduledMessages,
  replaceThreadParam,
  updateChatEntry,
  updateChatFullInfoEntry,
  updateChatMessage,
  updateThread,
  writeTabState,
} from '../../global/reducers';
import {
  selectChatMessages,
  selectDraft,
  selectEditingDraft,
  selectEditingId,
  selectListedIds,
  selectSlowMode,
  selectTabRecord,
} from '../../global/selectors';
import type { OutgoingContent } from '../../global/types';
import { sleep } from '../../shared/schedulers';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppAttachment, AppChat } from '../../shared/types';
import '.';
import '../chats';
import './focus';
import '../ui/toastsAndDialogs';
import { countMessages } from './splitIntoMessages';

vi.mock('../../app/callApi', () => import('../../../test/actions'));
vi.mock('../../app/localization', () => ({ translate: (key: string, names: string) => `${key} ${names}` }));
vi.mock('../../app/notifications', () => ({ showNewMessageNotification: vi.fn() }));

const MAIN = -1;
const chat = makeChat({ id: '-1001' });
const actions = getActions();

const file = (mimeType: string, fields: Partial<AppAttachment> = {}): AppAttachment => ({
  filename: 'a',
  file: new Blob(),
  blobUrl: 'blob:a',
  mimeType,
  size: 1,
  ...fields,
});
const photo = file('image/jpeg');

/**
 * Starts with an empty thread. The draft, if there is one, has no text and only answers a message.
 */
function openWithDraft(threadId: number, replyToMsgId?: number) {
  const draft = replyToMsgId ? { replyInfo: { type: 'message', replyToMsgId } as const } : undefined;
  const messages = makeHistory(chat.id, [], { [threadId]: { draft } });
  setGlobal(makeGlobal({ chats: [chat], messages }));
}

/**
 * Waits one second of fake time, so that the queue can reach the worker. The result holds all
 * messages since the last `answerCalls`, so a second call also returns those of the first.
 * `content` is spread last, which lets a test replace the message list.
 */
async function send(threadId: number, content: OutgoingContent) {
  actions.sendMessage({ messageList: { chatId: chat.id, threadId, type: 'thread' }, ...content });
  await vi.advanceTimersByTimeAsync(1000);
  return getCalls('sendMessage').map(([message]) => message);
}

beforeEach(() => {
  // A fixed time makes values that are derived from the clock predictable, such as the ids of
  // albums.
  vi.useFakeTimers({ now: 1_700_000_000_000 });
  answerCalls();
});
afterEach(() => void vi.useRealTimers());

test('consecutive files of the same kind form an album, and the text belongs to the first one', async () => {
  openWithDraft(MAIN, 5);
  const attachments = [photo, photo, file('audio/mp3'), photo];
  const content = { attachments, shouldGroupMessages: true, text: 'x' };
  // The first two photos are one album, and the audio file separates them from the last photo.
  // That makes three messages to the user, although the worker gets four calls.
  expect(countMessages(content)).toBe(3);
  const sent = await send(MAIN, content);
  // The id of an album is the time in milliseconds followed by a two-digit number, here `00`.
  // Files that stand alone get no id.
  expect(sent.map(({ groupedId }) => groupedId)).toEqual(['170000000000000', '170000000000000', undefined, undefined]);
  expect(sent.map(({ text }) => text)).toEqual(['x', undefined, undefined, undefined]);
  expect(sent.map(({ wasDrafted }) => wasDrafted)).toEqual([true, undefined, undefined, undefined]);
  for (const { replyInfo } of sent) expect(replyInfo).toMatchObject({ replyToMsgId: 5 });

  // Drops the four calls above from the record.
  answerCalls();
  const many = await send(MAIN, { attachments: Array(25).fill(photo), shouldGroupMessages: true });
  const albums = many.map(({ groupedId }) => groupedId?.slice(-2));
  // An album holds at most ten files, so 25 photos become albums of 10, 10 and 5, numbered from
  // `00` to `02`.
  expect(albums).toEqual([...Array(10).fill('00'), ...Array(10).fill('01'), ...Array(5).fill('02')]);
});

test('the files of an album reach the worker together, even if they reply to a message', async () => {
  openWithDraft(MAIN, 5);
  const times: number[] = [];
  // The fake clock stands still between timers, so any wait between two files would show up as
  // different times.
  answerCalls({ sendMessage: async () => void times.push(Date.now()) });
  await send(MAIN, { attachments: [photo, photo, photo], shouldGroupMessages: true });
  expect(times).toEqual(Array(3).fill(times[0]));
});

/**
 * A message in topic 77 that answers nothing else replies to 77 itself, which keeps it in the
 * topic. A real answer names its message and, in addition, the topic.
 */
const inTopic = { replyToMsgId: 77, replyToTopId: 77 };
const toMessage = { replyToMsgId: 80, replyToTopId: 77 };
test.each([
  ['with a text', 'x', undefined, [inTopic, inTopic, inTopic]],
  ['with a text that answers a message', 'x', 80, [toMessage, inTopic, inTopic]],
  ['that answer a message', undefined, 80, [toMessage, inTopic]],
])('single files %s are all sent to the topic, in their order', async (_, text, replyToMsgId, replies) => {
  openWithDraft(77, replyToMsgId);
  const sent = await send(77, { attachments: [photo, photo], text });
  expect(sent.map(({ replyInfo }) => replyInfo)).toMatchObject(replies);
  // Without grouping, a text becomes a message of its own ahead of the two files, so there are
  // three messages with a text and two without. Only the first one takes over the answer to
  // message 80.
  expect(sent.map((message) => message.text)).toEqual([text, undefined, undefined].slice(0, sent.length));
});

test('in the list of scheduled messages, nothing is sent before a time was chosen', async () => {
  openWithDraft(MAIN);
  const content: OutgoingContent = { messageList: { chatId: chat.id, threadId: MAIN, type: 'scheduled' }, text: 'x' };
  expect(await send(MAIN, content)).toEqual([]);
  // The whole content is kept, including its message list, so that it can be sent unchanged once a
  // time is added.
  expect(selectTabRecord(getGlobal()).contentToBeScheduled).toEqual(content);
  expect(await send(MAIN, { ...content, scheduledAt: 1_800_000_000 })).toMatchObject([{ scheduledAt: 1_800_000_000 }]);
});

test.each<[string, OutgoingContent, string | undefined]>([
  ['a sticker', { sticker: makeSticker() }, 'half a thought'],
  ['a poll', { poll: { summary: { question: '?', answers: [] } } }, 'half a thought'],
  ['the text', { text: 'half a thought' }, undefined],
])('sending %s only removes the sent parts of the draft', async (_, content, draftOnServer) => {
  const draft = { text: { text: 'half a thought' }, replyInfo: { type: 'message', replyToMsgId: 5 } as const };
  openWithDraft(MAIN);
  // The action that removes the reply from the draft gets only a tab id, so the tab needs an open
  // message list to lead it to the draft.
  setGlobal(writeTabState(getGlobal(), { messageLists: [{ chatId: chat.id, threadId: MAIN, type: 'thread' }] }));
  setGlobal(replaceThreadParam(getGlobal(), chat.id, MAIN, 'draft', draft));
  const [message] = await send(MAIN, content);
  // The reply to message 5 goes out with every kind of content. Whether the server may remove its
  // draft depends on whether the written text was sent.
  expect(message).toMatchObject({ replyInfo: { replyToMsgId: 5 }, shouldKeepDraft: Boolean(draftOnServer) });
  if (draftOnServer) {
    // The text stays for the next message, but the reply has been used up.
    expect(selectDraft(getGlobal(), chat.id, MAIN)).toMatchObject({ text: draft.text, replyInfo: undefined });
  }
});

test.each([
  ['starts with each message', {}, 30],
  ['ignores scheduled messages', { scheduledAt: 1_800_000_000 }, undefined],
])('slow mode %s', async (_, content, wait) => {
  openWithDraft(MAIN);
  setGlobal(updateChatFullInfoEntry(getGlobal(), chat.id, { slowMode: { seconds: 30 } }));
  // Read before sending, because `send` moves the clock on by a second.
  const sentAt = serverNowSeconds();
  await send(MAIN, { text: 'x', ...content });
  // With 30 seconds of slow mode, the next message is allowed at `sentAt + 30`. A scheduled
  // message leaves the date undefined.
  expect(selectSlowMode(getGlobal(), chat.id)?.nextSendDate).toBe(wait && sentAt + wait);
});

test("a scheduled message doesn't reuse the local id of an earlier one", async () => {
  openWithDraft(MAIN);
  const content: OutgoingContent = { text: 'x', scheduledAt: 1_800_000_000 };
  const localId = (await send(MAIN, content))[0].localId!;
  const message = makeMessage({ id: 6, chatId: chat.id, isScheduled: true });
  actions.apiUpdate({ '@type': 'updateScheduledMessageSendSucceeded', chatId: chat.id, localId, message });
  // Both sends are in the record, so the second message is at index 1. Its id has to be higher
  // even though the first message has already been replaced by the one from the server.
  expect((await send(MAIN, content))[1].localId).toBeGreaterThan(localId);
});

/** Shows the message at once, and reports the upload's progress half a second later. */
function serveUpload(finish: (localId: number) => { localId: number; error: string } | undefined) {
  answerCalls({
    sendMessage: async ({ localId: id = 0 }, onProgress) => {
      const message = makeMessage({ id, chatId: chat.id, isOutgoing: true });
      actions.apiUpdate({ '@type': 'newMessage', id, chatId: chat.id, message });
      // Leaves a test time to delete the message after it has appeared and before any progress is
      // reported.
      await sleep(500);
      onProgress?.(0.5, id);
      return finish(id);
    },
  });
}

const readMessages = () => Object.values(selectChatMessages(getGlobal(), chat.id) ?? {});

test("if a file can't be uploaded, its message is marked as failed", async () => {
  openWithDraft(MAIN);
  serveUpload((localId) => ({ localId, error: 'FILE_PARTS_INVALID' }));
  await send(MAIN, { attachments: [photo] });
  expect(readMessages()).toMatchObject([{ sendingState: 'messageSendingStateFailed' }]);
  // The failure counts as an answer: nothing is left in the outbox to be sent again, and no upload
  // is left to show progress for.
  expect(getGlobal()).toMatchObject({ outbox: {}, fileUploads: { byMessageLocalId: {} } });
});

test('a message that is deleted before its upload starts is not uploaded', async () => {
  openWithDraft(MAIN);
  serveUpload(() => undefined);
  // At 100 ms the message is already shown, while the first progress report follows only at 500
  // ms.
  setTimeout(() => actions.cancelSendingMessage({ chatId: chat.id, messageId: readMessages()[0].id }), 100);
  await send(MAIN, { attachments: [photo] });
  expect(cancelApiProgress).toHaveBeenCalledOnce();
  expect(readMessages()).toEqual([]);
  // The late progress report must not bring back an entry for the deleted message.
  expect(getGlobal().fileUploads.byMessageLocalId).toEqual({});
});

test('a new worker sends all waiting messages again, in their order and with their old ids', async () => {
  openWithDraft(MAIN, 5);
  await send(MAIN, { text: 'a' });
  // Contains both messages, since the record wasn't restarted in between. Their local ids go up in
  // steps of one millionth.
  const asked = [...(await send(MAIN, { text: 'b' }))];
  expect(asked.map(({ localId }) => localId)).toEqual([0.000001, 0.000002]);

  answerCalls();
  startNextWorker();
  // Setting a copy counts as a change of the state, so whatever follows the state runs again now
  // that the worker is new.
  setGlobal({ ...getGlobal() });
  await vi.advanceTimersByTimeAsync(1000);
  // Everything else, including the local and random ids, has to be the same as in the first
  // attempt. Of the chat only the id matters, since its other fields may have changed.
  const sameChat = expect.objectContaining({ id: chat.id });
  expect(getCalls('sendMessage').map(([message]) => message)).toEqual(
    asked.map((message) => ({ ...message, chat: sameChat })),
  );

  actions.apiUpdate({
    '@type': 'updateMessageSendSucceeded',
    chatId: chat.id,
    localId: asked[0].localId!,
    message: makeMessage({ id: 6, chatId: chat.id }),
  });
  // Entries are stored under their random ids. Confirming the first message must leave the second
  // one waiting.
  expect(Object.keys(getGlobal().outbox)).toEqual([asked[1].randomId]);
});

test.each([
  ['an update with it', 'newMessage', 6, [6]],
  ['an update with the same text from another device', 'newMessage', 7, [6, 7]],
  ['a slice with it', 'history', 6, [6]],
  ['a slice with the same text from another device', 'history', 7, [6, 7]],
])("a message without confirmation isn't shown twice because of %s", async (_, way, confirmedId, ids) => {
  const lastMessage = makeMessage({ id: 5, chatId: chat.id });
  const readShownIds = () => {
    const listedIds = selectListedIds(getGlobal(), chat.id, MAIN)!;
    // Leaves out message 5, which was there before. The local id passes the filter because it is
    // higher than the id of the last message.
    return orderByWriting(listedIds, selectChatMessages(getGlobal(), chat.id)!).filter((id) => id > lastMessage.id);
  };
  openWithDraft(MAIN);
  setGlobal(updateChatEntry(getGlobal(), chat.id, { lastMessage }));
  serveUpload(() => undefined);
  const [{ localId = 0 }] = await send(MAIN, { text: 'a' });
  const [local] = readMessages();
  // A copy with a server id, which can't yet be told apart from the waiting message: it may be the
  // same one or come from another device.
  const message = { ...local, id: 6 };
  if (way === 'newMessage') {
    actions.apiUpdate({ '@type': 'newMessage', chatId: chat.id, id: 6, message });
  } else {
    answerCalls({ fetchMessages: () => ({ messages: [lastMessage, message], users: [], chats: [] }) });
    actions.loadViewportMessages({ chatId: chat.id, threadId: MAIN });
  }
  await vi.advanceTimersByTimeAsync(1000);
  // Until the confirmation arrives, only the local message is shown, and message 6 is held back.
  expect(readShownIds()).toEqual([localId]);

  const sent = { ...local, id: confirmedId };
  actions.apiUpdate({ '@type': 'updateMessageSendSucceeded', chatId: chat.id, localId, message: sent });
  await vi.advanceTimersByTimeAsync(1000);
  // If 6 is confirmed, it takes the place of the local message. If 7 is confirmed, 6 was a message
  // of its own, and both are shown.
  expect(readShownIds()).toEqual(ids);
});

test.each([
  ['a text below it is a reply to it', undefined, { type: 'story', userId: '7', storyId: 3 }],
  ['a message to its author is a reply, too', '7', { type: 'story', userId: '7', storyId: 3 }],
  ['a file from another chat is sent there', chat.id, undefined],
] as const)('while a story is open, %s, and the draft is kept', async (_, listChatId, replyInfo) => {
  const author = makeChat({ id: '7' });
  const draft = { text: { text: 'half a thought' } };
  // The draft belongs to the chat with the author of the story, so an answer to the story could
  // wrongly use it up.
  setGlobal(makeGlobal({ chats: [chat, author], messages: makeHistory(author.id, [], { [MAIN]: { draft } }) }));
  setGlobal(
    writeTabState(getGlobal(), { storyViewer: { peerId: '7', storyId: 3, isMuted: true, isRibbonShown: false } }),
  );
  // An undefined list stands for the text field below the story.
  const messageList = listChatId && ({ chatId: listChatId, threadId: MAIN, type: 'thread' } as const);
  actions.sendMessage({ messageList: messageList || undefined, text: 'x' });
  await vi.advanceTimersByTimeAsync(1000);

  const [[sent]] = getCalls('sendMessage');
  // In the last case the draft is kept for another reason: the chat that gets the message has no
  // draft here, so the server could only hold a newer one.
  expect(sent).toMatchObject({ chat: { id: listChatId ?? '7' }, shouldKeepDraft: true });
  expect(sent.replyInfo).toEqual(replyInfo);
  expect(selectDraft(getGlobal(), '7', MAIN)).toEqual(draft);
});

test("the invite link of a new chat is sent even if its details haven't loaded", async () => {
  setGlobal(makeGlobal({ chats: [chat, makeChat({ id: '7' })] }));
  // The state contains no details of the chat, so the link can only come from this answer.
  const fullInfo = { inviteLink: 'https://vx.example/+a' };
  answerCalls({
    fetchFullChat: () => ({
      fullInfo,
      users: [],
      userStatusesById: {},
      groupCall: undefined,
      membersCount: 2,
      isForumAsMessages: undefined,
    }),
  });
  actions.sendInviteMessages({ chatId: chat.id, userIds: ['7'] });
  await vi.advanceTimersByTimeAsync(1000);
  const [[sent]] = getCalls('sendMessage');
  // The link goes to the chat with the user, not to the chat that it invites to.
  expect(sent).toMatchObject({ chat: { id: '7' }, text: fullInfo.inviteLink, shouldKeepDraft: true });
});

test('an edit is sent again by new workers until the server has answered', async () => {
  openWithDraft(MAIN);
  const photoOf = (blobUrl?: string) => ({ photo: { id: '5', sizes: [], blobUrl } });
  const message = makeMessage({
    id: 5,
    chatId: chat.id,
    // Wrong, because the device's clock was behind that of the server.
    isScheduled: true,
    content: { ...photoOf('blob:former'), text: { text: 'old' } },
  });
  setGlobal(updateThread(addMessages(getGlobal(), [message]), chat.id, MAIN, { editingId: 5 }));
  actions.editMessage({ messageList: { chatId: chat.id, threadId: MAIN, type: 'thread' }, text: 'new' });
  // The edit reaches the first worker here, but stays in the outbox for the next one.
  await vi.advanceTimersByTimeAsync(0);

  // Also restarts the record, so the single call expected below is the one to the new worker.
  answerCalls({ editMessage: () => 'refused' });
  // Ends the editing, so that the check at the end can only succeed if the rejection has started
  // it again.
  setGlobal(updateThread(getGlobal(), chat.id, MAIN, { editingId: undefined }));
  startNextWorker();
  // The state now shows the edited text, and the photo has lost its `blob:` address, which is
  // valid only as long as the page that created it.
  setGlobal(updateChatMessage(getGlobal(), chat.id, 5, { content: { ...photoOf(), text: { text: 'new' } } }));
  await vi.advanceTimersByTimeAsync(0);
  // If the edit is rejected, the message gets its old text back, but no addresses from an earlier page.
  expect(getCalls('editMessage')).toMatchObject([
    [{ text: 'new', message: { id: 5, content: { text: { text: 'old' }, photo: { blobUrl: undefined } } } }],
  ]);
  // A refusal is an answer, too, and ends the attempts.
  expect(getGlobal().outbox).toEqual({});
  // The rejected text is in the input again.
  expect(selectEditingId(getGlobal(), chat.id, MAIN)).toBe(5);
  expect(selectEditingDraft(getGlobal(), chat.id, MAIN)).toEqual({ text: 'new' });
});

test("a window that was suspended doesn't send messages that the next master has already sent", async () => {
  openWithDraft(MAIN);
  // The entry has been waiting for three seconds, as if the window had been asleep since then.
  const entry = { chatId: chat.id, randomIds: ['1'], queuedAt: Date.now() - 3000, message: { text: 'Awake?' } };
  setGlobal({ ...getGlobal(), outbox: { 1: entry } });
  await vi.advanceTimersByTimeAsync(0);
  // The window learns that it is no longer the master only after it has seen the waiting entry.
  setGlobal(writeTabState(getGlobal(), { isMasterTab: false }));
  await vi.advanceTimersByTimeAsync(1000);
  // The record covers the whole test, so the message must not have gone out before the change of
  // master either.
  expect(getCalls('sendMessage')).toEqual([]);
});

test('an edit of a scheduled message is dropped after its time, because the id may belong to another message', async () => {
  openWithDraft(MAIN);
  // One minute from now, in seconds.
  const date = Date.now() / 1000 + 60;
  const message = makeMessage({ id: 5, chatId: chat.id, date, isScheduled: true });
  setGlobal(
    updateThread(replaceScheduledMessages(getGlobal(), chat.id, { 5: message }), chat.id, MAIN, {
      scheduledIds: [5],
      editingScheduledId: 5,
    }),
  );
  actions.editMessage({ messageList: { chatId: chat.id, threadId: MAIN, type: 'scheduled' }, text: 'new' });
  // Moves the clock to exactly the time of the message. The edit was sent once while the message
  // was still scheduled.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(getCalls('editMessage')).toHaveLength(1);

  startNextWorker();
  setGlobal({ ...getGlobal() });
  await vi.advanceTimersByTimeAsync(1000);
  // The new worker gets no second call, and the entry is removed instead of waiting forever.
  expect(getCalls('editMessage')).toHaveLength(1);
  expect(getGlobal().outbox).toEqual({});
});

test.each<[string, AppChat['type'], string | undefined, number]>([
  ['see that the user is typing', 'chatTypeSuperGroup', '1', 1],
  ["don't see that the user is typing in the name of the group", 'chatTypeSuperGroup', chat.id, 0],
  ["don't see that the user is typing a post for the channel", 'chatTypeChannel', undefined, 0],
])('other people %s', (_what, type, sendAsId, count) => {
  const chats = [{ ...chat, type }];
  const global = makeGlobal({ currentUserId: '1', users: [makeUser({ id: '1' })], chats });
  // The action does nothing without a connection, so without this state even the first case would
  // count no calls.
  setGlobal(updateChatFullInfoEntry({ ...global, connectionState: 'connectionStateReady' }, chat.id, { sendAsId }));
  // The call is made before the action returns, so no time has to pass here.
  actions.sendMessageAction({ chatId: chat.id, threadId: MAIN, action: { type: 'typing' } });
  expect(getCalls('sendMessageAction')).toHaveLength(count);
});
