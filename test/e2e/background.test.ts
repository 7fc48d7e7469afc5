/*
 * Checks the work that the service worker does for the client: it takes in content from another
 * app and shows, removes and opens notifications. Both tests use one browser that may show
 * notifications, and the second depends on the sign-in of the first, as it opens its window
 * without one. The other people have no windows, so their messages go straight to the server
 * through `run`. The functions at the end are sent to the page or the worker as source text and
 * therefore can't use anything from this module.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { Api, type TlRequest } from '../../localServer/schema';
import { findMessage } from './chats';
import { signIn } from './client';
import { setPasscode } from './settings';
import { startSharedClient } from './sharedClient';

const ADA = '+12025550101';
const BEN = '+12025550102';
const CLARA = '+12025550103';

const client = await startSharedClient();
const browser = await client.openBrowser({ permissions: ['notifications'] });

const run = <Request extends TlRequest>(phone: string, request: Request) =>
  client.messenger.control.runAs({ phone, request });

/**
 * The lookup is made as the person who will use the peer, since an access hash is only valid for
 * the account that has received it.
 */
function findPeer(phone: string, username: string) {
  const [user] = run(phone, new Api.contacts.ResolveUsername({ username })).users as Api.User[];
  return new Api.InputPeerUser({ userId: user.id, accessHash: user.accessHash });
}

/**
 * Asks the registration, which belongs to the browser and not to one window, so a new window also
 * sees notifications from before it was opened.
 */
const readNotifications = (page: Page) =>
  page.evaluate(async () => {
    const registration = await navigator.serviceWorker.ready;
    return (await registration.getNotifications()).map(({ title, body }) => `${title}: ${body}`);
  });

test('content shared from another app waits for the sign-in, and is sent to the chosen chat', async () => {
  const first = await client.openWindow(browser);
  await expect.poll(() => first.evaluate(() => Boolean(navigator.serviceWorker.controller))).toBe(true);

  // A plain form plays the other app and posts the text and the files to the client's share
  // address. The same page then becomes the client.
  const page = await browser.newPage();
  await page.setContent(`
    <form method="post" enctype="multipart/form-data" action="${client.url}share/">
      <input name="text" value="Two maps"><input name="files" type="file" multiple><button>Share</button>
    </form>`);
  const files = ['north.txt', 'south.txt'].map((name) => ({
    name,
    mimeType: 'text/plain',
    buffer: Buffer.from(name),
  }));
  await page.locator('[type=file]').setInputFiles(files);
  await page.getByRole('button', { name: 'Share' }).click();
  // With this window gone, the sign-in has to happen in the page that received the content.
  await first.close();

  await signIn(page, ADA);
  await page.getByRole('dialog').getByText('Ben Harbor').click();
  await page.getByText('Send 2 Files').waitFor();
  await page.getByRole('button', { name: 'Send', exact: true }).click();
  for (const text of ['Two maps', ...files.map(({ name }) => name)]) await findMessage(page, text).waitFor();
  await page.close();
});

test('a notification stays until its message is read, and a click opens it after unlocking', async () => {
  const page = await client.openWindow(browser);
  const [worker] = browser.serviceWorkers();
  // A handle keeps the list in the worker, where it goes on growing. `evaluate` would return a
  // copy that stays empty.
  const shownTexts = await worker.evaluateHandle(followNotifications);
  // Chromium forgets a notification that appears while a page lists them, so they are listed after that.
  const expectNotification = async (window: Page, name: string, text: string) => {
    await expect.poll(() => shownTexts.evaluate((texts) => texts.at(-1))).toBe(text);
    // The whole list is compared, so Ben's second message must have replaced the notification of
    // his first.
    expect(await readNotifications(window)).toEqual([`${name}: ${text}`]);
  };
  await setPasscode(page, '1234');
  await lookAway(page);

  const write = (phone: string, message: string, randomId: bigint) =>
    run(phone, new Api.messages.SendMessage({ peer: findPeer(phone, 'ada_winter'), message, randomId }));
  // Gives the ids 1 and 2, and the later calls use 3 and 4. The ids must differ, since a repeated
  // one marks a message as sent before.
  for (const [index, text] of ['Ahoy', 'Land ahead'].entries()) write(BEN, text, BigInt(index + 1));
  await expectNotification(page, 'Ben Harbor', 'Land ahead');

  run(ADA, new Api.messages.ReadHistory({ peer: findPeer(ADA, 'ben_harbor'), maxId: 0 }));
  await expect.poll(() => readNotifications(page)).toEqual([]);

  write(CLARA, 'Drop the anchor', 3n);
  await expectNotification(page, 'Clara Moss', 'Drop the anchor');
  // No window is left when the notification is clicked, so the chat to open has to be remembered
  // until the next window is there and unlocked.
  await page.close();
  await worker.evaluate(clickNotification);

  const next = await client.openWindow(browser);
  await next.locator('#LockScreen').getByRole('textbox').fill('1234');
  await next.keyboard.press('Enter');
  await findMessage(next, 'Drop the anchor').waitFor();

  // The override belongs to the document of the old window, so the new one needs it again.
  await lookAway(next);
  write(BEN, 'Tell nobody', 4n);
  await expectNotification(next, 'Ben Harbor', 'Tell nobody');
  await next.keyboard.press('Control+Shift+L');
  // The time limit is short, since the browser itself removes notifications after some time.
  await expect.poll(() => readNotifications(next), { timeout: 5000 }).toEqual([]);
});

const lookAway = (page: Page) =>
  page.evaluate(() => {
    document.hasFocus = () => false;
  });

/** Runs in the service worker. Returns a list to which the text of each notification is added that has appeared. */
function followNotifications() {
  const texts: (string | undefined)[] = [];
  const { prototype } = ServiceWorkerRegistration;
  const { showNotification } = prototype;
  prototype.showNotification = async function (title, options) {
    // The text is added only after the original call has succeeded, so a listed text means that
    // its notification was shown.
    await showNotification.call(this, title, options);
    texts.push(options?.body);
  };
  return texts;
}

/** Runs in the service worker. It may only open windows after the user has clicked. */
async function clickNotification() {
  const worker = self as unknown as {
    registration: ServiceWorkerRegistration;
    clients: { openWindow(): Promise<void> };
    NotificationEvent: new (type: string, options: { notification: Notification }) => Event;
  };
  // The event below doesn't come from a real click, so the browser would refuse to open a window.
  // The test opens one itself.
  worker.clients.openWindow = async () => {};
  const [notification] = await worker.registration.getNotifications();
  self.dispatchEvent(new worker.NotificationEvent('notificationclick', { notification }));
}
