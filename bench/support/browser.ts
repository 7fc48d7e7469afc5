/*
 * Gives benchmarks a built page and a browser, each lent to a callback and closed after it, even
 * if it throws. Callers nest the two, so the browser closes before the server does.
 */
import { fileURLToPath } from 'node:url';
import { type Browser, chromium } from 'playwright-core';
import { build, preview } from 'vite';
import { CHROMIUM_ARGS } from '../../scripts/packages.mjs';

const root = fileURLToPath(new URL('../..', import.meta.url));

/** Runs a headless Chromium until the callback ends. */
export async function withBrowser<T>(use: (browser: Browser) => Promise<T>): Promise<T> {
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM, args: CHROMIUM_ARGS });
  try {
    return await use(browser);
  } finally {
    await browser.close();
  }
}

/** Builds an HTML page like a release, and serves it until the callback ends. */
export async function withReleasePage<T>(
  html: string,
  use: (url: string) => Promise<T>,
  define: Record<string, string> = {},
): Promise<T> {
  const configFile = `${root}/vite.config.ts`;
  // A folder for each page, such as `bench-ui-index.html`, so that emptying it keeps the builds of
  // other pages.
  const outDir = `${root}/.cache/bench/${html.replaceAll('/', '-')}`;
  const publicDir = false;
  await build({
    root,
    configFile,
    publicDir,
    define,
    logLevel: 'error',
    build: { outDir, emptyOutDir: true, rolldownOptions: { input: `${root}/${html}` } },
  });
  // Port 0 lets the system choose a free port, so the address is read from the server.
  const server = await preview({ root, configFile, build: { outDir }, preview: { host: '127.0.0.1', port: 0 } });
  try {
    return await use(`${server.resolvedUrls!.local[0]}${html}`);
  } finally {
    await server.close();
  }
}
