import type { HighlightedCode } from './codeWorker/highlightCode';
import type { CodeWorkerMethods } from './codeWorker/worker';
import workerUrl from './codeWorker/worker?worker&url';
import { LazyWorker } from './lazyWorker';

export type { HighlightedCode };

const CHECK_MS = 250;
/** The time is counted in checks: a page that was busy itself could not have received an answer in the meantime. */
const MAX_CHECKS = 4;

const worker = new LazyWorker<CodeWorkerMethods>(workerUrl);
let lastCode: Promise<unknown> = Promise.resolve();

/**
 * Finds the parts of a code that get a colour. Some texts, which people may send on purpose, keep a grammar busy for
 * minutes. They stay without colours, and the page is never blocked.
 */
export function colorCode(code: string, language: string): Promise<HighlightedCode | undefined> {
  // Codes are processed one after the other, so that each has its full time.
  const result = lastCode.then(() => colorInTime(code, language));
  lastCode = result.catch(() => {});
  return result;
}

async function colorInTime(code: string, language: string) {
  const grammarName = await worker.request({ name: 'loadGrammar', args: [language] });
  if (!grammarName) return undefined;

  let checkCount = 0;
  const timer = setInterval(() => {
    if (++checkCount === MAX_CHECKS) worker.end();
  }, CHECK_MS);
  try {
    return await worker.request({ name: 'highlightCode', args: [code, grammarName] });
  } finally {
    clearInterval(timer);
  }
}
