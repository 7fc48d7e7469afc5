import workerUrl from '../../api/worker/worker?worker&url';
import { HAS_BROADCAST_CHANNEL } from '../../framework';
import { readCurrentTabId } from '../../global/currentTabId';
import { GLOBAL_CHANNEL_NAME } from '../../shared/constants';
import { startWorker } from '../../workers/startWorker';
import { addDebugLog } from '../errors/debugLog';
import { addMasterRoleCallback, readMasterToken } from '../tabs/masterRole';
import { makeApiConnector } from './makeApiConnector';

export type { ApiUpdateHandler, MessageToMaster } from './makeApiConnector';
export { applyRecordStoreMirrorUpdate, hasRecordStoreMirror, replaceRecordStoreMirror } from './recordStoreMirror';

type Methods = typeof import('../../api/worker/methods');
type CallMethod = <Name extends keyof Methods>(
  name: Name,
  ...args: Parameters<Methods[Name]>
) => Promise<Awaited<ReturnType<Methods[Name]>> | undefined>;

const channel = HAS_BROADCAST_CHANNEL ? new BroadcastChannel(GLOBAL_CHANNEL_NAME) : undefined;

const connector = makeApiConnector({
  startWorker() {
    // In some browsers, only the page gets these events, and workers don't.
    window.addEventListener('online', tellWorkerOfNetwork);
    window.addEventListener('offline', tellWorkerOfNetwork);
    return startWorker(workerUrl);
  },
  postToMaster: (message) => channel?.postMessage({ ...message, masterToken: readMasterToken() }),
  tabId: readCurrentTabId(),
  addFocusListener: (listener) => window.addEventListener('focus', listener),
  addDebugLog,
  runInNextTask,
});

/** Uses a message, because browsers delay timers while the window is in the background. */
function runInNextTask(run: () => void) {
  const { port1, port2 } = new MessageChannel();
  port1.onmessage = () => {
    port1.close();
    run();
  };
  port2.postMessage(undefined);
}

function tellWorkerOfNetwork({ type }: Event) {
  connector.tellWorkerOfNetwork(type === 'online');
}

// Added before the other callbacks, so that their calls already go to the right worker.
addMasterRoleCallback(connector.setIsMaster);

/**
 * Calls a method of the API worker. If the last argument is a function, it is called with the progress.
 * Resolves without an answer if the worker has reported an error to the user, or if it was closed.
 */
export const callApi = connector.callApi as CallMethod;
export const callWorkerDirect = connector.callWorkerDirect as CallMethod;

export const {
  loadWorker,
  startApiConnector,
  readWorkerRunId,
  isWaitingForData,
  cancelApiProgress,
  cancelWorkerProgress,
  toggleWorkerDebugMode,
  handleWorkerMethodResponse,
  handleWorkerMethodCallback,
  waitForMaster,
} = connector;
