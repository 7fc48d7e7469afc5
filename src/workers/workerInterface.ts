import type { CancelableCallback } from '../shared/pendingCalls';
import type { MessageFromWorker, MessageToWorker, WorkerMethods } from './messages';

declare const self: DedicatedWorkerGlobalScope;

type PostMessage = (message: MessageFromWorker, transfer: Transferable[]) => void;

/** Offers the methods to the page and tells it of what nobody here has caught. */
export function installWorkerInterface(methods: WorkerMethods, channel?: string) {
  const post: PostMessage = (message, transfer) => self.postMessage(message, transfer);
  const handleMessage = makeWorkerMessageHandler(methods, post, channel);

  function reportUnhandled(event: Event, error: unknown, fallback: string) {
    console.error(event);
    const { message = fallback } = (error ?? {}) as Partial<Error>;
    post({ type: 'unhandledError', error: { message }, channel }, []);
  }

  self.addEventListener('message', ({ data }) => void handleMessage(data));
  self.addEventListener('error', (event) => {
    reportUnhandled(event, event.error ?? event, 'Uncaught exception in worker');
  });
  self.addEventListener('unhandledrejection', (event) => {
    reportUnhandled(event, event.reason, 'Uncaught rejection in worker');
  });
}

export function makeWorkerMessageHandler(methods: WorkerMethods, post: PostMessage, channel?: string) {
  const callbacks = new Map<string, CancelableCallback>();

  function makeProgressCallback(messageId: string): CancelableCallback {
    return (...callbackArgs: unknown[]) => {
      const last = callbackArgs.at(-1);
      post({ type: 'methodCallback', messageId, callbackArgs, channel }, isHandedOver(last) ? [last] : []);
    };
  }

  async function callMethod({ messageId, name, args, withCallback }: Extract<MessageToWorker, { type: 'callMethod' }>) {
    const callArgs = [...args];
    if (withCallback) {
      const callback = makeProgressCallback(messageId);
      callbacks.set(messageId, callback);
      callArgs.push(callback);
    }

    try {
      if (!Object.hasOwn(methods, name)) throw new Error(`There is no method named "${name}"`);
      const response = await methods[name](...(callArgs as never[]));
      const { arrayBuffer } = (response ?? {}) as { arrayBuffer?: unknown };
      post({ type: 'methodResponse', messageId, response, channel }, isHandedOver(arrayBuffer) ? [arrayBuffer] : []);
    } catch (error) {
      const message = error instanceof Error ? error.message : String(error);
      post({ type: 'methodResponse', messageId, error: { message }, channel }, []);
    } finally {
      callbacks.delete(messageId);
    }
  }

  return async (message: MessageToWorker) => {
    if (message.channel !== channel) return;

    switch (message.type) {
      case 'init': {
        const sendUpdate = (update: unknown) => post({ type: 'update', update, channel }, []);
        await methods.init?.(...([sendUpdate, ...message.args] as never[]));
        break;
      }
      case 'callMethod':
        await callMethod(message);
        break;
      case 'cancelProgress': {
        const callback = callbacks.get(message.messageId);
        if (callback) callback.isCanceled = true;
        break;
      }
    }
  };
}

/** Large values go to the page without a copy; this side loses them. */
function isHandedOver(value: unknown): value is ArrayBuffer | ImageBitmap {
  return value instanceof ArrayBuffer || (typeof ImageBitmap !== 'undefined' && value instanceof ImageBitmap);
}
