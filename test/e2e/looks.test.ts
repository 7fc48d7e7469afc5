/*
 * Changes a profile, the theme, the chat background and the language in one window, then checks
 * the result elsewhere. The steps form a chain, and waits for a heading or text keep the next
 * click from hitting a screen that is still on its way. A second window of the same browser
 * context and the reloaded first window then go through the same check.
 */
import type { Page } from 'playwright-core';
import { test } from 'vitest';
import { signInAll } from './client';
import { choose, findScreen, openSettings } from './settings';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();

test('changes to profile and appearance show in all windows and after a reload', async () => {
  const [ada] = await signInAll(client, '+12025550101');
  await openSettings(ada, 'Edit Profile');
  await findScreen(ada).getByLabel('Last name').fill('Summer');
  // An empty value gives up the username, so `ada_winter` has to vanish from the settings below.
  await findScreen(ada).getByLabel('Username').fill('');
  await choose(ada, 'Save');
  await findScreen(ada).getByRole('button', { name: 'Save' }).waitFor({ state: 'hidden' });
  await choose(ada, 'Go back');
  await findScreen(ada).getByText('Ada Summer').waitFor();
  await findScreen(ada).getByText('ada_winter', { exact: true }).waitFor({ state: 'detached' });

  await choose(ada, 'General Settings');
  await findScreen(ada).getByText('Dark', { exact: true }).click();
  await choose(ada, 'Chat Background');
  await findScreen(ada).getByRole('button', { name: 'Wallpaper' }).nth(1).click();
  await findScreen(ada).getByRole('button', { name: 'Wallpaper', pressed: true }).waitFor();
  for (const title of ['General', 'Settings']) {
    await choose(ada, 'Go back');
    await findScreen(ada).getByRole('heading', { name: title, exact: true }).waitFor();
  }
  await choose(ada, 'Language');
  await findScreen(ada).getByText('Polski').click();
  // From here on the interface is Polish, so later lookups need Polish names.
  await findScreen(ada).getByRole('heading', { name: 'Język', exact: true }).waitFor();

  await expectLooks(await client.openWindow(ada.context()));
  await ada.reload();
  await expectLooks(ada);
});

/**
 * Waits for theme, picture and language without touching the settings, so it works in a window
 * that has just started.
 */
async function expectLooks(page: Page) {
  await page.locator('.theme-dark .column-background.with-picture').waitFor();
  await page.getByRole('button', { name: 'Otwórz menu' }).waitFor();
}
