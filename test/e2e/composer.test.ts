import { expect, test } from 'vitest';
import { Api } from '../../localServer/schema';
import { findInput, findMessage, openChat } from './chats';
import { signIn } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const ada = await client.openWindow(await client.openBrowser());
await ada.addInitScript(() => {
  const { mediaDevices } = navigator;
  const getUserMedia = mediaDevices.getUserMedia.bind(mediaDevices);
  const tracks: MediaStreamTrack[] = [];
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
};

/** What came last in each of his chats. */
function readLastMediaOfBen() {
  const request = new Api.messages.GetDialogs({ offsetPeer: new Api.InputPeerEmpty(), limit: 20 });
  const answer = client.messenger.control.runAs({ phone: '+12025550102', request });
  const messages = 'messages' in answer ? answer.messages : [];
  return messages.flatMap((message) => (message instanceof Api.Message && message.media ? [message.media] : []));
}

test('a voice message arrives with its looks, and the microphone is free after each recording', async () => {
  await record();
  await ada.keyboard.press('Escape');
  await expect.poll(readTracks).toEqual(['ended']);
  await record();
  await openChat(ada, 'Clara Moss');
  await expect.poll(readTracks).toEqual(['ended', 'ended']);

  await openChat(ada, 'Ben Harbor');
  await record();
  await findInput(ada).press('Enter');
  await findMessage(ada, 'Voice message').waitFor();
  await expect.poll(readTracks).toEqual(['ended', 'ended', 'ended']);

  const isVoice = (media: Api.TypeMessageMedia) =>
    media instanceof Api.MessageMediaDocument &&
    media.document instanceof Api.Document &&
    media.document.mimeType === 'audio/ogg';
  await expect
    .poll(() => readLastMediaOfBen().find(isVoice))
    .toMatchObject({
      document: {
        mimeType: 'audio/ogg',
        // Of 63 bars, in 5 bits each.
        attributes: expect.arrayContaining([
          expect.objectContaining({ voice: true, duration: 1, waveform: expect.objectContaining({ length: 40 }) }),
        ]),
      },
    });
});

test('a quiz is sent with its right answer, and what was being written stays', async () => {
  await openChat(ada, 'Weekend Hikers');
  await findInput(ada).fill('half a thought');
  await ada.getByRole('button', { name: 'Add an attachment' }).last().click();
  await ada.getByRole('menuitem', { name: 'Poll' }).click();
  await ada.getByRole('textbox', { name: 'Ask a Question' }).fill('Which city has seven hills?');
  await ada.getByRole('textbox', { name: 'Add an answer' }).fill('Paris');
  await ada.getByRole('textbox', { name: 'Add an answer' }).fill('Rome');
  await ada.getByRole('checkbox', { name: 'Quiz mode' }).focus();
  await ada.keyboard.press('Space');
  await ada.getByRole('button', { name: 'Create' }).click();
  await ada.getByText('Please mark the correct answer.').waitFor();
  await ada.getByRole('radio').first().focus();
  await ada.keyboard.press('ArrowDown');
  await ada.getByRole('button', { name: 'Create' }).click();

  const isQuiz = (media: Api.TypeMessageMedia) => media instanceof Api.MessageMediaPoll && media.poll.quiz;
  await expect
    .poll(() => readLastMediaOfBen().find(isQuiz))
    .toMatchObject({
      poll: { question: 'Which city has seven hills?', answers: [{ text: 'Paris' }, { text: 'Rome' }] },
    });
  expect(await findInput(ada).textContent()).toContain('half a thought');
});
