/*
 * Runs the worker's methods for sending, forwarding and editing with two accounts, Ada and Ben,
 * against a local server, and compares what Ada's page is told with what Ben gets. `take` hands
 * out the updates of one type in turn, so the order of its calls matters. Through
 * `server.control`, the tests make the server refuse, delay or forget things at a chosen moment.
 */
import { expect, test, vi } from 'vitest';
import { encodeJpeg } from '../../../../../localServer/files/jpeg';
import { drawLandscape } from '../../../../../localServer/seed/drawing/landscapes';
import { startAccounts } from '../../../../../test/workerAccount';
import { ApiMediaFormat } from '../../../../shared/constants';
import type { OutgoingMessage } from '../../../../shared/localMessages/localMessages';
import type { AppAttachment, AppChat, AppMessage, AppMessageContent } from '../../../../shared/types';

/**
 * Started once for the whole file: the tests share the server, both accounts and the chat between
 * them.
 */
const { server, ada, ben } = await startAccounts('ada', 'ben');
/** The chat with Ben as Ada's page knows it. */
const chat: AppChat = { ...(await ada.findChat('ben_harbor')), lastMessage: { id: 500 } as AppMessage };

/**
 * The bytes are a real JPEG, and its 64 × 48 pixels agree with `quick`. Fields that a test passes
 * replace the defaults.
 */
function makePhoto(fields: Partial<AppAttachment> = {}): AppAttachment {
  const bytes = Uint8Array.from(encodeJpeg(drawLandscape(1, 64, 48)));
  const quick = { width: 64, height: 48 };
  const file = new Blob([bytes]);
  return { filename: 'view.jpg', file, blobUrl: 'blob:', mimeType: 'image/jpeg', size: file.size, quick, ...fields };
}

/**
 * The content is a thousand zero bytes whatever the MIME type says, so durations and titles have
 * to come from `fields`.
 */
function makeFile(fields: Partial<AppAttachment>): AppAttachment {
  const file = new Blob([new Uint8Array(1000)]);
  return { filename: 'notes.txt', file, blobUrl: 'blob:', mimeType: 'text/plain', size: file.size, ...fields };
}

/** Returns the message as Ada's page shows it first, as it is sent, and as Ben gets it. */
async function send(content: Partial<OutgoingMessage>, onProgress?: (progress: number) => void) {
  // Undefined means that there was no failure to report. The tests of failures further down get an
  // object instead, with the `localId` or an `error`.
  expect(await ada.methods.sendMessage({ chat, ...content }, onProgress)).toBeUndefined();
  const { message: local } = await ada.take('newMessage');
  // The condition makes sure that this is the confirmation of the message just taken, not of
  // another one.
  const { message: sent } = await ada.take('updateMessageSendSucceeded', ({ localId }) => localId === local.id);
  const { message: received } = await ben.take('newMessage');
  return { local, sent, received };
}

const waveform = Array.from({ length: 10 }, (_, index) => index);
/**
 * The ten values arrive stretched to 63, which is the sum of the counts. Each value from 0 to 7
 * fills six or seven places in a row, 8 fills the last twelve, and 9 doesn't occur.
 */
const sentWaveform = [7, 6, 6, 7, 6, 6, 7, 6, 12].flatMap((count, value) => Array(count).fill(value));

/**
 * The option `\xff` shows whether ids survive the way to bytes and back. Encoded as UTF-8, this
 * one character would become two bytes, 0xc3 and 0xbf.
 */
const poll = {
  summary: {
    quiz: true,
    question: 'Where to?',
    answers: [
      { text: 'North', option: '0' },
      { text: 'South', option: '\xff' },
    ],
  },
  quiz: { correctAnswers: ['\xff'], solution: 'Warmer' },
};

