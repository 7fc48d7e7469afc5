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
    // Some browsers tell only the page.
    window.addEventListener('online', tellWorkerOfNetwork);
    window.addEventListener('offline', tellWorkerOfNetwork);
    return startWorker(workerUrl);
  },
  postToMaster: (message) => channel?.postMessage({ ...message, masterToken: readMasterToken() }),
  tabId: readCurrentTabId(),
  addFocusListener: (listener) => window.addEventListener('focus', listener),
  sendBeacon: (url, data) => navigator.sendBeacon(url, data as BufferSource),
  addDebugLog,
  runInNextTask,
});

/** Unlike a timer it does not wait while the window is in the background. */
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

// First of all who follow the role: what the others call then already takes the new road.
addMasterRoleCallback(connector.setIsMaster);

/**
 * Calls a method of the API worker. A function at the end of the arguments hears of the progress. There is no answer when
 * the worker has told the user of a failure, or when it went away.
 */
export const callApi = connector.callApi as CallMethod;
export const callWorkerDirect = connector.callWorkerDirect as CallMethod;

export const {
  startApiConnector,
  readWorkerRunId,
  cancelApiProgress,
  cancelWorkerProgress,
  toggleWorkerDebugMode,
  handleWorkerMethodResponse,
  handleWorkerMethodCallback,
  waitForMaster,
} = connector;
