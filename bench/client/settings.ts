/*
 * Compares a small and a large account while the settings are open. For each, one page goes
 * through a fixed sequence: messages arrive beside the fresh menu, the listed screens are visited,
 * messages arrive again, and a slider and a colour are dragged. The cost before the visits is the
 * baseline for the cost after them, so both come from the same page and session. Goals are only
 * printed; missing one fails nothing.
 */
import type { Page } from 'playwright-core';
import type { Accounts } from './openSubjects';
import { print, printRow, takeTurns } from './report';
import { measureArrivals, openAndSettle, type Subject, sleep } from './subject';

/** Each screen is given by the rows that lead to it. */
const SCREENS = [
  ['General Settings', 'Chat Background', 'Set a Color'],
  ['Animations and Performance'],
  ['Notifications'],
  ['Data and Storage'],
  ['Privacy and Security', 'Blocked Users'],
  ['Privacy and Security', 'phone number', 'Never Allow'],
  ['Privacy and Security', 'last online', 'Never Allow'],
  ['Chat Folders'],
  ['Devices'],
  ['Language'],
  ['Stickers and Emoji', 'Custom Emoji'],
  ['Stickers and Emoji', 'Quick Reaction'],
];
const DRAG_MS = 3000;
const MOVES = 300;
const CHANGE_MS = 500;

/**
 * Measures messages that arrive while the settings are open, before and after visits to all screens, and dragging a
 * slider and a colour.
 */
export async function measureSettings({ open }: Accounts) {
  // With a single round, each median that is printed is the one measured value. The order small,
  // large has to match the column titles and the destructuring below.
  const visits = await takeTurns(1, [await open('small'), await open('large')], visitSettings);

  printRow('', ['20 chats', '10,000 chats']);
  const [, message] = print('Message beside the settings', visits, (one) => one.message);
  const [, visitedMessage] = print('The same after all were open', visits, (one) => one.messageAfterVisits);
  const dragging = 'Dragging the text size: 99 of 100 frames within';
  const [smallSize, largeSize] = print(dragging, visits, (one) => one.textSizeFrame);
  const [smallColor, largeColor] = print('Dragging a colour: 99 of 100 frames within', visits, (one) => one.colorFrame);
  console.log(
    `\nWith all settings visited a message costs the large account ${(visitedMessage / message).toFixed(2)} times as much`,
  );
  console.log(
    `as with the menu alone (goal: 1.5). Dragging the text size takes it ${(largeSize - smallSize).toFixed(1)} ms more, ` +
      `and a colour ${(largeColor - smallColor).toFixed(1)} ms (goal: a frame).\n`,
  );
}

async function visitSettings(subject: Subject) {
  const { page, session, close } = await openAndSettle(subject);
  // A locator is looked up anew at each use, so this one follows whichever slide is active at that
  // moment.
  const shown = page.locator('#Settings > .Transition_slide-active');
  const open = async (names: string[]) => {
    for (const name of names) {
      await shown.getByRole('button', { name }).first().click();
      // Without this pause, the next click could look for its button in the slide that is just
      // leaving.
      await sleep(CHANGE_MS);
    }
  };
  const goBack = async (steps: number) => {
    for (let i = 0; i < steps; i++) {
      await shown.getByRole('button', { name: 'Go back' }).click();
      await sleep(CHANGE_MS);
    }
  };

  await page.getByRole('button', { name: 'Open menu' }).click();
  await page.getByRole('menuitem', { name: 'Settings' }).click();
  await shown.getByRole('button', { name: SCREENS[0][0] }).waitFor();
  const message = await measureArrivals(subject, page, session);
  for (const names of SCREENS) {
    await open(names);
    // One step back per opened row ends at the menu, where the next path begins: 'Never Allow'
    // takes three clicks and three steps back.
    await goBack(names.length);
  }
  const messageAfterVisits = await measureArrivals(subject, page, session);

  // The first path has to stay first in SCREENS: its first row leads to the slider, and its other
  // rows go on from there to the colour.
  await open(SCREENS[0].slice(0, 1));
  const textSizeFrame = await drag(page, '.Transition_slide-active .RangeSlider__input');
  await open(SCREENS[0].slice(1));
  const colorFrame = await drag(page, '.Transition_slide-active .color-picker');
  await close();
  return { message, messageAfterVisits, textSizeFrame, colorFrame };
}

/** Moves the pointer back and forth over an element. Returns the frame time that 99 of 100 frames don't exceed. */
async function drag(page: Page, selector: string) {
  const { x, y, width, height } = (await page.locator(`#Settings > ${selector}`).boundingBox())!;
  await page.mouse.move(x + width / 2, y + height / 2);
  await page.mouse.down();
  // Not awaited yet, so that the frames are watched while the pointer moves.
  const slowFrame = page.evaluate<number>(`probe.watchFrames(${DRAG_MS})`);
  for (let move = 0; move < MOVES; move++) {
    // The share stays between 0.05 and 0.95, so the pointer never leaves the element: move 0 gives
    // 0.5, move 16 about 0.95.
    const share = 0.5 + 0.45 * Math.sin(move / 10);
    await page.mouse.move(x + width * share, y + height * share);
    // These pauses of 5 ms add up to half of DRAG_MS, which leaves the other half for the mouse
    // commands themselves.
    await sleep(DRAG_MS / MOVES / 2);
  }
  const result = await slowFrame;
  await page.mouse.up();
  return result;
}
