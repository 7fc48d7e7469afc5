/*
 * Starts the real worker in a browser and sends three calls at once, before its model can have
 * loaded.
 */
import { expect, test } from 'vitest';
import { connectWorker } from '../connectWorker';
import { startWorker } from '../startWorker';
import type { LanguageWorkerMethods } from './worker';
import workerUrl from './worker?worker&url';

test('answers calls that came before the model was loaded', async () => {
  const connector = connectWorker<LanguageWorkerMethods>(startWorker(workerUrl));
  // No language reaches 0.9 for the time of day, and both methods then answer `undefined`, not an
  // empty list.
  const answers = await Promise.all([
    connector.request({ name: 'detectLanguage', args: ['Gdzie jest najbliższy dworzec?', 0.2] }),
    connector.request({ name: 'detectLanguage', args: ['12:30', 0.9] }),
    connector.request({ name: 'detectLanguageProbability', args: ['12:30', 3, 0.9] }),
  ]);
  expect(answers).toEqual(['pl', undefined, undefined]);
});
