/*
 * Measures two windows in one page by the time they take on the main thread. First it types into
 * the card form of two goods, then it opens the premium window over and over from the settings,
 * with all films and with just one, and reads the heap around the openings with all films. The
 * order matters: nothing here switches the server back from one film, so that part comes last.
 */
import type { CDPSession, Page } from 'playwright-core';
import { findMessage, openChat } from '../../test/e2e/chats';
import { signIn } from '../../test/e2e/client';
import type { Accounts } from './openSubjects';
import { print, printRow, takeTurns } from './report';
import { readThreadTime, sleep } from './subject';

/** Only the form for the postcards asks for the country of the card. */
const GOODS = ['Storm lamp', 'Twelve postcards'];
const ROUNDS = 5;
const KEYS = 50;
/** A feature with a video. */
const FEATURE = 'Voice to Text';
const OPENINGS = 20;
const REST_MS = 700;

/**
 * Measures typing in the card form with and without a list of countries, and opening the premium window with one video
 * and with all.
 */
export async function measurePayments({ client }: Accounts) {
  const browser = await client.openBrowser({ viewport: { width: 1280, height: 800 } });
  const page = await client.openWindow(browser);
  await signIn(page);
  const session = await browser.newCDPSession(page);
  await session.send('Performance.enable');

  await openChat(page, 'Harbour Shop');
  const keys = await takeTurns(ROUNDS, GOODS, (goods) => typeCard(page, session, goods));

  await page.getByRole('button', { name: 'Open menu' }).click();
  await page.getByRole('menuitem', { name: 'Settings' }).click();
  const openAll = () => takeTurns(ROUNDS, [page], () => openPremium(page, session));
  // Its times aren't used: these openings load what later ones share, so that it doesn't count as
  // growth of the memory.
  await openAll();
  const memory = await readHeap(session);
  // A single subject gives a single entry, which becomes one column below. These openings serve
  // for both the time and the memory.
  const [manyFilms] = await takeTurns(OPENINGS, [page], () => openPremium(page, session));
  const memoryAfter = await readHeap(session);
  client.messenger.control.keepPremiumFilm({ feature: 'voice_to_text' });
  const [oneFilm] = await openAll();
  await page.close();

  printRow('', ['card alone', 'with countries']);
  const [alone, besideCountries] = print('Key in the card form: main thread', keys, (time) => time);
  printRow('', ['one film', 'all films']);
  const [one, all] = print('Premium window with a feature: main thread', [oneFilm, manyFilms], (time) => time);
  console.log(`\nBeside all countries a key costs ${(besideCountries / alone).toFixed(2)} times as much (goal: 1.25).`);
  console.log(`With all films the premium window costs ${(all / one).toFixed(2)} times as much (goal: 1.25),`);
  // 84 MB after 80 MB would be 5.0 %.
  console.log(
    `and ${OPENINGS} openings leave ${((memoryAfter / memory - 1) * 100).toFixed(1)} % more memory (goal: 5 %).\n`,
  );
}

/** Returns the main-thread milliseconds of one key. */
async function typeCard(page: Page, session: CDPSession, goods: string) {
  await findMessage(page, goods).getByRole('button', { name: 'Buy' }).click();
  await page.getByText('Payment method').click();
  await page.locator('#card-number').click();
  // Lets the work of opening the form end before the first reading, so that it isn't counted with
  // the keys.
  await sleep(REST_MS);
  const before = await readThreadTime(session);
  // Digits and deletions alternate, so the 50 keys add no more than one digit at a time and remove
  // the last one again.
  for (let i = 0; i < KEYS; i++) await page.keyboard.press(i % 2 ? 'Backspace' : '4');
  const time = (await readThreadTime(session)) - before;
  await page.keyboard.press('Escape');
  await page.locator('.PaymentWizard').waitFor({ state: 'detached' });
  return time / KEYS;
}

async function openPremium(page: Page, session: CDPSession) {
  // Read before the clicks, unlike in `typeCard`, because the opening itself is measured, together
  // with what follows during the pause.
  const before = await readThreadTime(session);
  await page.locator('#Settings').getByRole('button', { name: 'Parlevox Premium' }).click();
  await page.locator('.PremiumFeatureItem', { hasText: FEATURE }).click();
  await page.getByRole('heading', { name: FEATURE }).waitFor();
  await sleep(REST_MS);
  const time = (await readThreadTime(session)) - before;
  await page.keyboard.press('Escape');
  await page.locator('.PremiumMainModal').waitFor({ state: 'detached' });
  return time;
}

async function readHeap(session: CDPSession) {
  // Without this, garbage that happens to wait for collection would count as memory in use.
  await session.send('HeapProfiler.collectGarbage');
  return (await session.send('Runtime.getHeapUsage')).usedSize;
}