// A row holds a title, the content to send and the part of it that Ben has to get. The content is
// made by a function, so its attachment is created only when its own test runs.
test.each<[string, () => Partial<OutgoingMessage>, AppMessageContent | object, Partial<AppMessageContent>?]>([
  [
    'a text, in which the server finds a link',
    () => ({ text: 'see example.org' }),
    {
      text: { text: 'see example.org', entities: [{ type: 'MessageEntityUrl', offset: 4, length: 11 }] },
      webPage: { title: 'Example Domain' },
    },
  ],
  [
    'a photo with a caption',
    () => ({ attachment: makePhoto({ shouldSendAsSpoiler: true }), text: 'View' }),
    { text: { text: 'View' }, photo: { isSpoiler: true, sizes: [{ width: 64 }, { width: 64 }] } },
  ],
  [
    'a photo as a file, whose preview has gone',
    () => ({ attachment: makePhoto({ shouldSendAsFile: true, previewBlobUrl: 'blob:gone' }) }),
    { document: { fileName: 'view.jpg', mimeType: 'image/jpeg' } },
  ],
  [
    'a voice message',
    () => ({ attachment: makeFile({ mimeType: 'audio/ogg', voice: { duration: 3, waveform } }) }),
    { voice: { duration: 3, waveform: sentWaveform } },
  ],
  [
    'music',
    () => ({ attachment: makeFile({ mimeType: 'audio/mpeg', audio: { duration: 9.7, title: 'Tide' } }) }),
    { audio: { duration: 9, title: 'Tide' } },
  ],
  [
    'a quiz',
    () => ({ poll }),
    { poll: { summary: { quiz: true, question: 'Where to?', answers: [{ option: '0' }, { option: '\xff' }] } } },
  ],
  [
    'a contact',
    () => ({ contact: { firstName: 'Clara', lastName: 'Moss', phoneNumber: '12025550103', userId: '1' } }),
    { contact: { firstName: 'Clara', phoneNumber: '12025550103' } },
  ],
])('%s is shown at once, and arrives', async (_title, makeContent, expected) => {
  const { local, sent, received } = await send(makeContent());
  expect(local).toMatchObject({ chatId: chat.id, isOutgoing: true, senderId: ada.currentUser.id });
  // A local id is the id of the last message, here 500, plus a tiny fraction. The message is
  // therefore sorted after 500 and before 501, and its id can't equal one from the server, which
  // is a whole number.
  expect(local.id).toBeGreaterThan(500);
  expect(local.id).toBeLessThan(500.001);
  expect(Number.isInteger(sent.id)).toBe(true);
  // Each side knows the chat by the id of the other account, so for Ben it has Ada's.
  expect(received).toMatchObject({ chatId: ada.currentUser.id, isOutgoing: false, content: expected });
});

test('a message is sent once, also when the server was too busy to answer at first', async () => {
  // Only the next request fails, so the repeated one gets through.
  server.control.failNext({ request: 'messages.SendMessage', text: 'Timeout', code: 503 });
  expect((await send({ text: 'Patience' })).received.content.text?.text).toBe('Patience');
});

test.each([
  ['a file', undefined],
  ['an album', 'album'],
])('%s is uploaded anew when the server has restarted and forgotten it', async (_what, groupedId) => {
  let isForgotten = false;
  // A progress of 1 means that the file is uploaded while the message itself has yet to leave. If
  // the server forgets the file at this moment, the sending request refers to something unknown.
  // The second upload reaches 1 as well, and `isForgotten` keeps the server from forgetting that
  // one too.
  const onProgress = (progress: number) => {
    if (progress !== 1 || isForgotten) return;
    isForgotten = true;
    server.control.forgetUploads();
  };
  const { received } = await send({ attachment: makePhoto(), groupedId }, onProgress);
  // `isForgotten` is checked too, since the photo would also arrive if the server had never
  // forgotten anything.
  expect([received.content.photo?.sizes.length, isForgotten]).toEqual([2, true]);
});

test('a sticker that a worker has not loaded since its start is sent all the same', async () => {
  // The sticker is loaded by Ben, so Ada's worker hasn't come across its file when she sends it.
  const [{ id, accessHash }] = (await ben.methods.fetchStickerSets())!.sets;
  const { stickers } = (await ben.methods.fetchStickers({ stickerSetInfo: { id, accessHash } }))!;
  expect((await send({ sticker: stickers[0] })).received.content.sticker).toMatchObject({ id: stickers[0].id });

  // The file reference has expired, as it does after some hours.
  server.control.failNext({ request: 'messages.SendMedia', text: 'FILE_REFERENCE_EXPIRED' });
  expect((await send({ sticker: stickers[0] })).received.content.sticker).toMatchObject({ id: stickers[0].id });
});

