/*
 * Fills one small account with two groups and visits them in turn, each time in a page opened
 * anew. A visit scrolls through the group's messages, then measures what a message in another chat
 * costs while the group stays open. The summary subtracts the frame times of the two groups, but
 * divides their message times.
 */
import { openChat } from '../../test/e2e/chats';
import { type Accounts, openAccount, SMALL } from './openSubjects';
import { print, printRow, takeTurns } from './report';
import { measureArrivals, openAndSettle, type Scrolling, sleep } from './subject';

const PHONE = '+12025550101';
const MESSAGES = 2000;
const ROUNDS = 3;
const SCROLL_MS = 10_000;
const REST_MS = 2000;
const DISPLAY_FRAME_MS = 16.7;

/** Compares a chat with reactions and messages of every kind to one with as many short texts. */
export async function measureMessages({ client }: Accounts) {
  let groups: string[] = [];
  const account = await openAccount(client, PHONE, SMALL, (control, phone) => {
    // `openAccount` calls this before the sign-in, so `groups` is filled by the time the rounds
    // begin. Nothing is left to arrange in the page.
    groups = control.makeTwinGroups({ phone, like: 'Show and Tell', count: MESSAGES });
    return undefined;
  });
  const visits = await takeTurns(ROUNDS, groups, async (group) => {
    const { page, session, close } = await openAndSettle(account);
    await openChat(page, group);
    await sleep(REST_MS);
    // The -1 makes the scroll start upwards; it turns round after resting at an end of the list.
    const scrolling = await page.evaluate<Scrolling>(`probe.scroll('.MessageList', '.Message', -1, ${SCROLL_MS})`);
    const messageElsewhere = await measureArrivals(account, page, session);
    await close();
    return { ...scrolling, messageElsewhere };
  });

  printRow('', ['all kinds', 'short texts']);
  const [variedFrame, plainFrame] = print('Scrolling: 99 of 100 frames within', visits, ({ slowFrame }) => slowFrame);
  print('Scrolling: largest jump', visits, ({ largestJump }) => largestJump, 'px');
  const [varied, plain] = print('A message in another chat: main thread', visits, (one) => one.messageElsewhere);
  console.log(
    `\nScrolling all kinds takes ${(variedFrame - plainFrame).toFixed(1)} ms more (goal: a frame, ${DISPLAY_FRAME_MS} ms), ` +
      `and a message elsewhere ${(varied / plain).toFixed(2)} times as much (goal: 1.5).\n`,
  );
}
