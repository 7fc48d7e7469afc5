/*
 * Lets the master tab run worker calls for other tabs and post the results back. `serve` starts
 * the API, runs a call or cancels its progress, while `refuse` answers a call without running it.
 * Both send the `token` of the request back with each message, so that a reply can be matched to
 * its sender.
 */
import type { CallProgress, CallResponse, CancelableCallback } from '../../shared/pendingCalls';
import { ServedCalls } from '../../shared/servedCalls';
import type { MessageToMaster } from '../apiConnector';

export type MessageFromMaster = { token: number } & (
  | ({ type: 'messageResponse' } & CallResponse)
  | ({ type: 'messageCallback' } & CallProgress)
);

type CallMethod = (name: string, ...args: unknown[]) => Promise<unknown>;

export type CallRelaySurroundings = {
  post(message: MessageFromMaster): void;
  callWorker: CallMethod;
  cancelProgress(callback: CancelableCallback): void;
  startApi(initialArgs: Extract<MessageToMaster, { type: 'initApi' }>['initialArgs']): void;
};

/** Runs the calls of other tabs in the master tab. */
export function makeCallRelay({ post, callWorker, cancelProgress, startApi }: CallRelaySurroundings) {
  const calls = new ServedCalls();

  function serve(message: MessageToMaster) {
    switch (message.type) {
      case 'initApi':
        startApi(message.initialArgs);
        break;
      case 'callApi':
        void serveCall(message);
        break;
      case 'cancelApiProgress': {
        // The cancel message carries only an id, so the callback is looked up among the served
        // calls. If none is found, nothing happens.
        const callback = calls.findCallback(message.messageId);
        if (callback) cancelProgress(callback);
        break;
      }
    }
  }

  // `name` is taken out for the worker, and the remaining fields go to `ServedCalls`, which
  // reports through the two functions below.
  function serveCall({ token, name, ...call }: Extract<MessageToMaster, { type: 'callApi' }>) {
    return calls.serve(call, (...args) => callWorker(name, ...args), {
      reportProgress: (progress) => post({ type: 'messageCallback', token, ...progress }),
      respond: (response) => post({ type: 'messageResponse', token, ...response }),
    });
  }

  /** Answers with nothing, which callers treat as a failure. */
  function refuse(message: MessageToMaster) {
    // The other message types get no response, so there is nothing to refuse.
    if (message.type !== 'callApi') return;
    const { token, messageId } = message;
    post({ type: 'messageResponse', token, messageId });
  }

  return { serve, refuse };
}
