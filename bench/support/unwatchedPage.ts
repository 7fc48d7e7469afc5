import { setTimeout } from 'node:timers/promises';
import type { Browser } from 'playwright-core';

type Answer = { id: number; result?: { result: { value: unknown }; exceptionDetails?: unknown } };

export type UnwatchedPage = {
  /** Calls a global function of the page. */
  call<Result>(name: string, ...args: unknown[]): Promise<Result>;
  close(): Promise<unknown>;
};

/**
 * Opens a page without Playwright, and waits until it has a global function `readyName`. For its own pages, Playwright
 * has the browser report every message of every socket with its contents. That would take the measured threads longer
 * than the message itself.
 */
export async function openUnwatchedPage(browser: Browser, url: string, readyName: string): Promise<UnwatchedPage> {
  const session = await browser.newBrowserCDPSession();
  const { targetId } = await session.send('Target.createTarget', { url });
  const { sessionId } = await session.send('Target.attachToTarget', { targetId });
  const waiting = new Map<number, (answer: Answer) => void>();
  session.on('Target.receivedMessageFromTarget', ({ message }) => {
    const answer: Answer = JSON.parse(message);
    waiting.get(answer.id)?.(answer);
    waiting.delete(answer.id);
  });

  let calls = 0;
  const evaluate = async (expression: string) => {
    const id = ++calls;
    const params = { expression, awaitPromise: true, returnByValue: true };
    const message = JSON.stringify({ id, method: 'Runtime.evaluate', params });
    const [answer] = await Promise.all([
      new Promise<Answer>((resolve) => waiting.set(id, resolve)),
      session.send('Target.sendMessageToTarget', { sessionId, message }),
    ]);
    if (!answer.result || answer.result.exceptionDetails) throw new Error(JSON.stringify(answer));
    return answer.result.result.value;
  };

  // The page can't answer while the browser moves it to another process.
  const isReady = () => evaluate(`'${readyName}' in globalThis`).catch(() => false);
  while (!(await isReady())) await setTimeout(20);
  return {
    call: <Result>(name: string, ...args: unknown[]) =>
      evaluate(`${name}(...${JSON.stringify(args)})`) as Promise<Result>,
    close: () => session.send('Target.closeTarget', { targetId }),
  };
}