test('a sticker, a GIF and an emoji can be sent although their file references have expired', async () => {
  const { methods } = ada;
  const [{ id, accessHash }] = (await methods.fetchStickerSets())!.sets;
  const [sticker] = (await methods.fetchStickers({ stickerSetInfo: { id, accessHash } }))!.stickers;
  const [gif] = (await methods.fetchSavedGifs())!.gifs;
  const [{ shortName }] = (await methods.fetchCustomEmojiSets())!.sets;
  const [emoji] = (await methods.fetchStickers({ stickerSetInfo: { shortName } }))!.stickers;

  // Custom emoji are loaded under the same `sticker` prefix as stickers.
  const files = [`sticker${sticker.id}`, `gif${gif.id}`, `sticker${emoji.id}`];
  server.control.expireFileReferences();
  // The three downloads start together, so their expired references have to be renewed side by
  // side.
  const loads = files.map((url) => methods.downloadMedia({ url, mediaFormat: ApiMediaFormat.BlobUrl }));
  expect(await Promise.all(loads)).toMatchObject(files.map(() => ({ dataBlob: { size: expect.any(Number) } })));

  // The downloads have just brought fresh references. Without letting them expire again, the
  // sending below would have nothing to renew. The same goes for the favourite sticker after it.
  server.control.expireFileReferences();
  expect((await send({ sticker })).received.content.sticker).toMatchObject({ id: sticker.id });
  expect((await send({ gif })).received.content.video).toMatchObject({ id: gif.id });

  server.control.expireFileReferences();
  await methods.faveSticker({ sticker });
  await ada.take('updateFavoriteStickers');
});

test('a draft that is written while an earlier message is on its way does not go with it', async () => {
  const saveDraft = (text: string) => ada.methods.saveDraft({ chat, draft: { text: { text } } });
  const fetchDraft = async () => (await ada.methods.fetchChats({ limit: 50 }))!.draftsById[chat.id]?.text?.text;
  await saveDraft('view');
  // This isn't awaited yet: the photo has to be uploaded first, which leaves time to save `next`
  // before the message leaves.
  const sending = send({ text: 'view', attachment: makePhoto(), wasDrafted: true });
  await saveDraft('next');
  const { id } = (await sending).sent;
  // The message was written from the draft `view`, so it must leave the newer one alone.
  expect(await fetchDraft()).toBe('next');

  // The answer to the message also tells that its draft is deleted.
  const [sendRequest, saveRequest] = ['messages.SendMessage', 'messages.SaveDraft'];
  const { holdNext, countHeld, releaseAnswers } = server.control;
  // From here on, answers are held back to fix the order: the message is answered while the save
  // of `last` is still open. That is the moment at which the news of the deleted draft could wipe
  // out what the user has written since.
  holdNext({ request: sendRequest });
  const answering = send({ text: 'next', replyInfo: { type: 'message', replyToMsgId: id }, wasDrafted: true });
  // Going on only once the message is held makes sure that `last` is saved after it, not before.
  await vi.waitUntil(() => countHeld({ request: sendRequest }));
  holdNext({ request: saveRequest });
  const saving = saveDraft('last');
  await vi.waitUntil(() => countHeld({ request: saveRequest }));
  releaseAnswers({ request: sendRequest });
  await answering;
  releaseAnswers({ request: saveRequest });
  await saving;
  // The page must not have heard of any draft change from the server, as that would replace the
  // newer text with an older state.
  expect(ada.updates.filter((update) => update['@type'] === 'draftMessage')).toEqual([]);
  expect(await fetchDraft()).toBe('last');

  // The reverse case: when nothing newer has been written, sending does delete the draft.
  await send({ text: 'last', wasDrafted: true });
  expect(await fetchDraft()).toBeUndefined();
});

test('an album keeps its order and goes without the photo that could not be read', async () => {
  const lost = makePhoto();
  // Reading any part of this file throws, as in a browser when the file has been removed from the
  // disk. Only this one blob is affected; the photos from other calls of `makePhoto` can be read.
  vi.spyOn(lost.file, 'slice').mockImplementation(() => {
    throw new DOMException('The file is gone', 'NotFoundError');
  });
  const captions = ['first', 'lost', 'second', 'lost as well'];
  // All four calls start without waiting for each other, and the shared `groupedId` makes them one
  // album. The odd positions, 1 and 3, get the unreadable photo.
  const answers = await Promise.all(
    captions.map((text, index) => {
      const attachment = index % 2 ? lost : makePhoto();
      return ada.methods.sendMessage({ chat, text, attachment, groupedId: '7' });
    }),
  );
  const locals = [];
  for (const _ of captions) locals.push((await ada.take('newMessage')).message);
  // Only the two failed calls name a `localId`, and each names its own, so the page can tell which
  // photos of the album failed.
  expect(answers.map((answer) => answer?.localId)).toEqual([undefined, locals[1].id, undefined, locals[3].id]);

  const received = [(await ben.take('newMessage')).message, (await ben.take('newMessage')).message];
  expect(received.map(({ content }) => content.text?.text)).toEqual(['first', 'second']);
  expect(received[0]).toMatchObject({ isInAlbum: true, groupedId: received[1].groupedId });
  const sent = [await ada.take('updateMessageSendSucceeded'), await ada.take('updateMessageSendSucceeded')];
  // The second message on the server belongs to the third local one. Matching them by position
  // would confirm the lost photo instead.
  expect(sent.map(({ localId }) => localId)).toEqual([locals[0].id, locals[2].id]);
});

