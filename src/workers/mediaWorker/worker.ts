import { installWorkerInterface } from '../workerInterface';
import { refuseFile } from './filesInWork';
import { stickerMethods } from './stickerMethods';
import { videoPreviewMethods } from './videoPreviewMethods';

// All methods share one interface: with two, each would answer the other's calls with an error.
const methods = { ...stickerMethods, ...videoPreviewMethods, refuseFile };

export type MediaWorkerMethods = typeof methods;

installWorkerInterface(methods);
