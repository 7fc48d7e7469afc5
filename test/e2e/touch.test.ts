/*
 * Drives a phone-sized page with raw touch events to check what taps, swipes and scrolling do.
 * Gestures go through a DevTools session, because they need single moves at chosen points, which a
 * plain tap doesn't offer. One page serves all tests, and they depend on their order: two of them
 * reload it to start afresh, and the last one uses the chat that the test before it left open.
 * Gestures that a sliding screen may ignore are repeated by polling until they take effect.
 */
import { expect, test } from 'vitest';
import { findMessage, openChat, waitForFrames } from './chats';
import { signInByLink } from './client';
import { startSharedClient } from './sharedClient';

type Point = [x: number, y: number];

const client = await startSharedClient();
const screen = { viewport: { width: 412, height: 915 }, isMobile: true, hasTouch: true };
const page = await signInByLink(client, '+12025550101', screen);
/**
 * Touch input is sent over the DevTools protocol, which Playwright offers for Chromium only.
 */
const finger = await page.context().newCDPSession(page);

/** Moves one finger from point to point. */
async function draw(start: Point, ...stops: Point[]) {
  function touch(type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: Point[]) {
    // The browser doesn't answer moves that it ignores while the page scrolls.
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y]) => ({ x, y })) }).catch(() => {});
    // The command itself isn't awaited. Waiting for frames instead gives the page time to handle
    // one point before the next one comes.
    return waitForFrames(page);
  }

  await touch('touchStart', start);
  let [fromX, fromY] = start;
  for (const [x, y] of stops) {
    // Each stretch is cut into four moves, so the page sees a movement and not a leap. From [250,
    // 500] to [130, 505], the finger passes [220, 501.25], [190, 502.5] and [160, 503.75] before
    // it arrives.
    for (const share of [0.25, 0.5, 0.75, 1]) {
      await touch('touchMove', [fromX + share * (x - fromX), fromY + share * (y - fromY)]);
    }
    // The next stretch starts where this one ended.
    [fromX, fromY] = [x, y];
  }
  // No points are passed, since no finger is left on the screen.
  await touch('touchEnd');
}

test('a chat shows the touch of a finger before it opens', async () => {
  const row = page.locator('.Chat', { hasText: 'Ben Harbor' });
  // On a busy machine, the finger stays so long that the menu of the chat would open.
  await row.evaluate((element) => {
    element.addEventListener('contextmenu', (event) => {
      event.preventDefault();
      event.stopPropagation();
    });
  });
  const { x, y } = (await row.boundingBox())!;
  // Puts the finger down without lifting it, so the shade can be seen while the chat is still
  // closed.
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 200, y: y + 30 }] });
  const readShade = () =>
    row.locator('.ListItem-button').evaluate((button) => Number(getComputedStyle(button, '::before').opacity));
  await expect.poll(readShade).toBe(1);
  expect(await page.locator('.MessageList').count()).toBe(0);

  // A cancelled touch doesn't count as a tap, so it is the tap below that opens the chat.
  await finger.send('Input.dispatchTouchEvent', { type: 'touchCancel', touchPoints: [] });
  await row.tap();
  await findMessage(page, 'Which one suits you?').waitFor();
  await page.goBack();
  await expect.poll(readShade).toBe(0);
});

test("a swipe over the folders doesn't leave the client, and a slider follows the finger", async () => {
  // Chromium itself takes a swipe that comes directly after a step back.
  await page.reload();
  const folders = (await page.locator('.ChatFolders').getByRole('tablist').boundingBox())!;
  const y0 = folders.y + folders.height / 2;
  // Goes to the right, the direction in which a browser would step back. The menu button below can
  // be found only if the client is still there.
  await draw([40, y0], [folders.width - 40, y0]);

  await page.getByRole('button', { name: 'Open menu' }).click();
  await page.getByRole('menuitem', { name: 'Settings' }).click();
  await page.getByRole('button', { name: 'General Settings' }).click();
  const slider = page.getByRole('slider', { name: 'Message text size' });
  // A click hits the middle of the slider and brings its handle there, which is where the finger
  // takes hold of it next.
  await slider.click();
  const { x, y, width, height } = (await slider.boundingBox())!;
  // Ends one pixel inside the right edge, so the finger stays on the slider and still reaches its
  // highest value.
  await draw([x + width / 2, y + height / 2], [x + width - 1, y + height / 2]);
  await expect.poll(() => slider.inputValue()).toBe(await slider.getAttribute('max'));
});

test("a swipe to the left answers a message, but scrolling at an angle doesn't", async () => {
  await page.reload();
  await openChat(page, 'Ben Harbor');
  const list = page.locator('.MessageList');
  const readTop = () => list.evaluate((element) => element.scrollTop);
  const answered = page.locator('.ComposerBar');
  await findMessage(page, 'Which one suits you?').waitFor();

  // A chat that is still sliding in ignores swipes, so this is repeated.
  const swipe = async () => {
    await draw([250, 500], [130, 505]);
    return answered.isVisible();
  };
  await expect.poll(swipe).toBe(true);
  await page.locator('#editable-message-text:focus').waitFor();
  await answered.getByRole('button', { name: 'Cancel' }).click();
  await answered.waitFor({ state: 'detached' });

  const top = await readTop();
  // The finger first goes 22 to the left and 15 up, then 215 straight down. The start looks a
  // little like a swipe, but the whole is a scroll towards older messages, so the scroll position
  // has to fall.
  await draw([250, 500], [228, 485], [228, 700]);
  await expect.poll(readTop).toBeLessThan(top);
  // Gives a wrongly opened answer time to appear, since the check below looks just once.
  await waitForFrames(page);
  expect(await answered.isVisible()).toBe(false);
});

test('the tabs of a profile follow a wide swipe in both directions', async () => {
  await page.locator('.MiddleHeader .title').click();
  const findTab = (name: string) => page.locator('.Profile').getByRole('tab', { name, selected: true });
  await findTab('Media').waitFor();
  // A profile that is still sliding in ignores swipes, so the first one is repeated.
  const swipe = async (name: string, from: Point, to: Point) => {
    // Swipes only while the wanted tab isn't selected yet. A needless second swipe would go on to
    // the tab after it.
    if (!(await findTab(name).isVisible())) await draw(from, to);
    return findTab(name).isVisible();
  };
  // Starts at Media and goes to the right through the tabs by swiping left. The next line goes
  // back from Links, so its list starts with Files.
  for (const name of ['Files', 'Links']) await expect.poll(() => swipe(name, [380, 850], [30, 855])).toBe(true);
  for (const name of ['Files', 'Media']) await expect.poll(() => swipe(name, [30, 850], [380, 855])).toBe(true);
});
