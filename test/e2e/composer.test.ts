/*
 * Records voice messages and creates a quiz in Ada's window, then reads what has arrived by
 * sending requests to the local messenger as Ben. The setup runs once, before the tests: it wraps
 * the microphone, reloads, signs in and opens the chat with Ben. Both tests share this window, and
 * the first one relies on that chat being open, while the second opens a group for itself. The
 * list of microphone tracks grows with each recording, so its expected states get longer along the
 * first test.
 */
import { expect, test } from 'vitest';
import { Api, type TlRequest } from '../../localServer/schema';
import { findInput, openChat, waitForFrames } from './chats';
import { signIn } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const ada = await client.openWindow(await client.openBrowser());
// An init script only runs in documents that load after it was added. The window already shows the
// client, hence the reload below.
await ada.addInitScript(() => {
  const { mediaDevices } = navigator;
  const getUserMedia = mediaDevices.getUserMedia.bind(mediaDevices);
  const tracks: MediaStreamTrack[] = [];
  // The states are read anew at each call, in the order in which the tracks were opened, so a list
  // like 'ended', 'live' means that only the second recording is still open.
  Object.assign(window, { readTracks: () => tracks.map(({ readyState }) => readyState) });
  mediaDevices.getUserMedia = async (constraints) => {
    const stream = await getUserMedia(constraints);
    tracks.push(...stream.getTracks());
    return stream;
  };
});
await ada.reload();
await signIn(ada);
await openChat(ada, 'Ben Harbor');

const readTracks = () => ada.evaluate(() => (window as unknown as { readTracks: () => string[] }).readTracks());
const record = async () => {
  await ada.getByRole('button', { name: 'Record a voice message' }).last().click();
  await ada.getByRole('timer').waitFor();
  await waitForFrames(ada);
};

const runAsBen = <Request extends TlRequest>(request: Request) =>
  client.messenger.control.runAs({ phone: '+12025550102', request });

/** The media of the latest message in each of Ben's chats. */
function readLastMedia() {
  const answer = runAsBen(new Api.messages.GetDialogs({ offsetPeer: new Api.InputPeerEmpty(), limit: 20 }));
  // An answer of a kind without messages counts as an empty list, so that a poll simply tries
  // again.
  const messages = 'messages' in answer ? answer.messages : [];
  return messages.flatMap((message) => (message instanceof Api.Message && message.media ? [message.media] : []));
}

/**
 * Returns undefined until a document with the expected file name and a voice attribute is the
 * latest message of one of the chats, which lets the caller poll it.
 */
function readRecordedMessage() {
  for (const media of readLastMedia()) {
    if (!(media instanceof Api.MessageMediaDocument && media.document instanceof Api.Document)) continue;
    // The fields that remain besides the attributes are spread into the location below, which
    // tells the messenger which file to read.
    const { attributes, ...document } = media.document;
    if (!attributes.some((one) => 'fileName' in one && one.fileName === 'wonderful-voice-message.ogg')) continue;
    const voice = attributes.find((attribute) => attribute instanceof Api.DocumentAttributeAudio && attribute.voice);
    if (!(voice instanceof Api.DocumentAttributeAudio)) continue;

    const location = new Api.InputDocumentFileLocation({ ...document, thumbSize: '' });
    const file = runAsBen(new Api.upload.GetFile({ location, offset: 0n, limit: 4096 }));
    // Latin-1 turns each byte into exactly one character, so the binary start of the file can be
    // compared with a pattern.
    return { bars: voice.waveform?.length, start: 'bytes' in file ? Buffer.from(file.bytes).toString('latin1') : '' };
  }
  return undefined;
}

