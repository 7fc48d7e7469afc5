/*
 * Measures the media viewer from outside, in browsers that run the client against a test
 * messenger. One part turns many pages and compares heap, nodes and playing videos before and
 * after, then adds up the size of a video's preview pictures. The other opens a photo again and
 * again in a small and a large account, with a bare image as the baseline. The strings at the end
 * are scripts for the page: one must be installed before it loads, the others are joined into a
 * call for each flight.
 */
import type { CDPSession, Page } from 'playwright-core';
import { findMessage, makePhoto, openChat } from '../../test/e2e/chats';
import { signIn, startClient } from '../../test/e2e/client';
import { openAccount } from '../client/openSubjects';
import { sleep } from '../client/subject';

const PHONE = '+12025550101';
const SMALL = { chats: 20, messages: 1000 };
const LARGE = { chats: 10_000, messages: 100_000 };
const PHOTOS = 100;
const VIDEOS = 20;
/** The number of preview pictures of the video, which lasts 90 seconds. */
const STILLS = 45;
/**
 * Turns made before the first reading, so that what the viewer loads only once isn't taken for
 * growth.
 */
const WARM_UP = 12;
const FLIGHTS = 9;
const PHOTO_MS = 200;
const REST_MS = 1500;

type State = { heap: number; nodes: number; players: number };
type Client = Awaited<ReturnType<typeof startClient>>;

/**
 * The keys are the names that `run` accepts.
 */
const PARTS = { paging: measurePaging, flights: measureFlights };

/** What the media viewer costs: memory after many pictures, preview pictures, frames that animations drop. */
export async function run(names: string[]) {
  const client = await startClient('bench-viewer');
  // The parts run one after another, so that they don't slow each other down. Without names all of
  // them run, and an unknown name matches nothing.
  for (const [name, measure] of Object.entries(PARTS)) {
    if (!names.length || names.includes(name)) await measure(client);
  }
  await client.stop();
}

async function measurePaging(client: Client) {
  client.messenger.control.makeCrowdedGroup({ phone: PHONE, members: 1, photos: PHOTOS, videos: VIDEOS });
  const browser = await client.openBrowser({ viewport: { width: 1280, height: 800 } });
  const page = await browser.newPage();
  // Has to come before the page loads, so that `Worker` is patched before the client adds
  // listeners to its workers.
  await page.addInitScript({ content: COUNT_STILLS });
  await page.goto(client.url);
  await signIn(page, PHONE);
  const session = await browser.newCDPSession(page);
  await session.send('Performance.enable');

  await openChat(page, 'Crowded Square');
  await page.locator('.Photo img.full-media').last().click();
  await turnPages(page, WARM_UP);
  const before = await readState(session);
  await turnPages(page, PHOTOS + VIDEOS);
  const after = await readState(session);
  await close(page);
  // For example, a heap of 50 MB before and 52 MB after gives 1.04.
  const ratio = (name: 'heap' | 'nodes') => (after[name] / before[name]).toFixed(2);
  console.log(
    `After ${PHOTOS} photos and ${VIDEOS} videos: heap ${ratio('heap')}, nodes ${ratio('nodes')} times as many`,
  );
  console.log(`(goal: 1.05 at most), players ${after.players} (before: ${before.players}).`);

  await openChat(page, 'June Abbott');
  const video = findMessage(page, 'Once round the bay').locator('.Video');
  await video.scrollIntoViewIfNeeded();
  // The first click loads the video and plays it, and then its preview pictures are made.
  await video.locator('video').click();
  while ((await page.evaluate<number>('stillCount')) < STILLS) await sleep(REST_MS);
  // The script counts four bytes for each pixel: 45 pictures of 320 × 180 would take 45 × 230,400
  // bytes, or 10.4 MB.
  const bytes = await page.evaluate<number>('stillBytes');
  await browser.close();
  console.log(`The stills of a large video take ${(bytes / 1e6).toFixed(1)} MB (goal: 30).`);
}

async function measureFlights(client: Client) {
  // A page without the client shows how many frames the machine drops by itself during such an
  // animation.
  const bare = await (await client.openBrowser({ viewport: { width: 1280, height: 800 } })).newPage();
  const picture = makePhoto(800, 600).buffer.toString('base64');
  // The picture is part of the page, so no request can delay it.
  await bare.setContent(`<body style="background: #000"><img src="data:image/jpeg;base64,${picture}">`);

  const pages = [];
  // Both accounts get the same group with 20 photos, so the number of chats and messages is what
  // sets them apart. Their order matters: the small one is `drops[1]`, the large one `drops[2]`.
  for (const [phone, size] of [['+12025550109', SMALL] as const, ['+12025550110', LARGE] as const]) {
    client.messenger.control.makeCrowdedGroup({ phone, members: 1, photos: 20 });
    const { browser, url } = await openAccount(client, phone, size);
    const page = await browser.newPage();
    await page.goto(url);
    await openChat(page, 'Crowded Square');
    // The full picture has to be there before the first flight, or its loading would be measured
    // too.
    await page.locator('.Photo img.full-media').last().waitFor();
    pages.push(page);
  }

  const drops: number[][] = [[], [], []];
  for (let round = 0; round < FLIGHTS; round++) {
    // Both strings are function expressions, so together they form a call, and `evaluate` waits
    // for its promise. Dropped frames show as a gap: 50 ms between two frames is the time of
    // three, so two were dropped.
    drops[0].push(await bare.evaluate<number>(`${COUNT_DROPS}(${FLY_BARE})`));
    for (const [index, page] of pages.entries()) {
      // Browsers hold back the animation frames of pages in the background, so the measured page
      // must be in front.
      await page.bringToFront();
      await sleep(REST_MS);
      drops[index + 1].push(await page.evaluate<number>(`${COUNT_DROPS}(${FLY_OPEN})`));
      // The next round needs the viewer closed, because it opens it again with a click on the
      // photo.
      await close(page);
    }
    await bare.bringToFront();
  }
  // With nine flights, index 4 is the middle one. The lists keep the order bare, small, large.
  const [none, small, large] = drops.map((values) => values.sort((a, b) => a - b)[FLIGHTS >> 1]);
  console.log(`A flight drops ${small} frames in a small account and ${large} in a large one,`);
  console.log(`that of a bare image ${none} (goal: one more at most).`);
}

