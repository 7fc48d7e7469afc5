/*
 * Checks the client's screens with axe, each in a light and a dark window at the same time. The
 * two windows sign in once, before the tests, and are used by all of them, so a test has to leave
 * them in a state from which the next one can go on. An entry of `SCREENS` brings a page to one
 * screen, `findFaults` lists what axe reports there, and the test polls until that list is empty.
 * The sign-in needs windows without an account and therefore opens its own, while the settings are
 * walked through screen by screen in a single test.
 */
import axe from 'axe-core';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { chooseInMenu, editChat, findChat, findInput, findMessage, openChat, write } from './chats';
import { signIn } from './client';
import { choose, findScreen, openSettings } from './settings';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
/**
 * `Promise.all` keeps the order of its input, so index 0 is the light window and 1 the dark one,
 * whichever signs in first. The sign-in test depends on this.
 */
const pages = await Promise.all(
  (['light', 'dark'] as const).map(async (colorScheme) => {
    const page = await client.openWindow(await client.openBrowser({ colorScheme }));
    await signIn(page);
    return page;
  }),
);
await openChat(pages[0], 'Ben Harbor');
// Only the light window sends this, yet the entries below look for it in both. They search for the
// text without the backticks, which are markup.
await write(pages[0], 'Set `width` first');

/**
 * Rejects at the first failure, while the other window still carries on with its own steps.
 */
const inBothThemes = (look: (page: Page) => Promise<void>) => Promise.all(pages.map(look));

const openMainMenu = (page: Page) => page.getByRole('button', { name: 'Open menu' }).click();

/**
 * Compares the state of the first animation on the progress bar. As long as the bar or its
 * animation is missing, the chain gives undefined, which equals no state, so the wait goes on. The
 * function runs in the browser and can't see `state`, which is why it is passed as an argument.
 */
const waitForStory = (page: Page, state: AnimationPlayState) =>
  page.waitForFunction(
    (expected) => document.querySelector('.StoryProgress .fill')?.getAnimations()[0]?.playState === expected,
    state,
  );

async function chooseInMainMenu(page: Page, name: string) {
  await openMainMenu(page);
  await page.getByRole('menuitem', { name }).click();
  await page.getByRole('menu').waitFor({ state: 'hidden' });
}

async function chooseInChatMenu(page: Page, name: string) {
  await findChat(page, 'Clara Moss').click({ button: 'right' });
  // The menu of another chat may still be fading out.
  await page.getByRole('menu').getByRole('menuitem', { name }).click();
  // Ends when a dialog is there, so this helper only suits entries that open one.
  await page.getByRole('dialog').waitFor();
}

/**
 * Ends as soon as the menu is gone, not when the chosen screen is complete. A caller that needs
 * more has to wait for it, as the entry for the links to a folder does.
 */
async function chooseInFolderMenu(page: Page, name: string) {
  await page.getByRole('tab', { name: 'Outside' }).click({ button: 'right' });
  await page.getByRole('menuitem', { name }).click();
  await page.getByRole('menu').waitFor({ state: 'hidden' });
}

async function manageGroup(page: Page, screen: string) {
  await editChat(page, 'Sunday Lunch');
  await page.locator('#Management .ListItem', { hasText: screen }).click();
  // Looks only in the active slide, so that nothing in the screen before can end the wait too
  // early.
  await page.locator('#Management > .Transition_slide-active').getByRole('heading', { name: screen }).waitFor();
}

/** Opens each screen from an open chat. Escape closes it. */
const SCREENS: Record<string, (page: Page) => Promise<unknown>> = {
  'an open chat': (page) => findMessage(page, 'Set width first').waitFor(),
  'the main menu': openMainMenu,
  'the menu of a message': (page) =>
    findMessage(page, 'Set width first').locator('.message-content').click({ button: 'right' }),
  'the question before a message is deleted': (page) => chooseInMenu(page, 'Set width first', 'Delete'),
  'the choice of a chat': (page) => chooseInMenu(page, 'Set width first', 'Forward'),
  'the members of a new group': async (page) => {
    await page.locator('#LeftColumn-main').hover();
    await page.getByRole('button', { name: 'New Message' }).click();
    await page.getByRole('menuitem', { name: 'New Group' }).click();
    await page.locator('#NewChat').getByText('Clara Moss').waitFor();
  },
  async 'a picture in full'(page) {
    await openChat(page, 'June Abbott');
    // Names match as substrings by default. With `exact`, a button whose name merely contains this
    // one doesn't count.
    await page.getByRole('button', { name: 'June Abbott', exact: true }).click();
    await page.locator('#MediaViewer .MediaViewerSlide.active img').waitFor();
  },
  async 'a story'(page) {
    await findChat(page, 'Clara Moss').locator('.Avatar:has(.story-circle)').click();
    // The story has to play before the key is pressed. Otherwise, the wait for the pause could be
    // met by a story that hasn't begun yet.
    await waitForStory(page, 'running');
    // Pauses the story, which would otherwise move on during the check.
    await page.keyboard.press('Space');
    await waitForStory(page, 'paused');
  },
  async 'a new card for a bill'(page) {
    await openChat(page, 'Harbour Shop');
    await findMessage(page, 'Twelve postcards').getByRole('button', { name: 'Buy' }).click();
    await page.getByText('Payment method').click();
    await page.getByLabel('Country').waitFor();
  },
  async 'the statistics of a channel'(page) {
    await openChat(page, 'Harbour News');
    await page.getByRole('button', { name: 'More actions' }).click();
    await page.getByRole('menuitem', { name: 'Statistics' }).click();
    await page.getByRole('slider', { name: 'Growth', exact: true }).waitFor();
  },
  'a profile': async (page) => {
    // Needs no chat of its own, since the test has opened one before it calls an entry.
    await page.locator('.MiddleHeader .title').click();
    await page.locator('.Profile .ChatExtra').waitFor();
  },
  'what a group lets its members do': (page) => manageGroup(page, 'Permissions'),
  'the links into a group': (page) => manageGroup(page, 'Invite Links'),
  async 'the topics of a forum'(page) {
    await findChat(page, 'Garden Project').locator('.status').click();
    await page.locator('.TopicList .Chat').first().waitFor();
  },
  'the contacts': (page) => chooseInMainMenu(page, 'Contacts'),
  'the results of a search': async (page) => {
    await page.getByRole('textbox', { name: 'Search' }).fill('ben');
    await page.locator('.FoundMessage').first().waitFor();
  },
  'the search in a chat': async (page) => {
    await page.getByRole('button', { name: 'Search this chat' }).click();
    // The word occurs in the message sent at the top of the file, so the search has a result to
    // show.
    await page.locator('.RightHeader input').fill('width');
    await page.getByText('message found').waitFor();
  },
  'the settings': (page) => chooseInMainMenu(page, 'Settings'),
  'the menu of a chat': (page) => findChat(page, 'Clara Moss').click({ button: 'right' }),
  'the menu of the open chat': (page) => page.getByRole('button', { name: 'More actions' }).click(),
  'the question before a chat is deleted': (page) => chooseInChatMenu(page, 'Delete'),
  'the question for how long a chat is muted': (page) => chooseInChatMenu(page, 'Mute'),
  'the report of a chat': (page) => chooseInChatMenu(page, 'Report'),
  'the folders of a chat': (page) => chooseInChatMenu(page, 'Add to Folder'),
  'the editor of a folder': (page) => chooseInFolderMenu(page, 'Edit Folder'),
  'the links to a folder': async (page) => {
    await chooseInFolderMenu(page, 'Share');
    await page.locator('#Settings .ScreenIntro').waitFor();
  },
  async 'the people to mention'(page) {
    await openChat(page, 'Weekend Hikers');
    await findInput(page).click();
    await page.keyboard.type('@');
    await page.getByRole('option', { selected: true }).waitFor();
  },
};

