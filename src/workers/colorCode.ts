import type { HighlightedCode } from './codeWorker/highlightCode';
import type { CodeWorkerMethods } from './codeWorker/worker';
import workerUrl from './codeWorker/worker?worker&url';
import { LazyWorker } from './lazyWorker';

export type { HighlightedCode };

const worker = new LazyWorker<CodeWorkerMethods>(workerUrl);

/**
 * Finds the parts of a code that get a colour. Some texts, which people may send on purpose, keep a grammar busy for
 * minutes. They stay without colours, and the page is never blocked.
 */
export function colorCode(code: string, language: string): Promise<HighlightedCode | undefined> {
  return worker.takeTurn(async () => {
    const grammarName = await worker.request({ name: 'loadGrammar', args: [language] });
    return grammarName ? worker.requestInTime({ name: 'highlightCode', args: [code, grammarName] }) : undefined;
  });
}
