/*
 * Checks how the client copes in browsers where something is missing, refused or blocked. `run`
 * goes through the chosen entries of `SETUPS` one after the other, with a browser for each, and
 * puts the changes in place before the window opens. A setup passes if a message survives a
 * reload, or if the page shows one of the `SENTENCES` when a step fails. Only a failure without
 * such a sentence counts, and a single one makes the exit code 1.
 */
import type { BrowserContext, Page, Route } from 'playwright-core';
import { findInput, findMessage, openChat } from '../../test/e2e/chats';
import { signIn, startClient } from '../../test/e2e/client';

type Setup = {
  /** Runs in each window before the client does. */
  inPage?: string;
  /** Runs in each worker. */
  inWorkers?: string;
  prepare?(browser: BrowserContext): Promise<unknown>;
};

const PATIENCE_MS = 15_000;

/** What the client says if something is missing, and how the browser shows a page without scripts. */
const SENTENCES = [
  'allow this site to store data',
  'Your browser is not supported',
  "The app can't start",
  'Waiting for network',
  "This browser's storage for the site is full",
  'enable JavaScript',
];

/**
 * Returns source text, not a function, because the code has to run in the page or worker.
 * `refuse('open')` gives a statement that throws a DOMException with the message "open is
 * refused".
 */
const refuse = (name: string) => `throw new DOMException('${name} is refused', 'SecurityError');`;
/**
 * The replacements are async, so callers get a rejected promise, as from the real methods, rather
 * than an exception at the call.
 */
const refuseMethods = (prototype: string, ...names: string[]) =>
  names.map((name) => `${prototype}.${name} = async () => { ${refuse(name)} };`).join('');
/**
 * The class still exists, so a check for its presence succeeds, and only `new` throws.
 */
const refuseClass = (name: string) => `self.${name} = class { constructor() { ${refuse(name)} } };`;
/**
 * The backslashes are doubled because this is a template string; the page gets `/\(\?<[!=]/`. That
 * matches `(?<=` and `(?<!`, but not a named group such as `(?<year>`. Only calls of `RegExp` pass
 * through the proxy, regular expression literals don't.
 */
const NO_LOOKBEHIND = `{
  const make = (target, [source, flags]) => {
    if (/\\(\\?<[!=]/.test(source)) throw new SyntaxError('Invalid regular expression: invalid group specifier name');
    return new target(source, flags);
  };
  self.RegExp = new Proxy(RegExp, { construct: make, apply: (target, _this, args) => make(target, args) });
}`;
const FIRST_SCRIPT = '**/assets/index-*.js';
/**
 * Fulfilled without a status, which means 200, so the request for the script succeeds but brings
 * HTML.
 */
const HOTEL_PAGE = { contentType: 'text/html', body: 'Welcome to our hotel' };

const block = (pattern: string) =>
  ({ prepare: (browser) => browser.route(pattern, (route) => route.abort()) }) as Setup;

/**
 * The keys are what `run` accepts as names. Workers have globals of their own, so a feature that
 * has to be missing there too needs `inWorkers` as well as `inPage`.
 */
const SETUPS: Record<string, Setup> = {
  'Nothing is missing': {},
  'No Intl.Segmenter': { inPage: 'delete Intl.Segmenter;' },
  'No URL.canParse': { inPage: 'delete URL.canParse;' },
  'No lookbehind': { inPage: NO_LOOKBEHIND },
  'No Array.prototype.at': { inPage: 'delete Array.prototype.at;' },
  'No Web Crypto': { inPage: "Object.defineProperty(crypto, 'subtle', { value: undefined });" },
  'No BroadcastChannel': { inPage: 'delete self.BroadcastChannel;' },
  'No locks': { inPage: "Object.defineProperty(navigator, 'locks', { value: undefined });" },
  'No WebAssembly': { inPage: 'delete self.WebAssembly;', inWorkers: 'delete self.WebAssembly;' },
  'No OffscreenCanvas': { inPage: 'delete self.OffscreenCanvas;', inWorkers: 'delete self.OffscreenCanvas;' },
  'No notifications': { inPage: 'delete self.Notification; delete self.PushManager;' },
  'Service workers refused': { inPage: refuseMethods('ServiceWorkerContainer.prototype', 'register') },
  'Workers refused': { inPage: refuseClass('Worker') },
  'Cache refused': { inPage: refuseMethods('CacheStorage.prototype', 'open', 'has', 'match', 'keys', 'delete') },
  'Cache fails to read': { inPage: refuseMethods('Cache.prototype', 'match') },
  'IndexedDB refused': { inPage: `IDBFactory.prototype.open = () => { ${refuse('open')} };` },
  'Storage refused': { inPage: `Object.defineProperty(self, 'localStorage', { get() { ${refuse('storage')} } });` },
  'Storage full': {
    inPage: "Storage.prototype.setItem = () => { throw new DOMException('full', 'QuotaExceededError'); };",
  },
  'Fonts blocked': block('**/*.woff2'),
  'Emoji pictures blocked': block('**/img-apple-*/**'),
  'First script lost': block(FIRST_SCRIPT),
  "A proxy's page as first script": {
    prepare: (browser) => browser.route(FIRST_SCRIPT, (route) => route.fulfill(HOTEL_PAGE)),
  },
  'WebSockets blocked': { inWorkers: refuseClass('WebSocket') },
  'Servers out of reach': { inWorkers: `${refuseClass('WebSocket')} self.fetch = async () => { ${refuse('fetch')} };` },
};

