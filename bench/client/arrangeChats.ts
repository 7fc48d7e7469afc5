import type { Page } from 'playwright-core';
import { openFolder } from '../../test/e2e/chats';
import type { startClient } from '../../test/e2e/client';

type Control = Awaited<ReturnType<typeof startClient>>['messenger']['control'];

const FOLDERS = 10;
const TOPICS = 500;

/** Gives an account ten folders and a forum with 500 topics. Has to be called before the first sign-in. */
export function arrangeChats(control: Control, phone: string) {
  control.addFolders({ phone, count: FOLDERS });
  const forum = control.makeForum({ phone, topics: TOPICS });

  /** Opens all folders once, then the list of topics, as people leave the page. */
  return async (page: Page) => {
    const tabs = page.locator('.ChatFolders .Tab');
    for (let tab = (await tabs.count()) - 1; tab >= 0; tab--) {
      await openFolder(page, tabs.nth(tab));
      await page.locator('.ChatFolders .Transition_slide-active .Chat').first().waitFor();
    }
    await page.locator('.ChatFolders .Transition_slide-active .Chat', { hasText: forum }).click();
    await page.locator('.TopicList .Chat').first().waitFor();
  };
}
