/*
 * Prepares what the measurements work on: accounts that are filled on the local server, signed in
 * to and loaded, and a bare page with the same interface. A subject carries its browser, its
 * address and its own ways to receive messages and to settle, so a measurement needn't know which
 * kind it has.
 */
import type { CrowdSize } from '../../localServer/seed/crowd';
import { signIn, type startClient } from '../../test/e2e/client';
import { arrangeChats } from './arrangeChats';
import { type Subject, sleep } from './subject';

type Client = Awaited<ReturnType<typeof startClient>>;
export type Accounts = ReturnType<typeof makeAccounts>;

export const USUAL_PHONE = '+12025550107';
const USUAL = { chats: 300, messages: 10_000 };
export const SMALL = { chats: 20, messages: 1000 };
export const LARGE = { chats: 10_000, messages: 100_000, contacts: 5000 };
const WRITERS = 8;

/** An account is opened when a measurement first needs it. */
export function makeAccounts(client: Client) {
  const openings = {
    usual: () => openAccount(client, USUAL_PHONE, USUAL),
    small: () => openAccount(client, '+12025550109', SMALL),
    large: () => openAccount(client, '+12025550110', LARGE),
    arranged: () => openAccount(client, '+12025550111', LARGE, arrangeChats),
  };
  // Holds promises instead of finished subjects, so a second request during an opening joins it
  // rather than filling the account again.
  const subjects = new Map<string, Promise<Subject>>();

  return {
    client,
    open(name: keyof typeof openings) {
      const subject = subjects.get(name) ?? openings[name]();
      subjects.set(name, subject);
      return subject;
    },
  };
}

/** Signs in to an account and waits until all its chats have loaded. */
export async function openAccount(
  { messenger: { control }, ...client }: Client,
  phone: string,
  size: CrowdSize,
  prepare?: (control: Client['messenger']['control'], phone: string) => Subject['arrange'],
) {
  const writers = control.fillAccount({ phone, ...size }).slice(0, WRITERS);
  // Has to happen before the sign-in; only the function that it may return works on a page later.
  const arrange = prepare?.(control, phone);
  const browser = await client.openBrowser({ viewport: { width: 1280, height: 800 } });
  const countRequests = () => control.countRuns({ request: 'messages.GetDialogs' });
  const subject: Subject = {
    browser,
    url: client.url,
    arrange,
    async receive(_page, count, perSecond) {
      const startedAt = performance.now();
      for (let i = 0; i < count; i++) {
        control.sendAs({ phone: writers[i % writers.length], to: phone, text: `Message ${i}` });
        // Waits for a fixed point in time: at 10 per second, the third message is followed by a
        // wait until 300 ms after the start. Time spent on sending shortens the pause, so small
        // delays don't add up.
        await sleep(startedAt + ((i + 1) * 1000) / perSecond - performance.now());
      }
    },
    async settle() {
      let count: number;
      // Ends after three seconds in which no further part of the chat list was requested.
      do {
        count = countRequests();
        await sleep(3000);
      } while (count !== countRequests());
    },
  };

  const page = await client.openWindow(browser);
  await signIn(page, phone);
  await page.locator('.Chat').first().waitFor();
  await subject.settle();
  // This moves the chats of the writers to the top of the list, where they stay.
  await subject.receive(page, WRITERS, 10);
  await page.close({ runBeforeUnload: true });
  return subject;
}

export async function openBarePage(client: Client, url: string): Promise<Subject> {
  return {
    browser: await client.openBrowser({ viewport: { width: 1280, height: 800 } }),
    url,
    // The page makes these messages itself, and the call ends when its promise resolves after the
    // last one.
    receive: (page, count, perSecond) => page.evaluate(`receiveMany(${count}, ${perSecond})`),
    settle: () => sleep(1000),
  };
}
