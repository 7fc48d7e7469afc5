/*
 * Checks how the client copes with a browser that doesn't let it read back what it has drawn. A
 * photo in a chat must arrive in its original size, which is read from the messenger's own data,
 * while a profile photo, which has to be cropped, ends in an explanation.
 */
import { expect, test } from 'vitest';
import { Api } from '../../localServer/schema';
import { chooseFiles, findMessage, makePhoto, openChat } from './chats';
import { signInAll } from './client';
import { openSettings } from './settings';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient({ browserName: 'guardedFirefox' });
const [ada] = await signInAll(client, '+12025550101');

test('if the browser hides what is drawn, photos are sent as they are, and a profile photo is refused in words', async () => {
  await openChat(ada, 'Ben Harbor');
  await chooseFiles(ada, 'Photo or Video', [makePhoto(1600, 1200)]);
  await ada.keyboard.type('The whole bay');
  await ada.keyboard.press('Enter');
  // The message has to be with the messenger before its data is read below.
  await findMessage(ada, 'The whole bay').getByLabel('Sent').waitFor();
  // Asks in the name of the receiver. The list of chats comes with their latest messages, among
  // them the photo.
  const request = new Api.messages.GetDialogs({ offsetPeer: new Api.InputPeerEmpty(), limit: 20 });
  const { messages } = client.messenger.control.runAs({ phone: '+12025550102', request }) as Api.messages.Dialogs;
  const sent = messages.find((one) => one instanceof Api.Message && one.message === 'The whole bay') as Api.Message;
  const { photo } = sent.media as Api.MessageMediaPhoto;
  // The last size has the full measures of the chosen picture, so it wasn't scaled down on the
  // way.
  expect((photo as Api.Photo).sizes.at(-1)).toMatchObject({ w: 1600, h: 1200 });

  await openSettings(ada, 'Edit Profile');
  await ada.locator('.AvatarEditable input').setInputFiles(makePhoto(400, 300));
  await ada.getByRole('button', { name: 'Crop image' }).click();
  await ada.getByText('allow it next to').waitFor();
});