test('a file that is gone with its page is reported as not sent, with its name', async () => {
  // JSON turns the `Blob` into an empty object. The name, type and size survive, but there are no
  // bytes left to send.
  const attachment: AppAttachment = JSON.parse(JSON.stringify(makePhoto()));
  expect(await ada.methods.sendMessage({ chat, attachment })).toMatchObject({ error: expect.any(String) });
  // Although it was a photo with known dimensions, it is shown as a document, which still gives
  // its name.
  expect((await ada.take('newMessage')).message.content).toMatchObject({ document: { fileName: 'view.jpg' } });
});

test('an album that the server refuses fails as a whole', async () => {
  server.control.failNext({ request: 'messages.SendMultiMedia', text: 'CHAT_SEND_PHOTOS_FORBIDDEN' });
  const send = () => ada.methods.sendMessage({ chat, attachment: makePhoto(), groupedId: '8' });
  // Both photos leave in a single request, so one refusal has to reach both calls, each with the
  // `localId` of its own message.
  const answers = await Promise.all([send(), send()]);
  const localIds = [(await ada.take('newMessage')).id, (await ada.take('newMessage')).id];
  expect(answers).toMatchObject(localIds.map((localId) => ({ localId })));
  expect((await ada.take('error')).error.message).toBe('CHAT_SEND_PHOTOS_FORBIDDEN');
});

// `reports` lists the progress values that are expected before the end. The user cancels at the
// last one: `[0]` stops at the first report, `[0, 1]` only when the file is fully uploaded.
test.each([
  ['at once, even when the file is small', [0]],
  ['just before the message leaves', [0, 1]],
])('an upload that the user ends %s sends nothing', async (_title, reports) => {
  const runs = server.control.countRuns({ request: 'messages.SendMedia' });
  // The wish to cancel is a property of the callback itself, so the mock needs `isCanceled` from
  // the start and sets it while it is being called.
  const onProgress = Object.assign(
    vi.fn((progress: number) => {
      onProgress.isCanceled = progress === reports.at(-1);
    }),
    { isCanceled: false },
  );
  // Cancelling isn't a failure, so no error is returned. The local message has been shown
  // nevertheless, and its id comes with each progress report.
  expect(await ada.methods.sendMessage({ chat, attachment: makePhoto() }, onProgress)).toBeUndefined();
  const { id } = await ada.take('newMessage');
  expect(onProgress.mock.calls).toEqual(reports.map((progress) => [progress, id]));
  // Earlier tests have sent media too, so the count is compared with the one from before, not with
  // zero.
  expect(server.control.countRuns({ request: 'messages.SendMedia' })).toBe(runs);
});

test('a message is marked as waiting only after a second, and as failed when the server refuses', async () => {
  // This message never gets an answer. Later ones in the same chat would wait for it, so it goes to another chat.
  const otherChat = await ada.findChat('clara_moss');
  server.control.ignoreNext({ request: 'messages.SendMessage' });
  void ada.methods.sendMessage({ chat: otherChat, text: 'Lost' });
  const { id } = await ada.take('newMessage');
  server.control.failNext({ request: 'messages.SendMessage', text: 'USER_IS_BLOCKED' });
  await ada.methods.sendMessage({ chat, text: 'Refused' });
  const { id: localId } = await ada.take('newMessage');
  expect(await ada.take('updateMessageSendFailed')).toMatchObject({ localId, error: 'USER_IS_BLOCKED' });
  // The first message is still without an answer and gets its mark about a second after it was
  // sent. The refused one had its answer earlier, so the first update with a `sendingState` must
  // not be about it.
  expect(await ada.take('updateMessage', ({ message }) => message.sendingState)).toMatchObject({ id });
});

