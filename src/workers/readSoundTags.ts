import { LazyWorker } from './lazyWorker';
import type { SoundWorkerMethods } from './soundWorker/worker';
import workerUrl from './soundWorker/worker?worker&url';

const worker = new LazyWorker<SoundWorkerMethods>(workerUrl);

/** Reads the duration, names and cover of a sound. Files without readable tags, such as damaged ones, have none. */
export function readSoundTags(file: Blob) {
  return worker.takeTurn(async () => {
    // The time for the tags begins when the worker has loaded.
    await worker.request({ name: 'start', args: [] });
    return worker.requestInTime({ name: 'readTags', args: [file] });
  });
}
