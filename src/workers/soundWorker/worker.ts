/*
 * Lets the page read tags in a worker, and call `start` to learn that it has loaded.
 */
import { installWorkerInterface } from '../workerInterface';
import { readTags } from './readTags';

const methods = { readTags, start: () => true };

export type SoundWorkerMethods = typeof methods;

installWorkerInterface(methods);