test('forwarded messages keep their order and name their source; captions and authors can be left out', async () => {
  // One message is plain text and the other a photo with a caption, which `noCaptions` treats
  // differently below.
  const messages = [(await send({ text: 'one' })).sent, (await send({ text: 'two', attachment: makePhoto() })).sent];

  // The target is Ada's chat with herself. Messages there don't count as outgoing, although she
  // has sent them.
  const ownChat: AppChat = { ...chat, id: ada.currentUser.id, accessHash: ada.currentUser.accessHash };
  await ada.methods.forwardMessages({ fromChat: chat, toChat: ownChat, messages });
  for (const { id, content } of messages) {
    expect((await ada.take('newMessage')).message).toMatchObject({
      chatId: ownChat.id,
      isOutgoing: false,
      sendingState: 'messageSendingStatePending',
      content: { text: content.text },
      forwardInfo: { fromChatId: chat.id, fromMessageId: id, senderUserId: ada.currentUser.id },
    });
    const { message } = await ada.take('updateMessageSendSucceeded');
    expect(message.content.text).toEqual(content.text);
    // The page deletes fields that are present with the value `undefined`.
    expect(message).toHaveProperty('sendingState', undefined);
  }

  await ada.methods.forwardMessages({ fromChat: chat, toChat: chat, messages, noCaptions: true, noAuthors: true });
  const received = [(await ben.take('newMessage')).message, (await ben.take('newMessage')).message];
  const locals = [(await ada.take('newMessage')).message, (await ada.take('newMessage')).message];
  // `noCaptions` drops only text that goes with media: `one` is the whole message and stays, while
  // the photo loses `two`. The same must hold for Ada's local copies and for what Ben gets.
  for (const [first, second] of [locals, received]) {
    expect(first.content.text?.text).toBe('one');
    expect(second.content).toMatchObject({ photo: {} });
    expect(second.content.text).toBeUndefined();
    expect(second.forwardInfo).toBeUndefined();
  }
});

test('an edit shows at once, also on the other side, and is undone when the server refuses', async () => {
  const { sent, received } = await send({ text: '🌊' });
  // To a clock that is behind the server's, the message seems to come from the future.
  const message = { ...sent, date: sent.date + 5 };
  await ada.methods.editMessage({ chat, message, text: 'waves' });
  // The update that shows an edit at once has no date, so the condition passes over updates of the
  // same message that carry one.
  const takeEdit = () => ada.take('updateMessage', (update) => update.id === message.id && !update.message.date);
  expect((await takeEdit()).message).toEqual({ content: { text: { text: 'waves' } }, emojiOnlyCount: undefined });
  expect(await ben.take('updateMessage')).toMatchObject({
    id: received.id,
    message: { isEdited: true, content: { text: { text: 'waves' } } },
  });

  server.control.failNext({ request: 'messages.EditMessage', text: 'MESSAGE_EDIT_TIME_EXPIRED' });
  await ada.methods.editMessage({ chat, message, text: 'late' });
  expect((await takeEdit()).message.content).toEqual({ text: { text: 'late' } });
  // After the refusal, a second update restores the content of the `message` that was passed in.
  // That object still holds the wave, not `waves` from the first edit, and the emoji count comes
  // back with it.
  expect((await takeEdit()).message).toMatchObject({ content: { text: { text: '🌊' } }, emojiOnlyCount: 1 });
});

test('a scheduled message goes to its own list', async () => {
  // In seconds, and an hour ahead, so that the message is still waiting when the list is fetched.
  const scheduledAt = Math.floor(Date.now() / 1000) + 3600;
  await ada.methods.sendMessage({ chat, text: 'Later', scheduledAt });
  const { id: localId } = await ada.take('newScheduledMessage');
  const { message } = await ada.take('updateScheduledMessageSendSucceeded');
  expect(message).toMatchObject({ date: scheduledAt, isScheduled: true });
  const history = await ada.methods.fetchScheduledHistory({ chat });
  expect(history!.messages).toMatchObject([{ id: message.id, content: { text: { text: 'Later' } } }]);
  expect(localId).not.toBe(message.id);
});

test('files that were chosen together keep their order, however long each takes', async () => {
  // The first file is by far the largest. If each were sent as soon as its upload ended, the small
  // ones would overtake it.
  const files = [makeFile({ file: new Blob([new Uint8Array(3_000_000)]) }), makeFile({}), makePhoto()];
  const turns = files.map((attachment, index) => {
    // Only the first file has a `groupedId`, so the order has to hold between an album and files
    // that are sent singly. `isOneOfSeveral` marks all three as chosen together.
    const groupedId = index ? undefined : '9';
    return ada.methods.sendMessage({ chat, text: String(index), attachment, groupedId, isOneOfSeveral: true });
  });
  await Promise.all(turns);
  const received = [await ben.take('newMessage'), await ben.take('newMessage'), await ben.take('newMessage')];
  expect(received.map(({ message }) => message.content.text?.text)).toEqual(['0', '1', '2']);
});
