import type { Page } from 'playwright-core';

/** The top screen. The others remain in the page below it. */
export const findScreen = (page: Page) => page.locator('#Settings > .Transition_slide-active');

/** Opens a screen of the settings by the rows that lead to it. */
export async function openSettings(page: Page, ...rows: string[]) {
  if (!(await page.locator('#Settings').count())) {
    await page.getByRole('button', { name: 'Open menu' }).click();
    await page.getByRole('menuitem', { name: 'Settings' }).click();
  }
  for (const row of rows) await choose(page, row);
}

export function choose(page: Page, row: string) {
  return findScreen(page).getByRole('button', { name: row }).click();
}

/** Fills in screens that follow each other, each of which asks for a secret. */
export async function typeSecrets(page: Page, ...steps: [title: string, secret: string][]) {
  for (const [title, secret] of steps) {
    await findScreen(page).getByRole('heading', { name: title, exact: true }).waitFor();
    await findScreen(page).getByRole('textbox').fill(secret);
    await page.keyboard.press('Enter');
  }
}

export async function setPasscode(page: Page, passcode: string) {
  await openSettings(page, 'Privacy and Security', 'Passcode Lock', 'Turn Passcode On');
  await findScreen(page).getByRole('textbox', { name: 'Enter a new passcode' }).fill(passcode);
  await page.keyboard.press('Enter');
  await findScreen(page).getByRole('textbox', { name: 'Enter the passcode again' }).fill(passcode);
  await page.keyboard.press('Enter');
  await findScreen(page).getByText('Congratulations!').waitFor();
}
