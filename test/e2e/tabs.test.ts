/*
 * Opens several windows of one browser, which share an account and choose one of themselves as the
 * master. The tests close, crash and reload windows, and then compare the state that each holds,
 * or wait for a message or file that can only arrive if the remaining windows still work together.
 * Windows of one test belong to the same browser context, and so share its storage and channels.
 * The two helpers at the end crash a page and make states comparable.
 */
import { fileURLToPath } from 'node:url';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { SeededRandom } from '../simulation/simulatedTime';
import { chooseFiles, makePhoto, openChat } from './chats';
import { signIn } from './client';
import { startSharedClient } from './sharedClient';

/**
 * Only the parts of the state that the tests read. The outbox is empty when nothing is waiting to
 * be sent.
 */
type State = {
  currentUserId?: string;
  connectionState?: string;
  isSynced?: boolean;
  byTabId: Record<number, { isMasterTab: boolean }>;
  outbox: object;
};
/** Builds for tests give the console access to the state. */
declare const getGlobal: () => State;

const MAX_WINDOWS = 5;
const STEPS = 14;

const client = await startSharedClient();

// The seed fixes the sequence of random numbers, so a failing run can be repeated with the same
// choices. The timing of the windows still varies.
test.each([1, 2])('windows that open, close and crash share one account and one master (seed %i)', async (seed) => {
  const random = new SeededRandom(seed);
  const browser = await client.openBrowser();
  const first = await client.openWindow(browser);
  await signIn(first);
  // A window that opens before the account is stored would not find it.
  await expect.poll(() => first.evaluate(() => localStorage.user_auth)).toContain('"id"');
  let windows = [first];

  const pickWindow = () => random.pick(windows);
  const leave = async (go: (page: Page) => Promise<unknown>) => {
    // The last window stays, so that there is always one to pick and one whose state can be read.
    if (windows.length === 1) return;
    const page = pickWindow();
    // Removed before it goes, so that no later step picks a window that is closing.
    windows = windows.filter((window) => window !== page);
    await go(page);
  };

  for (let step = 0; step < STEPS; step++) {
    const choice = random.next();
    // With room for another window, 0.3 opens one. With five windows open, the same number falls
    // through to the next branch and closes one.
    if (choice < 0.4 && windows.length < MAX_WINDOWS) windows.push(await client.openWindow(browser));
    else if (choice < 0.6) await leave((page) => page.close({ runBeforeUnload: true }));
    else if (choice < 0.75) await leave(crash);
    else if (choice < 0.9) await pickWindow().reload();
    else await pickWindow().locator('.Chat').first().waitFor();
  }

  const readStates = () => Promise.all(windows.map((page) => page.evaluate(() => JSON.stringify(getGlobal()))));
  await expect
    .poll(async () => {
      // All values are taken from one reading, so they have to be right at the same moment. The
      // user's id isn't among the expected values and only helps to understand a failure.
      const states = await readStates();
      const { currentUserId, connectionState, byTabId } = JSON.parse(states[0]) as State;
      // Closed and crashed windows have to disappear from here as well, because the number of tabs
      // is compared with that of the open windows.
      const tabs = Object.values(byTabId);
      return {
        states: new Set(states.map(sortKeys)).size,
        windows: tabs.length,
        masters: tabs.filter(({ isMasterTab }) => isMasterTab).length,
        currentUserId,
        connectionState,
      };
    })
    .toMatchObject({ states: 1, windows: windows.length, masters: 1, connectionState: 'connectionStateReady' });
  await browser.close();
});

test('a window that takes over from a busy one gets all messages of groups', async () => {
  const browser = await client.openBrowser();
  // A plain page is used because the script has to be registered before the first load, and for
  // this window alone.
  const first = await browser.newPage();
  await first.addInitScript(() => {
    // Of two masters, the one that has existed longer stays, so this window pretends to be younger.
    const { now } = Date;
    Date.now = () => now() + 60_000;
    const election = new BroadcastChannel('pv-establish');
    election.onmessage = () => {
      // Keeps the page busy for half a second on every message of the channel, so that its own
      // answers come late. The shifted clock doesn't matter here, as both readings are shifted
      // equally.
      for (const end = Date.now() + 500; Date.now() < end; );
    };
  });
  await first.goto(client.url);
  await signIn(first);
  await expect.poll(() => first.evaluate(() => getGlobal().isSynced)).toBe(true);
  const second = await client.openWindow(browser);
  // Integer keys are listed in ascending order, so the result doesn't depend on which window was
  // entered first. The expected pair means that there is exactly one master.
  const leads = () => second.evaluate(() => Object.values(getGlobal().byTabId).map(({ isMasterTab }) => isMasterTab));
  await expect.poll(leads).toEqual([false, true]);

  client.messenger.control.sendAs({ phone: '+12025550102', to: 'Book Circle', text: 'Chapter nine' });
  for (const page of [first, second]) await page.locator('.Chat', { hasText: 'Chapter nine' }).waitFor();
  await browser.close();
});

