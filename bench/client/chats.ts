/*
 * Measures the same actions in three accounts and partly in a bare page, then prints a table and a
 * summary beside the goals. All subjects are opened first; each `takeTurns` call then collects
 * results per subject, and `print` turns them into one row and hands back its numbers. Those
 * numbers come in the order in which the subjects were passed, and the summary at the end depends
 * on it.
 */
import { withReleasePage } from '../support/browser';
import { type Accounts, LARGE, openBarePage, SMALL } from './openSubjects';
import { print, printRow, takeTurns } from './report';
import {
  measureMapCopy,
  measureMemory,
  measureMessage,
  measureScrolling,
  measureStart,
  measureTyping,
} from './subject';

/** The second chat of each account, which has a fifth of its messages. */
const LONG_CHAT = 'Group 2';

/** Compares a small account, a large one, a large one with folders and topics, and a bare page. */
export async function measureChats({ client, open }: Accounts) {
  // Opened one after another and before the first measurement here, so that none of them is still
  // being filled while another one is timed.
  const small = await open('small');
  const large = await open('large');
  const arranged = await open('arranged');
  const accounts = [small, large, arranged];

  await withReleasePage('bench/client/bare.html', async (url) => {
    const bare = await openBarePage(client, url);
    const starts = await takeTurns(7, [...accounts, bare], measureStart);
    const messages = await takeTurns(1, [...accounts, bare], (subject) => measureMessage(subject));
    // The bare page is left out, as it has no chat with this name.
    const scrolls = await takeTurns(3, accounts, (subject) => measureScrolling(subject, LONG_CHAT));
    const letters = await takeTurns(3, [small, large], measureTyping);
    const memory = await takeTurns(1, accounts, measureMemory);
    const floods = await takeTurns(1, [...accounts, bare], (subject) => measureMessage(subject, 5000, 1000));
    const copy = await measureMapCopy(large, LARGE.chats);

    printRow('', ['20 chats', '10,000 chats', 'with folders', 'bare page']);
    // Only the first two columns are needed for the summary, so the values of `arranged` and
    // `bare` are dropped here.
    const [smallStart, largeStart] = print('Start: first rows', starts, ({ firstRows }) => firstRows);
    print('Start: a click has opened a chat', starts, ({ openChat }) => openChat);
    print('Start: main thread until then', starts, ({ threadTime }) => threadTime);
    const [smallMessage, largeMessage, arrangedMessage] = print(
      'Incoming message: main thread',
      messages,
      (time) => time,
    );
    print('Message in a flood of 5,000: main thread', floods, (time) => time);
    const [, largeFrame, arrangedFrame] = print(
      'Scrolling chats: 99 of 100 frames within',
      scrolls,
      ({ list }) => list.slowFrame,
    );
    print('Scrolling messages: 99 of 100 frames within', scrolls, ({ history }) => history.slowFrame);
    print('Scrolling chats: largest jump', scrolls, ({ list }) => list.largestJump, 'px');
    print('Scrolling messages: largest jump', scrolls, ({ history }) => history.largestJump, 'px');
    const [smallLetter, largeLetter] = print('Letter in the search field: shown after', letters, ({ usual }) => usual);
    const [smallSlow, largeSlow] = print('The slowest of nine letters', letters, ({ slowest }) => slowest);
    const [smallMemory, largeMemory] = print("Memory after an hour's traffic", memory, (size) => size, 'MB');

    // Megabytes become kilobytes and are spread over the 9,980 chats that the large account has
    // more: 50 MB more would be 5.0 KB for each chat.
    const kilobytes = ((largeMemory - smallMemory) * 1000) / (LARGE.chats - SMALL.chats);
    console.log(`\nThe large account starts ${(largeStart / smallStart).toFixed(2)} times as long (goal: 1.25).`);
    // The extra time is expressed in copies of a map, which take longer on a slow machine too: 6
    // ms more, with 2 ms for a copy, gives 3.0.
    console.log(
      `A message costs it ${((largeMessage - smallMessage) / copy).toFixed(1)} copies of a map of 10,000 more`,
    );
    console.log(`(goal: 3; one takes ${copy.toFixed(1)} ms), and each further chat ${kilobytes.toFixed(1)} KB.`);
    // Both accounts have the size `LARGE`, so the ratio shows the folders and topics alone.
    console.log(
      `With ten folders and a list of 500 topics beside its chats, a message costs it ${(arrangedMessage / largeMessage).toFixed(2)} times as much`,
    );
    console.log(`(goal: 1.5), and scrolling ${(arrangedFrame - largeFrame).toFixed(1)} ms more (goal: a frame).`);
    console.log(
      `A letter in its search field shows ${(largeLetter - smallLetter).toFixed(1)} ms later, the slowest one ` +
        `${(largeSlow - smallSlow).toFixed(1)} ms (goal: within a frame, 16.7 ms).\n`,
    );
  });
}
