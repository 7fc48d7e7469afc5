import { connectWorker, type WorkerConnector } from './connectWorker';
import type { LanguageWorkerMethods } from './languageWorker/worker';
import workerUrl from './languageWorker/worker?worker&url';
import { startWorker } from './startWorker';

/** The chats come first: they have the line and the processor for themselves. */
const START_DELAY_MS = 4000;
const MIN_PROBABILITY = 0.2;

const loadedAt = performance.now();
let starting: Promise<WorkerConnector<LanguageWorkerMethods>> | undefined;

/** The code of the language in which the text is written, if that can be told. */
export async function detectLanguage(text: string) {
  if (!text.trim()) return undefined;
  starting ??= start();
  return (await starting).request({ name: 'detectLanguage', args: [text, MIN_PROBABILITY] });
}

async function start() {
  const delay = loadedAt + START_DELAY_MS - performance.now();
  if (delay > 0) await new Promise((resolve) => setTimeout(resolve, delay));
  return connectWorker<LanguageWorkerMethods>(startWorker(workerUrl));
}