test("an account that isn't kept signed in moves from window to window, and ends with the last one", async () => {
  const browser = await client.openBrowser();
  const first = await client.openWindow(browser);
  await first.getByRole('button', { name: 'Log in by phone number' }).click();
  // Turns the option off, so the account must live in the open windows only.
  await first.getByText('Keep me signed in').click();
  await first.locator('#sign-in-phone-number').fill('+12025550101');
  await first.getByRole('button', { name: 'Next' }).click();
  await first.locator('#sign-in-code').pressSequentially('50101');
  await first.locator('.Chat').first().waitFor();

  const second = await client.openWindow(browser);
  await second.locator('.Chat').first().waitFor();
  await first.close({ runBeforeUnload: true });
  const third = await client.openWindow(browser);
  await third.locator('.Chat').first().waitFor();
  // Unlike the first window, this one gets no chance to hand anything over before it is gone.
  await crash(second);
  client.messenger.control.sendAs({ phone: '+12025550102', to: 'Book Circle', text: 'Chapter ten' });
  await third.locator('.Chat', { hasText: 'Chapter ten' }).waitFor();

  // No other window is left that could pass the account on, so the reload has to end at the
  // sign-in.
  await third.reload();
  await third.locator('.Auth').waitFor();
  await browser.close();
});

test('a photo and a film outlast the window that has sent them', async () => {
  const browser = await client.openBrowser();
  const first = await client.openWindow(browser);
  await signIn(first);
  const second = await client.openWindow(browser);
  for (const page of [first, second]) await openChat(page, 'Ben Harbor');
  const film = fileURLToPath(new URL('../../localServer/seed/media/clip.mp4', import.meta.url));
  await chooseFiles(second, 'Photo or Video', [makePhoto(400, 300)]);
  await second.keyboard.press('Enter');
  // The dialog of the photo has to be gone before the film opens its own.
  await second.getByRole('dialog').waitFor({ state: 'detached' });
  await chooseFiles(second, 'Photo or Video', film);
  await second.keyboard.press('Enter');

  const photo = first.locator('.Photo img.full-media').last();
  const video = first.locator('.Video video').last();
  // Both widths are 0 until the file has been read, so they show that the media really arrived.
  // The photo is made 400 wide, and 640 is the width of the film.
  const readWidths = async () => [
    await photo.evaluate((image) => (image as HTMLImageElement).naturalWidth),
    await video.evaluate((player) => (player as HTMLVideoElement).videoWidth),
  ];
  await expect.poll(readWidths).toEqual([400, 640]);
  // Nothing may be waiting to be sent any more when the sending window closes.
  await expect.poll(() => first.evaluate(() => Object.keys(getGlobal().outbox))).toEqual([]);
  await second.close({ runBeforeUnload: true });
  // Going to another chat and back makes the first window show both files anew, now without the
  // sender.
  await openChat(first, 'Book Circle');
  await openChat(first, 'Ben Harbor');
  await expect.poll(readWidths).toEqual([400, 640]);
  await browser.close();
});

test('an installed app on a phone shares the connection of the browser beside it', async () => {
  const browser = await client.openBrowser();
  await signIn(await client.openWindow(browser));

  // Applies to windows that open from now on, so the one that is already open remains an ordinary
  // browser window.
  await browser.addInitScript(() => {
    Object.defineProperty(navigator, 'userAgent', { value: 'Linux; Android 14' });
    const { matchMedia } = window;
    // Replacing the condition by "all" makes it match, while the rest of a query, and any other
    // query, works as usual.
    window.matchMedia = (query) => matchMedia(query.replace('(display-mode: standalone)', 'all'));
  });
  const app = await client.openWindow(browser);
  await app.locator('.Chat', { hasText: 'Ben Harbor' }).click();
  // The chat list only contains the last message of each chat, so the others come from the server.
  await app.locator('.Message').nth(9).waitFor();
  await browser.close();
});

async function crash(page: Page) {
  const session = await page.context().newCDPSession(page);
  // The listener is in place before the command is sent, so the event can't be missed.
  const crashed = page.waitForEvent('crash');
  // The page can't answer this call, since it crashes.
  void session.send('Page.crash').catch(() => {});
  await crashed;
}

/**
 * Windows may have added the same entries in a different order, which would make equal states look
 * different as text. Both {"b":1,"a":2} and {"a":2,"b":1} become the latter, at any depth. Arrays
 * keep their order, since it is part of their meaning.
 */
function sortKeys(json: string) {
  return JSON.stringify(JSON.parse(json), (_key, value: unknown) =>
    value && typeof value === 'object' && !Array.isArray(value)
      ? Object.fromEntries(Object.entries(value).sort(([a], [b]) => (a < b ? -1 : 1)))
      : value,
  );
}
