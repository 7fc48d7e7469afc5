import { withBrowser, withReleasePage } from '../support/browser';

const LIMIT_MS = 50;

type Figure = { name: string; milliseconds: number; isWhole: boolean };

/** How long texts take to show that were made to freeze the page of the person who gets them. */
export async function run() {
  const figures = await withReleasePage('bench/text/page.html', (url) =>
    withBrowser(async (browser) => {
      const page = await browser.newPage();
      await page.goto(url);
      await page.waitForFunction('window.measure');
      return page.evaluate<Figure[]>('measure()');
    }),
  );

  console.log(`Texts of 4,096 characters, from their record to their layout (goal: under ${LIMIT_MS} ms)`);
  for (const { name, milliseconds, isWhole } of figures) {
    const remark = isWhole ? '' : '  characters are missing or doubled';
    console.log(`${name.padEnd(40)}${milliseconds.toFixed(1).padStart(8)} ms${remark}`);
  }
}
