import { IS_DEBUG } from '../../shared/constants';
import * as Kordex from '../kordex';
import { invokeRequest } from './client';
import { enableDebugLog } from './log';
import * as methods from './methods';
import { connectOrigin, sendToOrigin } from './origin';
import { makePageCallHandler } from './pageCallHandler';
import { startClient } from './startUp';

declare const self: DedicatedWorkerGlobalScope;

if (IS_DEBUG) {
  enableDebugLog();
  // Lets developers send requests from the console.
  Object.assign(self, { invoke: invokeRequest, Kordex });
}
connectOrigin(self);

const handleMessage = makePageCallHandler(methods, startClient);
self.onmessage = ({ data }) => void handleMessage(data);

// Errors that no code has caught go to the page, which reports them.
self.addEventListener('error', (event) => {
  console.error(event);
  const message = event.error?.message || event.message || 'Uncaught exception in worker';
  sendToOrigin({ type: 'unhandledError', error: { message } });
});
self.addEventListener('unhandledrejection', (event) => {
  console.error(event);
  const message = event.reason?.message || 'Uncaught rejection in worker';
  sendToOrigin({ type: 'unhandledError', error: { message } });
});

if (IS_DEBUG) console.log('>>> FINISH LOAD WORKER');
