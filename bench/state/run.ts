import { withBrowser, withReleasePage } from '../support/browser';

const CHATS_COUNTS = [100, 1000, 10_000];

/** How the cost of changes to the global state grows with the number of chats, in milliseconds. */
export async function run() {
  const figures = await withReleasePage('bench/state/page.html', (url) =>
    withBrowser(async (browser) => {
      const page = await browser.newPage();
      await page.goto(url);
      return page.evaluate<Record<string, number[]>>(`measure(${JSON.stringify(CHATS_COUNTS)})`);
    }),
  );

  printRow('Milliseconds, with this many chats in 10 folders', CHATS_COUNTS.map(String));
  for (const [name, times] of Object.entries(figures)) {
    printRow(
      name,
      times.map((time) => time.toFixed(3)),
    );
  }
}

function printRow(name: string, cells: string[]) {
  console.log(name.padEnd(50) + cells.map((cell) => cell.padStart(10)).join(''));
}
