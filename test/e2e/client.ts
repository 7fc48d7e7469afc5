import { fileURLToPath } from 'node:url';
import { type BrowserContext, type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { type PreviewServer, preview } from 'vite';
import { type LocalServer, startLocalServer } from '../../localServer';
import { buildClient } from '../../scripts/client/buildClient';
import { CHROMIUM_ARGS, findChromium } from '../../scripts/packages.mjs';
import { launchFirefox } from './firefox';

/** Only a very busy machine needs this long. */
const PATIENCE_MS = 120_000;

const root = fileURLToPath(new URL('../..', import.meta.url));

export type Client = Awaited<ReturnType<typeof openClient>>;

/** Builds a client and starts it in a real browser, with its own messenger. */
export async function startClient(name: string): Promise<Client> {
  const messenger = await startLocalServer({ ports: 'free', log: () => {} });
  const outDir = `${root}/.cache/e2e/${name}`;
  await buildClient({ profile: messenger.profile, outDir, logLevel: 'error' });
  const server = await preview({ root, build: { outDir }, preview: { host: '127.0.0.1', port: 0 }, logLevel: 'error' });
  return openClient(messenger, server);
}

export type BrowserName = keyof typeof browsers;

const browsers = {
  // Chromium's fake microphone hums.
  chromium: () =>
    chromium.launch({
      executablePath: findChromium(),
      args: [
        ...CHROMIUM_ARGS,
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
        // Lets calls connect on a machine without a network.
        '--allow-loopback-in-peer-connection',
      ],
    }),
  firefox: () => launchFirefox(),
  /** Keeps pages from recognizing their visitors, as some people set it. */
  guardedFirefox: () => launchFirefox({ 'privacy.resistFingerprinting': true }),
};

export async function openClient(messenger: LocalServer, server: PreviewServer, browserName: BrowserName = 'chromium') {
  const browser = await browsers[browserName]();
  const url = server.resolvedUrls!.local[0];

  return {
    url,
    messenger,
    /** Each context has its own storage, like another computer. */
    async openBrowser(options?: BrowserContextOptions) {
      const context = await browser.newContext(options);
      context.setDefaultTimeout(PATIENCE_MS);
      return context;
    },
    async openWindow(context: BrowserContext, hash = '') {
      const page = await context.newPage();
      await page.goto(`${url}${hash}`);
      return page;
    },
    async stop() {
      await browser.close();
      await Promise.all([server.close(), messenger.stop()]);
    },
  };
}

/** The local server uses the last five digits of a number as code. */
export async function signIn(page: Page, phone = '+12025550101') {
  await page.getByRole('button', { name: 'Log in by phone number' }).click();
  await page.locator('#sign-in-phone-number').fill(phone);
  await page.getByRole('button', { name: 'Next' }).click();
  await page.locator('#sign-in-code').pressSequentially(phone.slice(-5));
  await page.locator('.Auth').waitFor({ state: 'detached' });
}

/**
 * Signs in several people, each in their own browser context. A link is the shortest way, and other tests cover the
 * longer ones.
 */
export function signInAll(client: Client, ...phones: string[]): Promise<Page[]> {
  const permissions = ['clipboard-read', 'clipboard-write'];
  return Promise.all(phones.map((phone) => signInByLink(client, phone, { permissions })));
}

export async function signInByLink(client: Client, phone: string, options?: BrowserContextOptions) {
  const browser = await client.openBrowser(options);
  const token = client.messenger.control.createWebToken({ phone });
  const page = await client.openWindow(browser, `#?vxWebAuthToken=${token}&vxWebAuthDcId=2`);
  await page.getByRole('dialog').getByRole('button', { name: 'Log In' }).click();
  await page.locator('.Chat').first().waitFor();
  return page;
}
