import { runWhenIdle } from '../framework';
import { sleep } from '../shared/schedulers';
import { ensureBundleLoaded, isLoadingBundle } from './bundles';
import { isWaitingForData } from './callApi';

const PAUSE_MS = 100;
/** Lets what is needed soon load even if the line never gets free, for example during a large download. */
const MAX_WAIT_MS = 10_000;

/** Whether the user isn't waiting for messages, pictures or screens. */
export const isLineFree = () => !isLoadingBundle() && !isWaitingForData();

/** Called before something loads in advance. On a slow line, it would delay what the user is waiting for. */
export async function waitForFreeLine(maxWaitMs = MAX_WAIT_MS) {
  for (let waitedMs = 0; waitedMs < maxWaitMs && !isLineFree(); waitedMs += PAUSE_MS) await sleep(PAUSE_MS);
}

/** Loads code that is needed soon, such as that of a menu. If this fails, it loads when it is needed. */
export async function preloadBundle(bundle: Parameters<typeof ensureBundleLoaded>[0]) {
  await waitForFreeLine();
  runWhenIdle(() => ensureBundleLoaded(bundle).catch(() => {}));
}
