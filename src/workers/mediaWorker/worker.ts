import { installWorkerInterface } from '../workerInterface';
import { stickerMethods } from './stickerMethods';

// One interface for all: with one for each family, every call would be refused by the others.
const methods = { ...stickerMethods };

export type MediaWorkerMethods = typeof methods;

installWorkerInterface(methods);
