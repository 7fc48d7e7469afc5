/*
 * Goes through the protections of one account: a password for new sign-ins, a hidden phone number
 * and a passcode. The tests share one page and one account, so the password stays set after the
 * first test. This doesn't disturb the later ones, since they sign in only with other numbers.
 * Opening the settings clicks rows from whatever screen is on top, so a test has to leave them at
 * their first screen, or the next has to reload.
 */
import { expect, test } from 'vitest';
import { findChat, openChat } from './chats';
import { signInAll } from './client';
import { choose, findScreen, openSettings, setPasscode, typeSecrets } from './settings';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada] = await signInAll(client, '+12025550101');

test('a new password is needed for the next sign-in, and that device can be signed out again', async () => {
  await openSettings(ada, 'Privacy and Security', 'Two-Step Verification', 'Set Password');
  // Each step waits for its own heading, so no secret is typed into the screen before. The last
  // code is wrong on purpose and leaves that screen open.
  await typeSecrets(
    ada,
    ['Enter your password', 'otter'],
    ['Enter the password again', 'otter'],
    ['Password Hint', 'swims'],
    ['Recovery Email', 'ada@example.org'],
    ['Recovery Email Code', '11111'],
  );
  await findScreen(ada).getByText('Invalid Code').waitFor();
  await findScreen(ada).getByRole('textbox').fill('12345');
  await choose(ada, 'Return to Settings');

  const browser = await client.openBrowser();
  const tablet = await client.openWindow(browser);
  await tablet.getByRole('button', { name: 'Log in by phone number' }).click();
  await tablet.locator('#sign-in-phone-number').fill('+12025550101');
  await tablet.getByRole('button', { name: 'Next' }).click();
  await tablet.locator('#sign-in-code').pressSequentially('50101');
  // The field is found by the hint that was typed in above, so this also checks that the hint
  // reaches the new device.
  await tablet.getByRole('textbox', { name: 'swims' }).fill('otter');
  await tablet.keyboard.press('Enter');
  await findChat(tablet, 'Echo Bell').waitFor();

  await choose(ada, 'Go back');
  await choose(ada, 'Devices');
  // The other devices are Ada's phone, laptop and tablet.
  const devices = findScreen(ada).locator('section', { hasText: 'Other devices' }).locator('.ListItem');
  await expect.poll(() => devices.count()).toBe(4);
  // The row with the local address belongs to the tablet that has just signed in. Ending its
  // session takes the count from 4 to 3, and the tablet returns to the sign-in screen without a
  // reload.
  await devices.filter({ hasText: '127.0.0.1' }).click();
  await ada.getByRole('dialog').getByRole('button', { name: 'End Session' }).click();
  await expect.poll(() => devices.count()).toBe(3);
  await tablet.getByRole('button', { name: 'Log in by phone number' }).waitFor();
  await browser.close();
  // Back at the first screen, where the next test looks for its first row.
  await choose(ada, 'Go back');
});

test('a phone number can be hidden from everybody but one person', async () => {
  await openSettings(ada, 'Privacy and Security', 'Who can see your phone number?');
  client.messenger.control.failNext({ request: 'account.SetPrivacy', text: 'PRIVACY_TOO_LONG' });
  await findScreen(ada).getByText('Nobody').click();
  await ada.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  // The choice made by the click has to be undone when the server refuses it.
  await expect.poll(() => findScreen(ada).getByRole('radio', { name: 'Contacts' }).isChecked()).toBe(true);

  await findScreen(ada).getByText('Nobody').click();
  await choose(ada, 'Always Allow');
  await findScreen(ada).getByRole('checkbox', { name: 'Ben Harbor' }).click();
  // The row of the same name opened the list of people, and this button confirms the choice.
  await findScreen(ada).getByRole('button', { name: 'Always Allow' }).click();
  await findScreen(ada).getByText('Nobody (-1,+1)').waitFor();

  // The index decides who may see the number: 0 gives true for Ben, who was just allowed, and 1
  // gives false for the other person.
  for (const [page, isSeen] of (await signInAll(client, '+12025550102', '+12025550104')).map(
    (page, i) => [page, !i] as const,
  )) {
    await openChat(page, 'Ada Winter');
    await page.locator('.MiddleHeader .title', { hasText: 'Ada Winter' }).click();
    const profile = page.locator('.Profile');
    // A count of 0 would also be found in a profile that is still empty, so the check of the
    // number waits for the user name.
    await profile.getByText('ada_winter').first().waitFor();
    await expect.poll(() => profile.getByText('+1 202 555 0101').count()).toBe(isSeen ? 1 : 0);
    await page.context().close();
  }
});

test('a passcode locks the chats after a reload, until it is turned off', async () => {
  // The test before ends deep in the settings. The reload closes them, so that the rows are found
  // from the first screen again.
  await ada.reload();
  await setPasscode(ada, '1234');
  await ada.reload();
  const passcode = ada.locator('#LockScreen').getByRole('textbox');
  for (const typed of ['4321', '1234']) {
    await passcode.fill(typed);
    await ada.keyboard.press('Enter');
    if (typed === '4321') await ada.locator('#LockScreen').getByText('Wrong passcode').waitFor();
  }
  await findChat(ada, 'Echo Bell').waitFor();

  await openSettings(ada, 'Privacy and Security', 'Passcode Lock', 'Turn Passcode Off');
  const current = findScreen(ada).getByRole('textbox', { name: 'Enter your current passcode' });
  await current.fill('4321');
  await ada.keyboard.press('Enter');
  await findScreen(ada).getByText('Wrong passcode').waitFor();
  await current.fill('1234');
  await ada.keyboard.press('Enter');
  // The reload has to wait for this screen, or it could come before the passcode is turned off.
  await findScreen(ada).getByRole('button', { name: 'Two-Step Verification' }).waitFor();
  await ada.reload();
  await findChat(ada, 'Echo Bell').waitFor();
  expect(await ada.locator('#LockScreen').count()).toBe(0);
});