test('a voice message arrives with its waveform, and the microphone is released after each recording', async () => {
  const question = ada.getByRole('dialog', { name: 'Voice message' });
  await record();
  // Going back and pressing Escape can both be mistakes, so the client asks before it throws a recording away.
  await ada.evaluate('history.back()');
  await question.getByRole('button', { name: 'Cancel' }).click();
  // The first question has to be gone before Escape is pressed. Otherwise the key would meet the
  // open dialog, and the next wait could find the old question instead of a new one.
  await question.waitFor({ state: 'detached' });
  await ada.keyboard.press('Escape');
  await question.waitFor();
  // Being asked doesn't stop the recording; only the deletion below ends the track.
  expect(await readTracks()).toEqual(['live']);
  await question.getByRole('button', { name: 'Delete' }).click();
  await expect.poll(readTracks).toEqual(['ended']);

  // Neither does a story or another chat delete a recording without a question.
  await record();
  // Waits until the timer has passed its first second, as any text that begins with 0:00 is
  // refused.
  await expect.poll(() => ada.getByRole('timer').textContent()).not.toMatch(/^0:00/);
  await ada.locator('.MiddleHeader .Avatar').click();
  await question.getByRole('button', { name: 'Delete' }).click();
  await ada.locator('#StoryViewer').waitFor();
  await expect.poll(readTracks).toEqual(['ended', 'ended']);
  await ada.keyboard.press('Escape');
  await ada.locator('#StoryViewer').waitFor({ state: 'detached' });

  await record();
  await findInput(ada).press('Enter');
  await expect.poll(readTracks).toEqual(['ended', 'ended', 'ended']);

  // The `s` flag lets the dot match line breaks too, which may occur among the binary bytes
  // between the two marks.
  await expect.poll(readRecordedMessage).toEqual({ bars: 63, start: expect.stringMatching(/^OggS.*OpusHead/s) });
});

test('a quiz is sent with its right answer, and the draft in the message input stays', async () => {
  await openChat(ada, 'Weekend Hikers');
  await findInput(ada).fill('half a thought');
  await ada.getByRole('button', { name: 'Add an attachment' }).last().click();
  await ada.getByRole('menuitem', { name: 'Poll' }).click();
  const question = ada.getByRole('textbox', { name: 'Ask a Question' });
  await question.waitFor();
  await waitForFrames(ada);
  await question.fill('Which city has seven hills?');
  await ada.getByRole('textbox', { name: 'Add an answer' }).fill('Paris');
  // Once the first field is filled, it is called 'Answer' and a new empty one takes the name 'Add
  // an answer'. Without this wait, 'Rome' could overwrite 'Paris'.
  await ada.getByRole('textbox', { name: 'Answer', exact: true }).waitFor();
  await ada.getByRole('textbox', { name: 'Add an answer' }).fill('Rome');
  await ada.getByRole('checkbox', { name: 'Quiz mode' }).focus();
  await ada.keyboard.press('Space');
  // The first attempt has to be refused, because no answer is marked as correct yet.
  await ada.getByRole('button', { name: 'Create' }).click();
  await ada.getByText('Please mark the correct answer.').waitFor();
  // The chat behind the dialog contains polls as well.
  const answers = ada.getByRole('dialog').getByRole('radio');
  // Starts from the first answer each time, so a repeated attempt ends at the second one again
  // instead of moving on from where the last attempt stopped.
  const chooseSecond = async () => {
    await answers.first().focus();
    await ada.keyboard.press('ArrowDown');
    return answers.nth(1).isChecked();
  };
  await expect.poll(chooseSecond).toBe(true);
  await waitForFrames(ada);
  await ada.getByRole('button', { name: 'Create' }).click();

  const isQuiz = (media: Api.TypeMessageMedia) => media instanceof Api.MessageMediaPoll && media.poll.quiz;
  // As long as no quiz is the latest message of a chat, `find` gives undefined and the poll goes
  // on.
  await expect
    .poll(() => readLastMedia().find(isQuiz))
    .toMatchObject({
      poll: { question: 'Which city has seven hills?', answers: [{ text: 'Paris' }, { text: 'Rome' }] },
    });
  await expect.poll(() => findInput(ada).textContent()).toContain('half a thought');
});
