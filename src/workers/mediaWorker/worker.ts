import { installWorkerInterface } from '../workerInterface';
import { refuseFile } from './filesInWork';
import { stickerMethods } from './stickerMethods';

// One interface for all: with one for each family, every call would be refused by the others.
const methods = { ...stickerMethods, refuseFile };

export type MediaWorkerMethods = typeof methods;

installWorkerInterface(methods);