/** Signs in, sends a message and reloads in browsers that lack or refuse something, or says what the page tells. */
export async function run(names: string[]) {
  const client = await startClient('bench-setups');
  const chosen = Object.entries(SETUPS).filter(([name]) => !names.length || names.includes(name));
  let failures = 0;
  for (const [name, { inPage, inWorkers, prepare }] of chosen) {
    // Its answers can't be changed from here.
    const browser = await client.openBrowser({ serviceWorkers: inWorkers ? 'block' : 'allow' });
    // Applies to each single wait, not to the whole setup.
    browser.setDefaultTimeout(PATIENCE_MS);
    // Runs again with each navigation, so the feature is also missing after the reload. Such
    // scripts don't reach workers, which is why the next line changes the worker's file instead.
    if (inPage) await browser.addInitScript({ content: inPage });
    if (inWorkers) await browser.route('**/assets/worker-*.js', (route) => addToScript(route, inWorkers));
    await prepare?.(browser);
    const page = await client.openWindow(browser);
    // The name makes the text differ between setups, so a message from another one can't pass for
    // this one.
    const text = `Hello from "${name}"`;
    let warning: string | undefined;
    try {
      await sendMessage(page, text);
      // Kept for the case that the reload fails: the page may have warned before it and show
      // nothing of that afterwards. If all steps succeed, the warning is ignored.
      warning = await findSentence(page);
      await page.reload();
      await openChat(page, 'Saved Messages');
      await findMessage(page, text).waitFor();
      console.log(`${name.padEnd(32)}works`);
    } catch (error) {
      // If signing in or sending has already failed, there is no earlier warning, and the page is
      // searched now.
      const sentence = warning ?? (await findSentence(page));
      if (!sentence) failures++;
      console.log(`${name.padEnd(32)}${sentence ? `"${sentence}"` : `FAILS SILENTLY: ${error}`}`);
    }
    await browser.close();
  }
  await client.stop();
  console.log(failures ? `${failures} fail without a word.` : 'Each works, or the page says what is missing.');
  process.exit(failures ? 1 : 0);
}

/**
 * Puts the code in front of the worker's own, and takes over the status and headers of the real
 * response.
 */
async function addToScript(route: Route, code: string) {
  const response = await route.fetch();
  await route.fulfill({ response, body: `${code}\n${await response.text()}` });
}

async function sendMessage(page: Page, text: string) {
  await signIn(page);
  await openChat(page, 'Saved Messages');
  await findInput(page).fill(text);
  await page.keyboard.press('Enter');
  // Waits until the message is marked as sent, so that the reload can't interrupt it. The mark may
  // already have changed to read, so either icon will do.
  await findMessage(page, text).locator('.icon-message-succeeded, .icon-message-read').waitFor();
}

/**
 * Searches all frames, and returns the first match in the order of `SENTENCES`, not of the page,
 * or undefined. `innerText` leaves out text under `display: none`, so a sentence that is merely in
 * the document doesn't count.
 */
async function findSentence(page: Page) {
  const texts = await Promise.all(page.frames().map((frame) => frame.locator('body').innerText()));
  return SENTENCES.find((sentence) => texts.some((text) => text.includes(sentence)));
}
