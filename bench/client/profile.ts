import type { Page } from 'playwright-core';
import { type Accounts, openAccount } from './openSubjects';
import { measureArrivals, openAndSettle, SCROLL_MS, type Scrolling, sleep } from './subject';

const SIZE = { chats: 1000, messages: 5000 };
const MEMBERS = 5000;
const PHOTOS = 5000;
const PAUSE_MS = 500;

/** Measures a large group while its profile is open. */
export async function measureProfile({ client }: Accounts) {
  const subject = await openAccount(client, '+12025550114', SIZE, (control, phone) => {
    const group = control.makeCrowdedGroup({ phone, members: MEMBERS, photos: PHOTOS });
    return (page) => page.locator('.Chat', { hasText: group }).click();
  });
  const { page, session, close } = await openAndSettle(subject);
  const scroll = (...args: [list: string, row: string]) =>
    page.evaluate<Scrolling>(`probe.scroll(...${JSON.stringify([...args, 1, SCROLL_MS])})`);

  // The first result is thrown away, since the page is still busy with its start.
  await measureArrivals(subject, page, session);
  const message = await measureArrivals(subject, page, session);
  const list = await scroll('.chat-list', '.row');
  // Chats outside of the view cost nothing when they move up, so the list is scrolled to the top again.
  await page.evaluate(`document.querySelector('.chat-list').scrollTop = 0`);
  await page.locator('.MiddleHeader .title').click();
  await page.getByRole('tab', { name: 'Members' }).click();
  await loadToEnd(page);
  const messageBesideMembers = await measureArrivals(subject, page, session);

  await page.getByRole('tab', { name: 'Media' }).click();
  await loadToEnd(page);
  await page.evaluate(`document.querySelector('.Profile').scrollTop = 0`);
  const photos = await scroll('.Profile', '.Media');
  await close();

  console.log(
    `With 5,000 members listed a message elsewhere costs ${messageBesideMembers.toFixed(1)} ms of the main thread, ` +
      `${(messageBesideMembers / message).toFixed(2)} times as much as without (goal: 1.5).`,
  );
  console.log(
    `Scrolling 5,000 photos keeps 99 of 100 frames within ${photos.slowFrame.toFixed(1)} ms, ` +
      `the chats ${list.slowFrame.toFixed(1)} ms (goal: a frame more).\n`,
  );
}

/** Scrolls down until nothing more is loaded. */
async function loadToEnd(page: Page) {
  let height: number;
  let newHeight = 0;
  do {
    height = newHeight;
    await sleep(PAUSE_MS);
    newHeight = await page.evaluate<number>(`(() => {
      const profile = document.querySelector('.Profile');
      profile.scrollTop = profile.scrollHeight;
      return profile.scrollHeight;
    })()`);
  } while (newHeight > height);
}
