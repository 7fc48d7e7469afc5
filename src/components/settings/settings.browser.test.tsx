/*
 * Renders settings screens in a real page and checks behaviour that depends on the browser or on
 * changes of the global state. Each test starts with fresh texts, answers and a single current
 * user. Media requests are recorded but never answered, so a test can tell from the requested hash
 * which photo a row wants to show. To imitate a change made elsewhere, the tests update the global
 * state while a screen is open.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { answerCalls } from '../../../test/actions';
import { makeGlobal, makeUser } from '../../../test/makers';
import { renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import '../../actions/signedIn';
import Vexel, { configureFramework } from '../../framework';
import { getGlobal, setGlobal } from '../../global';
import { replaceSettings, updatePasscodeSettings, updateUserFullInfoEntry } from '../../global/reducers';
import { ManagementScreens, SettingsScreens } from '../../shared/enums';
import ContactEditor from '../management/ContactEditor';
import PublicPhoto from './privacy/PublicPhoto';
import './room';
import Settings from './Settings';
import '../../styles/index.scss';

/**
 * The promise never settles, so no image has to be supplied and only the requested hashes matter.
 */
const fetchMedia = vi.fn((_mediaHash: string) => new Promise(() => {}));
// Nothing is ever found in memory, so a component that needs a photo has to call `fetchMedia`,
// where the request can be seen.
configureFramework({ fetchMedia, getMediaFromMemory: () => undefined });

function show(screen: SettingsScreens) {
  renderInPage(<Settings currentScreen={screen} isActive onScreenSelect={() => {}} onReset={() => {}} />);
}

beforeEach(async () => {
  await setUpTexts(false);
  answerCalls();
  setGlobal(makeGlobal({ currentUserId: '1', users: [makeUser({ id: '1', avatarHash: 'shown' })] }));
});

test('the volume can be changed even if the browser blocks notifications', async () => {
  // The permission is a read-only property of the browser, so its getter is replaced instead of
  // assigning a value.
  vi.spyOn(Notification, 'permission', 'get').mockReturnValue('denied');
  show(SettingsScreens.Notifications);
  await expect.element(page.getByText('Your browser blocks notifications')).toBeVisible();
  await expect.element(page.getByRole('slider', { name: 'Sound' })).toBeEnabled();
});

test('the row that removes a photo shows the photo that it removes', async () => {
  const makePhoto = (id: string) => ({ id, sizes: [] });
  // The three photos have different ids, so a hash such as 'photo9?size=m' can come only from the
  // fallback photo.
  const fullInfo = { personalPhoto: makePhoto('7'), profilePhoto: makePhoto('8'), fallbackPhoto: makePhoto('9') };
  setGlobal(updateUserFullInfoEntry(getGlobal(), '1', fullInfo));
  renderInPage(<PublicPhoto />);
  await expect.poll(() => fetchMedia.mock.calls.map(([hash]) => hash)).toEqual(['photo9?size=m']);

  // The earlier request is forgotten, so that the next check sees only what is requested from here
  // on.
  fetchMedia.mockClear();
  const stackProps = { onScreenSelect: () => {}, onChatMemberSelect: () => {}, onBack: () => {}, onClose: () => {} };
  renderInPage(<ContactEditor chatId="1" screen={ManagementScreens.Initial} isActive isOpen {...stackProps} />);
  // Unlike the check above, this one accepts further requests, as long as the profile photo is
  // among them.
  await expect.poll(() => fetchMedia.mock.calls.map(([hash]) => hash)).toContain('photo8?size=m');
});

test('if the passcode or password is set or removed elsewhere, the screen shows the new state', async () => {
  show(SettingsScreens.PasscodeNewPasscode);
  await expect.element(page.getByRole('textbox', { name: 'Enter a new passcode' })).toBeVisible();
  // The passcode appears while the screen for entering a new one is open, so that screen no longer
  // fits the state and the enabled one must be shown.
  setGlobal(updatePasscodeSettings(getGlobal(), { hasPasscode: true }));
  await expect.element(page.getByText('Local passcode is enabled.')).toBeVisible();

  // The password has to exist before the next screen is shown, since turning it off only makes
  // sense with a password. Removing it afterwards tests the opposite direction.
  setGlobal(replaceSettings(getGlobal(), { hasPassword: true }));
  show(SettingsScreens.TwoFaTurnOff);
  await expect.element(page.getByRole('textbox', { name: 'Current Password' })).toBeVisible();
  setGlobal(replaceSettings(getGlobal(), { hasPassword: false }));
  await expect.element(page.getByRole('button', { name: 'Set Password' })).toBeVisible();
});
