import type { CallProgress, CallResponse, CancelableCallback } from '../../shared/pendingCalls';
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

/** The master's side of the calls that tabs without a worker make. */
export function makeCallRelay({ post, callWorker, cancelProgress, startApi }: CallRelaySurroundings) {
  const callbacks = new Map<string, CancelableCallback>();

  function serve(message: MessageToMaster) {
    switch (message.type) {
      case 'initApi':
        startApi(message.initialArgs);
        break;
      case 'callApi':
        void serveCall(message);
        break;
      case 'cancelApiProgress': {
        const callback = callbacks.get(message.messageId);
        if (callback) cancelProgress(callback);
        break;
      }
    }
  }

  async function serveCall({
    token,
    messageId,
    name,
    args,
    withCallback,
  }: Extract<MessageToMaster, { type: 'callApi' }>) {
    const allArgs = [...args];
    if (withCallback) {
      const callback = (...callbackArgs: unknown[]) =>
        post({ type: 'messageCallback', token, messageId, callbackArgs });
      callbacks.set(messageId, callback);
      allArgs.push(callback);
    }

    try {
      post({ type: 'messageResponse', token, messageId, response: await callWorker(name, ...allArgs) });
    } catch (error) {
      post({ type: 'messageResponse', token, messageId, error: error as CallResponse['error'] });
    }
    callbacks.delete(messageId);
  }

  /** Callers take no answer for a failure. */
  function refuse(message: MessageToMaster) {
    if (message.type !== 'callApi') return;
    const { token, messageId } = message;
    post({ type: 'messageResponse', token, messageId });
  }

  return { serve, refuse };
}
