/*
 * Runs settings actions against answers given by the test in place of the server, and checks the
 * state and the calls that result. Many checks come in two stages: the state right after the
 * action, then the state once the answer or failure has arrived. Each test starts from the same
 * signed-in user, restored by `beforeEach`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeGlobal, makeTab, makeUser } from '../../../test/makers';
import { isMobileLayoutNow } from '../../framework';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectTabRecord, selectUser, selectUserFullInfo } from '../../global/selectors';
import { ProfileEditProgress, SettingsScreens } from '../../shared/enums';
import type { AppPhoto, AppServerConfig } from '../../shared/types';
import '../chats';
import '../ui/columns';
import '../ui/toastsAndDialogs';
import '../users';
import '.';
import './password';

vi.mock('../../app/callApi', () => import('../../../test/actions'));
vi.mock('../../app/apiConnector', () => ({ toggleWorkerDebugMode: vi.fn() }));
// Keeps the real framework except for the layout check, which the last test sets for each case.
vi.mock('../../framework', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  isMobileLayoutNow: vi.fn(),
}));
vi.mock('../../app/notifications', () => ({}));
vi.mock('../../app/theme/peerColors', () => ({ applyPeerColors: vi.fn() }));
vi.mock('../../app/theme/theme', () => ({ switchTheme: vi.fn() }));

const actions = getActions();
const photo: AppPhoto = { id: '7', sizes: [] };
const earlierPhoto: AppPhoto = { id: '8', sizes: [] };
/**
 * The first photo is also the avatar, so moving another photo to the front has to affect both
 * fields.
 */
const own = makeUser({ id: '1', firstName: 'Ada', avatarHash: photo.id, photos: [photo, earlierPhoto] });

// One test switches to fake timers, under which the waiting in the others would not work as
// intended. The full info is added by hand to the state that `makeGlobal` returns.
beforeEach(() => {
  vi.useRealTimers();
  answerCalls();
  const global = makeGlobal({ currentUserId: own.id, users: [own] });
  setGlobal({ ...global, users: { ...global.users, fullInfoById: { 1: { profilePhoto: photo } } } });
});

test("a profile doesn't count as saved if the server has refused the username, which is checked again", async () => {
  answerCalls({ checkUsername: async () => ({ result: false }), updateProfile: async () => true as const });
  const profileEdit = () => selectTabRecord(getGlobal()).profileEdit;
  actions.updateProfile({ firstName: 'Grace', lastName: '', bio: 'Sailor', username: 'taken' });
  // Can be checked without waiting, because the action writes this progress before its first
  // `await`.
  expect(profileEdit()?.progress).toBe(ProfileEditProgress.InProgress);

  await vi.waitFor(() => expect(profileEdit()?.progress).toBe(ProfileEditProgress.Error));
  // Needs a wait of its own, since the check of the name begins after the error has been written.
  await vi.waitFor(() => expect(profileEdit()?.isUsernameAvailable).toBe(false));
  // The names and the bio were accepted in their own request, so they stay although the username
  // failed.
  expect(selectUser(getGlobal(), own.id)).toMatchObject({ firstName: 'Grace', avatarHash: photo.id });
  expect(selectUser(getGlobal(), own.id)?.usernames).toBeUndefined();
  expect(selectUserFullInfo(getGlobal(), own.id)?.bio).toBe('Sailor');
});

test('whoever sets a password after another device learns that theirs was not saved', async () => {
  // The password is refused, and the information fetched afterwards shows that one exists. The
  // hint "tree" can therefore only come from the second answer.
  answerCalls({
    updatePassword: async () => false,
    getPasswordInfo: async () => ({ hasPassword: true, hint: 'tree' }),
  });
  const onSuccess = vi.fn();
  actions.updatePassword({ currentPassword: '', password: 'otter', onSuccess });
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).notifications).toHaveLength(1));
  expect(getGlobal().twoFaSettings.hint).toBe('tree');
  expect(onSuccess).not.toHaveBeenCalled();
});

