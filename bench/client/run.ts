import { startClient } from '../../test/e2e/client';
import { withReleasePage } from '../support/browser';
import { arrangeChats } from './arrangeChats';
import { openAccount, openBarePage } from './openSubjects';
import { measureSettings } from './settings';
import {
  measureMapCopy,
  measureMemory,
  measureMessage,
  measureScrolling,
  measureStart,
  measureTyping,
  type Subject,
} from './subject';

const SMALL = { chats: 20, messages: 1000 };
const LARGE = { chats: 10_000, messages: 100_000, contacts: 5000 };
/** The second chat of each account holds a fifth of its messages. */
const LONG_CHAT = 'Group 2';

/** What grows with the account: the release build with a small, a large and a well arranged one, and a bare page. */
export async function run() {
  const client = await startClient('bench-client');
  const small = await openAccount(client, '+12025550109', SMALL);
  const large = await openAccount(client, '+12025550110', LARGE);
  const arranged = await openAccount(client, '+12025550111', LARGE, arrangeChats);
  const accounts = [small, large, arranged];

  await withReleasePage('bench/client/bare.html', async (url) => {
    const bare = await openBarePage(client, url);
    const starts = await takeTurns(7, [...accounts, bare], measureStart);
    const messages = await takeTurns(1, [...accounts, bare], (subject) => measureMessage(subject));
    const scrolls = await takeTurns(3, accounts, (subject) => measureScrolling(subject, LONG_CHAT));
    const letters = await takeTurns(3, [small, large], measureTyping);
    const memory = await takeTurns(1, accounts, measureMemory);
    const floods = await takeTurns(1, [...accounts, bare], (subject) => measureMessage(subject, 5000, 1000));
    const settings = await takeTurns(1, [small, large], measureSettings);
    const copy = await measureMapCopy(large, LARGE.chats);

    printRow('', ['20 chats', '10,000 chats', 'with folders', 'bare page']);
    const print = <Result>(name: string, results: Result[][], read: (result: Result) => number, unit = 'ms') => {
      const values = results.map((rounds) => median(rounds.map(read)));
      printRow(
        name,
        values.map((value) => `${value.toFixed(1)} ${unit}`),
      );
      return values;
    };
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
    const [, menuMessage] = print('Message beside the settings', settings, ({ message }) => message);
    const [, visitedMessage] = print('The same after all were open', settings, (one) => one.messageAfterVisits);
    const [smallSize, largeSize] = print(
      'Dragging the text size: 99 of 100 frames within',
      settings,
      (one) => one.textSizeFrame,
    );
    const [smallColor, largeColor] = print(
      'Dragging a colour: 99 of 100 frames within',
      settings,
      (one) => one.colorFrame,
    );
    const [smallMemory, largeMemory] = print("Memory after an hour's traffic", memory, (size) => size, 'MB');

    const kilobytes = ((largeMemory - smallMemory) * 1000) / (LARGE.chats - SMALL.chats);
    console.log(`\nThe large account starts ${(largeStart / smallStart).toFixed(2)} times as long (goal: 1.25).`);
    console.log(
      `A message costs it ${((largeMessage - smallMessage) / copy).toFixed(1)} copies of a map of 10,000 more`,
    );
    console.log(`(goal: 3; one takes ${copy.toFixed(1)} ms), and each further chat ${kilobytes.toFixed(1)} KB.`);
    console.log(
      `With ten folders and a list of 500 topics beside its chats, a message costs it ${(arrangedMessage / largeMessage).toFixed(2)} times as much`,
    );
    console.log(`(goal: 1.5), and scrolling ${(arrangedFrame - largeFrame).toFixed(1)} ms more (goal: a frame).`);
    console.log(
      `A letter in its search field shows ${(largeLetter - smallLetter).toFixed(1)} ms later, the slowest one ` +
        `${(largeSlow - smallSlow).toFixed(1)} ms (goal: within a frame, 16.7 ms).`,
    );
    console.log(
      `With all settings visited a message costs it ${(visitedMessage / menuMessage).toFixed(2)} times as much as with the menu alone`,
    );
    console.log(
      `(goal: 1.5). Dragging the text size takes it ${(largeSize - smallSize).toFixed(1)} ms more, and a colour ` +
        `${(largeColor - smallColor).toFixed(1)} ms (goal: a frame).`,
    );
  });
  await client.stop();
}

/** Whatever else runs on the machine then slows all of them. */
async function takeTurns<Result>(rounds: number, subjects: Subject[], measure: (subject: Subject) => Promise<Result>) {
  const results: Result[][] = subjects.map(() => []);
  for (let round = 0; round < rounds; round++) {
    for (const [index, subject] of subjects.entries()) results[index].push(await measure(subject));
  }
  return results;
}

function median(values: number[]) {
  return values.sort((a, b) => a - b)[values.length >> 1];
}

function printRow(name: string, cells: string[]) {
  console.log(name.padEnd(45) + cells.map((cell) => cell.padStart(15)).join(''));
}
