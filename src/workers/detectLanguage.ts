import { sleep } from '../shared/schedulers';
import type { LanguageWorkerMethods } from './languageWorker/worker';
import workerUrl from './languageWorker/worker?worker&url';
import { LazyWorker } from './lazyWorker';

/** Loading begins after the first chats are shown, so that it doesn't slow them down. */
const START_DELAY_MS = 4000;
const MIN_PROBABILITY = 0.2;

const loadedAt = performance.now();
const worker = new LazyWorker<LanguageWorkerMethods>(workerUrl);

/** Returns the code of the text's language, or `undefined` if it isn't certain. */
export async function detectLanguage(text: string) {
  if (!text.trim()) return undefined;
  const delay = loadedAt + START_DELAY_MS - performance.now();
  if (delay > 0) await sleep(delay);
  return worker.request({ name: 'detectLanguage', args: [text, MIN_PROBABILITY] });
}