/** Returns everything that people who can't see, hear or use a mouse well would miss. */
async function findFaults(page: Page) {
  // A closed menu may still be fading out.
  await page.locator('[role^="menuitem"]:not([role="menu"] *):visible').first().waitFor({ state: 'hidden' });
  // The script leaves a global in the page, so it is added once and found again by later polls and
  // tests. After a reload it would be missing and be added anew.
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source);
  return page.evaluate(async () => {
    // While something fades in, the background changes its colours.
    const animations = document
      .getAnimations()
      .filter(({ effect, playState }) => playState === 'running' && effect?.getComputedTiming().endTime !== Infinity);
    // `finished` rejects when an animation is cancelled, for example because its element goes
    // away. `Promise.all` would turn that into a failed check. Endless animations are filtered out
    // above, as waiting for them would take forever.
    await Promise.allSettled(animations.map(({ finished }) => finished));
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run({
      // Dialogs and menus lie outside of the page's regions.
      rules: { region: { enabled: false } },
    });
    // Gives one entry for each element, so a rule that two elements break appears twice. The
    // entries are plain values because they have to travel from the browser to the test, where a
    // failure prints them. The message is undefined if the list of `any` checks is empty.
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html, any }) => [id, html, any[0]?.message]));
  });
}

test.each(Object.entries(SCREENS))('%s is accessible in both themes', async (_name, open) => {
  await inBothThemes(async (page) => {
    // Gives each screen the same start, whatever chat the entry before has left open.
    await openChat(page, 'Ben Harbor');
    await open(page);
    try {
      // Elements that are just fading out are not faults, so the check is repeated.
      await expect.poll(() => findFaults(page)).toEqual([]);
    } finally {
      // Runs after a failure too. The windows are shared, and a screen that stays open could get
      // in the way of the following tests.
      await page.keyboard.press('Escape');
    }
  });
});

test('the sign-in is accessible in both themes', async () => {
  await inBothThemes(async (signedInPage) => {
    // The signed-in page only tells which theme this run is for. The check itself happens in a new
    // browser, which has no account yet and so begins with the sign-in.
    const colorScheme = signedInPage === pages[0] ? 'light' : 'dark';
    const page = await client.openWindow(await client.openBrowser({ colorScheme }));
    await page.locator('.qr-container svg').waitFor();
    await expect.poll(() => findFaults(page)).toEqual([]);
    await page.getByRole('button', { name: 'Log in by phone number' }).click();
    await page.locator('#sign-in-phone-number').fill('+12025550102');
    await expect.poll(() => findFaults(page)).toEqual([]);
    await page.getByRole('button', { name: 'Next' }).click();
    await page.locator('#sign-in-code').waitFor();
    await expect.poll(() => findFaults(page)).toEqual([]);
    await page.close();
  });
});

test('the settings are accessible in both themes', async () => {
  await inBothThemes(async (page) => {
    // The settings may still be closing after the test before.
    await page.locator('#Settings').waitFor({ state: 'detached' });
    await openSettings(page);
    // Each name is used twice, for the row to choose and for the heading that shows that its
    // screen is open. A row whose screen has a different title would wait in vain.
    for (const row of ['Edit Profile', 'Privacy and Security', 'Devices', 'Animations and Performance']) {
      await choose(page, row);
      await findScreen(page).getByRole('heading', { name: row, exact: true }).waitFor();
      await expect.poll(() => findFaults(page)).toEqual([]);
      await choose(page, 'Go back');
      // The next row is in this list, so the list has to be back before the next round.
      await findScreen(page).getByRole('heading', { name: 'Settings', exact: true }).waitFor();
    }
  });
});
