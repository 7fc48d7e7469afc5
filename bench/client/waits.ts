/*
 * Sets each wait in the client beside a floor, and prints the ratio of the two with its goal.
 * Starts are compared with a bare page, and openings and sent messages with plain markup in the
 * client's own page. Receiving during a download is compared with receiving without one, and
 * scrolling a history with scrolling the chat list. The phases run one after another on the same
 * account, each on pages of its own.
 */
import { findInput, findMessage, openChat } from '../../test/e2e/chats';
import { withReleasePage } from '../support/browser';
import { type Accounts, openBarePage, USUAL_PHONE } from './openSubjects';
import { median, printRow, takeTurns } from './report';
import { clickChat, measureScrolling, measureStart, openAndSettle, type Subject, sleep } from './subject';

const LONG_CHAT = 'Group 2';
const STARTS = 5;
const OPENED_CHATS = 6;
const SENT_MESSAGES = 15;
const RECEIVED_MESSAGES = 15;
/** A recording of 1 GB, with 16,000 bytes per second. */
const FILE_SECONDS = 62_500;
const REST_MS = 700;

type Opening = { client: number; markup: number };

/** Compares what people wait for with the least time that a browser needs for it. `slowdown` slows the page down. */
export async function measureWaits({ client, open }: Accounts, slowdown = 1) {
  // A copy, so that the slowdown doesn't stick to the object that `open` returned.
  const account = { ...(await open('usual')), slowdown };
  await withReleasePage('bench/client/bare.html', async (url) => {
    const starts = await takeTurns(STARTS, [account, { ...(await openBarePage(client, url)), slowdown }], measureStart);
    // Results keep the order of the subjects, so the account comes first and the bare page second.
    const [start, bareStart] = starts.map((rounds) => median(rounds.map(({ firstRows }) => firstRows)));
    const [firstTime, fromMemory] = await measureOpenings(account);
    const { bubble, element } = await measureSending(account);
    const { besideFile, alone } = await measureReceiving(client, account);
    const { list, history } = await measureScrolling(account, LONG_CHAT);

    printRow('', ['client', 'floor', 'ratio', 'goal']);
    printWait('A new tab: first rows of 300 chats', start, bareStart, 4);
    printWait('Enter to the own message', bubble, element, 1.5);
    printWait('Opening a chat for the first time', firstTime.client, firstTime.markup, 1.5);
    printWait('Opening it again', fromMemory.client, fromMemory.markup, 1.5);
    printWait('A received message, while 1 GB arrives', besideFile, alone, 1.25);
    printWait('Scrolling a history: 99 of 100 frames within', history.slowFrame, list.slowFrame, 1);
  });
}

/** Opens the same chats twice, and compares each with its HTML alone. */
async function measureOpenings(account: Subject) {
  const { page, close } = await openAndSettle(account);
  const rounds: Opening[] = [];
  // Both rounds use the same page and the same numbers 1 to 6. A new page in between would lose
  // what the client keeps in memory, and the second round would no longer measure opening again.
  for (let round = 0; round < 2; round++) {
    const openings: Opening[] = [];
    for (let i = 0; i < OPENED_CHATS; i++) {
      openings.push(await page.evaluate<Opening>(`probe.openChatBesideMarkup(${i + 1})`));
      await sleep(REST_MS);
    }
    rounds.push({
      client: median(openings.map((one) => one.client)),
      markup: median(openings.map((one) => one.markup)),
    });
  }
  await close();
  return rounds;
}

/** Presses real keys, since browsers delay messages from workers after those. */
async function measureSending(account: Subject) {
  const { page, close } = await openAndSettle(account);
  await clickChat(page, LONG_CHAT);
  await findInput(page).click();
  const press = async (isPlain: boolean) => {
    await sleep(REST_MS);
    // `void` keeps evaluate from waiting for the promise, which can't resolve before the key is
    // pressed. The last line of this function waits for it instead.
    await page.evaluate(`void (window.enter = probe.watchEnter(${isPlain}))`);
    await page.keyboard.press('Enter');
    return page.evaluate<number>('enter');
  };

  const times = { bubble: [] as number[], element: [] as number[] };
  for (let i = 0; i < SENT_MESSAGES; i++) {
    await page.keyboard.type('See you soon');
    // The text is typed once for both presses. The plain one comes first, while the text still
    // waits in the field for the press that is timed up to the bubble.
    times.element.push(await press(true));
    times.bubble.push(await press(false));
  }
  await close();
  return { bubble: median(times.bubble), element: median(times.element) };
}

/** Measures the time from sending a message until its receiver sees it. */
async function measureReceiving({ messenger: { control } }: Accounts['client'], account: Subject) {
  const { page, close } = await openAndSettle(account);
  const receive = () => account.receive(page, 1, 100);
  const measure = async () => {
    // This message isn't timed. It brings the chat to be opened into the list, and the second run
    // has to open it again after the visit to Saved Messages.
    await receive();
    await page.locator('.chat-list .Chat', { hasText: 'Message 0' }).first().click();
    const times: number[] = [];
    for (let i = 0; i < RECEIVED_MESSAGES; i++) {
      await sleep(REST_MS);
      await page.evaluate('void (window.arrival = probe.watchArrival())');
      // Time origin plus elapsed time gives milliseconds since the Unix epoch, which a page on the
      // same machine can share. A start at 1,000.0 and an arrival at 1,042.5 make 42.5 ms.
      const sentAt = performance.timeOrigin + performance.now();
      await receive();
      times.push((await page.evaluate<number>('arrival')) - sentAt);
    }
    return median(times);
  };

  // Has to come before the download, which is still running when the second measurement begins.
  const alone = await measure();
  control.offerRecording({ phone: USUAL_PHONE, seconds: FILE_SECONDS });
  await openChat(page, 'Saved Messages');
  // Listens before the click, as the event could otherwise pass unnoticed. It fires when the
  // download begins, not when it is complete.
  const download = page.waitForEvent('download');
  await findMessage(page, `${FILE_SECONDS} seconds`).last().click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Download' }).click();
  await download;
  const besideFile = await measure();
  await close();
  return { besideFile, alone };
}

/**
 * A time of 30 ms over a floor of 20 ms prints 1.50. The goal is only shown beside it, not
 * enforced.
 */
function printWait(name: string, time: number, floor: number, goal: number) {
  printRow(name, [`${time.toFixed(1)} ms`, `${floor.toFixed(1)} ms`, (time / floor).toFixed(2), `${goal}`]);
}
