/*
 * Runs the table and store benchmarks in a built page, and prints a console table for each.
 */
import { withBrowser, withReleasePage } from '../support/browser.ts';

type Row = Record<string, string | number>;

/** A table of 1,000 rows compared with Preact and plain DOM code, and how the store copes with many containers. */
export async function run() {
  const { tables, store } = await withReleasePage('bench/ui/index.html', (url) =>
    withBrowser(async (browser) => {
      const page = await browser.newPage();
      await page.goto(url);
      // The function exists only once the page's script has run.
      await page.waitForFunction('window.runBenchmark');
      return page.evaluate<{ tables: Row[]; store: Row[] }>('runBenchmark()');
    }),
  );
  print('Script time in ms, median', tables);
  print('From a change of one value to the containers that it concerns, in ms', store);
}

/**
 * Fractions are rounded to two significant digits, so 12.34 becomes 12 and 0.0567 becomes 0.057.
 * Whole numbers, such as the count of containers, stay as they are.
 */
function print(title: string, rows: Row[]) {
  console.log(`\n${title}`);
  console.table(
    rows.map((row) =>
      Object.fromEntries(
        Object.entries(row).map(([name, value]) => [
          name,
          typeof value === 'number' && !Number.isInteger(value) ? Number(value.toPrecision(2)) : value,
        ]),
      ),
    ),
  );
}
