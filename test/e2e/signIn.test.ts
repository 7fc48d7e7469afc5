/*
 * Signs in through the screens a user sees: by phone number, password, QR code and registration,
 * and also with lost connections, steps back and a locked client. Each test opens a browser
 * context of its own and so begins signed out, while the messenger is shared by all. Success is
 * mostly read from the user id that the client stores. After each test, answers still held by the
 * messenger are released and the contexts closed, so nothing carries over to the next one.
 */
import type { BrowserContextOptions, Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { signIn } from './client';
import { setPasscode } from './settings';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();

const contexts: Awaited<ReturnType<typeof client.openBrowser>>[] = [];
// This also runs after a failed test, which may have left answers on hold. Taking the contexts out
// of the list while closing them means that none is closed twice.
afterEach(async () => {
  client.messenger.control.releaseAnswers();
  await Promise.all(contexts.splice(0).map((context) => context.close()));
});

/**
 * Remembers the context before a window is opened in it, so it is closed even if that fails.
 */
async function openPage(options?: BrowserContextOptions) {
  const context = await client.openBrowser(options);
  contexts.push(context);
  return client.openWindow(context);
}

/**
 * Before the sign-in there is no stored value, and the empty object gives an undefined id. A poll
 * can then go on, where parsing nothing would throw.
 */
const findUserId = (page: Page) =>
  page.evaluate(() => (JSON.parse(localStorage.user_auth ?? '{}') as { id?: string }).id);
const pressNext = (page: Page) => page.locator('button[type=submit]').click();
const field = (page: Page, name: string) => page.getByRole('textbox', { name });
const findError = (page: Page, text: string) => page.locator('label', { hasText: text });

test('signs in by phone number after a flood wait and a wrong code, and stays signed in after a reload', async () => {
  const page = await openPage();
  await page.getByRole('button', { name: 'Log in by phone number' }).click();
  await field(page, 'Your phone number').fill('+12025550101');

  client.messenger.control.failNext({ request: 'auth.SendCode', code: 420, text: 'FLOOD_WAIT_77' });
  await pressNext(page);
  await findError(page, 'Too many attempts').waitFor();
  // Only one request was set to fail, so the same number is accepted on the second press.
  await pressNext(page);

  await field(page, 'Code').pressSequentially('99999');
  await findError(page, 'Invalid code.').waitFor();
  // The messenger expects the last five digits of the number: 50101 for +12025550101. The code is
  // sent as soon as it is complete, so no button is pressed.
  await field(page, 'Code').fill('50101');
  await expect.poll(() => findUserId(page)).toBe('100000001');

  // The reload waits for the main screen, so it can't interrupt the sign-in.
  await page.locator('#Main').waitFor();
  await page.reload();
  await page.locator('#Main').waitFor();
  expect(await page.locator('.Auth').count()).toBe(0);
});

test('signs in with a password after a wrong one', async () => {
  const page = await openPage();
  await page.getByRole('button', { name: 'Log in by phone number' }).click();
  await field(page, 'Your phone number').fill('+12025550103');
  await pressNext(page);
  await field(page, 'Code').fill('50103');

  const password = page.locator('#sign-in-password');
  await password.fill('lamp');
  await page.keyboard.press('Enter');
  await findError(page, 'Incorrect password.').waitFor();
  await password.fill('lantern');
  await page.keyboard.press('Enter');
  await expect.poll(() => findUserId(page)).toBe('100000003');
});

test('signs in with a QR code that another device scans', async () => {
  const page = await openPage();
  await page.locator('.qr-container > svg').waitFor();
  // The code has to be on the screen first, since there must be a login token for the other device
  // to accept.
  client.messenger.control.acceptLoginToken({ phone: '+12025550102' });
  await expect.poll(() => findUserId(page)).toBe('100000002');
});

test('signs in although the connection breaks before the answer in each step', async () => {
  const { control } = client.messenger;
  const steps = ['help.GetConfig', 'auth.SendCode', 'auth.SignIn', 'messages.GetDialogs'];
  // The holds are set before the page opens, because the first of these requests is sent while it
  // loads.
  for (const request of steps) control.holdNext({ request });
  // The order matters: the request has arrived and its answer is held, then the connection is cut,
  // and only then is the answer released, so it can't reach the client. Released earlier, it would
  // simply arrive. The hold covers one request, so when the client asks again, it gets its answer.
  const loseAnswer = async (request: string) => {
    await expect.poll(() => control.countHeld({ request })).toBe(1);
    control.cutConnections();
    control.releaseAnswers({ request });
  };

  const page = await openPage();
  await loseAnswer('help.GetConfig');
  await page.getByRole('button', { name: 'Log in by phone number' }).click();
  await field(page, 'Your phone number').fill('+12025550101');
  await pressNext(page);
  await loseAnswer('auth.SendCode');
  await field(page, 'Code').fill('50101');
  await loseAnswer('auth.SignIn');
  await loseAnswer('messages.GetDialogs');
  await page.locator('.Chat').first().waitFor();
});

test('a new user signs up with a foreign number and in another language', async () => {
  const page = await openPage({ locale: 'ar' });
  await page.getByRole('button', { name: 'المتابعة بالعربية' }).click();
  await expect.poll(() => page.locator('html').getAttribute('lang')).toBe('ar');
  await page.getByRole('button', { name: 'تسجيل الدخول برقم الهاتف' }).click();

  const number = page.locator('#sign-in-phone-number');
  // Waits for the suggested country code, which could otherwise arrive later and replace the
  // chosen one.
  await expect.poll(() => number.inputValue()).toBe('+1 ');
  await page.locator('#sign-in-phone-code').click();
  // The typed letters narrow the list of countries, and Enter takes the match, whose code is +49.
  await page.keyboard.type('ger', { delay: 50 });
  await page.keyboard.press('Enter');
  await expect.poll(() => number.inputValue()).toBe('+49 ');
  // Typing adds the digits after the country code, where filling the field would replace it.
  await number.pressSequentially('3012345678');
  await pressNext(page);

  await page.locator('#sign-in-code').fill('45678');
  await page.locator('#registration-first-name').fill('Frieda');
  await pressNext(page);
  await expect.poll(() => findUserId(page)).toBe('500000001');
});

test('the back button leads from the code to the number, and then to the QR code', async () => {
  const page = await openPage();
  await page.getByRole('button', { name: 'Log in by phone number' }).click();
  await field(page, 'Your phone number').fill('+12025550101');
  await pressNext(page);
  await field(page, 'Code').waitFor();

  await page.evaluate(() => history.back());
  // The number is still there after the step back, now written with spaces.
  await expect.poll(() => field(page, 'Your phone number').inputValue()).toBe('+1 202 555 0101');
  await page.evaluate(() => history.back());
  await page.locator('.qr-container > svg').waitFor();
  // A complete sign-in shows that the screens still work after both steps back.
  await signIn(page);
});

test('a locked client can be signed out from any window, and nothing of the account remains', async () => {
  const page = await openPage();
  await signIn(page);
  await page.locator('.Chat', { hasText: 'Echo Bell' }).click();
  await setPasscode(page, '1234');
  await page.reload();
  await page.locator('#LockScreen').waitFor();

  // A second window in the same context shares its storage with the first, so it is locked too,
  // and signing out there clears the data of both.
  const other = await client.openWindow(page.context());
  await other.getByText('Log out', { exact: true }).click();
  await other.getByRole('dialog').getByRole('button', { name: 'Log out' }).click();
  await other.locator('.qr-container > svg').waitFor();
  // Lists the title of the page and every stored key and cache that is not expected to outlive an
  // account. Only the plain title may remain, so a new key that survives signing out makes this
  // test fail until it is cleared or added to the exceptions.
  const findLeftovers = () =>
    other.evaluate(async () => [
      document.title,
      ...Object.keys(localStorage).filter((key) => !['pv-active-tab', 'pv-multitab'].includes(key)),
      ...(await caches.keys()).filter((name) => !/^pv-(assets|lang-packs|removed-sessions)/.test(name)),
    ]);
  await expect.poll(findLeftovers).toEqual(['Parlevox']);

  // Another account signs in to the same storage, which would show anything left of the first.
  await signIn(other, '+12025550102');
  await other.locator('.Chat', { hasText: 'Ada Winter' }).waitFor();
});
