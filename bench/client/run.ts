import { startClient } from '../../test/e2e/client';
import { withReleasePage } from '../support/browser';
import { openAccount, openBarePage } from './openSubjects';
import { measureMapCopy, measureMemory, measureMessage, measureScrolling, measureStart } from './subject';

const SMALL = { chats: 20, messages: 1000 };
const LARGE = { chats: 10_000, messages: 100_000 };
const STARTS = 9;
/** The second chat of either account holds a fifth of its messages. */
const LONG_CHAT = 'Group 2';

/** What grows with the account: the release build with a small and a large one in turn, beside a page without a client. */
export async function run() {
  const client = await startClient('bench-client');
  const small = await openAccount(client, '+12025550109', SMALL);
  const large = await openAccount(client, '+12025550110', LARGE);

  await withReleasePage('bench/client/bare.html', async (url) => {
    const bare = await openBarePage(client, url);
    const starts: Awaited<ReturnType<typeof measureStart>>[][] = [];
    for (let i = 0; i < STARTS; i++) {
      starts.push([await measureStart(small), await measureStart(large), await measureStart(bare)]);
    }
    const medianStart = (name: 'firstRows' | 'openChat' | 'threadTime') =>
      [0, 1, 2].map((subject) => median(starts.map((round) => round[subject][name])));
    const messages = [await measureMessage(small), await measureMessage(large), await measureMessage(bare)];
    const copy = await measureMapCopy(large, LARGE.chats);
    const scrolling = [await measureScrolling(small, LONG_CHAT), await measureScrolling(large, LONG_CHAT)];
    const memory = [await measureMemory(small), await measureMemory(large)];

    const rows: [name: string, values: number[], unit?: string][] = [
      ['Start: first rows', medianStart('firstRows')],
      ['Start: a click has opened a chat', medianStart('openChat')],
      ['Start: main thread until then', medianStart('threadTime')],
      ['Incoming message: main thread', messages],
      ['Scrolling chats: 99 of 100 frames within', scrolling.map(({ list }) => list.slowFrame)],
      ['Scrolling messages: 99 of 100 frames within', scrolling.map(({ history }) => history.slowFrame)],
      ['Scrolling chats: largest jump', scrolling.map(({ list }) => list.largestJump), 'px'],
      ['Scrolling messages: largest jump', scrolling.map(({ history }) => history.largestJump), 'px'],
      ["Memory after an hour's traffic", memory, 'MB'],
    ];
    printRow('', ['20 chats', '10,000 chats', 'bare page']);
    for (const [name, values, unit = 'ms'] of rows) {
      printRow(
        name,
        values.map((value) => `${value.toFixed(value < 100 ? 1 : 0)} ${unit}`),
      );
    }
    const kilobytes = ((memory[1] - memory[0]) * 1000) / (LARGE.chats - SMALL.chats);
    console.log(`\nThe large account starts ${(rows[0][1][1] / rows[0][1][0]).toFixed(2)} times as long (goal: 1.25).`);
    console.log(`A message costs it ${((messages[1] - messages[0]) / copy).toFixed(1)} copies of a map of 10,000 more`);
    console.log(`(goal: 3; one takes ${copy.toFixed(1)} ms), and each further chat ${kilobytes.toFixed(1)} KB.`);
  });
  await client.stop();
}

function median(values: number[]) {
  return values.sort((a, b) => a - b)[values.length >> 1];
}

function printRow(name: string, cells: string[]) {
  console.log(name.padEnd(45) + cells.map((cell) => cell.padStart(15)).join(''));
}
