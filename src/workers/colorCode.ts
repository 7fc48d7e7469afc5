import type { HighlightedCode } from './codeWorker/highlightCode';
import type { CodeWorkerMethods } from './codeWorker/worker';
import workerUrl from './codeWorker/worker?worker&url';
import { LazyWorker } from './lazyWorker';

export type { HighlightedCode };

const CHECK_MS = 250;
/** In checks, since a page that is busy itself does not hear of an answer that has come in time. */
const MAX_CHECKS = 4;

const worker = new LazyWorker<CodeWorkerMethods>(workerUrl);
let lastCode: Promise<unknown> = Promise.resolve();

/**
 * Finds what to colour in a code. Some texts keep a grammar busy for minutes, and strangers know them: nothing is found
 * in those, and the page never waits.
 */
export function colorCode(code: string, language: string): Promise<HighlightedCode | undefined> {
  // One after the other, so that each has the worker for itself while its time runs.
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