test('an earlier photo becomes the first at once, and the old order returns if the request fails', async () => {
  actions.updateProfilePhoto({ photo: earlierPhoto });
  // Read before any `await`, so this is the state shown ahead of the answer. No answer is set up
  // for the request, which makes it fail.
  const changed = selectUser(getGlobal(), own.id);
  expect(changed?.avatarHash).toBeUndefined();
  expect(changed?.photos).toEqual([earlierPhoto, photo]);
  await vi.waitFor(() => expect(selectUser(getGlobal(), own.id)).toEqual(own));
  expect(selectUserFullInfo(getGlobal(), own.id)?.profilePhoto).toBe(photo);
});

test('after a failed upload, another wallpaper can be uploaded', async () => {
  const revoke = vi.spyOn(URL, 'revokeObjectURL');
  actions.uploadWallpaper(new File(['x'], 'sea.jpg', { type: 'image/jpeg' }));
  // The entry has to be picked up now, because the failure empties the list and its blob URL is
  // needed for the last check.
  const [{ document }] = getGlobal().settings.loadedWallpapers!;
  await vi.waitFor(() => expect(getGlobal().settings.loadedWallpapers).toEqual([]));
  expect(revoke).toHaveBeenCalledWith(document.previewBlobUrl);
});

// The delays are in seconds. An expiry 100 seconds ago still waits 60, which prevents a constant
// loop of requests. Forty days are 3,456,000 seconds, more than `setTimeout` can take: its limit
// of 2,147,483,647 milliseconds gives 2,147,483 whole seconds.
test.each([
  ['that has run out', -100, 60],
  ['for a month', 40 * 86_400, 2_147_483],
])('a configuration %s is reloaded in time', async (_what, secondsLeft, delay) => {
  vi.useFakeTimers();
  const expiresAt = Math.floor(Date.now() / 1000) + secondsLeft;
  answerCalls({ fetchConfig: async () => ({ expiresAt }) as AppServerConfig });
  actions.loadConfig();
  // Stops one second before the delay ends, then goes one second past it. For 60 seconds, that
  // means one call at 59 and two at 61.
  await vi.advanceTimersByTimeAsync((delay - 1) * 1000);
  expect(getCalls('fetchConfig')).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(2000);
  expect(getCalls('fetchConfig')).toHaveLength(2);
});

test('disabling plain HTTP also disables its forced use', async () => {
  actions.setSettingOption({ shouldForceHttpTransport: true });
  await Promise.resolve();
  // Starts with fresh answers and calls, so the checks below concern the second change.
  answerCalls();

  actions.setSettingOption({ shouldAllowHttpTransport: false });
  await vi.waitFor(() => expect(getCalls('setForceHttpTransport')).toEqual([[false]]));
  expect(getCalls('setAllowHttpTransport')).toEqual([[false]]);
  expect(getGlobal().settings.byKey.shouldForceHttpTransport).toBe(false);
});

// The last number is how many message lists remain open: the tablet keeps its chat, the phone
// closes it.
test.each([
  ['a tablet moves the open chat', false, 1],
  ['a phone closes the open chat', true, 0],
])('%s to show the settings', (_what, isMobile, openListsCount) => {
  vi.mocked(isMobileLayoutNow).mockReturnValue(isMobile);
  const tab = makeTab({ messageLists: [{ chatId: '2', threadId: -1, type: 'thread' }], isLeftColumnShown: false });
  setGlobal({ ...getGlobal(), byTabId: { [tab.id]: tab } });
  actions.requestNextSettingsScreen({ screen: SettingsScreens.Main });

  const { nextSettingsScreen, isLeftColumnShown, messageLists } = selectTabRecord(getGlobal());
  // `SettingsScreens.Main` is 0, so this also covers that a falsy screen counts as a request and
  // not as a missing one.
  expect({ nextSettingsScreen, isLeftColumnShown }).toEqual({ nextSettingsScreen: 0, isLeftColumnShown: true });
  expect(messageLists).toHaveLength(openListsCount);
});
