/*
 * Runs the worker's methods for two accounts, Ada and Ben, against a local test server. One
 * account makes a change, and the test then checks the method's result, the updates that arrive,
 * or what the other account sees. The accounts and the server are shared by all tests here, so
 * changes to contacts, profile and photos carry over from one test to the next.
 */
import { expect, test } from 'vitest';
import { encodeJpeg } from '../../../../../localServer/files/jpeg';
import { drawLandscape } from '../../../../../localServer/seed/drawing/landscapes';
import { openWorkerAccount, startAccounts } from '../../../../../test/workerAccount';

const { server, ada, ben } = await startAccounts('ada', 'ben');
/**
 * Each account looks the other up by itself, because access hashes are only valid for the account
 * that received them.
 */
const benForAda = await ada.findChat('ben_harbor');
const adaForBen = await ben.findChat('ada_winter');

const makePicture = () =>
  new File([Uint8Array.from(encodeJpeg(drawLandscape(1, 64, 48)))], 'me.jpg', { type: 'image/jpeg' });

test('a contact gets a name of its own, and leaves the list again', async () => {
  const { id, accessHash } = benForAda;
  // Fetches the list anew on each call, so the expectations see the state on the server and not an
  // earlier result.
  const fetchListed = async () => (await ada.methods.fetchContactList())!.users.find((user) => user.id === id);

  expect(await ada.methods.updateContact({ id, accessHash, firstName: 'Benny' })).toBe(true);
  expect(await fetchListed()).toMatchObject({ firstName: 'Benny', isContact: true });

  await ada.methods.deleteContact({ id, accessHash });
  // Waits until the worker has also announced the deletion, not only answered the call.
  await ada.take('deleteContact', (update) => update.id === id);
  expect(await fetchListed()).toBeUndefined();

  // The steps above have already caused updates about Ben. Dropping them makes sure that the ones
  // taken below come from the import.
  ada.updates.length = 0;
  expect(await ada.methods.importContact({ phone: '12025550102', firstName: 'Ben' })).toEqual({ userId: id });
  await ada.take('updateUser', (update) => update.id === id && Boolean(update.user.isContact));
  await ada.take('updateChat', (update) => update.id === id);
  // No account has this number. The empty object shows that the request itself succeeded, as a
  // failure would give undefined.
  expect(await ada.methods.importContact({ phone: '100' })).toEqual({});
});

test('updating the profile changes no texts that are left out', async () => {
  const { updateProfile, fetchFullUser } = ada.methods;
  await updateProfile({ firstName: 'Ada', lastName: 'Winter', about: 'Back soon' });
  expect(await fetchFullUser(ada.currentUser)).toMatchObject({ fullInfo: { bio: 'Back soon' } });
  // An empty text is sent and clears the last name, whereas the first name and the bio are left
  // out and have to survive.
  await updateProfile({ lastName: '' });
  const { user, fullInfo } = (await fetchFullUser(ada.currentUser))!;
  // A cleared last name is undefined in the app's user, not an empty string.
  expect([user.firstName, user.lastName, fullInfo.bio]).toEqual(['Ada', undefined, 'Back soon']);
});

test('others see the new photo, and that the last one is gone', async () => {
  // Remembers the photo that Ben sees before the upload. It has to move to second place and is
  // made current again later.
  const [{ id: formerId }] = (await ben.methods.fetchProfilePhotos(adaForBen))!.photos;
  const { photo } = (await ada.methods.uploadProfilePhoto(makePicture()))!;
  // The newest photo comes first.
  expect(await ben.methods.fetchProfilePhotos(adaForBen)).toMatchObject({
    photos: [{ id: photo.id }, { id: formerId }],
  });

  // This photo isn't in the record store. The request must fail, and not delete the current photo.
  expect(await ada.methods.updateProfilePhoto({ id: '1' })).toBeUndefined();
  // Ben still sees the uploaded photo, so the refused call has changed nothing on the server.
  expect(await ben.methods.fetchFullUser(adaForBen)).toMatchObject({ user: { avatarHash: photo.id } });

  // Makes the former photo known to Ada's worker, since updateProfilePhoto gives up on photos that
  // aren't in the record store.
  await ada.methods.fetchProfilePhotos(ada.currentUser);
  // The file reference has expired, as it does after some hours.
  server.control.failNext({ request: 'photos.UpdateProfilePhoto', text: 'FILE_REFERENCE_EXPIRED' });
  // The call succeeds although its first request is made to fail, so the worker has to get a new
  // file reference and repeat the request.
  expect(await ada.methods.updateProfilePhoto({ id: formerId })).toMatchObject({ photo: { id: formerId } });
  // Deletes the current photo together with the former one, so that no older photo can take its
  // place and Ben sees no avatar at all.
  expect(await ada.methods.deleteProfilePhotos([photo, { id: formerId }])).toBe(true);
  expect((await ben.methods.fetchFullUser(adaForBen))!.user.avatarHash).toBeUndefined();
});

test('an uploaded wallpaper is only offered to its owner', async () => {
  const { slug } = (await ada.methods.uploadWallpaper(makePicture()))!.wallpaper;
  // Takes the account as a parameter, so the same check runs for the owner and for somebody else.
  const isOffered = async ({ methods }: typeof ada) =>
    (await methods.fetchWallpapers())!.wallpapers.some((wallpaper) => wallpaper.slug === slug);
  expect([await isOffered(ada), await isOffered(ben)]).toEqual([true, false]);
});

test('a photo that is suggested to somebody stands in the chat with them at once', async () => {
  await ada.methods.uploadContactProfilePhoto({ file: makePicture(), isSuggest: true, user: benForAda });
  // The message is taken from the updates of the sender, without loading the chat's history.
  const { message } = await ada.take('newMessage', ({ chatId }) => chatId === benForAda.id);
  expect(message).toMatchObject({ isOutgoing: true, content: { action: { type: 'suggestProfilePhoto' } } });
});

test('the most frequent correspondents come in their order and without oneself', async () => {
  const { ids, users } = (await ada.methods.fetchTopUsers())!;
  expect(ids).toContain(benForAda.id);
  expect(ids).not.toContain(ada.currentUser.id);
  // Checks that users and ids match position by position, which callers may rely on.
  expect(users.map(({ id }) => id)).toEqual(ids);
});

test('the other device hears who may see the phone number now', async () => {
  // A second session of Ada's account. It has to learn of the change through an update, since the
  // call is made in the first session.
  const tablet = await openWorkerAccount(server, '12025550101');
  // The rules without exceptions: nobody is allowed or blocked individually.
  const nobody = { allowedUsers: [], allowedChats: [], blockedUsers: [], blockedChats: [] };
  await ada.methods.setPrivacySettings('phoneNumber', { visibility: 'nobody', ...nobody });
  expect(await tablet.take('updatePrivacy')).toMatchObject({ key: 'phoneNumber', rules: { visibility: 'nobody' } });
  await tablet.close();
});
