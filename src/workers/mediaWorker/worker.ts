import { installWorkerInterface } from '../workerInterface';
import { refuseFile } from './filesInWork';
import { stickerMethods } from './stickerMethods';
import { videoPreviewMethods } from './videoPreviewMethods';

// One interface for all: with one for each family, every call would be refused by the others.
const methods = { ...stickerMethods, ...videoPreviewMethods, refuseFile };

export type MediaWorkerMethods = typeof methods;

installWorkerInterface(methods);
