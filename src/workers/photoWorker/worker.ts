/*
 * Runs in a worker, where the page can call `toJpeg`.
 */
import { installWorkerInterface } from '../workerInterface';
import { toJpeg } from './toJpeg';

const methods = { toJpeg };

export type PhotoWorkerMethods = typeof methods;

installWorkerInterface(methods);