/** Goes through the loaded pictures of the chat, back and forth. Videos get time to start. */
async function turnPages(page: Page, count: number) {
  let key = 'ArrowLeft';
  for (let i = 0; i < count; i++) {
    const name = key === 'ArrowLeft' ? 'Previous' : 'Next';
    // A hidden button marks the end of the pictures, so the direction turns there: without
    // 'Previous', ArrowLeft becomes ArrowRight. Otherwise the remaining keys would change nothing,
    // and fewer pictures would be counted than were asked for.
    if (!(await page.getByRole('button', { name, exact: true }).isVisible())) {
      key = key === 'ArrowLeft' ? 'ArrowRight' : 'ArrowLeft';
    }
    await page.keyboard.press(key);
    // Checked after the key, so it is the new picture that decides how long to wait.
    const isVideo = await page.locator('.MediaViewerSlide.active .VideoPlayer').isVisible();
    await sleep(isVideo ? REST_MS : PHOTO_MS);
  }
}

async function close(page: Page) {
  // Escape would close the chat if the viewer weren't open yet.
  await page.locator('#MediaViewer.open').waitFor();
  await page.keyboard.press('Escape');
  // Callers go on to click in the chat, so this waits until the viewer has left the page, not just
  // for the key.
  await page.locator('#MediaViewer').waitFor({ state: 'detached' });
}

async function readState(session: CDPSession): Promise<State> {
  await sleep(REST_MS);
  // Comes after the rest, when pending work has had time to end. Without a collection, the heap
  // would include garbage that merely hasn't been freed yet.
  await session.send('HeapProfiler.collectGarbage');
  const { metrics } = await session.send('Performance.getMetrics');
  const read = (name: string) => metrics.find((metric) => metric.name === name)!.value;
  // Counts the videos that are playing, so one that is paused but still on the page doesn't show
  // up here.
  const expression = 'Array.from(document.querySelectorAll("#MediaViewer video")).filter((one) => !one.paused).length';
  const { result } = await session.send('Runtime.evaluate', { expression });
  return { heap: read('JSHeapUsedSize'), nodes: read('Nodes'), players: result.value };
}

/** Counts the preview pictures of videos, which workers send to the page as bitmaps. */
const COUNT_STILLS = `
  window.stillBytes = 0;
  window.stillCount = 0;
  const { addEventListener } = Worker.prototype;
  Worker.prototype.addEventListener = function (type, ...args) {
    if (type === 'message') addEventListener.call(this, type, ({ data }) => {
      const picture = data.callbackArgs?.at(-1);
      if (!(picture instanceof ImageBitmap) || picture.width === picture.height) return;
      window.stillBytes += picture.width * picture.height * 4;
      window.stillCount++;
    });
    return addEventListener.call(this, type, ...args);
  };
`;

/**
 * Called within a frame by the counter. If the flying picture is there by the next frame, the time
 * that opening took is part of the first gap that counts.
 */
const FLY_OPEN = `() => Array.from(document.querySelectorAll('.Photo')).at(-1).click()`;

/**
 * Sets the class that the counter looks for, and takes it off when the animation ends. Without
 * that last step, the counter would never resolve.
 */
const FLY_BARE = `() => {
  const picture = document.querySelector('img');
  picture.className = 'flying-picture';
  picture.animate(
    { transform: ['translate(200px, 300px) scale(0.4)', 'none'] },
    { duration: 200, easing: 'ease' },
  ).onfinish = () => { picture.className = ''; };
}`;

/** Counts the frames that were dropped while a picture was animated. */
const COUNT_DROPS = `((start) => new Promise((resolve) => {
  const FRAME_MS = 1000 / 60;
  let last;
  let dropped = 0;
  let wasFlying = false;
  requestAnimationFrame(function note(time) {
    const isFlying = Boolean(document.querySelector('.flying-picture'));
    if (isFlying || wasFlying) dropped += Math.max(0, Math.round((time - last) / FRAME_MS) - 1);
    if (last === undefined) start();
    last = time;
    if (wasFlying && !isFlying) resolve(dropped);
    else requestAnimationFrame(note);
    wasFlying = isFlying;
  });
}))`;
