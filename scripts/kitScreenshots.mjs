// Takes screenshots of the components on test/pages/kit: of all sections, or of those that are named:
//   node scripts/kitScreenshots.mjs Buttons Menus
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { ensureChromium, ensurePackages, root } from './packages.mjs';

/**
 * Each entry serves twice: as part of the page's query, and as the end of the file name. `Buttons`
 * in the first view becomes `Buttons-light-ltr-1100.png`, so two entries with equal values would
 * overwrite each other.
 */
const VIEWS = [
  { theme: 'light', dir: 'ltr', width: 1100 },
  { theme: 'dark', dir: 'ltr', width: 1100 },
  { theme: 'light', dir: 'rtl', width: 360 },
  { theme: 'dark', dir: 'ltr', width: 360 },
];
const CONTROLS = 'button, a, input, select, textarea, [role]';
const HEIGHT = 720;
const SETTLE_MS = 500;

await ensurePackages();
const executablePath = await ensureChromium();
/**
 * These imports have to wait for `ensurePackages`. Written at the top of the script, they would be
 * resolved before anything is installed.
 */
const { createServer, loadConfigFromFile } = await import('vite');
const { chromium } = await import('playwright-core');

const outDir = join(root, '.cache/kit');
mkdirSync(outDir, { recursive: true });

const configFile = join(root, 'vite.config.ts');
/**
 * The configuration is loaded here just to read its JSX settings, which `createServer` below also
 * passes to the bundling of dependencies.
 */
const { config } = await loadConfigFromFile({ command: 'serve', mode: 'development' }, configFile);
const server = await createServer({
  root,
  configFile,
  cacheDir: join(outDir, 'vite'),
  logLevel: 'error',
  optimizeDeps: { rolldownOptions: { transform: { jsx: config.oxc.jsx } } },
  server: { host: '127.0.0.1', port: 0, hmr: false },
});
await server.listen();
const browser = await chromium.launch({ executablePath });

try {
  const page = await browser.newPage();
  // A set, since the same error tends to come back in each view. It is printed once for a section
  // and then emptied, so that the next section doesn't inherit it.
  const complaints = new Set();
  page.on('pageerror', (error) => complaints.add(error.stack));
  page.on('console', (message) => {
    if (message.type() === 'error') complaints.add(message.text());
  });

  const wanted = process.argv.slice(2);
  const titles = wanted.length ? wanted : await listTitles(page);

  for (const section of titles) {
    for (const view of VIEWS) {
      await page.setViewportSize({ width: view.width, height: HEIGHT });
      await open(page, { section, ...view });
      await shoot(page, [section], view, true);

      // The names are collected before the loop, because `open` leaves this page. Each overlay
      // then gets a fresh page and a picture of the viewport alone, not of the full page.
      const overlays = await page.$$eval('[data-overlay]', (links) => links.map((link) => link.dataset.overlay));
      for (const overlay of overlays) {
        await open(page, { section, overlay, ...view });
        await shoot(page, [section, overlay], view, false);
      }
    }

    for (const complaint of complaints) console.error(`${section}: ${complaint}`);
    complaints.clear();
  }
} finally {
  await browser.close();
  await server.close();
}

async function open(page, query = {}) {
  // Port 0 lets the system choose a free port, so the address is known only from the listening
  // server.
  await page.goto(`${server.resolvedUrls.local[0]}test/pages/kit/index.html?${new URLSearchParams(query)}`);
  await page.waitForSelector('.Kit');
  await page.evaluate(() => document.fonts.ready);
  await page.waitForTimeout(SETTLE_MS);
  await forceStates(page);
}

async function listTitles(page) {
  await open(page);
  return page.$$eval('.Kit h2', (headings) => headings.map((heading) => heading.textContent));
}

/** Shows all elements with `data-state` as if the pointer or the focus were on them. */
async function forceStates(page) {
  const session = await page.context().newCDPSession(page);
  await session.send('DOM.enable');
  await session.send('CSS.enable');
  // The node ids used below belong to this document, so it has to be requested first, and again
  // after each navigation.
  const { root: documentNode } = await session.send('DOM.getDocument', { depth: -1 });
  const { nodeIds } = await session.send('DOM.querySelectorAll', {
    nodeId: documentNode.nodeId,
    selector: '[data-state]',
  });
  for (const nodeId of nodeIds) {
    const { attributes } = await session.send('DOM.getAttributes', { nodeId });
    // The protocol returns attributes as one flat list of names and values: `['class', 'row',
    // 'data-state', 'hover focus']` leads to `['hover', 'focus']`.
    const forcedPseudoClasses = attributes[attributes.indexOf('data-state') + 1].split(' ');
    // This searches the descendants, so `data-state` belongs on an element around the control, and
    // only the first control in it is forced.
    const { nodeId: controlId } = await session.send('DOM.querySelector', { nodeId, selector: CONTROLS });
    await session.send('CSS.forcePseudoState', { nodeId: controlId, forcedPseudoClasses });
  }
  await page.waitForTimeout(SETTLE_MS);
}

async function shoot(page, names, { theme, dir, width }, fullPage) {
  const path = join(outDir, `${[...names, theme, dir, width].join('-')}.png`);
  // Playwright would hide the caret by changing the page's styles, which the guard for layout reads reports as a fault.
  await page.screenshot({ path, fullPage, caret: 'initial' });
  console.log(path);
}
