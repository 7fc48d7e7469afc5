import { type Accounts, openAccount } from './openSubjects';
import { print, printRow, takeTurns } from './report';
import { openAndSettle, type Scrolling, sleep } from './subject';

const PHONE = '+12025550102';
/** The chat list has to be as long as the stickers, since frames cost nothing at the end of a list. */
const ACCOUNT = { chats: 400, messages: 2000 };
const SETS = { sets: 200, stickers: 50 };
const LISTS = [
  { list: '.chat-list', row: '.row' },
  { list: '.StickerPicker .picker-list', row: '.picker-section' },
];
const ROUNDS = 3;
const SCROLL_MS = 5000;
const REST_MS = 2000;

/** Compares scrolling through many sticker sets with scrolling through the chat list. */
export async function measureStickers({ client }: Accounts) {
  const account = await openAccount(client, PHONE, ACCOUNT, (control, phone) => {
    control.addStickerSets({ phone, ...SETS });
    return undefined;
  });
  const { page, close } = await openAndSettle(account);
  await page.getByRole('button', { name: 'Choose emoji, sticker or GIF' }).click();
  await page.getByRole('button', { name: 'Stickers', exact: true }).click();
  await page.locator('.StickerPicker .StickerButton').first().waitFor();
  await sleep(REST_MS);
  const scrolls = await takeTurns(ROUNDS, LISTS, ({ list, row }) =>
    page.evaluate<Scrolling>(`probe.scroll('${list}', '${row}', 1, ${SCROLL_MS})`),
  );
  await close();

  printRow('', ['chats', 'stickers']);
  print('Scrolling: 99 of 100 frames within', scrolls, ({ slowFrame }) => slowFrame);
  console.log('\nThe stickers should scroll as smoothly as the chats.\n');
}
