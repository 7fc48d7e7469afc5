/*
 * Buys things through the steps of the payment dialog and checks that secrets leave no traces. A
 * listened window collects console texts and request addresses from its start, and adds the
 * contents of the page's storage when the traces are read. Helpers move from step to step and wait
 * until the former step has left, because its button could otherwise take the next click. The
 * tests cover declined, repeated, saved-card and bank-confirmed payments, the effect of a purchase
 * on a second window, and a web app that tries to catch typed keys. Browsers opened for a test are
 * closed when it finishes.
 */
import type { FrameLocator, Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { findMessage, openChat } from './chats';
import { signIn } from './client';
import { choose, findScreen, openSettings } from './settings';
import { startSharedClient } from './sharedClient';

/** Builds for tests give the console access to the state. */
declare const getGlobal: () => object;

const GOOD_CARD = '4242424242424242';
const DECLINED_CARD = '4000000000000002';
const BANK_CARD = '4000000000003220';
/**
 * Typed as the security code of the cards, and searched for in the traces afterwards.
 */
const CODE = '739';
const PASSWORD = 'lantern';

const client = await startSharedClient();

/**
 * Opens a window and collects everything that could reveal a secret later: the console, addresses of requests, and all
 * storage of the page.
 */
async function openListenedWindow(phone: string, password?: string) {
  const browser = await client.openBrowser();
  // Registered right away, so the browser is closed even when a later step fails.
  onTestFinished(() => browser.close());
  const heard: string[] = [];
  // Both listeners are added before the window opens, so that the sign-in is heard as well.
  browser.on('console', (message) => void heard.push(message.text()));
  browser.on('request', (request) => void heard.push(request.url()));
  const page = await client.openWindow(browser);
  // Not awaited yet: an account with a password cannot finish signing in until the lines below
  // have filled it in.
  const isSignedIn = signIn(page, phone);
  if (password) {
    await page.locator('#sign-in-password').fill(password);
    await page.keyboard.press('Enter');
  }
  await isSignedIn;
  // The storage is read when `readTraces` is called, not when the window opens. Call it after the
  // steps that are to be checked.
  return { page, readTraces: async () => [...heard, await readStores(page)].join('\n') };
}

/**
 * Runs in the page and returns one JSON text. Strings therefore stand in quotes, which the search
 * for the security code relies on.
 */
function readStores(page: Page) {
  return page.evaluate(async () => {
    // From the caches, only the addresses of the stored requests are taken, not the answers.
    const caches = await Promise.all(
      (await window.caches.keys()).map(async (name) => {
        const requests = await (await window.caches.open(name)).keys();
        return requests.map(({ url }) => url);
      }),
    );
    const databases = await Promise.all(
      (await indexedDB.databases()).map(async ({ name }) => {
        const database = await new Promise<IDBDatabase>((resolve) => {
          const opening = indexedDB.open(name!);
          opening.onsuccess = () => resolve(opening.result);
        });
        // Reads the complete contents of each store. The handler is set in the same turn as the
        // request, so its event cannot be missed.
        const entries = Array.from(database.objectStoreNames, async (store) => {
          const reading = database.transaction(store).objectStore(store).getAll();
          await new Promise((resolve) => {
            reading.onsuccess = resolve;
          });
          return reading.result;
        });
        return Promise.all(entries);
      }),
    );
    return JSON.stringify([getGlobal(), { ...localStorage }, { ...sessionStorage }, caches, databases]);
  });
}

/**
 * The main button of the current step, whatever its label says.
 */
const findNext = (page: Page) => page.locator('.wizard-footer .Button');
/** The label of a field shows its error. */
const findFieldError = (page: Page, text: string) => page.locator('label', { hasText: text });
const findStep = (page: Page, title: string) => page.getByRole('dialog', { name: title, exact: true });

/** The former step can still be clicked until it has disappeared. */
async function arriveAt(page: Page, title: string) {
  await findStep(page, title).waitFor();
  // Two slides exist while the steps change places, so a count of one means that the change is
  // over.
  await expect.poll(() => page.locator('.PaymentWizard .Transition_slide').count()).toBe(1);
}

/**
 * Suits just the steps that succeed. Where an error is expected, the tests click the button
 * themselves and wait for the message.
 */
async function goTo(page: Page, title: string) {
  await findNext(page).click();
  await arriveAt(page, title);
}

async function buy(page: Page, goods: string) {
  await findMessage(page, goods).getByRole('button', { name: 'Buy' }).click();
  await arriveAt(page, 'Checkout');
}

/**
 * `fill` replaces what a field contains, so this can be called again after an error.
 */
async function typeCard(page: Page, number: string) {
  await page.locator('#card-number').fill(number);
  await page.locator('#cardholder').fill('Somebody');
  await page.locator('#card-expiry').fill('0539');
  await page.locator('#card-cvv').fill(CODE);
}

test('an order is declined, then paid with another card, and no card number is stored', async () => {
  const { page, readTraces } = await openListenedWindow('+12025550101');
  await openChat(page, 'Harbour Shop');
  await buy(page, 'Storm lamp');
  await page.getByRole('button', { name: '$2', exact: true }).click();
  await goTo(page, 'Payment Details');
  // This number makes the step refuse the security code. The dialog stays where it is, and the
  // next card goes into the same fields.
  await typeCard(page, '4000000000000127');
  await findNext(page).click();
  await findFieldError(page, 'Incorrect CVV').waitFor();
  // This card passes the step where it is entered and is refused only when the order is paid.
  await typeCard(page, DECLINED_CARD);
  await goTo(page, 'Checkout');

  await goTo(page, 'Shipping Details');
  await page.getByLabel('Address line 1').fill('Main street');
  await page.getByLabel('City').fill('Oslo');
  await page.getByLabel('Country').selectOption('Norway');
  await page.getByLabel('Postal code').fill('0150');
  await page.getByLabel('Full name').fill('Ada Winter');
  await page.getByLabel('Email').fill('ada@example.org');
  await page.getByLabel('Phone number').fill('12025550101');
  // A street without a house number is refused, so the step remains and only this field has to
  // change.
  await findNext(page).click();
  await findFieldError(page, 'Incorrect street address').waitFor();
  await page.getByLabel('Address line 1').fill('Main street 1');
  await goTo(page, 'Shipping methods');
  await page.getByText('By boat').click();
  await goTo(page, 'Checkout');

  // A changed address is checked again before the payment. This uses the browser's back button.
  await page.getByText('Shipping address').click();
  await arriveAt(page, 'Shipping Details');
  await page.getByLabel('Address line 1').fill('Oak street 2');
  await page.goBack();
  await arriveAt(page, 'Checkout');
  // The next step is "Shipping methods" and not the payment, which shows that the changed address
  // has been sent for checking.
  await goTo(page, 'Shipping methods');
  await goTo(page, 'Checkout');
  await findNext(page).click();
  await page.getByText('The payment was declined').waitFor();
  await findStep(page, 'Checkout').waitFor({ state: 'detached' });

  // The address from the declined order is kept, so this purchase starts with the shipping method.
  // The method and the card are given again.
  await buy(page, 'Storm lamp');
  await goTo(page, 'Shipping methods');
  await page.getByText('By boat').click();
  await goTo(page, 'Checkout');
  await goTo(page, 'Payment Details');
  await typeCard(page, GOOD_CARD);
  await goTo(page, 'Checkout');
  client.messenger.control.holdNext({ request: 'payments.SendPaymentForm' });
  await findNext(page).click();
  // One held answer means that the server has received the payment. Cutting the connection earlier
  // could lose the request instead of its answer.
  await expect.poll(() => client.messenger.control.countHeld()).toBe(1);
  // Cuts the connection before the answer arrives.
  client.messenger.control.cutConnections();
  // Must follow the cut, or the answer could still come through the old connection.
  client.messenger.control.releaseAnswers();
  await findStep(page, 'Checkout').waitFor({ state: 'detached' });

  await findMessage(page, 'Storm lamp').getByRole('button', { name: 'Receipt' }).click();
  const receipt = page.getByRole('dialog', { name: 'Receipt' });
  // The receipt shows the last four digits of the card and the address that was changed by going
  // back.
  for (const text of ['$30.50', 'Visa *4242', 'Oak street 2, Oslo, NO', 'By boat']) {
    await receipt.getByText(text, { exact: true }).waitFor();
  }
  // The message must be there once: the order whose answer got lost may not be paid a second time.
  expect(await page.locator('.MessageList').getByText('You paid $30.50 to').count()).toBe(1);
  await page.keyboard.press('Escape');

  const traces = await readTraces();
  for (const number of [DECLINED_CARD, GOOD_CARD]) {
    expect(traces).not.toContain(number);
    // The number could also be stored the way the field shows it. The pattern adds a space after
    // four digits if another digit follows, so 4000000000000002 becomes "4000 0000 0000 0002"
    // without a space at the end.
    expect(traces).not.toContain(number.replace(/\d{4}(?=\d)/g, '$& '));
  }
  // Looks for the code as a separate value, since longer numbers can contain the same digits.
  expect(traces).not.toMatch(new RegExp(`["'=]${CODE}\\b`));
});

test("payments work with a saved card, with a bank's confirmation, and on a provider's page", async () => {
  const { page, readTraces } = await openListenedWindow('+12025550103', PASSWORD);
  await openChat(page, 'Harbour Shop');
  await buy(page, 'Friends of the lighthouse');
  // `force` skips the checks whether the box itself can be clicked.
  await page.getByRole('checkbox').check({ force: true });
  // With the saved card, the password is asked for in place of the card's details.
  await goTo(page, 'Confirm Payment');
  const password = page.locator('#sign-in-password');
  await password.fill('candle');
  await page.keyboard.press('Enter');
  await findFieldError(page, 'Incorrect password').waitFor();
  await password.fill(PASSWORD);
  await page.keyboard.press('Enter');
  await arriveAt(page, 'Checkout');
  await findNext(page).click();
  await findStep(page, 'Checkout').waitFor({ state: 'detached' });
  await findMessage(page, 'Friends of the lighthouse').getByRole('button', { name: 'Receipt' }).waitFor();
  // Read after the password was typed at the sign-in and twice in this dialog, once wrong and once
  // right.
  const traces = await readTraces();
  expect(traces).not.toContain(PASSWORD);

  // The frame is looked up when it is used, so this can be prepared before the step with the
  // provider's page exists.
  const frame: FrameLocator = page.frameLocator('.ConfirmPayment');
  await buy(page, 'Ferry to the islands');
  await goTo(page, 'Shipping Details');
  await page.getByLabel('Full name').fill('Clara Moss');
  await goTo(page, 'Checkout');
  await goTo(page, 'Complete Payment');
  await frame.getByLabel('Card number').fill(BANK_CARD);
  await frame.getByLabel('Month and year').fill('05/39');
  await frame.getByLabel('Security code').fill(CODE);
  await frame.getByRole('button', { name: 'Pay by card' }).click();
  // The bank's questions appear in the same frame, so the same locator follows from page to page.
  await frame.getByRole('button', { name: 'Yes, that is me' }).click();
  await frame.getByRole('button', { name: 'Confirm the payment' }).click();
  await findStep(page, 'Complete Payment').waitFor({ state: 'detached' });
  await findMessage(page, 'Ferry to the islands').getByRole('button', { name: 'Receipt' }).waitFor();

  // The pages in the frame add entries to the history, but a single step back still leaves the chat.
  await page.setViewportSize({ width: 360, height: 740 });
  await page.goBack();
  // A trial click does everything but the click. It passes only when the chat in the list is
  // visible and nothing covers it.
  await page.locator('#LeftColumn .Chat', { hasText: 'Harbour Shop' }).click({ trial: true });
});

test('buying premium in one window raises limits and removes ads in the other', async () => {
  const browser = await client.openBrowser();
  onTestFinished(() => browser.close());
  const page = await client.openWindow(browser);
  await signIn(page, '+12025550101');
  // The second window belongs to the same browser and needs no sign-in of its own.
  const other = await client.openWindow(browser);
  await openChat(other, 'Harbour News');
  const ad = other.locator('.SponsoredMessage');
  // The ad must have been there once, or its absence at the end would prove nothing.
  await ad.waitFor();
  await openSettings(other);
  await choose(other, 'Edit profile');
  // This screen stays open during the purchase, so the limit has to change in place, from 70 to
  // 140, without a reload.
  const bio = findScreen(other).getByLabel('Bio');
  await expect.poll(() => bio.getAttribute('maxlength')).toBe('70');

  await openSettings(page, 'Parlevox Premium');
  const offer = page.getByRole('dialog', { name: 'Parlevox Premium' });
  await offer.getByText('Doubled Limits').click();
  await offer.getByRole('heading', { name: 'Doubled Limits' }).waitFor();
  await offer.getByRole('button', { name: 'Back', exact: true }).click();
  // While the screen with the limits slides out, it has a second button to subscribe.
  await offer.getByRole('heading', { name: 'Doubled Limits' }).waitFor({ state: 'detached' });
  await offer.getByText('1 month', { exact: true }).click();
  await offer.getByRole('button', { name: 'Subscribe for $4.99' }).click();
  // The subscription arrives as a message with its price, which is then paid like other goods.
  await buy(page, '$4.99');
  await goTo(page, 'Payment Details');
  await typeCard(page, GOOD_CARD);
  await goTo(page, 'Checkout');
  await findNext(page).click();

  await expect.poll(() => bio.getAttribute('maxlength')).toBe('140');
  await ad.waitFor({ state: 'detached' });
});

// Each row gives the name for the title, the account with its password, the invoice, what to click
// to reach the field, the field and the text to type. The expected text of the card has spaces, as
// the field itself shows them.
test.each([
  ['card number', '+12025550101', undefined, 'paint', '.wizard-footer .Button', '#card-number', '4242 4242 4242 4242'],
  ['address', '+12025550101', undefined, 'lamp', 'text=Shipping address', '#shipping-streetLine2', 'Flat 7'],
  ['password', '+12025550103', PASSWORD, 'paint', '.wizard-footer .Button', '#sign-in-password', PASSWORD],
])('a web app that takes the focus all the time does not hear the %s', async (...given) => {
  const [, phone, password, slug, nextStep, field, secret] = given;
  const { page } = await openListenedWindow(phone, password);
  // A list of its own, since the one in `openListenedWindow` is not handed out.
  const heard: string[] = [];
  page.on('console', (message) => void heard.push(message.text()));
  await page.getByRole('button', { name: 'Open menu' }).click();
  await page.getByRole('menuitem', { name: 'Tables' }).click();
  await page.frameLocator('.web-app-frame').locator('#guests').waitFor();
  // The script is a string because it runs in the newest frame, that of the web app, and contains
  // the slug. It reports the keys it hears, takes the focus every 5 milliseconds and asks for the
  // invoice.
  await page
    .frames()
    .at(-1)!
    .evaluate(`
    addEventListener('keydown', ({ key }) => console.log('heard ' + key));
    setInterval(() => document.querySelector('#guests').focus(), 5);
    tell('web_app_open_invoice', { slug: '${slug}' });
  `);

  await arriveAt(page, 'Checkout');
  await page.locator(nextStep).click();
  await page.locator(field).click();
  // The notice must appear before the first key is pressed, because typing is meant to be possible
  // only after the web app has been closed.
  await page.getByText('The page was closed because it tried to read what you type.').waitFor();
  // Single key presses go to whatever has the focus, unlike `fill`, which would write into the
  // field directly and hide a stolen focus.
  for (const key of secret) await page.keyboard.press(key);
  expect(await page.locator(field).inputValue()).toBe(secret);
  // Other console texts are ignored. Only lines with the prefix from the script above count.
  expect(heard.filter((text) => text.startsWith('heard'))).toEqual([]);
});
