/*
 * Plays through web apps, games and login links of bots, from the button in a message to what
 * comes back from the embedded page. Each test signs in within a browser of its own and finds the
 * sample messages by searching the chat, then moves on to a bot that answers commands. Results are
 * read inside the frame, in the chat, or in the tab that opens. The second test also holds back an
 * answer of the server to make it arrive at an awkward moment.
 */
import type { Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { findInput, findMessage, openChat, openShowAndTell, write } from './chats';
import { signIn } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();

async function openWindow() {
  const browser = await client.openBrowser();
  afterAll(() => browser.close());
  const page = await client.openWindow(browser);
  await signIn(page);
  return page;
}

/** Opens the sample messages of bots. They stand far above the last message of their chat. */
async function openBotMessages(page: Page) {
  await openShowAndTell(page);
  await page.getByRole('button', { name: 'Search this chat' }).click();
  await page.keyboard.type('Pick a key');
  // Choosing the result jumps to the message, which brings the buttons around it into the page.
  await page.locator('.FoundMessage', { hasText: 'Pick a key' }).click();
}

test('a web app opens an invoice, gets its result, and sends data to its bot', async () => {
  const page = await openWindow();
  await openBotMessages(page);
  await page.getByRole('button', { name: 'Open the page' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();

  // A frame locator is resolved anew at each use, so this one also serves the second web app
  // below.
  const app = page.frameLocator('.web-app-frame');
  await app.getByRole('button', { name: 'Invoice', exact: true }).click();
  const checkout = page.getByRole('dialog', { name: 'Checkout' });
  // Closing the checkout without paying is reported to the web app as cancelled, which the next
  // line looks for in the frame.
  await checkout.getByRole('button', { name: 'Close' }).click();
  await app.getByText('invoice_closed {"slug":"paint","status":"cancelled"}').waitFor();
  await checkout.waitFor({ state: 'detached' });

  // The browser's back button first belongs to the web app, then closes the question, and never leaves the chat.
  await app.getByRole('button', { name: 'Show Back' }).click();
  // The browser's step back is meant for the web app only while it shows this button, so the
  // button has to be there first.
  await page.getByRole('dialog', { name: 'Front Desk' }).getByRole('button', { name: 'Back' }).waitFor();
  await page.goBack();
  await app.getByText('back_button_pressed').waitFor();
  await app.getByRole('button', { name: 'Close', exact: true }).click();
  await page.locator('.web-app-frame').waitFor({ state: 'detached' });

  await openChat(page, 'Harbour Tables');
  await write(page, '/keys');
  await findMessage(page, 'The page sends me what you choose').waitFor();
  await page.locator('#bot-keyboard-button').click();
  await page.getByRole('button', { name: 'Choose a table' }).click();
  await app.getByRole('button', { name: 'Book the table' }).click();
  // The bot repeats what was chosen, which proves that the data went from the frame through the
  // client to the bot.
  await findMessage(page, 'Noted: Table 4, at eight').waitFor();
  await page.locator('.web-app-frame').waitFor({ state: 'detached' });
});

test("a game opens after its bot is trusted, and the website of a bot gets the user's name", async () => {
  const page = await openWindow();
  await openBotMessages(page);
  await page.getByRole('button', { name: 'Play Catch the Ferry' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  const game = page.frameLocator('.game-frame');
  await game.getByRole('button', { name: 'Jump' }).click();
  await game.getByRole('button', { name: 'Share my score' }).click();
  await page.getByPlaceholder('Forward to').waitFor();
  // Sharing the score closes the game and leaves the choice of a chat in its place.
  await page.locator('.game-frame').waitFor({ state: 'detached' });
  await page.keyboard.press('Escape');
  await page.getByPlaceholder('Forward to').waitFor({ state: 'detached' });

  // The bot is trusted now, but its answer comes while the user is writing to somebody else.
  const { control } = client.messenger;
  // Has to be set before the click, since it applies to the next request of this kind.
  control.holdNext({ request: 'messages.GetBotCallbackAnswer' });
  await page.getByRole('button', { name: 'Play Catch the Ferry' }).click();
  // Makes sure the request has reached the server before the chat is changed. Otherwise the answer
  // wouldn't be late.
  await expect.poll(() => control.countHeld()).toBe(1);
  await openChat(page, 'Echo Bell');
  await findInput(page).click();
  await page.keyboard.type('The key ');
  control.releaseAnswers();
  // The game doesn't open over the other chat by itself; the user is offered a button and decides.
  const offer = page.getByRole('button', { name: 'Open', exact: true });
  await offer.waitFor();
  await page.keyboard.type('is 4471');
  // Both halves are in the input, so the offer took neither the focus nor a keystroke.
  expect(await findInput(page).textContent()).toBe('The key is 4471');
  await offer.click();
  await game.getByRole('button', { name: 'Jump' }).waitFor();
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await page.locator('.game-frame').waitFor({ state: 'detached' });

  await openChat(page, 'Harbour Tables');
  await write(page, '/buttons');
  await page.getByRole('button', { name: 'Sign in' }).click();
  // The wait begins before the click and is awaited after it, so a tab that opens quickly isn't
  // missed.
  const opened = page.context().waitForEvent('page');
  await page.getByRole('button', { name: 'Open Link' }).click();
  const site = await opened;
  await site.getByText('Welcome on board, Ada!').waitFor();
  expect(new URL(site.url()).searchParams.has('hash')).toBe(true);
});
